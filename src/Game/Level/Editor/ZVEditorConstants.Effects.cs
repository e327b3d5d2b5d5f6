/*
 * Lists the visual effects for the editor, with the options that each one offers. VFXInfos is
 * built once, when the class is initialized: it goes through the array of effects and looks each
 * one up in effectsWithOptions, where an effect without an entry gets the default VFXInfo. Rain,
 * for example, gets Intensity, while Snow gets the default. A new effect therefore has to be in
 * the array to be listed, and needs an entry only if it has options. An effect named twice in the
 * array would make ToDictionary throw, and the class could not be initialized.
 */
using Zomvara;
using Zomvara.Engine;
using static Zomvara.ZVThemeFX;
using static ZVLevelEditor.VFXOptions;

namespace ZVLevelEditor;

public static partial class ZVEditorConstants
{
    /// <summary>
    /// Has to stay above VFXInfos: static fields are initialized in the order of the text, and the
    /// lookup there would otherwise find null. Options are flags joined with |, and each entry with
    /// Tint also passes a colour. The parts of a colour run from 0 to 1, so 208 / 255f is about
    /// 0.82; without the f, integer division would give 0.
    /// </summary>
    private static readonly Dictionary<ZVThemeFX, VFXInfo> effectsWithOptions = new()
    {
        [WavyRows] = new(Intensity | Speed),
        [Rain] = new(Intensity),
        [Blizzard] = new(Intensity),
        [Embers] = new(Intensity | Tint, new Color(208 / 255f, 73 / 255f, 73 / 255f)),
        [Diamonds] = new(Intensity | Tint, Color.white),
        [VHSRewind] = new(Intensity),
        [Aberration] = new(Intensity),
        [JPEG] = new(Intensity),
        [Grain] = new(Intensity),
        [Blur] = new(Intensity),
        [RadialBlur] = new(Intensity | XY),
        [Fisheye] = new(Intensity | OnTop),
        [HallOfMirrors] = new(OnTop),
        [TileN] = new(XY | OnTop),
        [CustomScreenScroll] = new(XYSpeed | OnTop),
        [ScreenWaves] = new(Intensity),
        [HeatDistortion] = new(Intensity),
        [Pixelate] = new(XY),
        [Mosaic] = new(Intensity),
        [GlitchObstruction] = new(OnTop),
        [Noise] = new(OnTop),
        [HueShift] = new(Intensity | OnTop),
        [Brightness] = new(Intensity | OnTop),
        [Contrast] = new(Intensity | OnTop),
        [Saturation] = new(Intensity | OnTop),
        [BlackAndWhite] = new(OnTop),
        [Sepia] = new(OnTop),
        [Bloom] = new(Threshold | Intensity | Tint, Color.white),
        [Drawing] = new(Intensity | Tint | Speed, Color.black),
        [Dots] = new(Intensity),
        [EyesBig] = new(Intensity | Tint | XYSpeed, Color.white),
        [EyesSmall] = new(Intensity | Tint | XYSpeed, Color.white),
        [Tutorial] = new(Intensity | Tint, Color.white),
        [Tile2] = new(Legacy | OnTop),
        [Tile3] = new(Legacy | OnTop),
        [Tile4] = new(Legacy | OnTop),
        [ScreenScrollX] = new(Legacy),
        [ScreenScroll] = new(Legacy),
        [ScreenScrollSansVHS] = new(Legacy),
        [ScreenScrollXSansVHS] = new(Legacy),
        [RowGlowWhite] = new(Legacy),
        [RowOutline] = new(Legacy),
        [RowShadow] = new(Legacy),
        [RowAllWhite] = new(Legacy),
        [RowSilhouetteGlow] = new(Legacy),
        [RowPlain] = new(Legacy),
        [Blackout] = new(Legacy),
        [MiawMiaw] = new(Legacy),
        [DisableAll] = new(OnTop),
    };

    /// <summary>The effects, in the order in which the editor lists them.</summary>
    public static readonly IReadOnlyDictionary<ZVThemeFX, VFXInfo> VFXInfos = new[]
    {
        Vignette, VignetteFlicker, CutsceneMode, WavyRows, LightStripVert, SilhouettesOnHBeat, ColourfulShockwaves, BassDropOnHit,
        ShakeOnHeartBeat, ShakeOnHit, NumbersAbovePulses, FallingPetals, FallingPetalsInstant, FallingPetalsSnow, FallingLeaves,
        Rain, Snow, Blizzard, Embers, Matrix, Diamonds, Confetti, ConfettiBurst, Balloons, VHS, VHSRewind, Scanlines, Aberration,
        JPEG, Grain, Blur, RadialBlur, Fisheye, HallOfMirrors, TileN, CustomScreenScroll, ScreenWaves, HeatDistortion, Pixelate,
        Mosaic, GlassShatter, GlitchObstruction, Noise, HueShift, Brightness, Contrast, Saturation, BlackAndWhite, Sepia, Bloom,
        OrangeBloom, BlueBloom, Funk, Drawing, Dots, EyesBig, EyesSmall, Tutorial, Tile2, Tile3, Tile4, ScreenScrollX,
        ScreenScroll, ScreenScrollSansVHS, ScreenScrollXSansVHS, RowGlowWhite, RowOutline, RowShadow, RowAllWhite,
        RowSilhouetteGlow, RowPlain, Blackout, MiawMiaw, DisableAll,
    }.ToDictionary(effect => effect, effect => effectsWithOptions.GetValueOrDefault(effect));
}
