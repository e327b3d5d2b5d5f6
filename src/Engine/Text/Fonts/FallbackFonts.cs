namespace Zomvara.Engine;

/// <summary>
/// The fonts that provide the letters which a text's own font lacks. The first one found stays in use, because neighbouring letters look best
/// in the same font.
/// </summary>
/// <param name="ask">Asks the player's system for a font that has a character. This takes milliseconds.</param>
internal sealed class FallbackFonts(Func<int, Font?> ask)
{
    /// <summary>The letters of a script mostly share their upper bits.</summary>
    private const int BlockBits = 7;

    private readonly List<Font> fonts = [];
    private readonly Dictionary<int, Font> byBlock = [];
    private readonly HashSet<int> unknown = [];

    /// <summary>Asks this font before all others.</summary>
    public void PutFirst(Font font)
    {
        fonts.Remove(font);
        fonts.Insert(0, font);
        byBlock.Clear();
    }

    /// <summary>Returns null if no font of the player's system has the character.</summary>
    public Font? For(int codePoint)
    {
        var block = codePoint >> BlockBits;
        if (byBlock.TryGetValue(block, out var usual) && usual.HasCharacter(codePoint))
            return usual;
        var font = fonts.Find(f => f.HasCharacter(codePoint)) ?? Ask(codePoint);
        if (font is not null)
            byBlock.TryAdd(block, font);
        return font;
    }

    private Font? Ask(int codePoint)
    {
        if (unknown.Contains(codePoint))
            return null;
        var font = ask(codePoint);
        if (font is null)
            unknown.Add(codePoint);
        else
            fonts.Add(font);
        return font;
    }
}
