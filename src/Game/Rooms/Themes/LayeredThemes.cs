/*
 * Turns a theme into a room's background layers by way of a table of descriptions. Look first
 * swaps a theme for its second look where the variant asks for it, and Make takes that result,
 * adds one background for each description and returns them all hidden, so the caller has to show
 * them. Matrix isn't in the table; its layers come from a call of their own.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>The themes that are made of background layers and nothing more.</summary>
public static class LayeredThemes
{
    /// <summary>One layer. Its frames are numbers; speeds are in units per 1/60 s.</summary>
    private readonly record struct Layer(string Name, int[]? Frames = null, float Fps = 0, FollowBeatType Follows = FollowBeatType.None)
    {
        /// <summary>
        /// Initial values here apply only when a constructor runs. A default Layer would have an
        /// Opacity of 0, so layers must be made with new.
        /// </summary>
        public TileType Tiling { get; init; } = TileType.None;
        /// <summary>
        /// Multiply by 60 for units a second: the first cloud's 0.1 is 6 a second, and the 1000 of
        /// the rain is 60000.
        /// </summary>
        public Vector2 Velocity { get; init; }
        /// <summary>
        /// A layer with 0, like the two unlit entries at the end of BackAlley, is still added and
        /// returned with the others, but making it visible isn't enough to see it.
        /// </summary>
        public float Opacity { get; init; } = 1;
    }

    /// <summary>Back to front.</summary>
    private static readonly Dictionary<ZVTheme, Func<Layer[]>> all = new()
    {
        [ZVTheme.IntimateSimple] = static () =>
            [
                new("IntimateRain")
                {
                    // The rain moves along both axes, as Vector2 with one number sets X and Y
                    // alike, so it has to repeat along both.
                    Tiling = TileType.Both,
                    Velocity = new Vector2(1000),
                    Opacity = 0.2f,
                },
            ],
        [ZVTheme.InsomniacDay] = static () =>
            [
                new("SkySS"),
                new("TreesSS", [0, 1, 2, 3], 1.5f),
                new("PagodaSS"),
                new("SakuraTreeSS", [0, 1, 2, 3, 0, 1], 9, FollowBeatType.HeadbobStyle),
            ],
        [ZVTheme.InsomniacNight] = static () =>
            [
                new("InsomniacHard_Background"),
                new("InsomniacHard_Stars", [0, 1, 2, 3, 4], 1.5f),
                new("InsomniacHard_PagodaUnlit"),
                new("InsomniacHard_PagodaGlowAndLights"),
                new("InsomniacHard_Bat", [0, 1, 2, 3, 4], 8),
                new("InsomniacHard_Cat", [0, 1, 2, 3, 4, 3, 2, 1], 6),
                new("InsomniacHard_FrontPetals"),
            ],
        [ZVTheme.NeonMuseum] = static () => [new("NeonMuseum")],
        [ZVTheme.PoliticiansRally] = static () => [new("PoliticianBackground", [0, 1], 0, FollowBeatType.HeadbobStyle)],
        [ZVTheme.BackAlley] = static () =>
            [
                new("Boss2_Background"),
                new("Boss2_Windows_and_Reflection", [0, 1, 2], 0.25f),
                Across("Boss2_Cloud_1", 0.1f),
                Across("Boss2_Cloud_2", 0.5f),
                Across("Boss2_Cloud_3", 0.2f),
                Across("Boss2_Cloud_4", 0.3f),
                new("Boss2_Foreground"),
                new("Boss2_Club_Sign/1"),
                new("Boss2_Cafe_Sign/1"),
                new("Boss2_Lamppost_Glow", [0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 1, 0, 0, 0, 0], 9),
                new("Boss2_Club_Sign/0") { Opacity = 0 },
                new("Boss2_Cafe_Sign/0") { Opacity = 0 },
            ],
        [ZVTheme.Sky] = static () => [new("SkySS")],
        [ZVTheme.NightSky] = static () => [new("SkySS_Night")],
        [ZVTheme.Skyline] = static () =>
            [
                Across("Intimate_SkySS", gc.intimate_skyScrollX) with
                {
                    Tiling = TileType.Both,
                },
                Across("Intimate_CityBackSS", gc.intimate_cityBackScrollX),
                Across("Intimate_CityFrontSS", gc.intimate_cityFrontScrollX),
            ],
        [ZVTheme.SkylineBlue] = static () =>
            [
                Across("Intimate_SkySS_Blue/0", gc.intimate_skyScrollX) with
                {
                    Tiling = TileType.Both,
                },
                Across("Intimate_CityBackSS_Blue/0", gc.intimate_cityBackScrollX),
                Across("Intimate_CityFrontSS_Blue/0", gc.intimate_cityFrontScrollX),
            ],
        [ZVTheme.Vaporwave] = static () => [new("Vaporwave_BG", [0, 1, 2, 3, 4, 5], 10)],
    };

    /// <summary>
    /// Read anew at each use. The table holds functions, so scroll speeds are fetched when a theme
    /// is made and not when the table is.
    /// </summary>
    private static ZVConstants gc => ZVConstants.data;

    /// <summary>The theme whose layers are shown: the second look of some themes is that of another one.</summary>
    public static ZVTheme Look(ZVTheme theme, int variant) =>
        theme switch
        {
            ZVTheme.Sky when variant > 0 => ZVTheme.NightSky,
            ZVTheme.Intimate when variant == 1 => ZVTheme.IntimateSimple,
            ZVTheme.InsomniacDay when variant > 0 => ZVTheme.InsomniacNight,
            ZVTheme.Skyline when variant > 0 => ZVTheme.SkylineBlue,
            _ => theme,
        };

    /// <summary>Adds the hidden layers of a theme to a room, or returns null for a theme that has none.</summary>
    public static Background[]? Make(ZVTheme look, int room)
    {
        // This must come before the lookup, which would find no entry for Matrix and return null.
        if (look == ZVTheme.Matrix)
            return Hidden(ZVBase.Vfx.AddMatrixLayers("Matrix", room, 1, 1));
        // The description is run for each call, so rooms share no layer array. ConvertAll keeps
        // the order, so layers are added from back to front.
        return all.GetValueOrDefault(look) is { } layers ? Hidden(Array.ConvertAll(layers(), l => Add(l, room))) : null;
    }

    /// <summary>
    /// Hides the layers in place and returns the same array, so that a call can be wrapped around
    /// whatever made them. An empty array passes through.
    /// </summary>
    public static Background[] Hidden(Background[] layers)
    {
        foreach (var layer in layers)
            layer.visible = false;
        return layers;
    }

    /// <summary>
    /// Repeats sideways only, since it moves only sideways. The sky layers of the skylines override
    /// the tiling using with and keep the speed.
    /// </summary>
    private static Layer Across(string name, float speed) => new(name) { Tiling = TileType.Horizontal, Velocity = new Vector2(speed, 0) };

    /// <summary>
    /// Adds one described layer to the room and then applies its tiling, beat and opacity.
    /// </summary>
    private static Background Add(in Layer layer, int room)
    {
        var vfx = ZVBase.Vfx;
        // Without frames the layer is a single picture and its Fps goes unused. With them, the
        // numbers are passed in the order given, so a frame may repeat to hold a pose or to run
        // back.
        var added = layer.Frames is { } frames
            ? vfx.AddBg(layer.Name, frames, layer.Fps, layer.Velocity.X, layer.Velocity.Y, room: room)
            : vfx.AddBg(layer.Name, layer.Velocity.X, layer.Velocity.Y, room: room);
        return added.SetTileType(layer.Tiling).SetFollowBeat(layer.Follows).SetAlphaWithoutCoroutine(layer.Opacity);
    }
}
