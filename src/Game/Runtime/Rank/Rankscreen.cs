using System.Globalization;

namespace Zomvara;

/// <summary>
/// Shows the result of a level in three steps: a header, then the rank, which is also saved, and a description. After that, the level is
/// left. Events of the level start each step, but the player can press to go on earlier.
/// </summary>
public partial class Rankscreen : ZVBase
{
    public const float minSecondsOnGameOverToExit = 1;

    private const float NotSet = -100000;
    private const float FailedExitSeconds = 3;
    private const float LeavingTimes = 1.5f;
    private const float SecondsToReadMistakes = 2;
    private const int Header = 1;
    private const int RankShown = 2;
    private const int Description = 3;
    private const int Leaving = 4;

    private int trueGameover;

    private int autoGameover;
    private Rank mRank = Rank.F;
    private float secondsToExit = NotSet;
    private bool exiting;
    private double rankscreenShowReferenceTime;

    /// <summary>Until then, a press doesn't leave the mistakes of each player: they are shown nowhere else.</summary>
    private double mistakesReadAt;

    /// <summary>The level that comes next. Without one, the player returns to the level select.</summary>
    public string? levelToJump;

    /// <summary>A press leads from one step to the next, and then out of the level.</summary>
    public bool isLedByPresses =>
        trueGameover > 0
        && (trueGameover < Leaving || secondsToExit <= 0)
        && game.currentLevel is { skippableRankScreen: true, isDefeat: false };

    /// <summary>The rank that is shown doesn't cure the patient. The way to another try without the lesson is the pause menu.</summary>
    public bool asksForAnotherTry => tryAgain.gameObject.activeInHierarchy;

    /// <summary>Only a part of the fight was played, which is never perfect.</summary>
    private static bool beganAtCheckpoint => !editorMode && game.barToScrubTo > 0;

    public bool isAnySRank => mRank.ToNormal() == Rank.S;

    /// <summary>
    /// Goes on by one step. If the player has pressed ahead of the level, the level's own steps do nothing until it has caught up.
    /// </summary>
    public void AdvanceGameover(bool isPlayer)
    {
        if (game.failedLevel || game.isJumpingToCheckpoint || trueGameover >= Leaving)
            return;
        if (!isPlayer && trueGameover >= ++autoGameover)
            return;
        trueGameover++;
        if (trueGameover == Header)
        {
            rankscreenShowReferenceTime = Time.unscaledTime;
            game.windowChoreographer?.Cancel();
        }
        if (game.levelSource == LevelSource.CutscenesPath)
        {
            if (trueGameover == Description)
                scnBase.GoToLevelSelect();
            return;
        }
        var silent = game.currentLevel.skipRankText;
        if (trueGameover == Header && !silent)
            ShowHeaderRankText();
        if (trueGameover == RankShown)
            ShowAndSaveRank(game.currentLevel.failedLevel, silent);
        if (trueGameover == Description && !silent)
            ShowRankDescription();
    }

    public void ExitLevelAfterSeconds(float seconds, bool closeBlades)
    {
        trueGameover = Leaving;
        if (editorMode || exiting)
            return;
        secondsToExit = secondsToExit == NotSet ? seconds : MathF.Min(secondsToExit, seconds);
    }

    public void SaveCurrentBossLevelAsPassed(bool perfectRun)
    {
        if (game.currentLevel.dogMode)
            return;
        Persistence.SetLastPlayedLevel(game.levelIdentifier);
        Persistence.SetCheckpoint(game.levelIdentifier, 0);
        // A fight allows more mistakes than a rank that cures other patients.
        PlayerAdvice.NoteResult(game.levelIdentifier, isCured: true);
        var rank = game.GetPassedLevelWithoutCheckpoints ? Rank.BossNoCheckpoints : Rank.BossClear;
        Persistence.SetLevelRank(game.levelIdentifier, perfectRun ? Rank.BossPerfect : rank);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (game.pauseMenu.showing)
            return;
        FollowSkippable();
        if (trueGameover == 0)
            return;
        Animate();
        if (trueGameover < Leaving)
        {
            if (!game.currentLevel.skippableRankScreen)
                return;
            if (ZVInput.anyPlayerPress && !game.hasJustResumed && Time.unscaledTime >= mistakesReadAt)
                AdvanceGameover(isPlayer: true);
            else
                SayThatAPressGoesOn();
            return;
        }
        if (editorMode || exiting)
            return;
        secondsToExit -= Time.unscaledDeltaTime;
        if (secondsToExit > 0)
            return;
        ShowSmallHand();
        if (Time.unscaledTime - rankscreenShowReferenceTime <= minSecondsOnGameOverToExit)
            return;
        exiting = true;
        StartRoutine(Leave());
    }

    private IEnumerator<Wait> Leave()
    {
        var seconds = gc.bladeRotationDuration * LeavingTimes;
        game.CloseBlades(seconds);
        yield return Wait.RealSeconds(seconds);
        // Whoever pauses while the curtain closes may want another try. If so, the pause lasts until the level is loaded again.
        // Loading the next scene would stop the menu on its way out.
        yield return Wait.Until(static () => !game.paused && !game.pauseMenu.isInSight);
        ZVInput.NoteEndOfLevel();
        if (levelToJump is null)
            game.EndLevel();
        else
        {
            GC.twoPlayerMode = false;
            scnBase.GoToLevel(levelToJump);
        }
    }

    private void ShowAndSaveRank(bool bossLevelFailed, bool onlySavePersistence)
    {
        var level = game.currentLevel;
        mRank = level.GetRankFromMistakes();
        if (beganAtCheckpoint && isAnySRank)
            mRank = Rank.A;
        if (!editorMode)
            Save(bossLevelFailed);
        if (onlySavePersistence)
            return;
        ShowRank();
        game.mistakesManager.SaveMistakesData();
    }

    private void Save(bool bossLevelFailed)
    {
        var level = game.currentLevel;
        if (bossLevelFailed && level.levelType == LevelType.Boss)
            mRank = Rank.F;
        game.IncrementLevelTries();
        if (game.changesStory)
            SaveStoryLevel(level, bossLevelFailed);
        else if (!game.isVisit)
        {
            var key = CustomLevelKey();
            var speed = scnGame.levelSpeed;
            if (Persistence.IsBetterRank(mRank, Persistence.GetCustomLevelRank(key, speed)))
                Persistence.SetCustomLevelRank(key, mRank, speed);
            if (level.useScore)
            {
                Persistence.SetLevelScore(key, level.i1);
                Persistence.SaveCurrentSlot();
            }
        }
        SpeedrunValues.currentGameState = GameState.RankShown;
    }

    private void SaveStoryLevel(LevelBase level, bool bossLevelFailed)
    {
        SpeedrunValues.rank = mRank;
        var id = game.levelIdentifier;
        if (level.useScore)
            Persistence.SetLevelScore(id, level.i1);
        if (level.dogMode || level.levelType is LevelType.Tutorial)
            return;
        Persistence.SetLastPlayedLevel(id);
        if (level.levelType == LevelType.Intro)
            return;
        if (level.levelType == LevelType.Boss && !bossLevelFailed)
        {
            SaveCurrentBossLevelAsPassed(level.numMistakes == 0 && !beganAtCheckpoint);
            return;
        }
        PlayerAdvice.NoteResult(id, mRank.passed);
        if (level.levelType != LevelType.Boss)
            Persistence.SetLevelRank(id, mRank);
    }

    /// <summary>The name under which the rank of this level is saved: the hash of the level, or that of its folder's name.</summary>
    private static string CustomLevelKey()
    {
        var folder = Path.GetFileName(Path.GetDirectoryName(Path.GetFullPath(scnGame.currentLevelPath ?? "level"))) ?? "";
        return scnBase.CurrentLevelHash ?? ZVUtils.GetHash(folder);
    }

    private string DescriptionForRank(LevelBase level) =>
        mRank == Rank.Splus && level.highestRankDescription is { } own ? own : level.rankDescriptions[mRank.ToNormal()];

    private string BossHeader(LevelBase level)
    {
        if (level.customGameoverHeader != "")
            return level.customGameoverHeader;
        var prefix = level.bossActNum >= 0 ? $"rankscreen.act{level.bossActNum}" : "rankscreen.boss";
        var perfect = isAnySRank && level.isPerfectWithSRank;
        var complete = game.GetPassedLevelWithoutCheckpoints ? "CompletePlus" : "Complete";
        return ZVString.Get(prefix + (perfect ? "Perfect" : complete));
    }

    private string BossDescription(LevelBase level)
    {
        if (level.customGameoverDescription != "")
            return level.customGameoverDescription;
        if (ZVTime.speed > 1)
            return ZVString.Get("rankscreen.doublespeedcongratulations");
        // The heading already praises. After the bosses of the story, a patient has the last word.
        if (level.bossActNum >= 0)
            return ZVString.Get($"rankscreen.act{level.bossActNum}Says");
        return ZVString.Get(
            !isAnySRank && game.GetPassedLevelWithoutCheckpoints ? "rankscreen.nocheckpointscongratulations" : "rankscreen.congratulations"
        );
    }

    /// <summary>The number of mistakes. In the settings, players can add how early and late their presses were.</summary>
    private string Results(ZVPlayer player, bool withOffsets)
    {
        var m = game.mistakesManager;
        var (mistakes, early, late) = player switch
        {
            ZVPlayer.P1 => (m.mistakesP1, m.earlyOffsetsSumP1, m.lateOffsetsSumP1),
            ZVPlayer.P2 => (m.mistakesP2, m.earlyOffsetsSumP2, m.lateOffsetsSumP2),
            _ => (m.mistakes, m.earlyOffsetsSum, m.lateOffsetsSum),
        };
        var counted = ZVString
            .Get("rankscreen.mistakes")
            .Replace("[mistakes]", MathF.Round(mistakes, 4).ToString(CultureInfo.InvariantCulture));
        var name = player switch
        {
            ZVPlayer.P1 => ZVString.Get("rankscreen.playerOne") + "\n",
            ZVPlayer.P2 => ZVString.Get("rankscreen.playerTwo") + "\n",
            _ => "",
        };
        if (!withOffsets)
            return name + counted;
        var offsets = ZVString
            .Get(player == ZVPlayer.BOTH ? "rankscreen.frameOffsetsDescription" : "rankscreen.frameOffsetsDescriptionShort")
            .Replace("[earlyAmount]", early.ToString(CultureInfo.InvariantCulture))
            .Replace("[lateAmount]", late.ToString(CultureInfo.InvariantCulture))
            .Replace("[totalAmount]", (early + late).ToString(CultureInfo.InvariantCulture));
        return $"{name}{counted}\n{offsets}";
    }

    private void PlayRankVoiceline()
    {
        var voices = ZVUtils.GetMixerGroup("LevelResults");
        scrConductor.PlayImmediately("sndQoru - Rank" + mRank, 1, voices);
        if (!isAnySRank)
            return;
        scrConductor.PlayImmediately("sndApplause", 1, ZVUtils.GetMixerGroup("Applause"));
        if (mRank == Rank.Splus && game.currentLevel.highestRankDescription is not null)
            return;
        var praise = game.currentLevel.zariVuzoVazorur ? "sndZivuZoro - FullCombo" : "sndQoru - GoodJob";
        Timer.Add(() => scrConductor.PlayImmediately(praise, 1, voices), mRank == Rank.S ? 1.4f : 2);
    }
}
