namespace Zomvara.Engine;

/// <summary>An entry of a drop-down list. Its text may hold tags; one that cannot be chosen is a heading.</summary>
public sealed record DropdownOption(string text, Sprite? picture = null)
{
    /// <summary>Ground of its line; none is the list's own.</summary>
    public Color? color { get; init; }
    public bool selectable { get; init; } = true;

    public static implicit operator DropdownOption(string text) => new(text);
}
