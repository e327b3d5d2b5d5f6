namespace Zomvara;

/// <summary>Colours. All of them come from the game's one palette.</summary>
public sealed partial class ZVConstants
{
    private static readonly Color ink = Color.Rgb(0x2a1240),
        plum = Color.Rgb(0x5b3374),
        paper = Color.Rgb(0xfff3d9),
        cream = Color.Rgb(0xf3cfa8);
    private static readonly Color red = Color.Rgb(0xee3350),
        teal = Color.Rgb(0x1fc4a0),
        blue = Color.Rgb(0x3566ee),
        orange = Color.Rgb(0xff7d26);
    private static readonly Color pink = Color.Rgb(0xf45aa5),
        green = Color.Rgb(0x4fae3d),
        yellow = Color.Rgb(0xffc629),
        violet = Color.Rgb(0x9a62ea);
    private static readonly Color deepRed = Color.Rgb(0xa3164f),
        deepTeal = Color.Rgb(0x0b6a78),
        deepBlue = Color.Rgb(0x2a2f9e);
    private static readonly Color deepOrange = Color.Rgb(0xc23a2e),
        deepPink = Color.Rgb(0xa3267f),
        deepGreen = Color.Rgb(0x17695a);
    private static readonly Color deepYellow = Color.Rgb(0xe07f1d),
        deepViolet = Color.Rgb(0x5a2fa6),
        silver = Color.Rgb(0xd5dcec),
        steel = Color.Rgb(0x8f95c6);

    /// <summary>0 to 5 are the colours of the editor's tabs; 3 marks what is chosen, 9 is the inspector's ground, 10 a new comment.</summary>
    public Color[] colorPalette =
    [
        red,
        blue,
        violet,
        green,
        yellow,
        orange,
        pink,
        teal,
        silver,
        plum,
        yellow,
        deepRed,
        deepBlue,
        deepViolet,
        deepGreen,
        deepYellow,
        deepOrange,
        deepPink,
        deepTeal,
        steel,
        paper,
    ];

    // Players and rows. White is the patient's own pair of tones.
    public Color player1StripColor = blue,
        player2StripColor = orange,
        playerCPUStripColor = steel;
    public Color beatboxColor = Color.white,
        playerboxColor = Color.white,
        playerboxP1Color = blue,
        playerboxP2Color = orange,
        playerboxCPUColor = steel;
    public Color oneshotSquareDefaultTint = yellow,
        oneshotWaveNormalColor = Color.white,
        particleColor = yellow,
        beatboxColorSmoke = silver.WithAlpha(0.5f);
    public Color hitStripDefaultColor = teal,
        hitStripP1Color = blue,
        hitStripP2Color = orange,
        hitStripHoldColor = yellow,
        hitStripHoldParticleColor = yellow;
    public Color rowHeaderDefaultColor = paper,
        rowHeaderIncompatibleColor = red;

    // Health
    public Color bossHPBarColor = violet,
        player1HPBarColor = blue,
        player2HPBarColor = orange,
        lowHealthHPBarColor = deepRed;

    // Signs of early, late and perfect presses
    public Color zvsrtEarlyColor = blue,
        zvsrtLateColor = orange,
        zvsrtPerfectColor = green;

    // Arms: what the sleeve painter offers, and where each slot begins
    public Color[] brushColors = [ink, paper, red, orange, yellow, green, teal, blue, violet, pink, silver, plum];
    public Color[] sleeveColors = [red, blue, teal, violet, yellow, green, orange, pink, silver, plum];
    public Color[] skinColors =
    [
        Color.Rgb(0xffd0a3),
        Color.Rgb(0xeda35f),
        Color.Rgb(0xb5653b),
        Color.Rgb(0x7d4038),
        Color.Rgb(0xf08f78),
        Color.Rgb(0xc4604a),
    ];
    public Color[] nailColors = [paper, pink, red, violet, blue, teal, yellow, ink];
    public int[] defaultP1SleeveColor = [0, 2, 3],
        defaultP1SkinColor = [0, 1, 2],
        defaultP1NailColor = [0, 0, 0];
    public int[] defaultP2SleeveColor = [1, 4, 7],
        defaultP2SkinColor = [2, 3, 0],
        defaultP2NailColor = [0, 0, 0];
    public float[] defaultP1PalmLightness = [0.2f, 0.3f, 0.4f],
        defaultP2PalmLightness = [0.4f, 0.5f, 0.2f];
    public ArmSkin armSkin_zir = new(teal, Color.Rgb(0xeda35f), paper, 0.3f),
        armSkin_politician = new(ink, Color.Rgb(0xffd0a3), paper, 0.2f);

    // The desktop inside the story
    public Color desktop_green = green,
        desktop_yellow = yellow,
        desktop_purple = deepViolet,
        desktop_violet = violet;

    // Names of levels in the ward
    public Color levelSelect_notPassedLevelTextOutline = deepBlue,
        levelSelect_passedLevelTextOutline = deepGreen;
    public Color levelSelect_perfectLevelTextOutline = deepYellow,
        levelSelect_lockedLevelTextOutline = ink;

    // Looks of one story level
    public Color techno_additive0 = deepBlue,
        techno_additive1 = Color.black,
        techno_overlay0 = ink.WithAlpha(0.6f),
        techno_overlay1 = Color.clear;
    public Color techno_glow0 = teal,
        techno_glow1 = paper;

    // The editor's switches and marks
    public Color metronome_onColor = green,
        metronome_offColor = steel,
        metronomeXmas_onColor = red,
        metronomeXmas_offColor = deepGreen;
    public Color twoPlayer_onColor = blue,
        twoPlayer_offColor = steel,
        autoplay_onColor = yellow,
        autoplay_offColor = steel;
    public Color followPlayhead_onColor = teal,
        followPlayhead_offColor = steel,
        selectBookmark_onColor = pink,
        selectBookmark_offColor = steel;
    public Color eventTagStripColor = violet,
        eventTagRunStripColor = yellow;
    public Color beatControl_yellowPulseNormal = deepYellow,
        beatControl_yellowPulseHighlighted = yellow;
    public Color beatControl_greenPulseNormal = deepGreen,
        beatControl_greenPulseHighlighted = green;
    public Color addFreetimeControlColor = violet,
        pulseFreetimeControlColor = deepViolet;

    // What an artist allows
    public Color allowedColor = green,
        mostlyAllowedColor = yellow,
        declinedColor = red,
        particallyDeclinedColor = orange;
}
