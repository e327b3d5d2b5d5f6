namespace Zomvara.Engine;

/// <summary>How much of the look's shader a draw call needs.</summary>
internal enum LookUse
{
    None,
    Colours,

    /// <summary>A border or another texture over the picture's frame as well.</summary>
    Frame,
}
