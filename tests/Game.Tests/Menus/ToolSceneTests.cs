/*
 * Opens scenes outside the normal path of play and checks that they can be used and left, that
 * their tools give usable results, and that the names of scenes match the registered ones. The
 * tests reach a tool through its scene: they start it, take scnBase.instance or a component from
 * it, and call that directly or through keys. SlamTest.Measure and the list of names are checked
 * without playing a scene. Where errors would only show in the log, Game.Lines is searched as
 * well.
 */
using System.Reflection;
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Scenes to which no menu leads: those of old shows, and the developers' tools.</summary>
public sealed class ToolSceneTests : MenuPlay
{
    [Theory]
    [InlineData(GC.SceneWarning)]
    [InlineData(GC.SceneDemoLevels)]
    [InlineData(GC.SceneMonthlyLevel)]
    [InlineData(GC.SceneAlphaLevelSelect)]
    [InlineData(GC.SceneSignup)]
    [InlineData(GC.SceneSRT)]
    [InlineData(nameof(scnCalibrationOld))]
    [InlineData(nameof(scnControllerMappings))]
    [InlineData("scnLyricsRecorder")]
    [InlineData("scnWaveTest")]
    public void Each_opens_and_can_be_left(string scene)
    {
        Start(scene);
        Wait(2);
        // Two seconds later the scene must still be there, so that the change after Escape is due
        // to the key.
        Assert.Equal(scene, SceneName);
        // Dialogues go first.
        if (scene == nameof(scnCalibrationOld))
            for (var i = 0; i < 6; i++)
                Press(Key.Return, 1);
        // For this scene only the opening is checked, neither Escape nor the log.
        if (scene == GC.SceneMonthlyLevel)
            return;
        Press(Key.Escape, 3);
        Assert.NotEqual(scene, SceneName);
        // A scene can be left and still have gone wrong, so the log has to be searched too.
        Assert.DoesNotContain(
            Game.Lines,
            static line => line.StartsWith("Exception") || line.StartsWith("Error") || line.Contains("no key")
        );
    }

    [Fact]
    public void Every_scene_that_the_game_names_exists()
    {
        Start(GC.SceneLogo);
        // The show floor is only in builds for shows. Nothing leads to the other two, and nothing happens there.
        string[] absent = [GC.SceneExpoLevelSelect, GC.SceneLevelURL, GC.SceneVevuvur];
        // Reflection finds the names, so a new constant in GC that begins with "Scene" is tested
        // without a change here. IsLiteral keeps out static fields that aren't constants.
        var named = typeof(GC)
            .GetFields(BindingFlags.Public | BindingFlags.Static)
            .Where(static f => f.Name.StartsWith("Scene", StringComparison.Ordinal) && f.IsLiteral)
            .Select(static f => (string)f.GetValue(null)!);
        // Works in both directions: an unregistered name that isn't in the list fails, and so does
        // a listed name that gets registered.
        Assert.Equal(absent.Order(), named.Where(static name => !Scenes.IsRegistered(name)).Order());
    }

    [Fact]
    public void The_microphone_tells_how_late_the_keys_are()
    {
        // The beep is heard 80 ms after it was asked for. The game notices the key 20 ms after its noise.
        var recording = new float[4000];
        // The numbers fit 1000 samples a second: sample 2700 is at 2.70 s, and the key is noticed
        // at 2.72 s. The input delay is 0.08 - 0.02 = 0.06 s. The loudest sample of the beep is
        // negative, so loudness must count without its sign. The weaker peak at 1200 would give a
        // result 0.1 s too large.
        recording[1100] = -0.9f;
        recording[1200] = 0.4f;
        recording[2700] = 0.8f;
        var result = SlamTest.Measure(recording, 2.72f);
        Assert.Equal(0.06f, result.Input, 0.001f);
        Assert.Equal(0.03f, result.Visual, 0.001f);
        Assert.False(result.HasFailed);
        // Pure silence has to be reported as a failure and not as a delay.
        Assert.True(SlamTest.Measure(new float[4000], 2.7f).HasFailed);
    }

    [Fact]
    public void Recorded_times_can_be_pasted_into_the_files_of_the_sung_level()
    {
        Start("scnLyricsRecorder");
        var recorder = (ZVLyricsRecorder)scnBase.instance!;
        Wait(0.2);
        // Starts far from zero, to show that the times are those of the song and not counted from
        // the first press.
        recorder.music.time = 100;
        recorder.PlayPause();
        for (var i = 0; i < 3; i++)
            Press(Key.Space, 0.5);
        Wait(0.1);
        var sung = new GameObject("Sung").AddComponent<LyricsGame>();
        sung.LoadLinesAndTimes("one/two/three", recorder.times.text, multilineMode: false);
        Assert.Equal(3, sung.timeSnapshots.Count);
        // The three presses are half a second apart, so the third time lies at least 0.5 s behind
        // the first.
        Assert.InRange(sung.timeSnapshots[0], 100, sung.timeSnapshots[2] - 0.5);

        // A slash divides a line into parts that are shown one after the other, each with those
        // before it: "one", then "onetwo". The times stand behind the "-Times-" line, and Windows
        // line ends must not stay in the texts.
        recorder.LoadLyrics("one/two\r\nthree\r\n-Times-\r\n1\r\n2.5\r\n");
        Assert.Equal(["one", "onetwo", "three"], recorder.textSnapshots);
        Assert.Equal([1, 2.5], recorder.timeSnapshots);
    }

    [Fact]
    public void The_release_with_a_single_level_hides_a_second_one_behind_a_key()
    {
        Start(GC.SceneMonthlyLevel);
        Wait(1);
        Press(Key.Space, 0.5);
        Press(Key.L, 4);
        Assert.Equal((GC.SceneGame, nameof(Level.Lean)), (SceneName, scnGame.internalIdentifier));
    }

    [Fact]
    public void Each_address_has_a_line_of_its_own()
    {
        using var desktop = new TestFolder();
        Start(GC.SceneSignup);
        var form = (ZVWrldSignup)scnBase.instance!;
        // Has to be set before the first Save, so that the test writes only into its own folder.
        form.folder = desktop.Path;
        // Of the five inputs only the first and the last are kept. The empty one is dropped, and
        // so are both with a line break inside, also the Unicode one. A break goes before each
        // address, so the file begins with one.
        foreach (var typed in (string[])["a@b.c", "", "x@y.z\nsomebody@else.org", "x@y.z\u2028somebody@else.org", "d@e.f"])
            form.Save(typed);
        Assert.Equal("\na@b.c\nd@e.f", desktop.Read("signupEmails.json"));
    }

    [Fact]
    public void The_ward_can_be_walked_through_again_when_the_password_is_hidden()
    {
        Start(GC.SceneLevelSelect);
        DebugSettings.instance.Debug = true;
        Wait(0.2);
        var screen = GameObject.FindComponent<StoryDebugScreen>()!;
        screen.SetExpanded(true);
        // Choosing the password field locks the ward, so that typing doesn't walk. Hiding the
        // screen must release that lock, though nobody leaves the field first.
        EventSystem.selected = GameObject.Find("Password");
        Wait(0.2);
        Assert.True(scnLevelSelect.instance!.controlsAreLocked);
        screen.SetExpanded(false);
        Wait(0.2);
        Assert.False(scnLevelSelect.instance!.controlsAreLocked);
    }

    [Fact]
    public void Developers_can_jump_to_any_step_of_the_story_and_it_goes_on_from_there()
    {
        Start(GC.SceneLevelSelect);
        // The rank goes into the slot that is current at the start, and all jumps happen in slot
        // 1. Going back to slot 0 at the end shows whether they touched it.
        Persistence.SetLevelRank(Level.Lofi, Rank.S);
        Persistence.currentSlotIndex = 1;
        for (var i = 0; i < StoryStep.storySteps.Length; i++)
        {
            if (!StoryStep.storySteps[i].isSelectable)
                continue;
            // Each step gets a newly opened ward, so nothing of the step before is left in the
            // scene.
            scnBase.GoToScene(GC.SceneLevelSelect);
            Wait(0.1);
            var screen = GameObject.FindComponent<StoryDebugScreen>()!;
            screen.SetExpanded(true);
            screen.storyDropdown.value = i;
            Wait(0.1);
            // Some steps end with a cutscene that is due.
            Assert.Contains(SceneName, (string[])[GC.SceneLevelSelect, GC.SceneGame]);
            // The step's index is the seed, so a walk that fails can be repeated exactly.
            var walk = new StoryWalk(new Random(i));
            // Once HelpingHands is passed, the walk isn't asked to go on any more.
            if (!ZVUtils.Passed(Level.HelpingHands))
                Assert.True(walk.GoesOn(), $"{StoryStep.storySteps[i].name}: {walk}");
        }
        Assert.DoesNotContain(Game.Lines, static line => line.StartsWith("Exception") || line.StartsWith("Error"));
        // The other slots belong to other players.
        Persistence.currentSlotIndex = 0;
        Assert.Equal(Rank.S, (int)Persistence.GetLevelRank(Level.Lofi));
    }
}
