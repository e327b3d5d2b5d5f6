/*
 * Plays the desktop scene with simulated keys and pads: the login, the row of taps, the stacking
 * game and the closed shop. Most of it starts from OpenDesktop, which skips the password;
 * TapSlower then fills a row, and PressOnBeats lays beds in time with the audio clock. Checks read
 * the state of the scene and its managers, the saved scores and the last spoken text. The seconds
 * after each press are part of the tests, since windows take time to open and close and some
 * presses are ignored meanwhile.
 */
using Xunit;
using Zomvara.Game.Tests.Menus;

namespace Zomvara.Game.Tests.Minigames;

/// <summary>Zir's computer, from its password to its games, played with keys.</summary>
public sealed class ZirDesktopTests : MenuPlay
{
    /// <summary>
    /// Seconds from one beat of the stacking game to the next. PressOnBeats aims by it, so it must
    /// match the pace of the game.
    /// </summary>
    private const double Beat = 0.8;
    private static scnZirDesktop Desk => (scnZirDesktop)scnBase.instance!;
    private static VevuvurManager Row => Desk.vevuvurManager;
    private static ZodiriStackerManager Stacker => Desk.stackerManager;

    /// <summary>
    /// Each number is the pause before a tap. In "0 .3 .2" the third tap comes sooner than the
    /// second did and clears the row, so 0 are lit: the failed tap doesn't count as the first of a
    /// new row.
    /// </summary>
    [Theory]
    [InlineData("0 .1 .1", 0)]
    [InlineData("0 .1 .2 .2", 0)]
    [InlineData("0 .3 .2", 0)]
    [InlineData("0 .1 .2 .3", 4)]
    public void Each_tap_must_be_slower_than_the_last(string pauses, int lit)
    {
        var row = new TapRow(VevuvurManager.Bars);
        var now = 10.0;
        foreach (var pause in pauses.Split(' '))
        {
            now += double.Parse(pause);
            if (row.IsSlowEnough(now))
                row.Light(now);
            else
                row.Clear();
        }
        Assert.Equal(lit, row.tapCount);
    }

    [Theory]
    [InlineData(GC.SceneZirDesktop)]
    [InlineData(GC.SceneSleevePaint)]
    [InlineData(GC.SceneCalibration)]
    public void The_hum_of_a_computer_does_not_end(string scene)
    {
        // The clip must still be heard after 20 seconds, so it isn't enough that it starts with
        // the scene.
        Start(scene);
        Wait(20);
        Assert.Contains(
            AudioManager.Instance!.liveSources,
            static s => s.Exists() && s.isPlaying && s.clip?.Name == "sndDesktopAmbienceStartup"
        );
    }

    [Fact]
    public void The_password_opens_the_desktop_for_good()
    {
        Start(GC.SceneZirDesktop);
        Assert.Equal(ComputerState.Login, Desk.state);
        Press(Key.KeypadEnter, 1.2);
        Assert.True(Desk.firstPress);
        // Too fast: the row begins again.
        Press(Key.Space, 0.3);
        Press(Key.Space, 0.2);
        // The third tap follows 0.2 seconds after the second, which itself came 0.3 after the
        // first, so the row is emptied.
        Press(Key.Space, 0.6);
        Assert.Equal(0, Row.tapCount);
        TapSlower();
        Wait(4);
        Assert.Equal(ComputerState.Desktop, Desk.state);
        var best = Persistence.GetVevuvurScore();
        Assert.True(best > 0);
        // Nothing here asks for a save before this, so the login and the score found after the
        // next start must have been stored by the game itself.
        Kill();

        Start(GC.SceneZirDesktop);
        Wait(0.1);
        Assert.Equal((ComputerState.Desktop, best), (Desk.state, Persistence.GetVevuvurScore()));
        Press(Key.Escape, 1.5);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
    }

    [Fact]
    public void A_finished_row_starts_again_while_the_press_is_held()
    {
        OpenDesktop();
        Narration.ForceNarrationOn(feedback: false);
        // Right moves from the stacking game to the row of taps, and Space opens it.
        Press(Key.Right);
        Press(Key.Space, 1.7);
        TapSlower();
        Wait(2);
        Assert.True(Row.currentGameHasFinished);
        Assert.Equal(ZVString.Get("vevuvur.newBest"), Row.bestText.text);
        Assert.Equal(VevuvurManager.FormatScore(Persistence.GetVevuvurScore()), Row.scoreText.text);
        Assert.StartsWith(Row.scoreText.text, Speech.Spoken[^1], StringComparison.Ordinal);
        // A short press brings the result back.
        Press(Key.Space, 0.6);
        Assert.True(Row.currentGameHasFinished);
        // Holding the key for 0.6 seconds starts a new row, where the short press above left the
        // finished one in place.
        InputFeed.KeyDown(Key.Space);
        Wait(0.6);
        InputFeed.KeyUp(Key.Space);
        Wait(0.1);
        Assert.Equal((false, 0), (Row.currentGameHasFinished, Row.tapCount));
        // Three taps with equal pauses: the third isn't slower than the second, so the row is
        // cleared and the narration says why.
        for (var i = 0; i < 3; i++)
            Press(Key.Space, 0.1);
        Wait(1);
        Assert.StartsWith(ZVString.Get("vevuvur.tooSoon"), Speech.Spoken[^1], StringComparison.Ordinal);
        Press(Key.Escape);
        Assert.Equal(ComputerState.Desktop, Desk.state);
    }

    [Fact]
    public void For_whoever_only_taps_one_tap_starts_a_finished_row_again()
    {
        OpenDesktop();
        Persistence.SetTapsOnly(true);
        Press(Key.Right);
        Press(Key.Space, 1.7);
        TapSlower();
        Wait(2);
        Assert.True(Row.currentGameHasFinished);
        // The same short press leaves a finished row in place without this setting. Here it has to
        // be enough, as holding isn't asked of these players.
        Press(Key.Space, 0.05);
        Wait(1);
        Assert.Equal((false, 0), (Row.currentGameHasFinished, Row.tapCount));
    }

    [Fact]
    public void Presses_on_the_beat_build_a_tower_and_closing_the_window_keeps_its_score()
    {
        OpenDesktop();
        Press(Key.Space, 0.8);
        Assert.Equal(ComputerState.InGame, Desk.state);
        PressOnBeats(8);
        // A press on the beat cuts nothing off, so the top is still as wide as the first block
        // after eight beds.
        Assert.Equal((8, ZodiriStackerManager.FirstBlockWidth), (Stacker.score, Stacker.stack.topWidth));
        Press(Key.Escape);
        // Reads the file itself and not the values in memory, so closing the game must have
        // written the score.
        Assert.True(PlayerPrefsJson.LoadFile(PlayerPrefsJson.FileType.Slot0, loadBackup: false, out var saved));
        Assert.Equal(8, saved.GetInt("rhythmstacker_score", 0));

        // The track goes on where it would be now, and the beats with it.
        Wait(7.3);
        Press(Key.Space, 0.8);
        Assert.Equal((0, false), (Stacker.score, Stacker.hasLost));
        PressOnBeats(3);
        Assert.Equal((3, ZodiriStackerManager.FirstBlockWidth), (Stacker.score, Stacker.stack.topWidth));
        var music = Stacker.GetComponent<AudioSource>()!;
        Assert.True(music.isPlaying);
        // How far the clock is ahead of the track, in beats. With 8.8 seconds on the clock and the
        // track at 4.0 it is 6, a whole number, so they agree. The tolerance of 0.03 beats is 24
        // milliseconds.
        var phase = (Audio.Time - Stacker.dspTimeAtStart - music.time) / Beat;
        Assert.Equal(0, phase - Math.Round(phase), 0.03);
    }

    [Fact]
    public void A_bed_beside_the_others_ends_the_game()
    {
        OpenDesktop();
        Press(Key.Space, 0.8);
        PressOnBeats(6);
        // Half a beat late is as far from a beat as a press can be, so the bed misses the tower
        // altogether.
        PressOnBeats(1, late: Beat / 2);
        Assert.True(Stacker.hasLost);
        Assert.Equal((6, 6), (Stacker.highestScore, Persistence.GetZodiriStackerScore()));
        Wait(0.1);
        Assert.Contains(Audio.Notes, static n => n.Name.Contains("sndDesktopJingleJackpot"));
        // A double press doesn't hide the result.
        Press(Key.Space, 0.5);
        Assert.True(Stacker.hasLost);
        // By now the result has been visible for more than half a second, so this press is taken
        // as the wish for a new game.
        Press(Key.Space, 0.1);
        Assert.Equal((false, 0), (Stacker.hasLost, Stacker.score));
    }

    [Fact]
    public void A_pad_is_enough()
    {
        OpenDesktop();
        var pad = InputFeed.ConnectPad("Pad", family: PadFamily.Xbox);
        Wait(0.1);
        Push(PadButton.Right, 0.2);
        Push(PadButton.South, 1.6);
        Assert.Equal((ComputerState.InGame, scnZirDesktop.VevuvurProgram), (Desk.state, Desk.currentProgramIndex));
        // In the games all buttons play, and the one in the middle leaves.
        Push(PadButton.East, 0.1);
        Push(PadButton.Left, 0.1);
        Assert.Equal(2, Row.tapCount);
        Push(PadButton.Start, 0.7);
        Assert.Equal(ComputerState.Desktop, Desk.state);
        // East was a tap within the game; on the desktop the same button leaves the computer.
        Push(PadButton.East, 1.5);
        Assert.Equal(GC.SceneLevelSelect, SceneName);

        // The button is held for one frame and released before the wait, so a push counts as
        // short.
        void Push(PadButton button, double seconds)
        {
            InputFeed.PadDown(pad, button);
            Game.Frame();
            InputFeed.PadUp(pad, button);
            Wait(seconds);
        }
    }

    [Fact]
    public void A_closed_shop_gives_the_desktop_back()
    {
        OpenDesktop();
        Press(Key.Right, Key.Right);
        Assert.Equal(scnZirDesktop.StoreProgram, Desk.currentProgramIndex);
        Press(Key.Space);
        Assert.Equal(ComputerState.Desktop, Desk.state);
        Assert.Equal(ZVString.Get("zirDesktop.shopClosed"), Desk.shopNote.text);
        // An open one is left by the window's loss of the focus, or by a key.
        Desk.state = ComputerState.InAnimation;
        Press(Key.Escape, 0.1);
        Assert.Equal(ComputerState.Desktop, Desk.state);
        Press(Key.Left, Key.Left);
        Press(Key.Space);
        Assert.Equal(ComputerState.InGame, Desk.state);
    }

    [Fact]
    public void Nobody_waits_for_a_window_that_opens_or_closes()
    {
        OpenDesktop();
        Press(Key.Space, 0.1);
        // Escape comes while the window is still opening. It must be obeyed, and the half-open
        // screen must be switched off afterwards.
        Press(Key.Escape, 0.6);
        Assert.Equal((ComputerState.Desktop, false), (Desk.state, Desk.stackerScreen.gameObject.activeSelf));

        // A double press closes the game, not the computer too.
        Press(Key.Space, 0.8);
        Press(Key.Escape, 0.1);
        Press(Key.Escape, 0.6);
        Assert.Equal(ComputerState.Desktop, Desk.state);

        Press(Key.Space, 0.8);
        PressOnBeats(3);
        // The stacking game is still closing when the next program is chosen and opened. The end
        // of the first animation must hide only its own screen and not disturb the new one.
        Press(Key.Escape, 0.1);
        Press(Key.Right, 0.05);
        Press(Key.Space, 0.6);
        Assert.Equal((ComputerState.InGame, scnZirDesktop.VevuvurProgram), (Desk.state, Desk.currentProgramIndex));
        Assert.False(Desk.stackerScreen.gameObject.activeSelf);

        // The last tap in a game that closes opens nothing, with a key or with the mouse.
        Press(Key.Escape, 0.05);
        Press(Key.Space, 0.05);
        Desk.OpenStacker();
        Assert.True(Desk.desktopBar.gameObject.activeSelf);

        // The window shows a new game from the start, not the last one.
        Wait(0.2);
        Desk.OpenStacker();
        Wait(0.1);
        // The score of 3 from the earlier game must be gone while the window is still opening, not
        // just when play begins.
        Assert.Equal((ComputerState.InAnimation, 0, false), (Desk.state, Stacker.score, Stacker.hasLost));
        Wait(0.6);
        Assert.Equal((ComputerState.InGame, false), (Desk.state, Desk.vevuvurScreen.gameObject.activeSelf));
    }

    private void OpenDesktop()
    {
        Start(GC.SceneMainMenu);
        // Must be set before the scene is entered, which otherwise begins with the password.
        Persistence.SetZirDesktopLogin(true);
        scnBase.GoToZirDesktop();
        Wait(0.8);
    }

    /// <summary>
    /// The pauses are 0.05, 0.10, 0.15 seconds and so on, each longer than the last, so the row is
    /// filled without being cleared.
    /// </summary>
    private void TapSlower()
    {
        for (var i = 0; i < VevuvurManager.Bars; i++)
            Press(Key.Space, 0.05 + i * 0.05);
    }

    private void PressOnBeats(int count, double late = 0)
    {
        // An input offset would shift the presses away from the beats that are computed here.
        ZVCalibration.calibration_i = 0;
        for (var i = 0; i < count; i++)
        {
            // Picks a beat at least 0.1 seconds away, so there is time to wait for it. At 1.55
            // seconds the sum is 1.65, or 2.06 beats, which rounds up to 3 and gives 2.4; the beat
            // at 1.6 would be too close.
            var beat = Math.Ceiling((Audio.Time - Stacker.dspTimeAtStart + 0.1) / Beat) * Beat + late;
            // Stops at the first frame from 9 milliseconds before the beat on, as frames seldom
            // fall on the beat itself.
            Game.Until(() => Audio.Time - Stacker.dspTimeAtStart >= beat - 0.009);
            Press(Key.Space, 0.0);
        }
    }

    [Fact]
    public void The_stacking_game_tells_its_rule_each_time_it_is_opened()
    {
        OpenDesktop();
        Narration.ForceNarrationOn(feedback: false);
        // Opened, closed and opened again, so a rule that is told on the first visit only would
        // fail.
        Press(Key.Space, 0.8);
        Press(Key.Escape, 0.8);
        Press(Key.Space, 0.8);
        Press(Key.F1);
        Assert.StartsWith("A bed slides past once a beat", Speech.Spoken[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void A_bed_lands_where_it_was_when_the_key_went_down()
    {
        OpenDesktop();
        Press(Key.Space, 0.8);
        ZVCalibration.calibration_i = 0;
        // What is left of the current beat: 2.0 seconds after the start are 0.4 into it, so 0.4
        // remain.
        var untilBeat = Beat - (Audio.Time - Stacker.dspTimeAtStart) % Beat;
        InputFeed.KeyDown(Key.Space, Time.realtimeSinceStartup + untilBeat);
        // One long frame ends 0.1 seconds after the beat. Judged by the frame, the bed would be an
        // eighth of a beat late and lose a part; judged by the time of the key, it keeps its full
        // width.
        Game.Frame(untilBeat + 0.1);
        Assert.Equal((1, ZodiriStackerManager.FirstBlockWidth), (Stacker.score, Stacker.stack.topWidth));
    }
}
