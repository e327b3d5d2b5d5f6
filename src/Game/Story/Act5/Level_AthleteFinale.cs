using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara;

/// <summary>
/// The boss of the gym. Lucky bats, with no charm left but the ball; the Samurai beside him takes the cups that Zureda throws. The last ball
/// stays up over the roof until the leaves turn.
/// </summary>
public sealed partial class Level_AthleteFinale(ZVLevelData data) : RooftopLevel(data)
{
    private const string DialogueFile = "diaAthleteFinale";
    private const int MistakesToFail = 25;
    private const int NeverFails = 999;
    private const int LuckyRow = 0;
    private const int SamuraiRow = 1;
    private const int SecondLuckyRow = 2;
    private const int SecondSamuraiRow = 3;
    private const int ZuredaRow = 10;
    private const int OrderPerLayer = 10;

    /// <summary>The last press falls on the end of this bar, when the chart's lucky ball arrives. No other ball comes for it.</summary>
    private const int LastBarWithPresses = 197;

    /// <summary>From here on nobody can lose: the ball stays up until the leaves turn.</summary>
    private const int SafeBar = 199;
    private const int FirstBarOfCups = 71;
    private const int LastBarOfCups = 99;

    /// <summary>The digit of the scoreboard beside which the chart's clover hangs.</summary>
    private const int LuckDigit = 9;

    /// <summary>For the first, second, third and any later defeat there is one dialogue each.</summary>
    private static readonly int[] deaths = [1, 1, 1, 1];

    /// <summary>Zureda throws a cup for each oneshot.</summary>
    [LevelCall]
    public bool samuraiHittingCups;

    /// <summary>A baseball comes for each oneshot. While there are cups too, each patient gets only his own.</summary>
    [LevelCall]
    public bool hittingBaseballs;

    /// <summary>The health of the boss.</summary>
    [LevelCall]
    public int notesCount = 29;

    private readonly BarTable bars = new();
    private ZVBossStageText bossText = null!;
    private ThrownCups? cups;
    private SpecialBaseball? specialBall;
    private int hits;
    private bool dealBossDamage;
    private bool startedRooftopTransition;

    private static ZVAthleteWard? stadium => game.rooms[0].athleteWard;

    /// <summary>In the talk about the cups, the text lies over Zureda, so everybody has a portrait.</summary>
    public override SpeakerPlace? PlaceOf(Character speaker) =>
        conductor.barNumber is >= FirstBarOfCups and <= LastBarOfCups ? null : base.PlaceOf(speaker);

    /// <summary>On a Mac, the store's overlay lies over windows that dance on the desktop.</summary>
    public override string? warning =>
        OperatingSystem.IsMacOS() && SteamWorkshop.OverlayEnabled() && game.windowChoreographer is RealWindowChoreographer
            ? ZVString.Get("level.AthleteFinale.warning")
            : null;

    public override void Init()
    {
        checkpointBarsDesc = [FirstBarOfCups];
        wonBar = SafeBar;
        cutsceneBarsDesc = [(199, 222), (133, 160), (FirstBarOfCups, LastBarOfCups)];
        songsUsed = ["sndDDS"];
        game.barToSkipToOnSlash = 151;
        // With two players, the hands would lie over the lowest row.
        hideHandsAfterStart = GC.twoPlayerMode;
        ink.Load(DialogueFile);
        bars.Before(1, SetUp);
        bars.At([163, 193], () => SetFight(true));
        bars.At([183], () => SetFight(false));
        bars.At(SafeBar, () => dealBossDamage = false);
        bars.At(SafeBar, () => missesToCrackHeart = NeverFails);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        missesToCrackHeart = MistakesToFail;
        levelType = LevelType.Boss;
        bossActNum = 5;
        SetUpFlashMarginFeedback(RowType.Oneshot, 1, flash: false);
        bossText = LoadLevelAsset<ZVBossStageText>();
        bossText.transform.localPosition = new Vector3(
            scrVfxControl.ZVWidth * 0.5f + ZVRoom.RoomsXOffset,
            scrVfxControl.ZVHeight * 0.5f,
            20
        );
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        bars.StartPrebar();
        if (samuraiHittingCups)
            PrepareCups(conductor.barNumber);
        if (hittingBaseballs)
            stadium?.PrepareBaseballs(conductor.barNumber, GetsBall);
    }

    public override void actions() => bars.StartBar();

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (hitType == HitType.Hit && PatientOf(beat.rowID) is { } patient)
            cups?.Hit(beat, patient);
        stadium?.HitBaseball(hitType, beat);
        if (hitType == HitType.Hit)
        {
            hits++;
            ShowHits();
        }
        if (dealBossDamage)
            game.hpController.bossHP.DealDamage(hitType, 1, instant: false);
    }

    public override bool FailLevel(RowEntity? ent)
    {
        var lucky = game.rows[LuckyRow].ent?.character;
        var defeat = new BossDefeat(this, lucky)
        {
            isCalm = true,
            description = "AthleteFinale.GameOver",
            bossX = lucky?.transform.position.X ?? 0,
        };
        defeat.Play(
            ent,
            () =>
                PlayGameOverDialogue(
                    [new GameOverBarInfo(99, deaths), new GameOverBarInfo(151, deaths), new GameOverBarInfo(185, deaths)],
                    new GameOverBarInfo(-1, deaths),
                    "GameOver"
                )
        );
        HideEntities();
        RunEventWithTag("FailLevel");
        return true;
    }

    // What the chart calls

    /// <summary>The speeds are always 1.</summary>
    [LevelCall]
    public void ShowBossText(float enterSpeed, float waitSpeed, float exitSpeed) => StoryStage.ShowTitle(bossText);

    /// <param name="step">0 turns the sky to autumn, 1 the town, 2 the roof; 3 shows both seasons at once.</param>
    [LevelCall]
    public void RooftopTransition(int room, int step)
    {
        if (FindRooftop(room) is not { } roof)
            return;
        Transform[] summer = [roof.summerSky, roof.summerSkyscrapers, roof.summerRoof];
        Transform[] autumn = [roof.autumnSky, roof.autumnSkyscrapers, roof.autumnRoof];
        if (!startedRooftopTransition)
        {
            startedRooftopTransition = true;
            roof.autumnParent.SetActive(true);
            foreach (var layer in autumn)
                layer.gameObject.SetActive(false);
        }
        if (step is >= 0 and < 3)
        {
            summer[step].gameObject.SetActive(false);
            autumn[step].gameObject.SetActive(true);
        }
        else if (step == 3)
            foreach (var layer in (ReadOnlySpan<Transform>)[.. summer, .. autumn])
                layer.gameObject.SetActive(true);
    }

    /// <param name="skipTo">0 throws the ball from the start, 0.5 from the middle of its way.</param>
    [LevelCall]
    public void ThrowSpecialBall(int row, float beats, float skipTo)
    {
        if (StoryStage.FindRow(row) is { } patient)
            specialBall?.Throw(patient, beats, skipTo);
    }

    [LevelCall]
    public void DoSpecialBallSpeed(float speed, float beats, string easeStr) =>
        specialBall?.SetSpeed(speed, beats, ZVUtils.ParseEnum(easeStr, Ease.Linear));

    [LevelCall]
    public void TryHitSpecialBall(int row, float beats)
    {
        if (StoryStage.FindRow(row) is not null)
            specialBall?.TryHit(row, beats);
    }

    [LevelCall]
    public void HitSpecialBall(int row, float beats)
    {
        if (StoryStage.FindRow(row) is { } patient)
            specialBall?.Hit(patient, beats);
    }

    [LevelCall]
    public void SetCharacterLayer(int row, int layer) =>
        StoryStage.FindRow(row)?.character.GetComponent<SpriteRenderer>()?.sortingOrder = layer * OrderPerLayer;

    [LevelCall]
    public void ShowRivar(bool show) => stadium?.ToggleRivar(show);

    [LevelCall]
    public void TogglePhysioLights(bool on) => stadium?.TweenPhysioLightingAlpha(on ? 1 : 0, 0);

    /// <summary>The scoreboard counts the hits, and says how much luck is left: none.</summary>
    [LevelCall]
    public void SetScoreboard(bool on)
    {
        stadium?.ToggleScoreboardLights(on);
        stadium?.SetScoreboardLightsWithString(home: false, "0", LuckDigit);
        ShowHits();
    }

    [LevelCall]
    public void SetRain(float baseballsPerSecond) => stadium?.SetRain(baseballsPerSecond);

    [LevelCall]
    public void KillRain() => stadium?.KillRain();

    [LevelCall]
    public void PlayLightning(bool showTeam) => stadium?.AnimateLightning(showTeam);

    /// <summary>One of the alerts of Windows: 1 is its beep, 2 an error, 3 a warning, 4 a question, anything else a message.</summary>
    [LevelCall]
    public void PlaySystemErrorSound(int num)
    {
        if (scnBase.isWindows)
            MessageBeep(
                num switch
                {
                    1 => 0,
                    2 => 0x10,
                    3 => 0x30,
                    4 => 0x20,
                    _ => 0x40,
                }
            );
    }

    [LibraryImport("user32.dll")]
    private static partial int MessageBeep(uint type);

    /// <summary>At the left end of the board. Its usual place lies behind the words that judge each press.</summary>
    private void ShowHits() => stadium?.SetScoreboardLightsWithString(home: true, $"{hits:00}");

    private void SetUp()
    {
        ShowRivar(true);
        if (stadium is { } ward)
        {
            specialBall = new SpecialBaseball(ward);
            // Balls fly over the roof and in the café too, where the stadium itself is hidden.
            ward.baseballHolder.SetParent(game.rooms[0].transform);
        }
        if (StoryStage.FindRow(ZuredaRow) is { } zureda && game.rooms[0].coffeeShop is { } shop)
        {
            var drawn = zureda.character.GetComponent<SpriteRenderer>()!;
            drawn.sortingLayer = SortingLayer.Background;
            drawn.sortingOrder = 5;
            cups = new ThrownCups(shop, zureda.character);
        }
        game.hpController.bossHP.SetMaxHP(notesCount, compensateMisses: true);
        HurtLuckyInstead(SamuraiRow, LuckyRow);
        if (GC.twoPlayerMode)
            HurtLuckyInstead(SecondSamuraiRow, SecondLuckyRow);
    }

    /// <summary>From now on, every cup that this samurai misses hurts the Lucky of the same player.</summary>
    private void HurtLuckyInstead(int samurai, int lucky) =>
        scrExecuteOnHit.Add(
            () =>
            {
                game.rows[lucky].ent?.CrackAdvance(mistakeWeight, ignoreBoss2Hack: false);
                game.rows[samurai].ent?.Heal(mistakeWeight);
            },
            HitType.AnyMiss,
            persistent: true,
            rowID: samurai
        );

    private void SetFight(bool on)
    {
        dealBossDamage = on;
        mistakeWeight = on ? 2 : 1;
    }

    private void PrepareCups(int bar)
    {
        game.rows[ZuredaRow].ent?.KeepColors();
        foreach (var beat in game.beats)
            if (
                beat is BeatOneshot { unhittable: false } oneshot
                && beat.bar == bar
                && GetsCup(beat)
                && PatientOf(beat.rowID) is { } patient
            )
                cups?.Prepare(oneshot, patient, baristaThrows: patient == game.rows[SamuraiRow].ent);
    }

    private bool GetsCup(Beat beat) => !hittingBaseballs || beat.rowID is SamuraiRow or SecondSamuraiRow;

    private bool GetsBall(Beat beat) => !IsLastPress(beat) && (!samuraiHittingCups || !GetsCup(beat));

    private static bool IsLastPress(Beat beat) =>
        beat.bar == LastBarWithPresses && beat.inputTimeSansCalibration > conductor.startOfNextBar + 1.5 * conductor.crotchet;

    /// <summary>Whom a cup for this row flies to: each player has a samurai, and a single player's takes all cups.</summary>
    private static RowEntity? PatientOf(int row)
    {
        if (!GC.twoPlayerMode)
            return game.rows[SamuraiRow].ent;
        return row is SamuraiRow or SecondSamuraiRow ? game.rows[row].ent : null;
    }

    private void HideEntities()
    {
        foreach (var sprite in sprites.Values)
            sprite.gameObject.SetActive(false);
        foreach (var row in game.rows)
            row.ent?.Hide(keepCharacterVisible: false, effects: false);
    }
}
