namespace Zomvara;

/// <summary>Whatever Lucky looks at stops in the air. The stadium is the third room; what stopped stays behind in the fourth.</summary>
public sealed class Level_Freezeshot(ZVLevelData data) : LevelBase(data)
{
    private const int StadiumRoom = 2;
    private const int AfterimageRoom = 3;
    private const int AfterimageCount = 16;
    private const int HomeDigits = 8;

    // Characters of the scoreboard: a ring in its upper half, and one in its lower half
    private const char HighRing = '\u00b0';
    private const char LowRing = 'o';

    private LightChase lights = null!;
    private Afterimages afterimages = null!;

    private static ZVAthleteWard? stadium => game.rooms[StadiumRoom].athleteWard;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        lights = new LightChase(LightDigit, ClearScoreboard);
        afterimages = Afterimages.Make(AfterimageCount, StadiumRoom, AfterimageRoom);
        yield return Wait.Frame;
    }

    public override void preactions() => stadium?.PrepareBaseballs(conductor.barNumber);

    public override void actions()
    {
        if (conductor.barNumber <= FreezeLights.LastBar)
            FreezeLights.Play(lights, conductor.barNumber);
        else
            stadium?.usingLights = false;
    }

    public override void OnHit(HitType hitType, Beat beat) => stadium?.HitBaseball(hitType, beat);

    /// <param name="colorHex">Six or eight digits: red, green, blue, and how thickly it lies over the picture.</param>
    /// <param name="size">The scale at which afterimages end.</param>
    [LevelCall]
    public void SetAfterimageParams(float pasteSeconds, float fadeSeconds, string colorHex, float size)
    {
        afterimages.pasteIntervalSeconds = pasteSeconds;
        afterimages.fadeTimeSeconds = fadeSeconds;
        afterimages.afterimageColor = RXUtils.HexToColor(colorHex);
        afterimages.scaleTarget = size;
    }

    [LevelCall]
    public void ToggleAfterimages(bool on) => afterimages.Toggle(on);

    [LevelCall]
    public void PasteCurrentFrame() => afterimages.PasteCurrentFrame();

    /// <param name="dusk">From 0, the day, to 1.</param>
    [LevelCall]
    public void SetDusk(float dusk, float seconds) => stadium?.SetDusk(dusk, seconds);

    private static void ClearScoreboard()
    {
        stadium?.usingLights = true;
        stadium?.ClearAllLights();
    }

    /// <summary>The light runs to the right in the upper row and comes back in the lower one.</summary>
    private static void LightDigit(int light)
    {
        ClearScoreboard();
        var home = light < HomeDigits;
        var digit = home ? light : 2 * HomeDigits - light;
        stadium?.SetScoreboardLightWithChar(home, digit, digit % 2 == 0 ? HighRing : LowRing);
    }
}
