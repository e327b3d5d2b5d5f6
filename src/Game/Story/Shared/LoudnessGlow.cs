namespace Zomvara;

/// <summary>Lets rows and hands glow with the music: the louder, the brighter. Players who asked for fewer flashes see none of it.</summary>
public sealed class LoudnessGlow(LevelBase level) : ZVClass
{
    // For silence and for full loudness. All that glows is a multiple of these.
    private const float Quiet = 0.03f;
    private const float Loud = 0.3f;
    private const float ColorsForLoudness = 10;
    private const float Paleness = 0.4f;

    public readonly List<Row> rows = [];
    public bool includesHands;

    /// <summary>Null takes the mean of the two colours of the first room's kaleidoscope.</summary>
    public Color? color;

    /// <summary>A factor on the strength.</summary>
    public float strength = 1;

    public void Start()
    {
        if (!game.reducedFlash)
            scrVolumeTracker.Add(Shine, Quiet, Loud);
    }

    private void Shine(float loudness)
    {
        // The player can ask for it in a pause.
        if (game.reducedFlash)
            loudness = 0;
        var pale = Color.Lerp(color ?? KaleidoscopeColor(loudness), Color.white, Paleness);
        var additive = pale.WithAlpha(loudness * 6 * strength);
        var border = new Color(1, loudness * 20, 1, loudness * 10 * strength);
        foreach (var row in rows)
        {
            if (!row.ent.Exists())
                continue;
            row.ent.SetOverrideAdditiveColor(additive);
            row.ent.SetBorderColor(border);
        }
        if (!includesHands)
            return;
        level.SetAllHandsAdditiveColor(additive);
        level.SetAllHandsBorderColor(border.r, border.g, border.b, border.a, 0);
    }

    private static Color KaleidoscopeColor(float loudness)
    {
        if (game.rooms[0].kaleidoscope is not { } shown)
            return Color.white;
        var (a, b) = (shown.colorA, shown.colorB);
        var half = ColorsForLoudness * loudness / 2;
        return new Color((a.r + b.r) * half, (a.g + b.g) * half, (a.b + b.b) * half);
    }
}
