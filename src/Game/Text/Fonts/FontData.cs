namespace Zomvara;

/// <summary>A font with its design values. It is looked up when it is first needed.</summary>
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
