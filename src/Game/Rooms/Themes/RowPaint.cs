/*
 * Joins a drawing mode, a colour and a power into one value, and offers the ready-made paints that
 * theme looks choose from.
 */
using SpriteMode = Zomvara.scrVfxControl.SpriteMode;

namespace Zomvara;

/// <summary>How a place lets its rows stand out.</summary>
public readonly record struct RowPaint(SpriteMode Mode, Color Color, float Power = 1)
{
    public static readonly RowPaint FaintShadow = new(SpriteMode.Glow, Color.black.WithAlpha(0.2f));
    public static readonly RowPaint Shadow = new(SpriteMode.Glow, Color.black.WithAlpha(0.6f));
    public static readonly RowPaint Moonlight = new(SpriteMode.Glow, Color.white.WithAlpha(0.6f));
    /// <summary>
    /// Full white at a lower power, where Moonlight has an opacity of 0.6 at the default power of
    /// 1.
    /// </summary>
    public static readonly RowPaint Neon = new(SpriteMode.Glow, Color.white, 0.75f);
    public static readonly RowPaint BlackLine = new(SpriteMode.Outline, Color.black, 0.75f);
    public static readonly RowPaint Plain = new(SpriteMode.None, Color.white);
}
