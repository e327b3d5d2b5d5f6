namespace Zomvara;

/// <summary>The light of bright things in a theme.</summary>
public readonly record struct ThemeGlow(Color Tint, float Threshold, float Amount, float KernelSize)
{
    public float MediumKernelScale { get; init; } = 1;
    public float LargeKernelScale { get; init; } = 3;
}

/// <summary>What a theme does to the camera and the rows of its room, beside the place that it shows.</summary>
public readonly record struct ThemeLook()
{
    private static readonly Color shiningGround = Color.Rgb(0xe3f8ec);
    private static readonly Color deepRed = Color.Rgb(0x220000);

    private static readonly ThemeLook sunset = new()
    {
        Rows = RowPaint.Shadow,
        Glow = new ThemeGlow(Color.Rgb(0xff6215), 0.4f, 2.18f, 59),
        Vignette = true,
    };

    private static readonly ThemeLook night = new()
    {
        Rows = RowPaint.Moonlight,
        Glow = new ThemeGlow(Color.Rgb(0x2641fb), 0.14f, 3.36f, 74.9f),
        Vignette = true,
    };

    private static readonly ThemeLook peach = new()
    {
        Ground = Color.Rgb(0xff9955),
        Rows = RowPaint.FaintShadow,
        Vignette = true,
    };

    private static readonly ThemeLook cubes = new() { Ground = shiningGround, RowsShine = true };
    private static readonly ThemeLook hearts = new() { Ground = deepRed, RowsShine = true };
    private static readonly ThemeLook shining = new() { RowsShine = true };
    private static readonly ThemeLook ward = new() { RowOffset = -40 };
    private static readonly ThemeLook stadium = new() { RowOffset = -6 };

    /// <summary>The first look of each theme, and its others. A theme that isn't here changes neither camera nor rows.</summary>
    private static readonly Dictionary<ZVTheme, ThemeLook[]> all = new()
    {
        [ZVTheme.Intimate] = [peach with { Rain = true }, peach],
        [ZVTheme.IntimateSimple] = [peach],
        [ZVTheme.InsomniacDay] = [sunset, night],
        [ZVTheme.InsomniacNight] = [night],
        [ZVTheme.Sky] = [sunset, night],
        [ZVTheme.NightSky] = [night],
        [ZVTheme.Matrix] = [new() { Rows = RowPaint.Neon }],
        [ZVTheme.NeonMuseum] = [shining],
        [ZVTheme.CrossesStraight] = [shining],
        [ZVTheme.CrossesFalling] = [shining],
        [ZVTheme.CubesFalling] = [cubes, cubes with { Vignette = true }],
        [ZVTheme.CubesFallingNiceBlue] = [cubes with { Vignette = true }],
        [ZVTheme.Kaleidoscope] = [new() { Ground = Color.black }],
        [ZVTheme.PoliticiansRally] =
        [
            new()
            {
                Ground = Color.black,
                Rows = RowPaint.BlackLine,
                RowOffset = -20,
            },
        ],
        [ZVTheme.BackAlley] =
        [
            new()
            {
                Rows = RowPaint.Neon,
                Glow = new ThemeGlow(Color.Rgb(0xee95e1), 0.24f, 0.94f, 42.9f) { MediumKernelScale = 1.9f, LargeKernelScale = 3.8f },
                Vignette = true,
            },
        ],
        [ZVTheme.HospitalWard] = [ward],
        [ZVTheme.HospitalWardNight] = [ward],
        [ZVTheme.FloatingHeart] = [hearts],
        [ZVTheme.FloatingHeartWithCubes] = [hearts],
        [ZVTheme.FloatingHeartBroken] = [hearts],
        [ZVTheme.FloatingHeartBrokenWithCubes] = [hearts],
        [ZVTheme.ZenGarden] = [new() { Ground = Color.Rgb(0x2e1c6e) }],
        [ZVTheme.Tutorial] = [new() { Ground = Color.Rgb(0xe2ba1c), Rows = RowPaint.FaintShadow }],
        [ZVTheme.Stadium] = [stadium],
        [ZVTheme.StadiumStormy] = [stadium],
        [ZVTheme.AthleteWard] = [stadium],
        [ZVTheme.AthleteWardNight] = [stadium],
    };

    /// <summary>Behind everything.</summary>
    public Color? Ground { get; init; }

    /// <summary>How the rows stand out, unless the level paints them itself.</summary>
    public RowPaint? Rows { get; init; }

    /// <summary>The rows shine, whatever the level says.</summary>
    public bool RowsShine { get; init; }
    public ThemeGlow? Glow { get; init; }
    public bool Vignette { get; init; }

    /// <summary>Rain runs down the camera's glass.</summary>
    public bool Rain { get; init; }

    /// <summary>How far the rows stand above the middle of the picture, in levels that let the place move them.</summary>
    public float RowOffset { get; init; }

    public static ThemeLook Of(ZVTheme theme, int variant) =>
        all.GetValueOrDefault(theme) is { } looks ? looks[Math.Clamp(variant, 0, looks.Length - 1)] : new ThemeLook();
}
