using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The sixth boss is a book that doesn't want to be read. It opens its eyes on the shelves, and counts mistakes instead of broken hearts. In
/// the end the player chooses whether Vuzuz stays.
/// </summary>
public sealed class Level_PaigesReckoning(ZVLevelData data) : ArmLevel(data)
{
    private const string Story = "diaPaigesReckoning";

    /// <summary>From here on nobody can lose.</summary>
    private const int SafeBar = 128;

    /// <summary>The music waits, until the player has answered.</summary>
    private const int ChoiceBar = 129;
    private const int BigEyesRoom = 2;
    private const int SmallEyesRoom = 3;
    private const float SmallEyesSpeed = 0.5f;

    /// <summary>Whites that pass faster flicker. Players can ask for less of that.</summary>
    private const float CalmScrollSpeed = 90;
    private const float SmallBlinkSpeed = 4;
    private const int FirstBeatBar = 12;

    /// <summary>Where the book stands, as a share of the picture's width.</summary>
    private const float ShelfX = 0.66f;
    private const float SpotlightAfter = 2;
    private const float DialogueAfter = 8;

    /// <summary>The middle of player 1's button, from its origin. For player 2 it is mirrored.</summary>
    private static readonly Vector2 buttonMiddle = new(150, -40);

    private static readonly int[] gameOverVariants = [1, 1, 1, 1, 1, 1, 1];

    private readonly BarTable bars = new();
    private ZVManyEyes eyesBig = null!;
    private ZVManyEyes eyesSmall = null!;
    private ZVBossStageText bossText = null!;

    public override bool heartsShowAllMistakes => true;

    /// <summary>Until the song begins, the book speaks from its shelf.</summary>
    public override SpeakerPlace? PlaceOf(Character speaker) =>
        speaker == Character.BookEye && conductor.barNumber < FirstBeatBar ? new(ShelfX) : base.PlaceOf(speaker);

    public override void Init()
    {
        wonBar = SafeBar;
        bars.Before(1, () => missesToCrackHeart = rankLowerBounds[1]);
        bars.At(SafeBar, () => missesToCrackHeart = 999);
        bars.At(ChoiceBar, ShowTicket);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        eyesBig = MakeEyes(BigEyesRoom, small: false);
        eyesSmall = MakeEyes(SmallEyesRoom, small: true);
        bossText = LoadLevelAsset<ZVBossStageText>();
        bossText.gameObject.SetActive(false);
        noBossFail = true;
        game.hpController.noP2BossBar = true;
        game.hpController.player1HP.useMistakes = true;
        levelType = LevelType.Boss;
        bossActNum = 6;
        cutsceneBarsDesc = [(33, 60), (2, 13)];
        yield break;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    public override void OnMistake(RowEntity? ent)
    {
        if (!failedLevel && IsLostBy(missesToCrackHeart) && game.rows[0].ent is { } mark)
            game.FailLevel(mark);
    }

    /// <summary>The red of other bosses would hide the eyes.</summary>
    public override void OnEnterLowHealth() { }

    public override bool FailLevel(RowEntity? ent)
    {
        LevelFailure.SaveRank(game.levelIdentifier);
        failedLevel = true;
        Vfx.KillFlashTextUIAnimations();
        scrExecuteOnPeriodicBeat.Clear();
        Tweens.KillAllExcept(GC.NoKillOnReloadGeneral);
        var reader = game.rows[0].ent?.character;
        reader?.KeepMoving();
        RunEventWithTag("FailLevel");
        AfterInLevel(
            SpotlightAfter,
            () =>
            {
                BossDefeat.TellToRestart();
                BossDefeat.PointSpotlightAt(reader?.transform.position.X ?? 0);
                RunEventWithTag("FailLevelSpotlight");
            }
        );
        AfterInLevel(DialogueAfter, () => PlayGameOverDialogue([], new GameOverBarInfo(-1, gameOverVariants), "GameOver"));
        return true;
    }

    // The ending

    /// <summary>Keeps what the player has answered. In copies of the level, opened as files, the answer changes nothing.</summary>
    [LevelCall]
    public void SetEnding(bool vuzuzStays)
    {
        if (game.levelSource != LevelSource.InternalPath)
            return;
        skippableRankScreen = false;
        customGameoverDescription = ZVString.Get("PaigesReckoning.rankscreen." + (vuzuzStays ? "vuzuzStays" : "vuzuzLeaves"));
        if (game.changesStory)
            Persistence.SetVuzuzEnding(vuzuzStays);
    }

    /// <summary>The player's hand stays in hers, and a press only squeezes it.</summary>
    [LevelCall]
    public void HoldHerHand() => GetArm(ZVEditorConstants.OnTopIndex, leftArm: false).ToggleCatching(true);

    [LevelCall]
    public void SetLevelFailed()
    {
        customGameoverHeader = ZVString.Get("rankscreen.levelFailed");
        customGameoverDescription = ZVString.Get("PaigesReckoning.rankscreen.tryAgain");
    }

    [LevelCall]
    public void SetRankScreenSkippable() => skippableRankScreen = true;

    // The eyes

    [LevelCall]
    public void EyeAngle(float angle, float duration, string easeStr)
    {
        if (StoryStage.FindEase(easeStr) is not { } ease)
            return;
        eyesBig.SetScrollAngle(angle, duration, ease);
        eyesSmall.SetScrollAngle(angle, duration, ease);
    }

    [LevelCall]
    public void EyeScroll(float amount, float duration, string easeStr)
    {
        if (StoryStage.FindEase(easeStr) is not { } ease)
            return;
        if (game.reducedFlash)
            amount = MathF.Min(amount, CalmScrollSpeed);
        eyesBig.SetScrollSpeed(amount, duration, ease);
        eyesSmall.SetScrollSpeed(amount * SmallEyesSpeed, duration, ease);
    }

    [LevelCall]
    public void EyesClose(float percent) => eyesBig.EyesClose(percent);

    [LevelCall]
    public void EyesToggleSmall(bool open)
    {
        foreach (var eye in eyesSmall.all)
            eye.DoBlink(!open, instant: false).timeScale = SmallBlinkSpeed;
    }

    [LevelCall]
    public void EyesToggle(float percent) => eyesBig.EyesToggle(percent);

    [LevelCall]
    public void EyesToggleEqually(float percent) => eyesBig.EyesToggleEqually(percent);

    [LevelCall]
    public void EyesBlink(float percent) => eyesBig.EyesBlink(percent);

    [LevelCall]
    public void StareAtMark() => eyesBig.StareAtRow(0);

    [LevelCall]
    public void StareAtPlayer(bool p2)
    {
        var isLeft = scnGame.GetHandUpdateTypeForPlayer(player1: !p2) == HandUpdateType.LeftHand;
        var button = GetArm(scrHandController.OnTopRoomIndex, isLeft).button.transform;
        eyesBig.StareAtTransform(button, isLeft ? buttonMiddle with { X = -buttonMiddle.X } : buttonMiddle);
    }

    [LevelCall]
    public void SetVerticalShiftSpeed(float speed)
    {
        eyesBig.SetVerticalShiftSpeed(speed);
        eyesSmall.SetVerticalShiftSpeed(speed);
    }

    [LevelCall]
    public void ShowBossText(int room, float xPerc, float yPerc) => StoryStage.ShowTitleAt(bossText, room, xPerc, yPerc);

    // The arms

    /// <summary>Whatever moved the arm before is finished first. While the right arm moves, buttons don't answer.</summary>
    [LevelCall]
    public override void MoveArmX(int room, bool leftArm, float x, float duration, string easeString)
    {
        var arm = GetArm(room, leftArm);
        if (Free(arm, arm.transform, easeString, complete: true) is not { } options)
            return;
        if (!leftArm)
        {
            arm.controller.slidingIn = duration > 0;
            options.onKill = () => arm.controller.slidingIn = false;
        }
        arm.transform.TweenLocalX(x, duration, options);
    }

    [LevelCall]
    public void SetArmZ(int room, bool leftArm, float z)
    {
        var arm = GetArm(room, leftArm).transform;
        Tweens.Kill(arm);
        arm.localPosition = arm.localPosition with { Z = z };
    }

    /// <param name="isP1">Whose arm it becomes if it isn't Vuzuz's.</param>
    [LevelCall]
    public void ChangeArmCharacter(int room, bool leftArm, bool vuzuz, bool isP1)
    {
        var arm = GetArm(room, leftArm);
        if (vuzuz)
            arm.SetToCharacter(Character.Vuzuz);
        else
        {
            arm.player = isP1 ? ZVPlayer.P1 : ZVPlayer.P2;
            arm.SetToCharacter(Character.Player);
            if (isP1)
                scnGame.p1DefibMode = DefibMode.Normal;
            else
                scnGame.p2DefibMode = DefibMode.Normal;
        }
        arm.SetDefibMode(DefibMode.Normal);
    }

    /// <summary>The panel is at the top, because the hands are at the bottom.</summary>
    private static void ShowTicket()
    {
        ink.SetPanelSide(PanelSide.Top);
        ink.Run(Story, "ticket").Prolong(0).WaitForNextBarOnEnd();
    }

    private static ZVManyEyes MakeEyes(int room, bool small)
    {
        var eyes = ZVManyEyes.Make(game.rooms[room].backgroundContainerWorldspace, small);
        eyes.gameObject.SetActive(true);
        return eyes;
    }
}
