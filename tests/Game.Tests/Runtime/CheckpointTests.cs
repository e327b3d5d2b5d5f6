/*
 * Plays whole boss levels against a save folder and checks when a checkpoint is stored, offered,
 * used and forgotten. A test opens a play, brings the fight to a certain bar and reads the slot
 * through Persistence, or opens a second play on the same folder to see where that one begins. The
 * bar to start from is handed over in the static scnGame.lastBarDiedAt, which has to be set before
 * Begin. After such a start the clock scrubs to its bar, so the tests wait until isScrubbing is
 * false before they look at bars or beats.
 */
using Xunit;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>The slot keeps how far a player has come in a boss.</summary>
public sealed class CheckpointTests : IDisposable
{
    private const string Boss = nameof(Level.AthleteFinale);

    /// <summary>The curtain needs half of this to open.</summary>
    private const double SecondsToGetReady = 1.05;

    /// <summary>
    /// xUnit makes a new instance of the class for each case, so no case sees the progress of
    /// another. The plays within one case share the folder, and that is how one hands its
    /// checkpoint to the next.
    /// </summary>
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("closed", true)]
    [InlineData("left for another level", true)]
    [InlineData("begun anew", false)]
    [InlineData("passed", false)]
    public void The_next_try_goes_on_where_the_last_one_had_come_to(string after, bool goesOn)
    {
        // Declared outside the block because it is compared after the play it was read from has
        // been disposed.
        int checkpoint;
        using (var play = new Play(Boss, dataFolder: folder.Path))
        {
            checkpoint = play.Scene.currentLevel.checkpointBarsDesc[0];
            ReachCheckpoint(play);
            if (after == "begun anew")
                play.Scene.Restart();
            else if (after == "passed")
            {
                play.Scene.rankscreen.SaveCurrentBossLevelAsPassed(perfectRun: false);
                // The condition can't come true, so this lets the game run on until the limit is
                // reached. The other calls of this form do the same.
                play.Until(static () => false, 3);
            }
        }
        if (after == "left for another level")
        {
            using var other = new Play("BeatClassic", dataFolder: folder.Path);
            other.Begin().RunTo(1);
        }
        using var next = new Play(Boss, dataFolder: folder.Path);
        // The key for another try must not begin the fight anew while the curtain is closed.
        next.Scene.TogglePauseGame();
        // Asked before the fight begins, so the answer comes from the saved slot and not from
        // anything this play has done.
        Assert.Equal(goesOn, FromCheckpoint(next).isShown);
        next.Scene.TogglePauseGame();
        next.Begin();
        // Waits until the jump is over and a bar has begun. After that, barToScrubTo tells where
        // the fight was started: at the checkpoint, or at 0 for a start from the beginning.
        Assert.True(next.Until(() => next.Clock is { isScrubbing: false, barNumber: > 0 }, 5));
        Assert.Equal(goesOn ? checkpoint : 0, next.Scene.barToScrubTo);
    }

    /// <summary>The last fights end in a way of their own.</summary>
    [Theory]
    [InlineData(Level.AthleteFinale, false, 3)]
    [InlineData(Level.AthleteFinale, true, 0)]
    [InlineData(Level.Montage2, true, 0)]
    public void Whoever_has_lost_reaches_no_checkpoint_any_more(Level boss, bool isLost, int expected)
    {
        using var play = new Play(boss.ToString(), dataFolder: folder.Path);
        var level = play.Scene.currentLevel;
        // One early checkpoint replaces the level's own, so a few bars of play are enough to pass
        // it.
        level.checkpointBarsDesc = [3];
        play.Begin().RunTo(1);
        if (isLost && level is MontageBoss)
        {
            // With the limit at -1, a single reported mistake is already too many. The check of
            // isDefeat below confirms that the fight is lost this way as well as through
            // FailLevel.
            level.missesToCrackHeart = -1;
            level.OnMistake(null);
        }
        else if (isLost)
            play.Scene.FailLevel(null);
        Assert.Equal(isLost, level.isDefeat);
        // The fight runs on past bar 3 even when it is lost. An expected 0 therefore means that
        // the checkpoint was refused, not that it was still to come.
        Assert.True(play.Until(() => play.Clock.barNumber > 3, 12));
        Assert.Equal(expected, Persistence.GetCheckpoint(boss.ToString()));
        play.Scene.TogglePauseGame();
        Assert.Equal(expected > 0, FromCheckpoint(play).isShown);
    }

    [Theory]
    [InlineData(true, Rank.BossClear, "Complete")]
    [InlineData(false, Rank.BossPerfect, "Perfect")]
    public void Only_the_whole_fight_can_be_perfect(bool fromCheckpoint, int rank, string heading)
    {
        using var play = new Play(Boss, dataFolder: folder.Path);
        if (fromCheckpoint)
            ReachCheckpoint(play);
        else
            play.Begin().RunTo(1);
        // Neither way of starting has cost a mistake, so the difference in rank can come from the
        // checkpoint alone.
        Assert.Equal(0, play.Scene.currentLevel.numMistakes);
        play.Scene.rankscreen.AdvanceGameover(isPlayer: true);
        play.Scene.rankscreen.AdvanceGameover(isPlayer: true);
        Assert.Equal(rank, (int)Persistence.GetLevelRank(Level.AthleteFinale));
        // Gives the key "rankscreen.act5Complete" or "rankscreen.act5Perfect". The spoken line may
        // go on after the heading, hence the StartsWith below.
        var expected = ZVString.Get("rankscreen.act5" + heading);
        play.Until(static () => false, 3);
        Assert.Contains(Speech.Spoken, said => said.StartsWith(expected, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(Level.InsomniacHard)]
    [InlineData(Level.AthleteFinale)]
    [InlineData(Level.Montage)]
    [InlineData(Level.Montage2)]
    [InlineData(Level.Bitterness)]
    public void A_checkpoint_leaves_time_to_get_ready_and_costs_no_mistake(Level level)
    {
        int[] checkpoints;
        // This play is opened just to read the bars. Each checkpoint is then tried in a play of
        // its own, because the start bar has to be set before Begin.
        using (var play = new Play(level.ToString()))
            checkpoints = play.Scene.currentLevel.checkpointBarsDesc;
        Assert.NotEmpty(checkpoints);
        foreach (var checkpoint in checkpoints)
        {
            using var play = new Play(level.ToString());
            scnGame.lastBarDiedAt = checkpoint;
            DebugSettings.instance.Auto = true;
            play.Begin();
            Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber >= checkpoint, 5));
            // Measured in the moment in which the jump ends, before the game runs on and uses up
            // some of the time.
            Assert.All(play.Scene.beats, beat => Assert.True(beat.inputTime - Audio.Time > SecondsToGetReady, $"bar {checkpoint}"));
            play.Until(static () => false, 6);
            Assert.All(play.Hits, static hit => Assert.Equal(OffsetType.Perfect, hit));
            Assert.Equal(0, play.Mistakes);
        }
    }

    /// <summary>Only the scene comes again. The run before it is over, so nobody gets a better rank for the second visit.</summary>
    [Theory]
    [InlineData(Level.OrientalInsomniac, "1", "1")]
    [InlineData(Level.InsomniacHard, "0", "1")]
    [InlineData(Level.Boss2, "1", "0.75")]
    [InlineData(Level.Bitterness, "0", "1")]
    [InlineData(Level.Diduza, "0", "1.5")]
    [InlineData(Level.AthleteFinale, "1", "1.5")]
    [InlineData(Level.PaigesReckoning, "0", "1")]
    public void A_boss_whose_last_scene_was_left_is_won(Level boss, string twoPlayers, string speed)
    {
        string[] settings = ["switcherTwoPlayer=" + twoPlayers, "switcherGameSpeed=" + speed];
        int won;
        using (var play = new Play(boss.ToString(), dataFolder: folder.Path, settings: settings))
        {
            // The slot has to hold this bar once the fight counts as won, and the second visit has
            // to begin there.
            won = play.Scene.currentLevel.wonBar;
            DebugSettings.instance.Auto = true;
            Persistence.SetLevelToHelpWith(boss.ToString());
            play.Begin();
            // Auto plays the whole fight, hence the large limit. The play is closed as soon as the
            // slot holds wonBar, while the rank is not yet a passed one.
            Assert.True(play.Until(() => Persistence.GetCheckpoint(boss.ToString()) == won, 400));
            Assert.Equal(Level.None, PlayerAdvice.levelToHelpWith);
            Assert.False(Persistence.GetLevelRank(boss).passed);
        }
        using var again = new Play(boss.ToString(), dataFolder: folder.Path, settings: settings);
        again.Begin();
        Assert.True(again.Until(() => !again.Clock.isScrubbing && again.Clock.barNumber >= won, 5));
        Assert.True(again.Until(() => again.Scene.hpController.bossHP.Health == 0, 1));
        var nextAnswer = 0.0;
        var ends = again.Until(
            () =>
            {
                // A dialogue of this type waits for a press. Taps are kept more than a second
                // apart, so that one answer is not followed by another in the next frame.
                if (again.Now > nextAnswer && ZVInk.mainDialogue is { isPlaying: true, type: ZVInkType.Active })
                {
                    again.Tap(Play.P1);
                    nextAnswer = again.Now + 1;
                }
                return SpeedrunValues.currentGameState == GameState.RankShown;
            },
            90
        );
        Assert.True(ends);
        // There was no mistake, and yet the rank is BossClear and not BossPerfect, because the
        // second visit was not the whole fight.
        Assert.Equal((Rank.BossClear, 0), ((int)Persistence.GetLevelRank(boss), again.Mistakes));
        again.Until(static () => false, 3);
        Assert.Equal(0, Persistence.GetCheckpoint(boss.ToString()));
    }

    [Fact]
    public void Whoever_may_still_miss_the_last_press_has_not_won()
    {
        using var play = new Play(nameof(Level.OrientalInsomniac), dataFolder: folder.Path);
        var level = play.Scene.currentLevel;
        play.Begin();
        // With slow headphones, the first beat can still be hit when the next bar begins.
        ZVCalibration.calibration_i = 0.5f;
        // The fight would be won from bar 7 on, and one miss is enough to lose it. Nobody presses
        // here, so the beat that is still open fails the level when bar 7 has already begun, and
        // nothing may be stored.
        level.wonBar = 7;
        level.missesToCrackHeart = 1;
        Assert.True(play.Until(() => play.Scene.failedLevel, 60));
        Assert.Equal(7, play.Clock.barNumber);
        Assert.Equal(0, Persistence.GetCheckpoint(nameof(Level.OrientalInsomniac)));
        Assert.Equal(0, play.Scene.levelStart.nextCheckpoint);
    }

    [Fact]
    public void A_fight_that_follows_another_begins_at_its_first_bar_and_keeps_its_checkpoint()
    {
        const string second = nameof(Level.Montage2);
        using var play = new Play(nameof(Level.Montage), dataFolder: folder.Path);
        play.Begin().RunTo(1);
        // Stored before the change of level. The change must neither start from it nor erase it:
        // the first start gives 0, and the later restart from the checkpoint gives 213.
        Persistence.SetCheckpoint(second, 213);
        play.Scene.currentLevel.GoToLevelInstantly(second);
        Assert.True(
            play.Until(() => play.Scene is { levelIdentifier: second } && play.Clock is { isScrubbing: false, barNumber: > 0 }, 20)
        );
        Assert.Equal(0, play.Scene.barToScrubTo);
        play.Scene.Restart(fromCheckpoint: true);
        play.Until(static () => false, 2);
        play.WaitForLevel();
        Assert.False(play.Scene.startTheGameCalled);
        play.Begin();
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: > 0 }, 5));
        Assert.Equal(213, play.Scene.barToScrubTo);
    }

    /// <summary>
    /// Needs an open pause menu: currentMode is used without a check for null, so callers pause the
    /// game first.
    /// </summary>
    private static PauseRow FromCheckpoint(Play play) =>
        play.Scene.pauseMenu.currentMode!.CurrentCategory.Find(PauseContentName.RestartFromCheckpoint)!;

    /// <summary>Begins at the checkpoint, as after a defeat.</summary>
    private static void ReachCheckpoint(Play play)
    {
        // To be called on a play that has not begun, since it sets the start bar and calls Begin
        // itself. At the end, the fight goes on a little past the checkpoint.
        var checkpoint = play.Scene.currentLevel.checkpointBarsDesc[0];
        scnGame.lastBarDiedAt = checkpoint;
        play.Begin();
        Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber >= checkpoint, 5));
        play.Until(static () => false, 1);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void Only_a_first_victory_comes_back_to_its_last_scene(bool wasCured, int expected)
    {
        const string boss = nameof(Level.OrientalInsomniac);
        using var play = new Play(boss, dataFolder: folder.Path);
        if (wasCured)
            Persistence.SetLevelRank(boss, Rank.BossClear);
        // No beats come before bar 6.
        play.Scene.currentLevel.wonBar = 2;
        play.Begin();
        // An earlier one of the same fight is forgotten too.
        Persistence.SetCheckpoint(boss, 1);
        // Bar 3 lies behind wonBar, so the victory has been dealt with by then. A first victory
        // replaces the 1 by 2. For a boss that was cured before, the 1 is gone too and the slot
        // holds 0.
        Assert.True(play.Until(() => play.Clock.barNumber >= 3, 30));
        Assert.Equal(expected, Persistence.GetCheckpoint(boss));
        Assert.Equal(expected, play.Scene.levelStart.nextCheckpoint);
    }
}
