using System.Numerics;

namespace Zomvara;

/// <summary>
/// One bed goes through every place where the player has been. The last press is perfect, and counts as nothing: the chart fakes a failure,
/// and the second level follows.
/// </summary>
public sealed class Level_Montage(ZVLevelData data) : MontageBoss(data)
{
    private const int CafeBar = 28;
    private const int LastCafeBar = 38;
    private const int WindowsBar = 65;
    private const int CheckpointBar = 71;

    /// <summary>From here on, six notes are left of the song.</summary>
    private const int SixBar = 168;
    private const int CafeRoom = 2;
    private const int BedsRoom = 3;
    private const int ZuredaRow = 7;
    private const float PerfectSignSeconds = 4;
    private const float PipX = 0.73f;

    private static readonly int[] deaths = [1, 1, 1, 1, 1];

    /// <summary>The rooms behind the two windows.</summary>
    private static readonly int[] windowRooms = [0, 1];

    private ZVSamuraiWard samuraiWard = null!;
    private ZVBossStageText bossText = null!;
    private StackingBarista? zureda;
    private bool levelWasAlreadyPassed;

    /// <summary>0 is fresh, 1 tired, anything else very tired. Zureda is there from bar 28 on.</summary>
    [LevelCall]
    public int tiredness
    {
        get => zureda?.tiredness ?? 0;
        set => zureda?.tiredness = value;
    }

    /// <summary>The chart sets "b9" for the part in which nobody can win: what happens there spoils nothing.</summary>
    protected override bool missesCount => !b9;

    /// <summary>In the end and after a failure, Pip speaks from the window at which she has listened.</summary>
    public override SpeakerPlace? PlaceOf(Character speaker) =>
        speaker == Character.SamuraiGirl && (b9 || failedLevel) ? new(PipX) : base.PlaceOf(speaker);

    public override void Init()
    {
        base.Init();
        checkpointBarsDesc = [SixBar, CheckpointBar];
        game.barToSkipToOnSlash = SixBar;
        bars.Before(1, () => missedOnce |= game.barToScrubTo >= SixBar && !editorMode);
        bars.At(CafeBar, OpenCafe);
        bars.At(WindowsBar, () => PeekThroughWindows(true));
        bars.At(CheckpointBar, () => PeekThroughWindows(false));
        bars.At(CheckpointBar - 1, CloseWindowsInJump);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        MarkAsBoss();
        levelWasAlreadyPassed = Persistence.GetLevelRank(Level.Montage).passed;
        var middle = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 0);
        samuraiWard = LoadLevelAsset<ZVSamuraiWard>();
        samuraiWard.transform.localPosition = middle;
        bossText = LoadLevelAsset<ZVBossStageText>();
        // The knitting along the wall would cover the words in any other room.
        bossText.transform.localPosition = new Vector3(BedsRoom * ZVRoom.RoomsXOffset + middle.X, middle.Y, 20);
        yield return Wait.Frame;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        CountOnScoreboard(hitType, beat);
        if (zureda is not { playedHitActionThisFrame: false } || conductor.barNumber is < CafeBar or > LastCafeBar)
            return;
        if (zureda.Throw(hitType != HitType.Hit))
            RunEventWithTag("ThrowCoffee");
    }

    // What the chart calls

    [LevelCall]
    public void ShowSamuraiWard(bool active) => samuraiWard.gameObject.SetActive(active);

    [LevelCall]
    public void OpenSamuraiDoors() => game.StartRoutine(samuraiWard.OpenDoors());

    [LevelCall]
    public void ShowSamuraiLanterns() => samuraiWard.ShowLanterns();

    [LevelCall]
    public void ShowBossText() => StoryStage.ShowTitle(bossText);

    /// <param name="newStack">4 or 20 cups; any other number goes on with the last stack.</param>
    [LevelCall]
    public void StartStack(int newStack) => zureda?.StartStack(newStack is 4 or 20 ? newStack : 0);

    [LevelCall]
    public void EndStack() => zureda?.EndStack();

    [LevelCall]
    public void SetWaveSize(float width, float height) => zureda?.SetWaveSize(width, height);

    [LevelCall]
    public void FastBeatTrigger(bool isFast) => zureda?.FastBeatTrigger(isFast);

    /// <summary>The room's camera stands at its own place while its window is where this one is now.</summary>
    [LevelCall]
    public void CalibratePeek(int roomID, int windowID)
    {
        if (game.windowChoreographer?.dancers.ElementAtOrDefault(windowID) is { } dancer)
            game.rooms.ElementAtOrDefault(roomID)?.peek.ManualCalibratePeek(dancer.window.GetCenter());
    }

    /// <summary>The heart looks as if the next mistake were the last.</summary>
    [LevelCall]
    public void AlmostBreakHeart(int row) => SetHeartMistakes(row, missesToCrackHeart - 1);

    /// <summary>While "b9" is set, this is the failure that belongs to the story.</summary>
    /// <param name="survivedSomehow">The chart finds it in "b2": the player came to the end.</param>
    [LevelCall]
    public void FailBoss(bool survivedSomehow)
    {
        if (!b9)
        {
            Fail();
            return;
        }
        Stop();
        if (game.changesStory)
            KeepResult();
        b2 = survivedSomehow;
        RunEventWithTag("FakeFailLevel");
        // Who sees it for the first time can't leave in the middle.
        if (!editorMode && !levelWasAlreadyPassed)
            scnGame.pauseBlocked = true;
    }

    [LevelCall]
    public override void RunGameOverDialogue() => PlayGameOverDialogue([], new GameOverBarInfo(-1, deaths), "GameOver_Montage");

    /// <summary>Says that the run was perfect. Copies of the level, opened as files, change nothing in the story.</summary>
    [LevelCall]
    public void SetLevelAsPassed()
    {
        if (!game.changesStory)
            return;
        KeepResult();
        if (levelWasAlreadyPassed && !missedOnce && !game.GetPassedLevelWithoutCheckpoints)
            game.statusText.SetStatusText(ZVString.Get("rankscreen.bossPerfectCaps"), null, PerfectSignSeconds, narrate: true);
    }

    /// <summary>The ward goes on with the second level.</summary>
    [LevelCall]
    public void PrepNextLevel()
    {
        if (game.changesStory)
            Persistence.SetLastPlayedLevel(Level.Montage2);
    }

    /// <summary>Whoever closes the game before the second level begins has won this one all the same.</summary>
    private void KeepResult()
    {
        game.rankscreen.SaveCurrentBossLevelAsPassed(perfectRun: !missedOnce);
        Persistence.SetLastPlayedLevel(Level.Montage2);
        Persistence.SaveCurrentSlot();
    }

    protected override void BreakHeart() => FailBoss(survivedSomehow: false);

    private void OpenCafe()
    {
        if (game.rooms[CafeRoom].coffeeShop is { } shop)
            zureda = new StackingBarista(this, shop, ZuredaRow);
        else
            Log.Warning("The third room has no café: no cups are thrown");
    }

    /// <summary>The song clock jumps to a moment before the checkpoint, in which the chart hasn't put the two rooms together again.</summary>
    private static void CloseWindowsInJump()
    {
        if (conductor.isScrubbing)
            scrExecuteOnCertainBeat.Clear(execute: true);
    }

    private static void PeekThroughWindows(bool on)
    {
        foreach (var room in windowRooms)
        {
            game.rooms[room].windowPeekIndex = room;
            game.rooms[room].peekWindowMode = on;
        }
    }
}
