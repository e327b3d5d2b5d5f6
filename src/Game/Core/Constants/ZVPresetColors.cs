/*
 * Colours as compile-time constants of one uint each, with alpha in the highest byte, then red,
 * green and blue. The packed constants are all opaque, since their top byte is FF. The names are
 * the game's own and need not match a standard palette: Teal, for one, is the bright 0x05EDFF. The
 * last member is a Color object instead of a packed number.
 */
namespace Zomvara;

/// <summary>Named colours, packed as 0xAARRGGBB.</summary>
public static class ZVPresetColors
{
    public const uint Black = 0xFF000000;
    public const uint Cobalt = 0xFF6666FF;
    public const uint Salmon = 0xFF8B5742;
    public const uint White = 0xFFFFFFFF;
    public const uint MidnightBlue = 0xFF000033;
    public const uint Peach = 0xFFFF9955;
    public const uint Red = 0xFFFF0000;
    /// <summary>
    /// Read in pairs of hex digits: alpha FF, red 2E (46), green 08 (8), blue 54 (84).
    /// </summary>
    public const uint Indigo = 0xFF2E0854;
    public const uint Chocolate = 0xFFCD661D;
    public const uint Green = 0xFF00FF00;
    public const uint Grape = 0xFFCC00FF;
    public const uint Coffee = 0xFFAA5303;
    public const uint Blue = 0xFF0000FF;
    public const uint Violet = 0xFFEE82EE;
    public const uint Cinnamon = 0xFFAA6600;
    public const uint Brown = 0xFF543612;
    public const uint DarkPurple = 0xFF871F78;
    public const uint Pear = 0xFFD1E231;
    public const uint Yellow = 0xFFF7FF04;
    public const uint Maroon = 0xFFCD2990;
    public const uint Avacado = 0xFFA2C257;
    public const uint Purple = 0xFF9300D2;
    public const uint Fuchsia = 0xFFFF00AA;
    public const uint Olive = 0xFF6B8E23;
    public const uint Pink = 0xFFFF00EE;
    public const uint Gray = 0xFF858585;
    public const uint GreenYellow = 0xFFADFF2F;
    public const uint Orange = 0xFFFF5500;
    public const uint DarkGray = 0xFF404040;
    public const uint FireBrick = 0xFFB22222;
    public const uint Teal = 0xFF05EDFF;
    public const uint LightGray = 0xFFD1D1D1;
    public const uint Snow = 0xFFEEE9E9;
    public const uint NavyBlue = 0xFF23238E;
    public const uint OffWhite = 0xFFF7F7F7;
    public const uint LimeGreen = 0xFF66FF00;
    public const uint Nectarine = 0xFFFF3300;
    public const uint Magenta = 0xFFEE00EE;
    public const uint RoyalBlue = 0xFF4876FF;
    public const uint CornflowerBlue = 0xFF6495ED;

    /// <summary>
    /// A Color can't be a const, hence static readonly. Here alpha comes last, not first as in the
    /// packed values.
    /// </summary>
    public static readonly Color WhiteZeroAlpha = new(1, 1, 1, 0);
}
