namespace Zomvara.Engine;

/// <summary>
/// Loudness of both sides, and how far a sound has faded. Filters hear the first and come before the second: what still rings in them
/// fades too.
/// </summary>
internal readonly record struct Gain(float Left, float Right, float Fade)
{
    public bool IsNothing => Fade == 0 || Left == 0 && Right == 0;
}
