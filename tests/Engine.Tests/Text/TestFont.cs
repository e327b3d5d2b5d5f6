/*
 * Builds a small pixel font in memory and lays out texts with it, so that tests can work out
 * positions by hand.
 */
using System.Text;

namespace Zomvara.Engine.Tests;

/// <summary>Letters that are all 5 wide and 7 high, 6 from one to the next; blanks are 3 wide, lines 13 high.</summary>
internal static class TestFont
{
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789<>/=.,!?-。かなאבג";

    public static PixelFont Make(string letters = Letters, int advance = 6)
    {
        var table = new StringBuilder("# above capitals 4, capitals 7, below the line 3, from line to line 13, word space 3\n");
        // Callers may pass a whole text as letters, so repeats are dropped. With the default
        // advance, A gives the row "0041 0 0 5 7 0 6".
        foreach (var c in letters.Distinct())
            table.Append($"{(int)c:X4} 0 0 5 7 0 {advance}\n");
        var pixels = new uint[5 * 7];
        Array.Fill(pixels, 0xFF000000);
        // The last argument moves some pairs closer: in "To" the o begins at 5 instead of 6.
        return new PixelFont("test", pixels, 5, table.ToString(), "test T -1 ou\n");
    }

    public static TextLayout Lay(string text, float width = 1000, Func<TextSettings, TextSettings>? change = null)
    {
        var settings = new TextSettings
        {
            font = Make(),
            richText = true,
            wrap = true,
            rect = new Rect(0, 0, width, 100),
        };
        var layout = new TextLayout();
        // Lay comes first, as Build makes the vertices from its result.
        layout.Lay(text, change?.Invoke(settings) ?? settings);
        layout.Build(Color.white);
        return layout;
    }
}
