/*
 * Checks how the game measures a player's delay, from the statistics of ten taps up to a level
 * played with the measured offset. The theories on TapTest need no game; the other tests call
 * Begin, which leads from the logo to the calibration scene with the main menu as the next scene.
 * PressOnSevenths times its presses by the clock of the beeps. Results are read from the static
 * ZVCalibration fields or from Persistence, so tests that expect no change note the value before
 * they press.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Menus;

public sealed class CalibrationTests
{
    /// <summary>
    /// Seconds per frame, and also the tolerance of the measurements: a press is noticed at the
    /// wanted moment or up to one frame later.
    /// </summary>
    private const double Frame = 1.0 / 60;

    /// <summary>Ten presses, in milliseconds after the beat.</summary>
    [Theory]
    [InlineData("30 31 29 30 30 32 28 30 30 30", true, "S")]
    [InlineData("10 30 10 30 10 30 10 30 10 34", true, "A")]
    [InlineData("0 60 0 60 0 60 0 60 0 60", true, "D")]
    [InlineData("30 30 30 30 30 30 30 400 400 400", true, "D")]
    [InlineData("30 30 30 30 30 30 500 500 500 500", false, "D")]
    [InlineData("-150 150 -150 150 -150 150 -150 150 -150 150", false, "D")]
    public void Ten_presses_say_how_steady_a_player_is(string presses, bool consistent, string grade)
    {
        // The rows mark the limits. Three strays among ten presses still count as consistent, four
        // don't. Swinging 30 ms to either side of the mean passes with a D, swinging 150 ms
        // doesn't pass.
        var test = new TapTest();
        foreach (var press in presses.Split(' '))
            test.Add(int.Parse(press) / 1000f);
        Assert.True(test.IsFull);
        Assert.Equal((consistent, grade), (test.IsConsistent, test.Grade.ToString()));
    }

    [Theory]
    [InlineData("30 32 28 30 30 30 30 30 30 30", 30)]
    [InlineData("532 30 30 30 30 30 30 30 30 30", 30)]
    [InlineData("-700 40 40 40 40 40 1200 40 40 40", 40)]
    public void A_stray_press_changes_nothing_about_the_player(string presses, int average)
    {
        // A plain mean would fail here: in the second row it is (532 + 9 * 30) / 10 = 80.2 ms, in
        // the third (-700 + 1200 + 8 * 40) / 10 = 82 ms. The expected 30 and 40 come out only if
        // strays are left out of the average.
        var test = new TapTest();
        foreach (var press in presses.Split(' '))
            test.Add(int.Parse(press) / 1000f);
        Assert.True(test.IsConsistent);
        Assert.Equal(average / 1000f, test.Average, 4);
    }

    [Fact]
    public void Who_always_presses_47_milliseconds_late_plays_perfectly_afterwards()
    {
        const double Late = 0.047;
        // Declared outside the block of the first game, so the saved calibration outlives that
        // game and the level below can start on the same data folder.
        using var folder = new TestFolder();
        using (var game = Begin(folder, knowsTheTest: true))
        {
            // Tap or slam, then the lights as they are.
            Press(game);
            game.Until(static () => scnCalibration.instance!.page == scnCalibration.CalibrationPage.Visual, 2);
            game.Frames(120);
            Press(game);
            game.Until(static () => scnCalibration.instance!.desk.inputTest.gameObject.activeSelf, 2);
            PressOnSevenths(game, static _ => Late);
            // With 0.047 s of delay and up to one frame on top, the result lies between 0.047 and
            // about 0.064.
            Assert.InRange(ZVCalibration.calibration_i, (float)Late, (float)(Late + Frame));
            Assert.Equal(ZVCalibration.calibration_i, ZVCalibration.calibration_i_P2);
            game.Frames(40);
            Press(game);
            Assert.True(game.Until(static () => scnBase.instance is scnMenu, 5));
        }

        var level = Path.Combine(BuiltContent.Folder, "InternalLevels", "BeatClassic", "BeatClassic.zvlevel");
        using var play = new Play(level, dataFolder: folder.Path);
        // Read once Play has started on the same data folder, and set again after Begin, so that
        // the level is judged with this value whatever Begin leaves in the field.
        var measured = ZVCalibration.calibration_i;
        Assert.InRange(measured, (float)Late, (float)(Late + Frame));
        play.Begin();
        ZVCalibration.calibration_i = measured;
        // 120 beats a minute; the patient beats in each second bar.
        for (var bar = 0; bar < 6; bar++)
            play.PressAt(play.Clock.barLength * bar + 6 * play.Clock.crotchet + Late);
        // A crotchet lasts 0.5 s, so the press of bar 0 is due at 6 * 0.5 + 0.047 = 3.047 s. Six
        // presses are planned, but two judged hits are enough to go on.
        Assert.True(play.Until(() => play.Hits.Count >= 2, 20));
        Assert.All(play.Hits, static hit => Assert.Equal(OffsetType.Perfect, hit));
    }

    [Fact]
    public void Enter_on_the_number_pad_answers_but_is_no_key_to_press_with()
    {
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: true);
        Press(game, Key.KeypadEnter);
        Assert.True(game.Until(static () => scnCalibration.instance!.page == scnCalibration.CalibrationPage.Visual, 2));
        game.Frames(120);
        Press(game, Key.KeypadEnter);
        Assert.True(game.Until(static () => scnCalibration.instance!.desk.inputTest.gameObject.activeSelf, 2));
        game.Frames(60);
        Press(game, Key.KeypadEnter);
        // The same key has answered the two pages before. Here the offset text stays empty, which
        // shows that the press wasn't taken as a tap.
        Assert.Equal("", scnCalibration.instance!.desk.currentOffset.text);
    }

    [Fact]
    public void R_is_a_key_to_press_with_like_any_other()
    {
        const double Late = 0.03;
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: true);
        // Goes straight to the tap page, so that R is tested as a tap and not as an answer on the
        // pages before it.
        scnCalibration.instance!.ChangeToPage(scnCalibration.CalibrationPage.Input);
        PressOnSevenths(game, static _ => Late, Key.R);
        Assert.InRange(ZVCalibration.calibration_i, (float)Late, (float)(Late + Frame));
    }

    [Fact]
    public void A_pad_alone_moves_the_lights_and_goes_on()
    {
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: true);
        var scene = scnCalibration.instance!;
        var pad = InputFeed.ConnectPad("Pad");
        Push(PadButton.Right, 0.5);
        // Right only moves the choice away from tapping; the page changes with the South button.
        Assert.Equal((scnCalibration.CalibrationPage.PreferenceSelection, false), (scene.page, scene.tapSelected));
        Push(PadButton.South, 3);
        // Taken after South has opened the page of the lights, because there Left no longer
        // chooses an answer but lowers this value by 0.01.
        var before = ZVCalibration.calibration_v;
        Push(PadButton.Left, 0.5);
        Assert.Equal(scnCalibration.CalibrationPage.Visual, scene.page);
        Assert.Equal(before - 0.01f, ZVCalibration.calibration_v, 0.0001f);
        // The sprite is remembered now, since the page change puts another one on this same
        // background object.
        var wayOut = scene.keys.shortcutKeyHelpers[0].buttons[0].background;
        var usual = wayOut.sprite;
        Push(PadButton.South, 1);
        Assert.Equal(scnCalibration.CalibrationPage.Input, scene.page);
        // Now the usual button presses like all others.
        Assert.NotEqual(usual, wayOut.sprite);

        // Holds the button for one frame and then lets the game run at 60 frames a second: 0.5
        // gives 30 frames, 3 gives 180.
        void Push(PadButton button, double seconds)
        {
            InputFeed.PadDown(pad, button);
            game.Frame();
            InputFeed.PadUp(pad, button);
            game.Frames((int)(seconds * 60));
        }
    }

    [Fact]
    public void Lights_that_were_moved_stay_so_also_if_the_player_goes_back()
    {
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: true);
        var scene = scnCalibration.instance!;
        scene.ChangeToPage(scnCalibration.CalibrationPage.Visual);
        scene.MoveLights(1);
        scene.ExitScreen();
        // Reads what was saved and not the static field, which MoveLights has changed in any case.
        // Leaving by ExitScreen must have stored it.
        Persistence.GetCalibrationValues(out var visual, out _, out _, out _);
        Assert.Equal(ZVCalibration.calibration_v, visual);
    }

    [Fact]
    public void Two_unsteady_attempts_change_nothing_and_lead_on()
    {
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: true);
        var before = ZVCalibration.calibration_i;
        var scene = scnCalibration.instance!;
        scene.ChangeToPage(scnCalibration.CalibrationPage.Input);
        // Even presses fall on the target and odd ones half a second after it, so no attempt is
        // steady. The counter starts at 1, and the press after an attempt begins the next one;
        // after the last of MaxTries the same press leads to the menu.
        for (var attempt = 1; attempt <= scnCalibration.MaxTries; attempt++)
        {
            Assert.Equal(attempt, scene.tries);
            PressOnSevenths(game, static press => press % 2 == 0 ? 0 : 0.5);
            game.Frames(40);
            Press(game);
        }
        Assert.True(game.Until(static () => scnBase.instance is scnMenu, 5));
        Assert.Equal(before, ZVCalibration.calibration_i);
    }

    /// <summary>190 ms is how long people take to answer a sound, 250 ms is the eighth beat.</summary>
    [Theory]
    [InlineData(0.19, 0.02, "steadyLate")]
    [InlineData(0.25, 0.02, "steadyLate")]
    [InlineData(0.19, 0.19, "steadyLate")]
    [InlineData(-0.25, 0.02, "steadyEarly")]
    public void Who_is_steady_but_beside_the_beat_gets_another_try_and_is_then_believed(double first, double second, string words)
    {
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: true);
        var before = ZVCalibration.calibration_i;
        var scene = scnCalibration.instance!;
        scene.ChangeToPage(scnCalibration.CalibrationPage.Input);
        PressOnSevenths(game, _ => first);
        // A steady first attempt far from the beat is not stored yet. The player only gets a text
        // that says whether the presses came late or early.
        Assert.Equal(before, ZVCalibration.calibration_i);
        Assert.Contains(ZVString.Get("calibration.input." + words), scene.desk.inputResultsDescription.text);
        game.Frames(40);
        Press(game);
        PressOnSevenths(game, _ => second);
        // The second attempt is believed even when it is as late as the first: the row with 0.19
        // twice must end between 0.19 and about 0.207.
        Assert.InRange(ZVCalibration.calibration_i, (float)second, (float)(second + Frame));
        game.Frames(40);
        Press(game);
        Assert.True(game.Until(static () => scnBase.instance is scnMenu, 5));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_time_the_clock_explains_everything_and_then_knows_the_player(bool byMouse)
    {
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: false);
        var scene = scnCalibration.instance!;
        Assert.True(scene.dialogueIsPlaying);
        // Ends when the tap page is open and its dialogue is over. The limit of 200 rounds turns a
        // dialogue that hangs into a failed assertion below.
        for (var i = 0; i < 200 && !(scene.page == scnCalibration.CalibrationPage.Input && !scene.dialogueIsPlaying); i++)
        {
            game.Frames(40);
            if (byMouse)
                GoOnByMouse();
            else
                Press(game);
        }
        Assert.Equal(scnCalibration.CalibrationPage.Input, scene.page);
        InputFeed.KeyDown(Key.Escape);
        Assert.True(game.Until(static () => scnBase.instance is scnMenu, 5));
        // Begin has stored false, so the scene itself must have written true by now.
        Assert.True(Persistence.GetDidCalibration());
        // The walk has passed through the whole explanation, so a text or resource that is missing
        // on the way would have left such a line in the log.
        Assert.DoesNotContain(game.Lines, static line => line.Contains("not found") || line.Contains("no key"));

        // Close is left out because it is a button too, but leads out of the scene instead of
        // answering.
        Button FirstAnswer() => scene.desk.intro.GetComponentsInChildren<Button>().First(static button => button.name != "Close");

        void GoOnByMouse()
        {
            // A click on the bubble carries the dialogue on, but once the question is open only
            // one of its buttons does.
            var asksHow = scene.page == scnCalibration.CalibrationPage.PreferenceSelection && !scene.dialogueIsPlaying;
            Click(game, asksHow ? FirstAnswer().rectTransform : scene.desk.bubble);
        }
    }

    [Theory]
    [InlineData("tap.exe")]
    [InlineData("slam.exe")]
    public void The_cross_of_a_window_is_no_answer_but_leads_out(string window)
    {
        using var folder = new TestFolder();
        using var game = Begin(folder, knowsTheTest: true);
        Click(game, (RectTransform)scnCalibration.instance!.desk.intro.Find($"{window}/Close")!);
        Assert.True(game.Until(static () => scnBase.instance is scnMenu, 5));
    }

    private static Headless Begin(TestFolder folder, bool knowsTheTest)
    {
        var game = folder.Play("--scene", GC.SceneLogo);
        // Must be stored before the scene opens: with false the clock starts its explanation, with
        // true the first question can be answered at once. The caller owns the returned game and
        // disposes of it.
        Persistence.SetDidCalibration(knowsTheTest);
        scnCalibration.nextSceneName = GC.SceneMainMenu;
        scnBase.GoToCalibration();
        Assert.True(game.Until(static () => scnCalibration.instance is not null, 5));
        game.Frames(60);
        return game;
    }

    /// <summary>Presses at the moment that the player means, whatever frame is running.</summary>
    private static void PressOnSevenths(Headless game, Func<int, double> late, Key key = Key.Space)
    {
        var scene = scnCalibration.instance!;
        game.Frames(90);
        for (var press = 0; press < TapTest.InputTapsNeeded; press++)
        {
            // The delay may be negative, as with -0.25 for a player who is early; the wanted
            // moment then lies before the beep.
            var wanted = scene.beeps.NextTarget + late(press);
            // Stops one frame short of the wanted moment, because Press puts the key down and then
            // runs a frame. The game therefore sees the key at that moment or less than a frame
            // after it.
            while (scene.beeps.time + Frame < wanted)
                game.Frame(Frame);
            Press(game, key);
        }
    }

    /// <summary>
    /// Moving, pressing and releasing get a frame each, so that the game sees the pointer on its
    /// place before the button goes down.
    /// </summary>
    private static void Click(Headless game, RectTransform place)
    {
        InputFeed.MouseMove(place.LocalToScreen(place.rect.center));
        game.Frame();
        InputFeed.MouseDown(0);
        game.Frame();
        InputFeed.MouseUp(0);
        game.Frame();
    }

    /// <summary>
    /// The frame after the release keeps two presses in a row apart; without it the key would go
    /// down again before the game had seen it up.
    /// </summary>
    private static void Press(Headless game, Key key = Key.Space)
    {
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        game.Frame();
    }
}
