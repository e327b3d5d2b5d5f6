namespace Zomvara;

/// <summary>
/// The last fight, for the player's own bed. It has two levels. The mistakes of all rows count together, and every heart shows them.
/// </summary>
public abstract class MontageBoss(ZVLevelData data) : LevelBase(data)
{
    /// <summary>Windows grow up to this share of the stage.</summary>
    private const float LargestWindow = 0.551f;

    /// <summary>Windows in which pixels have whole steps are the sharpest. They must have this share of the largest size.</summary>
    private const float LeastShareOfLargest = 0.9f;

    protected readonly BarTable bars = new();

    /// <summary>The run isn't perfect, or didn't begin with the first bar.</summary>
    protected bool missedOnce;

    private bool hasLost;

    public override bool beginsInOneWindow => true;

    /// <summary>Whether mistakes count at the moment.</summary>
    protected virtual bool missesCount => true;

    /// <summary>A failure that belongs to the story is none.</summary>
    public override bool isDefeat => hasLost;

    /// <summary>Each level has one, in a room of its own.</summary>
    private static ZVAthleteWard? stadium => game.rooms.FirstOrDefault(static r => r.athleteWard.Exists())?.athleteWard;

    public override void Init() => bars.Before(1, SetUp);

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    public override void OnMistake(RowEntity? ent)
    {
        if (failedLevel)
            return;
        missedOnce |= missesCount;
        if (IsLostBy(missesToCrackHeart))
            BreakHeart();
        else
            ShowMistakesTogether();
    }

    [LevelCall]
    public void TellToRestart() => BossDefeat.TellToRestart();

    /// <summary>Plays the words for the place where the player failed, and leaves the level.</summary>
    [LevelCall]
    public abstract void RunGameOverDialogue();

    /// <summary>The ghost of the top floor has shown who it is before the level begins.</summary>
    [LevelCall]
    public void LiftSheet(int room) => game.rooms[room].abandonedWard?.LiftSheet();

    [LevelCall]
    public void LeaveWindow(int room) => game.rooms[room].abandonedWard?.LeaveWindow();

    // The stadium

    [LevelCall]
    public void SetScoreboardLights(bool home, string text, int startIndex) =>
        stadium?.SetScoreboardLightsWithString(home, text, startIndex);

    /// <summary>Leaves what stands at the right of the text, such as the score.</summary>
    [LevelCall]
    public void SetScoreboardLightsGentle(bool home, string text, int startIndex) =>
        stadium?.SetScoreboardLightsWithString(home, text, startIndex, eraseLightsToRight: false);

    [LevelCall]
    public void ClearAllScoreboardLights() => stadium?.ClearAllLights();

    [LevelCall]
    public void SetTrackingScore(bool on) => stadium?.trackingScore = on;

    protected static void CountOnScoreboard(HitType hitType, Beat beat)
    {
        if (stadium is { trackingScore: true } scoreboard)
            scoreboard.UpdateScoreboard(hitType, beat, home: beat.player == ZVPlayer.P1);
    }

    protected abstract void BreakHeart();

    /// <summary>Called while the level loads.</summary>
    protected void MarkAsBoss()
    {
        noBossFail = manualHeartCrack = true;
        levelType = LevelType.Boss;
    }

    /// <summary>Everything stops, and the chart shows the end.</summary>
    protected void Stop()
    {
        game.FailLevelLite();
        failedLevel = true;
    }

    protected void Fail()
    {
        hasLost = true;
        Stop();
        game.windowChoreographer?.Cancel();
        game.NoteDefeat();
        LevelFailure.SaveRank(game.levelIdentifier);
        RunEventWithTag("FailLevel");
    }

    private void SetUp()
    {
        RestWindows(true);
        scnGame.pauseBlocked = false;
        missesToCrackHeart = rankLowerBounds[1];
        MeasureWindows();
    }

    /// <summary>
    /// Tells the chart in f1 by how much it can enlarge its windows. In those of the usual size, beats and hands are hard to see.
    /// </summary>
    private void MeasureWindows()
    {
        f1 = 1;
        if (game.windowChoreographer is not { } choreographer)
            return;
        var (width, height) = choreographer.WindowDanceResolution;
        var whole = MathF.Min((float)width / scrVfxControl.CanvasWidth, (float)height / scrVfxControl.CanvasHeight);
        var largest = LargestWindow * whole;
        var inWholeSteps = MathF.Floor(largest);
        var scale = inWholeSteps >= LeastShareOfLargest * largest ? inWholeSteps : largest;
        f1 = MathF.Max(1, scale / choreographer.GetWindowScaleForDancing());
    }
}
