namespace Zomvara.Engine;

/// <summary>A font for texts: a pixel font of our own, or one with outlines.</summary>
public abstract class Font
{
    public abstract string name { get; }

    /// <summary>True for fonts with outlines, which have any size. Pixel fonts only have multiples of their own size.</summary>
    public abstract bool dynamic { get; }

    /// <summary>The font's own size, which is 8 for pixel fonts.</summary>
    public abstract int fontSize { get; }

    /// <summary>The distance between two lines at <see cref="fontSize"/>, in units.</summary>
    public float lineHeight => GetFace(fontSize, FontStyle.Normal).LineHeight;

    public abstract bool HasCharacter(int codePoint);

    /// <summary>True if the font has all characters of a text, except for white space.</summary>
    public bool Supports(ReadOnlySpan<char> text)
    {
        foreach (var rune in text.EnumerateRunes())
            if (!System.Text.Rune.IsWhiteSpace(rune) && !HasCharacter(rune.Value))
                return false;
        return true;
    }

    /// <summary>The size for another font that provides a character which this one lacks.</summary>
    internal virtual int FallbackSize(int size) => size;

    internal abstract FontFace GetFace(int size, FontStyle style);
}
