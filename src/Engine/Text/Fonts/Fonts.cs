using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>The game's own fonts, and all fonts by name.</summary>
public static class Fonts
{
    private const string Folder = "Fonts/";

    private static readonly Dictionary<string, Font> all = [];

    /// <summary>The fonts for letters that a text's own font lacks.</summary>
    internal static FallbackFonts Fallback { get; set; } = new(VectorFont.SystemFor);

    /// <summary>The font for ordinary texts.</summary>
    public static Font Plain => Find("plain");

    /// <summary>The font for buttons, headings and names.</summary>
    public static Font Bold => Find("bold");

    /// <summary>The font for time lines and keys. It is half as high and has no accents.</summary>
    public static Font Small => Find("small");

    /// <summary>The font for the numbers over the beats.</summary>
    public static Font Digits => Find("digits");

    /// <summary>A smooth font: the usual one of the player's system.</summary>
    public static Font Vector => VectorFont.System();

    /// <summary>Finds a font of the game's content ("plain"), or else of the player's system.</summary>
    public static Font Find(string name)
    {
        if (all.TryGetValue(name, out var font))
            return font;
        return all[name] = (Font?)Load(name) ?? VectorFont.System(name);
    }

    /// <summary>Registers a font under a name.</summary>
    public static void Register(string name, Font font) => all[name] = font;

    /// <summary>Letters that a text's own font lacks come from this font if it has them: that of the player's language.</summary>
    public static void PreferForMissingLetters(Font font) => Fallback.PutFirst(font);

    internal static void ResetStatics()
    {
        all.Clear();
        Fallback = new FallbackFonts(VectorFont.SystemFor);
    }

    private static PixelFont? Load(string name)
    {
        if (Resources.LoadText(Folder + name) is not { } table || Resources.FindTexture(Folder + name) is not { } picture)
            return null;
        try
        {
            var pixels = MemoryMarshal.Cast<byte, uint>(picture.Pixels.AsSpan()).ToArray();
            var font = new PixelFont(name, pixels, picture.width, table, Resources.LoadText(Folder + "kerning") ?? "");
            if (name == "plain")
                font.bold = Find("bold") as PixelFont;
            return font;
        }
        catch (Exception e) when (e is FormatException or IndexOutOfRangeException or OverflowException)
        {
            Log.Error($"The font \"{name}\" is broken: {e.Message}");
            return null;
        }
    }
}
