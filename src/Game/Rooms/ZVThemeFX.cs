/*
 * Lists the effects a room can have, with no explicit numbers: each value follows from its
 * position, and Vignette is 0, so there is no member that means no effect.
 */
namespace Zomvara;

/// <summary>The effects that a room can have. Level files name them by these names.</summary>
public enum ZVThemeFX
{
    /// <summary>
    /// The names are the contract with level files, so a changed spelling loses the effect there. A
    /// new member at the end leaves the existing numbers alone.
    /// </summary>
    Vignette, VignetteFlicker, ColourfulShockwaves, BassDropOnHit, SilhouettesOnHBeat, ShakeOnHeartBeat, ShakeOnHit, WavyRows,
    Tile2, Tile3, Tile4, LightStripVert, ScreenScroll, ScreenScrollX, ScreenScrollSansVHS, ScreenScrollXSansVHS, RowGlowWhite,
    RowOutline, RowShadow, RowAllWhite, RowSilhouetteGlow, RowPlain, CutsceneMode, Blackout, Noise, GlitchObstruction, Rain,
    Matrix, MiawMiaw, FallingPetals, FallingPetalsInstant, FallingPetalsSnow, FallingLeaves, Snow, Bloom, OrangeBloom, BlueBloom,
    HallOfMirrors, TileN, BlackAndWhite, Sepia, CustomScreenScroll, JPEG, NumbersAbovePulses, Mosaic, ScreenWaves, Funk, Grain,
    Blizzard, Drawing, Aberration, VHS, Confetti, HueShift, Blur, RadialBlur, Dots, DisableAll, Brightness, Contrast, Saturation,
    Diamonds, Tutorial, Balloons, ConfettiBurst, Fisheye, GlassShatter, Embers, HeatDistortion, Pixelate, Scanlines, VHSRewind,
    EyesBig, EyesSmall,
}
