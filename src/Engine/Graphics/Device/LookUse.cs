namespace Zomvara.Engine;

/// <summary>Which parts of the sprite look a draw call needs, from the cheapest to the dearest shader.</summary>
internal enum LookUse
{
    None,
    Colours,

    /// <summary>Colours, and a border or a further texture over the sprite's frame.</summary>
    Frame,

    /// <summary>Nothing but the border.</summary>
    Border,
}
