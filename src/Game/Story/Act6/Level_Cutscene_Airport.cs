/*
 * Bar 1 sets the starting hour and prepares both wards, and only then does Update begin its work.
 * Each frame it moves hoursPassed on by timescale, wraps it into one day and shows it in both
 * wards, as the time on the clocks and as the light of night. The level steers the pace through
 * DoTimescale.
 */
namespace Zomvara;

/// <summary>She waits at the airport, and at home the days race by: in the second and third room the ward's clocks turn with the light.</summary>
public sealed class Level_Cutscene_Airport(ZVLevelData data) : LevelBase(data)
{
    private const int FirstWardRoom = 1;
    private const int SecondWardRoom = 2;
    private const float HoursInDay = 24;
    private const float SecondsInHour = 3600;

    /// <summary>The hour at which the plane leaves.</summary>
    private const float StartHour = 12.666f;

    /// <summary>The hour on the clocks, from 0 to 24.</summary>
    [LevelCall]
    public float hoursPassed;

    /// <summary>Hours on the clocks for each second.</summary>
    private float timescale;
    private bool wardInitialized;
    private Tween? timescaleTween;

    private static ZVMainWard? ward => game.rooms[FirstWardRoom].hospitalWard;
    private static ZVMainWard? ward2 => game.rooms[SecondWardRoom].hospitalWard;

    public override void actions()
    {
        if (conductor.barNumber != 1)
            return;
        hoursPassed = StartHour;
        Prepare(ward);
        Prepare(ward2);
        wardInitialized = true;
    }

    public override void Update()
    {
        if (!wardInitialized || ward is not { } first)
            return;
        // The timescale is 0 until DoTimescale is called, so the clocks stand at first.
        hoursPassed += Time.deltaTime * timescale;
        // Wraps in both directions: 25.5 becomes 1.5, and with a negative timescale -1 becomes 23.
        hoursPassed = Math.Clamp(hoursPassed - HoursInDay * MathF.Floor(hoursPassed / HoursInDay), 0, HoursInDay);
        // The first ward's curve serves both, so that they are equally dark.
        var night = first.nightTimeCurve.Evaluate(hoursPassed);
        ShowHour(first, night);
        ShowHour(ward2, night);
    }

    [LevelCall]
    public void OpenDoor(bool open) => ward?.SetOfficeDoorOpened(open, 1);

    /// <summary>
    /// Starts from the speed of the moment, so a call in the middle of an earlier change makes no
    /// jump. At a timescale of 6 a day takes four seconds.
    /// </summary>
    [LevelCall]
    public void DoTimescale(float timescale, float duration, string easeString) =>
        Tween.Replace(
            ref timescaleTween,
            Tween.To(
                () => this.timescale,
                v => this.timescale = v,
                timescale,
                duration,
                new() { ease = ZVUtils.ParseEnum(easeString, Ease.Linear) }
            )
        );

    private static void Prepare(ZVMainWard? shown)
    {
        if (shown is null)
            return;
        foreach (var clock in shown.clocks)
            clock.settingManually = true;
        shown.ToggleTVs(false);
        shown.ToggleFireplace(false);
    }

    private void ShowHour(ZVMainWard? shown, float night)
    {
        if (shown is null)
            return;
        // Clocks are given seconds: the starting hour 12.666 becomes about 45598.
        foreach (var clock in shown.clocks)
            clock.SetTime(hoursPassed * SecondsInHour);
        shown.SetNightMode(night);
    }
}
