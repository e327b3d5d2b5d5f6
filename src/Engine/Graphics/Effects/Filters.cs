/*
 * Maps the name of each full-screen filter to a FilterKind, which tells Filter how to run the
 * shader. The table is built once, when the class is initialised, and the row index becomes the
 * rank, which places filters of the same EffectOrder. The constructor of Filter calls Find, and
 * then uses the neutral values for Reset and for changesNothing. While drawing, Filter follows the
 * kind's speeds, softness and perUnit settings, and its readPart calls back into MirroredSlice
 * with the current material.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// All full-screen filters, in the order in which they run. Those without parameters have an effect whenever they are enabled.
/// </summary>
public static class Filters
{
    /// <summary>
    /// These colours must stay above the table: static fields are initialised from top to bottom,
    /// so below it they would enter the rows as 0, 0, 0, 0.
    /// </summary>
    private static readonly Vector4 black = new(0, 0, 0, 1);
    private static readonly Vector4 grey = new(.5f, .5f, .5f, 1);
    private static readonly Vector4 white = Vector4.One;
    private static readonly Vector4 clear = Vector4.Zero;

    /// <summary>
    /// Moving a row changes its rank, and so its place among filters of the same order. Two rows
    /// with the same name make ToDictionary throw, and then the whole class can't be used. A row
    /// that has parameters needs at least one made with P, since with secondary ones alone the
    /// filter would count as neutral forever.
    /// </summary>
    private static readonly Dictionary<string, FilterKind> all = new FilterKind[]
    {
        new("Waves", EffectOrder.Distortion, P("_Strength", 0)),
        new("HeatHaze", EffectOrder.Distortion, P("_Strength", 0)),
        new("Fisheye", EffectOrder.Distortion, P("_Strength", .5f)),
        new(
            "RadialBlur",
            EffectOrder.Distortion,
            P("_Value", 0),
            Secondary("_Value2", .5f),
            Secondary("_Value3", .5f),
            Secondary("_Value4", 1),
            Secondary("_Band", -1)
        )
        {
            perUnit = true,
        },
        new("Aberration", EffectOrder.Distortion, P("_Distortion", 0), Secondary("_Band", -1)),
        new("Blur", EffectOrder.Distortion, P("_Size", 0)) { softness = "_Size" },
        new("Pixelation", EffectOrder.Distortion, P("_SizeX", 0), P("_SizeY", 0)) { perUnit = true },
        new(
            "Pixelate",
            EffectOrder.Distortion,
            P("_Offset", 0),
            Secondary("_PixelateBg", 1),
            P("_Overlaid", 0),
            Secondary("_ScreenSize", new Vector4(352, 198, 0, 0))
        )
        {
            perUnit = true,
        },
        new("MosaicGlitch", EffectOrder.Distortion, P("_Strength", 0)),
        new("Mirror", EffectOrder.Distortion, P("_Divisor", MathF.Tau), P("_Offset", 0), P("_Roll", 0), P("_Symmetry", 0))
        {
            perUnit = true,
            readPart = MirroredSlice,
        },
        new("Cascade", EffectOrder.Distortion, Secondary("_Rows", 4), P("_Shown", 1)),
        new("HueShift", EffectOrder.Colour, P("_Hue", 0)) { turns = true },
        new("BrightnessContrastSaturation", EffectOrder.Colour, P("_Brightness", 1), P("_Contrast", 1), P("_Saturation", 1)),
        new("ColourCurves", EffectOrder.Colour, P("_Black", black), P("_Middle", grey), P("_White", white), P("_Saturation", 1)),
        new("TwoColourTint", EffectOrder.Colour, P("_ColorA", clear), P("_ColorB", clear)),
        new("NightPrint", EffectOrder.Colour, P("_Strength", 0)),
        new("ColourFunk", EffectOrder.Colour),
        new("Sepia", EffectOrder.Colour),
        new("Greyscale", EffectOrder.Colour),
        new("Invert", EffectOrder.Colour),
        new(
            "Pencil",
            EffectOrder.Overlay,
            P("_Blend", 0),
            Secondary("_Size", .0001f),
            Secondary("_Correction", .55f),
            Secondary("_Intensity", .5f),
            Secondary("_Speed", 1),
            Secondary("_Color", black)
        )
        {
            perUnit = true,
        },
        new("Dots", EffectOrder.Overlay, P("_Strength", 1)),
        new(
            "Rain",
            EffectOrder.Overlay,
            P("_Rain", 0),
            Secondary("_DropSize", 0),
            Secondary("_Distortion", 0),
            Secondary("_Flash", 0),
            Secondary("_Fade", 1),
            Secondary("_Direction", .2f),
            Secondary("_Speed", 1)
        )
        {
            speeds = ["_Speed"],
            perUnit = true,
        },
        new("Blizzard", EffectOrder.Overlay, Secondary("_Speed", 0), P("_Fade", 0)) { speeds = ["_Speed"], perUnit = true },
        new("Grain", EffectOrder.Overlay, P("_Strength", 0)),
        new("Compression", EffectOrder.Overlay, P("_Strength", 0)),
        new("TapeRewind", EffectOrder.Overlay, P("_Strength", 0)),
        new(
            "VhsTape",
            EffectOrder.Overlay,
            P("_RollX", 0),
            P("_RollY", 0),
            P("_TapeLookOff", 1),
            Secondary("_Noise", 0),
            Secondary("_Calibration", 1)
        )
        {
            speeds = ["_RollX", "_RollY"],
        },
        new("ArcadeTv", EffectOrder.Overlay, Secondary("_Value", 1), Secondary("_Value2", .5f), Secondary("_Value3", 1), P("_Value4", 0)),
        new("ScanLines", EffectOrder.Overlay),
        new("EightBits", EffectOrder.Overlay, P("_Brightness", 0)),
        new("Tile", EffectOrder.Tile, P("_TileX", 1), P("_TileY", 1), P("_Zoom", 1), P("_OffsetX", 0), P("_OffsetY", 0)),
        new("Flip", EffectOrder.Tile, P("_FlipX", 0), P("_FlipY", 0)),
        new("Wipe", EffectOrder.Tile, P("_Cutoff", 0), Secondary("_Distort", 0)),
    }
        .Select(static (kind, line) => kind with { rank = line })
        .ToDictionary(static k => k.name);

    /// <summary>
    /// Don't take the run order from here: a dictionary promises no order for its keys, and the
    /// rank holds it.
    /// </summary>
    public static IReadOnlyCollection<string> Names => all.Keys;

    /// <summary>
    /// The name must match exactly, including upper and lower case. An unknown one fails here,
    /// while the Filter is constructed, and not later while drawing.
    /// </summary>
    internal static FilterKind Find(string name) =>
        all.TryGetValue(name, out var kind) ? kind : throw new ArgumentException($"There is no filter \"{name}\"", nameof(name));

    /// <summary>
    /// IsNeutral compares all four components, so a single number goes into X and the others are 0:
    /// .5 becomes .5, 0, 0, 0.
    /// </summary>
    private static FilterParameter P(string name, float neutral) => new(name, new Vector4(neutral, 0, 0, 0));

    private static FilterParameter P(string name, Vector4 neutral) => new(name, neutral);

    /// <summary>A parameter that changes nothing while all others are neutral.</summary>
    private static FilterParameter Secondary(string name, float value) => P(name, value) with { changesAlone = false };

    private static FilterParameter Secondary(string name, Vector4 value) => P(name, value) with { changesAlone = false };

    /// <summary>A box around the slice of the image that a kaleidoscope repeats, from the middle to beyond the edges.</summary>
    private static Rect MirroredSlice(Material mirror)
    {
        // Between two samples the arc bulges past its chord. For a full turn that is about .005,
        // far less than the margin that fold adds.
        const int steps = 32;
        // From the middle to a corner, in shares of the image; what lies beyond an edge is folded back over the middle by so much.
        const float far = 1.02f;
        const float fold = 0.1f;
        // The angle of the slice in radians. With a symmetry above .5, half the angle is enough.
        var span = mirror.GetFloat("_Divisor") * (mirror.GetFloat("_Symmetry") > .5f ? .5f : 1);
        // Starting with a box around the middle keeps the middle inside, wherever the slice
        // points.
        var (low, high) = (new Vector2(-fold), new Vector2(fold));
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(mirror.GetFloat("_Offset") + span * i / steps);
            // The length counts in image heights: in a 16:9 image a corner is √(.5² + .889²) ≈
            // 1.02 away from the middle. The factor 9/16 turns x into a share of the width.
            var end = new Vector2(cos * 9 / 16, sin) * far;
            (low, high) = (Vector2.Min(low, end - new Vector2(fold)), Vector2.Max(high, end + new Vector2(fold)));
        }
        // Moves the origin from the middle to the corner and cuts off what lies outside the image.
        // A quarter turn from offset 0 gives .4 to 1 on both axes, and the neutral full turn gives
        // the whole image. The box is never empty, as low is at most .4 and high at least .6.
        var half = new Vector2(.5f);
        (low, high) = (Vector2.Max(low + half, Vector2.Zero), Vector2.Min(high + half, Vector2.One));
        return Rect.MinMax(low.X, low.Y, high.X, high.Y);
    }
}
