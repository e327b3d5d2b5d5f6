namespace Zomvara;

/// <summary>A block that has landed on the stack.</summary>
/// <param name="x">The left edge of what is left of it.</param>
/// <param name="overhang">By how many units it missed the top block.</param>
/// <param name="cutX">The left edge of what fell off.</param>
/// <param name="cutWidth">0 for an exact hit.</param>
public readonly record struct StackDrop(int x, int width, int overhang, bool isEarly, int cutX, int cutWidth)
{
    public bool isExact => cutWidth == 0;
}
