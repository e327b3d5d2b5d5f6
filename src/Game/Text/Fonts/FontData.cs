namespace Zomvara;

/// <summary>A font with its size and line height. The font is looked up on first use.</summary>
public sealed class FontData(Func<Font> find)
{
    private Font? found;

    public float size = 1;
    public float lineHeight = 1;

    public Font font
    {
        get => found ??= find();
        set => found = value;
    }
}
