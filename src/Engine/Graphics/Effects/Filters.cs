using System.Numerics;

namespace Zomvara.Engine;

/// <summary>All full-screen filters. Those without parameters work whenever they are switched on.</summary>
public static class Filters
{
    private static readonly Vector4 black = new(0, 0, 0, 1), grey = new(.5f, .5f, .5f, 1), white = Vector4.One, clear = Vector4.Zero;

    private static readonly Dictionary<string, FilterKind> all = new FilterKind[]
    {
        new("Waves", EffectOrder.Distortion, ("_Strength", N(0))),
        new("HeatHaze", EffectOrder.Distortion, ("_Strength", N(0))),
        new("Fisheye", EffectOrder.Distortion, ("_Strength", N(.5f))),
        new("RadialBlur", EffectOrder.Distortion, ("_Value", N(0)), ("_Value2", N(.5f)), ("_Value3", N(.5f)), ("_Value4", N(1))),
        new("Aberration", EffectOrder.Distortion, ("_Distortion", N(0))),
        new("Blur", EffectOrder.Distortion, ("_Size", N(0))) { softness = "_Size" },
        new("Pixelation", EffectOrder.Distortion, ("_SizeX", N(0)), ("_SizeY", N(0))),
        new("Pixelate", EffectOrder.Distortion, ("_Offset", N(0)), ("_PixelateBg", N(1)), ("_Overlaid", N(0)), ("_ScreenSize", new Vector4(352, 198, 0, 0))),
        new("MosaicGlitch", EffectOrder.Distortion, ("_Strength", N(0))),
        new("Mirror", EffectOrder.Distortion, ("_Divisor", N(MathF.Tau)), ("_Offset", N(0)), ("_Roll", N(0)), ("_Symmetry", N(0))),
        new("Cascade", EffectOrder.Distortion, ("_Rows", N(4)), ("_Shown", N(1))),

        new("HueShift", EffectOrder.Colour, ("_Hue", N(0))) { turns = true },
        new("BrightnessContrastSaturation", EffectOrder.Colour, ("_Brightness", N(1)), ("_Contrast", N(1)), ("_Saturation", N(1))),
        new("ColourCurves", EffectOrder.Colour, ("_Black", black), ("_Middle", grey), ("_White", white), ("_Saturation", N(1))),
        new("TwoColourTint", EffectOrder.Colour, ("_ColorA", clear), ("_ColorB", clear)),
        new("NightPrint", EffectOrder.Colour, ("_Strength", N(0))),
        new("ColourFunk", EffectOrder.Colour),
        new("Sepia", EffectOrder.Colour),
        new("Greyscale", EffectOrder.Colour),
        new("Invert", EffectOrder.Colour),

        new("Pencil", EffectOrder.Overlay, ("_Blend", N(0)), ("_Size", N(.0001f)), ("_Correction", N(.55f)), ("_Intensity", N(.5f)), ("_Speed", N(1)), ("_Color", black)),
        new("Dots", EffectOrder.Overlay, ("_Strength", N(1))),
        new("Rain", EffectOrder.Overlay, ("_Rain", N(0)), ("_DropSize", N(0)), ("_Distortion", N(0)), ("_Flash", N(0))),
        new("Blizzard", EffectOrder.Overlay, ("_Speed", N(0)), ("_Fade", N(0))) { speeds = ["_Speed"] },
        new("Grain", EffectOrder.Overlay, ("_Strength", N(0))),
        new("Compression", EffectOrder.Overlay, ("_Strength", N(0))),
        new("TapeRewind", EffectOrder.Overlay, ("_Strength", N(0))),
        new("VhsTape", EffectOrder.Overlay, ("_RollX", N(0)), ("_RollY", N(0)), ("_TapeLookOff", N(1)), ("_Noise", N(0))) { speeds = ["_RollX", "_RollY"] },
        new("ArcadeTv", EffectOrder.Overlay, ("_Value", N(1)), ("_Value2", N(.5f)), ("_Value3", N(1)), ("_Value4", N(0))),
        new("ScanLines", EffectOrder.Overlay),
        new("Border", EffectOrder.Overlay, ("_BorderColor", clear)),

        new("Tile", EffectOrder.Tile, ("_TileX", N(1)), ("_TileY", N(1)), ("_Zoom", N(1)), ("_OffsetX", N(0)), ("_OffsetY", N(0))),
        new("Flip", EffectOrder.Tile, ("_FlipX", N(0)), ("_FlipY", N(0))),
    }.ToDictionary(k => k.name);

    public static IReadOnlyCollection<string> Names => all.Keys;

    internal static FilterKind Find(string name) =>
        all.TryGetValue(name, out var kind) ? kind : throw new ArgumentException($"There is no filter \"{name}\"", nameof(name));

    private static Vector4 N(float value) => new(value, 0, 0, 0);
}
