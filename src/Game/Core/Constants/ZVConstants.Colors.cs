namespace Zomvara;

// Colours. All of them come from the game's one palette.
public sealed partial class ZVConstants
{
    private static readonly Color ink = Color.Rgb(0x2a1240);
    private static readonly Color plum = Color.Rgb(0x5b3374);
    private static readonly Color paper = Color.Rgb(0xfff3d9);
    private static readonly Color red = Color.Rgb(0xee3350);
    private static readonly Color teal = Color.Rgb(0x1fc4a0);
    private static readonly Color blue = Color.Rgb(0x3566ee);
    private static readonly Color orange = Color.Rgb(0xff7d26);
    private static readonly Color pink = Color.Rgb(0xf45aa5);
    private static readonly Color green = Color.Rgb(0x4fae3d);
    private static readonly Color yellow = Color.Rgb(0xffc629);
    private static readonly Color violet = Color.Rgb(0x9a62ea);
    private static readonly Color deepRed = Color.Rgb(0xa3164f);
    private static readonly Color deepTeal = Color.Rgb(0x0b6a78);
    private static readonly Color deepBlue = Color.Rgb(0x2a2f9e);
    private static readonly Color deepOrange = Color.Rgb(0xc23a2e);
    private static readonly Color deepPink = Color.Rgb(0xa3267f);
    private static readonly Color deepGreen = Color.Rgb(0x17695a);
    private static readonly Color deepYellow = Color.Rgb(0xe07f1d);
    private static readonly Color deepViolet = Color.Rgb(0x5a2fa6);
    private static readonly Color silver = Color.Rgb(0xd5dcec);
    private static readonly Color steel = Color.Rgb(0x8f95c6);

    /// <summary>
    /// The level editor uses these by index: 0 to 5 for its tabs, 3 also for the selection, 9 for the inspector's background, 10 for a new
    /// comment.
    /// </summary>
    public Color[] colorPalette =
    [
        teal,
        blue,
        violet,
        green,
        orange,
        pink,
        red,
        yellow,
        silver,
        paper,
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
        plum,
    ];

    // Players and rows. White stands for the patient's own two colours.
    public Color player1StripColor = blue;
    public Color player2StripColor = orange;
    public Color playerCPUStripColor = steel;
    public Color playerboxP1Color = blue;
    public Color playerboxP2Color = orange;
    public Color playerboxCPUColor = steel;
    public Color particleColor = yellow;
    public Color beatboxColorSmoke = silver.WithAlpha(0.5f);
    public Color hitStripDefaultColor = teal;
    public Color hitStripHoldColor = yellow;
    public Color rowHeaderDefaultColor = Color.white;
    public Color rowHeaderIncompatibleColor = red;

    // Health
    public Color bossHPBarColor = violet;
    public Color player1HPBarColor = blue;
    public Color player2HPBarColor = orange;

    // Marks of early, late and perfect presses
    public Color zvsrtEarlyColor = blue;

    // Arms: the sleeve painter's colours, twelve of each, and the indices that each save slot begins with
    public Color[] brushColors = [ink, paper, red, orange, yellow, green, teal, blue, violet, pink, silver, plum];
    public Color[] sleeveColors = [red, blue, teal, violet, yellow, green, orange, pink, silver, plum, deepTeal, deepRed];
    public Color[] skinColors =
    [
        Color.Rgb(0xffd0a3),
        Color.Rgb(0xeda35f),
        Color.Rgb(0xb5653b),
        Color.Rgb(0x7d4038),
        Color.Rgb(0xf08f78),
        Color.Rgb(0xc4604a),
        paper,
        silver,
        pink,
        violet,
        green,
        teal,
    ];
    public Color[] nailColors = [paper, pink, red, violet, blue, teal, yellow, ink, orange, green, silver, deepRed];

    // The first player begins with a cool sleeve and the second one with a warm one, like their rows.
    public int[] defaultP1SleeveColor = [1, 2, 3];
    public int[] defaultP1SkinColor = [0, 1, 2];
    public int[] defaultP1NailColor = [0, 0, 0];
    public int[] defaultP2SleeveColor = [6, 4, 7];
    public int[] defaultP2SkinColor = [2, 3, 0];
    public int[] defaultP2NailColor = [0, 0, 0];
    public float[] defaultP1PalmLightness = [0.2f, 0.3f, 0.4f];
    public float[] defaultP2PalmLightness = [0.4f, 0.5f, 0.2f];
    public ArmSkin armSkin_zir = new(teal, Color.Rgb(0xeda35f), paper, 0.3f);
    public ArmSkin armSkin_politician = new(ink, Color.Rgb(0xffd0a3), paper, 0.2f);

    // The desktop inside the story
    public Color desktop_yellow = yellow;

    // Outlines of level names in the ward
    public Color levelSelect_notPassedLevelTextOutline = deepBlue;
    public Color levelSelect_passedLevelTextOutline = deepGreen;
    public Color levelSelect_perfectLevelTextOutline = deepYellow;
    public Color levelSelect_lockedLevelTextOutline = Color.Rgb(0x7c66d8);

    // Colour layers of the techno level
    public Color techno_additive0 = deepBlue;
    public Color techno_additive1 = Color.black;
    public Color techno_overlay0 = ink.WithAlpha(0.6f);
    public Color techno_overlay1 = Color.clear;
    public Color techno_glow0 = teal;
    public Color techno_glow1 = paper;

    // The editor's switches and marks
    public Color selectBookmark_onColor = pink;
    public Color selectBookmark_offColor = steel;
    public Color addFreetimeControlColor = violet;
    public Color pulseFreetimeControlColor = deepViolet;

    // What an artist allows
    public Color allowedColor = green;
    public Color mostlyAllowedColor = yellow;
    public Color declinedColor = red;
    public Color particallyDeclinedColor = orange;
}
