namespace Zomvara.Engine;

/// <summary>A typeface for texts: pixel letters that we drew ourselves, or outlines.</summary>
public abstract class Font
{
    public abstract string name { get; }

    /// <summary>True for outlines, which can be had at any size; pixel letters only grow in whole steps.</summary>
    public abstract bool dynamic { get; }

    /// <summary>The size at which it was drawn; 8 for our pixel letters.</summary>
    public abstract int fontSize { get; }

    /// <summary>From line to line at <see cref="fontSize"/>, in units.</summary>
    public float lineHeight => GetFace(fontSize, FontStyle.Normal).LineHeight;

    public abstract bool HasCharacter(int codePoint);

    /// <summary>Whether every character is white space or has a glyph.</summary>
    public bool Supports(ReadOnlySpan<char> text)
    {
        foreach (var rune in text.EnumerateRunes())
            if (!System.Text.Rune.IsWhiteSpace(rune) && !HasCharacter(rune.Value))
                return false;
        return true;
    }

    /// <summary>The size to ask of another font when it stands in for a letter of this one.</summary>
    internal virtual int StandInSize(int size) => size;

    internal abstract FontFace GetFace(int size, FontStyle style);
}
