using System.Numerics;

namespace Zomvara;

/// <summary>
/// Everybody has come up in the lift, and each takes a tune back. Zadi catches the hand that slides off its button. In the end nothing can be
/// lost any more, and somebody else presses.
/// </summary>
public sealed class Level_Montage2(ZVLevelData data) : MontageBoss(data)
{
    private const string dialogueName = "diaMontage";

    // The people in the lift talk until the first beats come at the latest.
    private const int LiftBar = 3;
    private const int FirstBeatBar = 12;

    /// <summary>Whoever misses every sixth beat gets this far, but seldom to the second half.</summary>
    private const int TelephoneBar = 124;
    private const int CatchBar = 191;
    private const int LunchBar = 315;
    private const int ZadiRoom = 1;
    private const int TextRoom = 2;
    private const int KnockRow = 1;
    private const int VuzuzRow = 5;
    private const int CountingLyric = 27;

    /// <summary>The chart counts its sections in "i9". From this one on, nothing can be lost.</summary>
    private const int SafeSection = 3;

    private const float NotesAlpha = 0.8f;
    private const float NotesSeconds = 4;

    private static readonly int[] deaths = [1, 1, 1, 1, 1, 1];
    private static readonly int[] deathsAfterCatch = [1, 1, 1, 1];
    private static readonly int[] deathsAtEnd = [1, 1, 1];

    private scrCareLessParticles careLessParticles = null!;
    private ZadiMidi zadiMidi = null!;
    private LyricsGame? countingLyric;

    /// <summary>The first level must be perfect too.</summary>
    public override bool isPerfectWithSRank => Persistence.GetLevelRank(Level.Montage).perfected;

    /// <summary>Two speak from the lift, and the last word comes from the front row.</summary>
    public override SpeakerPlace? PlaceOf(Character speaker) =>
        (speaker, conductor.barNumber) switch
        {
            (Character.Zir, >= LiftBar and <= FirstBeatBar) => new(0.49f),
            (Character.Girl, >= LiftBar and <= FirstBeatBar) => new(0.57f),
            (Character.Farmer, >= LunchBar) => new(0.23f),
            _ => base.PlaceOf(speaker),
        };

    public override void Init()
    {
        base.Init();
        checkpointBarsDesc = [286, 213, TelephoneBar];
        game.barToSkipToOnSlash = 210;
        bars.Before(1, () => missedOnce |= game.barToScrubTo > 0 && !editorMode);
        bars.Before(1, static () => StoryStage.FindRow(VuzuzRow)?.KeepColors());
        // The first guest's bed comes below yours. From its place among all rows, it would glide over it.
        const int belowYours = scrVfxControl.CanvasHeight / 2 - GC.DefaultVerticalRowSpacing;
        bars.At(2, static () => StoryStage.FindRow(KnockRow)?.Reposition(belowYours, instant: true));
        bars.At(CatchBar, WaitForCatch);
        bars.At(CatchBar + 1, () => scrExecuteOnHit.Clear());
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        MarkAsBoss();
        bossActNum = 7;
        var middle = new Vector3(scrVfxControl.ZVWidth / 2 + ZadiRoom * ZVRoom.RoomsXOffset, scrVfxControl.ZVHeight / 2, 0);
        careLessParticles = LoadLevelAsset("ZVHoodieBoyWard/CareLess/CareLessParticles").GetComponent<scrCareLessParticles>()!;
        careLessParticles.spiralTrans.localPosition = middle;
        foreach (var arm in careLessParticles.spiralSystems)
        {
            arm.lifetime = (arm.lifetime.min * 2, arm.lifetime.max * 2);
            arm.Stop(clear: true);
        }
        careLessParticles.ToggleAllSystemsActive(false);
        zadiMidi = LoadLevelAsset<ZadiMidi>();
        zadiMidi.transform.localPosition = middle + new Vector3(0, ZadiNotes.Below, 0);
        zadiMidi.gameObject.SetActive(false);
        ink.Load(dialogueName);
        yield return Wait.Frame;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        CountOnScoreboard(hitType, beat);
        if (hitType != HitType.Hit && beat.hasHeldPulses && conductor.barNumber is >= 60 and <= 75)
            RunEventWithTag("showHold");
    }

    // Rows and hearts

    /// <summary>The child goes wherever the parent goes.</summary>
    [LevelCall]
    public void LinkRowsSoIDontHaveToVFXThis(int parentID, int childID)
    {
        if (StoryStage.FindRow(parentID) is { } parent && StoryStage.FindRow(childID) is { } child && parent != child)
            child.transform.SetParent(parent.transform);
    }

    [LevelCall]
    public void UnlinkRow(int rowID, int room)
    {
        if (StoryStage.FindRow(rowID) is { } row && game.rooms.ElementAtOrDefault(room) is { } home)
            row.transform.SetParent(home.rowContainer);
    }

    [LevelCall]
    public void InfectAll() => StoryStage.InfectAll();

    [LevelCall]
    public void HideAllCharacters()
    {
        foreach (var row in game.rows)
            row.ent?.Hide(keepCharacterVisible: false, effects: false);
    }

    /// <summary>One hand holds on to another.</summary>
    [LevelCall]
    public void ToggleCatching(int room, bool rightHand, bool on)
    {
        var hands = NamedHands(room);
        (rightHand ? hands.rightArm : hands.leftArm).ToggleCatching(on);
    }

    // Zadi's room

    /// <summary>His files turn in a spiral, and the notes of his song run past.</summary>
    [LevelCall]
    public void ToggleMidi(bool toggle)
    {
        careLessParticles.ToggleIconSpiral(toggle);
        zadiMidi.gameObject.SetActive(toggle);
        foreach (var note in zadiMidi.patterns.SelectMany(static p => p.notes))
        {
            note.renderer.color = note.renderer.color.WithAlpha(0);
            note.renderer.TweenAlpha(NotesAlpha, NotesSeconds, new() { ease = Ease.InSine });
        }
    }

    // The windows

    [LevelCall]
    public void EnableTextPeek() => Peek(TextRoom, 0.5f);

    [LevelCall]
    public void DisableTextPeek()
    {
        game.rooms[TextRoom].peekWindowMode = false;
        game.rooms[TextRoom].customPeekScale = 1;
    }

    /// <summary>The first window shows the hand in its middle when it has fallen to the height of the third one.</summary>
    [LevelCall]
    public void EnableHandPeek()
    {
        if (game.windowChoreographer is not { dancers: [var falling, _, var below, ..] })
            return;
        game.rooms[0].peek.ManualCalibratePeek(new Int2(falling.window.GetCenter().x, below.window.GetCenter().y));
        Peek(0, game.rooms[0].customPeekScale);
    }

    [LevelCall]
    public void DisableHandPeek() => game.rooms[0].peekWindowMode = false;

    [LevelCall]
    public void CancelWindowDance() => game.windowChoreographer?.Cancel();

    // Words

    [LevelCall]
    public void FindLyric() => countingLyric = Vfx.FindLyrics(CountingLyric);

    [LevelCall]
    public void ReplaceLyric(string text)
    {
        if (countingLyric.Exists())
            countingLyric.textDisplay.text = text;
    }

    // The end

    /// <summary>Whoever began at a checkpoint has one mistake at least, so that the run doesn't count as perfect.</summary>
    [LevelCall]
    public void AddMistakeIfMissed()
    {
        if (missedOnce && numMistakes < 1)
            game.mistakesManager.AddMistake(ZVPlayer.P1, 0, 1);
    }

    [LevelCall]
    public void FailBoss()
    {
        if (i9 < SafeSection)
            Fail();
    }

    /// <summary>Runs what the chart has for a failure in this section.</summary>
    [LevelCall]
    public void FailSection() => RunEventWithTag("FailLevel_" + i9);

    [LevelCall]
    public override void RunGameOverDialogue() =>
        PlayGameOverDialogue(
            [new GameOverBarInfo(213, deathsAfterCatch), new GameOverBarInfo(289, deathsAtEnd)],
            new GameOverBarInfo(-1, deaths),
            "GameOver_Montage2"
        );

    protected override void BreakHeart() => FailBoss();

    private void WaitForCatch()
    {
        scrExecuteOnHit.Add(() => RunEventWithTag("zadiCatchEarly"), HitType.EarlyOnly, persistent: true);
        scrExecuteOnHit.Add(() => RunEventWithTag("zadiCatchPerfect"), HitType.Hit, persistent: true);
        scrExecuteOnHit.Add(() => RunEventWithTag("zadiCatchLate"), HitType.LateOnly, persistent: true);
    }

    private static void Peek(int room, float scale)
    {
        game.rooms[room].windowPeekIndex = 0;
        game.rooms[room].customPeekScale = scale;
        game.rooms[room].peekWindowMode = true;
    }
}
