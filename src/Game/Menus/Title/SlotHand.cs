namespace Zomvara;

/// <summary>Prints the hand of a save slot in the colours of the player who paints its sleeve.</summary>
public static class SlotHand
{
    private const float ShadeShare = 0.3f;
    private const int SleeveEnd = 24;
    private const int NailStart = 40;

    private static readonly Color paper = Color.Rgb(0xFFF3D9);
    private static readonly Color cream = Color.Rgb(0xF3CFA8);
    private static readonly Color skin = Color.Rgb(0xEDA35F);
    private static readonly Color skinShade = Color.Rgb(0xC4604A);

    /// <summary>The hand as it rests, and as it presses.</summary>
    public static Sprite[] Print(ArmSkin arm) => [.. Resources.LoadSheet("Menus/menu/hand").frames.Select(frame => Print(frame, arm))];

    /// <summary>More of the sleeve, for an arm that comes from further away.</summary>
    public static Sprite PrintSleeve(ArmSkin arm, int length) => Print(Resources.LoadSheet("Menus/menu/hand").frames[0], arm, length);

    /// <summary>With a length, it prints the first column so often.</summary>
    private static Sprite Print(Sprite frame, ArmSkin arm, int? length = null)
    {
        var from = (Texture2D)frame.texture;
        var print = new Texture2D(length ?? frame.width, frame.height);
        for (var y = 0; y < print.height; y++)
        for (var x = 0; x < print.width; x++)
        {
            var column = length is null ? x : 0;
            print.SetPixel(x, y, InColorsOf(arm, from.GetPixel(frame.x + column, frame.y + y), column));
        }
        print.Apply();
        return Sprite.Of(print);
    }

    private static Color InColorsOf(ArmSkin arm, Color color, int x)
    {
        if (Same(color, skin))
            return arm.skinColor;
        if (Same(color, skinShade))
            return Shade(arm.skinColor);
        if (Same(color, paper) && x >= NailStart)
            return arm.nailsColor;
        if (Same(color, paper) && x <= SleeveEnd)
            return arm.sleeveColor;
        return Same(color, cream) ? Shade(arm.sleeveColor) : color;
    }

    private static Color Shade(Color color) => Color.Lerp(color, Theme.Ink, ShadeShare);

    private static bool Same(Color a, Color b) => a.a > 0 && a.Packed == b.Packed;
}
