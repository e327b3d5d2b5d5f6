namespace Zomvara.Engine;

/// <summary>An entry of a drop-down list. Its text can have tags. An entry that can't be selected is a heading.</summary>
public sealed record DropdownOption(string text, Sprite? picture = null)
{
    /// <summary>The background colour of the line. Null takes the list's.</summary>
    public Color? color { get; init; }
    public bool selectable { get; init; } = true;

    public static implicit operator DropdownOption(string text) => new(text);
}
