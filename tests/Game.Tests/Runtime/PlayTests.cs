/*
 * Drives whole levels through `Play` and checks what a player would meet: how presses are judged,
 * pauses, checkpoints, results, two players, spoken words and saved progress. A test opens a level
 * from a built file, a level name or a text made on the spot, calls Begin if it needs the level
 * running, moves time on with RunTo, Until or Frame, and sends input in between. Much of the state
 * is static (Persistence, Audio, scnGame, InputFeed), so where a test needs two games in a row,
 * the first is disposed before the second starts. Until with a condition that stays false simply
 * lets the given seconds pass.
 */
using Xunit;
using Zomvara.Game.Tests.Rooms;

namespace Zomvara.Game.Tests.Runtime;

public class PlayTests
{
    /// <summary>A beat of the level "BeatClassic", in seconds. The level has a pattern in each of the bars 2 to 9, and then the result.</summary>
    private const double Beat = 60 / 88.0;
    /// <summary>
    /// Eight beats of 60 / 88 s make about 5.45 s, so eleven bars last exactly 60 s.
    /// </summary>
    private const double Bar = 8 * Beat;

    private static string LevelFile(string name) => Path.Combine(BuiltContent.Folder, "InternalLevels", name, name + ".zvlevel");

    /// <summary>
    /// Gives the clock time of beat 7 of a bar, with bars and beats counted from 1. For bar 2 that
    /// is one whole bar plus six beats: 5.45 + 4.09 = 9.55 s. It holds only at speed 1, because
    /// nothing here divides by the speed.
    /// </summary>
    private static double Seventh(int bar) => (bar - 1) * Bar + 6 * Beat;

    /// <summary>
    /// The speed comes in through the settings text, and the automatic player does the pressing.
    /// Speed has to be part of the saved result too, so the rank is looked up for the same speed at
    /// the end.
    /// </summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(1)]
    [InlineData(1.5f)]
    public void A_level_plays_itself_to_the_best_rank_at_every_speed(float speed)
    {
        using var play = new Play(LevelFile("BeatClassic"), settings: $"switcherGameSpeed={speed}");
        DebugSettings.instance.Auto = true;
        play.Begin();
        // The clock runs in real seconds whatever the speed is, so a slower level needs a later
        // end: 120 s at 0.5, 60 s at 1 and 40 s at 1.5.
        play.RunTo(11 * Bar / speed);
        // Bars 2 to 9 hold one pattern each, which makes eight hits.
        Assert.Equal((8, 0, "S+"), (play.Hits.Count, play.Mistakes, play.Rank.ToString()));
        // The automatic player doesn't leave the result by itself here; these presses lead through
        // it and out of the level, until there is no scene any more.
        for (var press = 0; press < 3; press++)
            play.Tap(Key.Space);
        Assert.True(play.Until(() => play.Scene is null, 10));
        // The rank of a level file is kept under the hash of its name together with the speed, so
        // a wrong speed in the key would show up here.
        Assert.Equal("S+", Persistence.GetCustomLevelRank(ZVUtils.GetHash("BeatClassic"), speed).ToString());
    }

    /// <summary>Somebody edits the settings file by hand, or a program damages its numbers.</summary>
    [Theory]
    [InlineData(int.MinValue)]
    [InlineData(int.MaxValue)]
    public void Any_number_in_the_settings_can_be_played_with(int number)
    {
        // Both games share this folder. The first one fills and saves the settings and must be
        // disposed before the second one reads them.
        using var folder = new TestFolder();
        using (folder.Play())
        {
            // Reflection finds the setters, so a new public Set method with a single int is
            // covered without a change here. The type is compared exactly, which leaves out
            // setters that take an enum, and the null target means that the methods found have to
            // be static.
            var setters = typeof(Persistence).GetMethods().Where(static m => m.Name.StartsWith("Set", StringComparison.Ordinal));
            foreach (var setter in setters.Where(static m => m.GetParameters() is [var only] && only.ParameterType == typeof(int)))
                setter.Invoke(null, [number]);
            Persistence.SaveAll();
        }
        using var play = new Play(LevelFile("BeatClassic"), pictures: true, dataFolder: folder.Path).Begin();
        play.RunTo(1);
        // Other complaints are allowed, since extreme numbers may well be reported. Only an
        // exception counts as a failure.
        Assert.DoesNotContain(play.Complaints, static line => line.StartsWith("Exception", StringComparison.Ordinal));
    }

    [Fact]
    public void Presses_at_clock_times_are_judged()
    {
        using var play = new Play(LevelFile("BeatClassic")).Begin();
        // The four presses are exact, 50 ms late, 300 ms early and 250 ms late. The first two are
        // still perfect, and the other two are the two mistakes counted below.
        play.PressAt(Seventh(2)).PressAt(Seventh(3) + 0.05).PressAt(Seventh(4) - 0.3).PressAt(Seventh(5) + 0.25);
        // Bar 5 ends at 27.3 s, about a second after the last press at 26.2 s, so that press has
        // been judged by then.
        play.RunTo(5 * Bar);
        Assert.Equal([OffsetType.Perfect, OffsetType.Perfect, OffsetType.VeryEarly, OffsetType.VeryLate], play.Hits);
        Assert.Equal(2, play.Mistakes);
    }

    /// <summary>
    /// The level isn't begun by the harness, because the south button of the pad has to do that
    /// itself.
    /// </summary>
    [Fact]
    public void A_pad_plays_as_well_and_its_start_button_pauses()
    {
        using var play = new Play(LevelFile("BeatClassic"));
        var pad = InputFeed.ConnectPad("Pad");
        Push(PadButton.South);
        Assert.True(play.Scene.startTheGameCalled);
        // Start can only be tried as a pause button once the level has really started, which takes
        // a moment after the press.
        play.Until(() => play.Scene.started, 1);
        Push(PadButton.Start);
        Assert.True(play.Scene.paused);

        // Press and release get a frame of their own, because input that goes down and up between
        // two frames might not be seen as a press.
        void Push(PadButton button)
        {
            play.Frame();
            InputFeed.PadDown(pad, button);
            play.Frame();
            InputFeed.PadUp(pad, button);
            play.Frame();
        }
    }

    /// <summary>
    /// Works at speed 1.5 so that clock time and song time differ; at speed 1 a mix-up of the two
    /// would go unnoticed.
    /// </summary>
    [Fact]
    public void A_pause_stops_the_song_and_the_clock_and_both_go_on_from_there()
    {
        using var play = new Play(LevelFile("BeatClassic"), settings: "switcherGameSpeed=1.5").Begin();
        play.RunTo(3);
        play.Tap(Key.Escape);
        // These values are taken when the pause has already begun, so they are where both clocks
        // have to stand still.
        var (clock, song, scale) = (play.Now, play.Clock.currentSong!.time, play.Scene.visualSpeed);
        // Two seconds of frames go by in the pause. A clock or song that crept on would differ in
        // the exact comparison that follows.
        play.Until(() => false, 2);
        Assert.Equal(
            (clock, song, 0f, true),
            (play.Now, play.Clock.currentSong!.time, Zomvara.Engine.Time.timeScale, play.Scene.pauseMenu.showing)
        );
        play.Tap(Key.Escape);
        // One second of clock time after the pause has to move the song by 1.5 s, to two decimals.
        // If either had lost or gained time in the pause, the sum would not fit.
        play.RunTo(clock + 1);
        Assert.Equal(1.5f, scale);
        // The time scale was 0 in the pause and has to return to the speed of the level, not to 1.
        Assert.Equal(scale, Zomvara.Engine.Time.timeScale);
        Assert.Equal(song + 1.5, play.Clock.currentSong!.time, 2);
    }

    /// <summary>
    /// The number of frames between the first press and the pause decides how far the jump to the
    /// checkpoint has got when Escape arrives. The cases try the pause at four neighbouring moments
    /// of it.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void No_song_plays_under_the_pause_menu_when_the_level_goes_on_at_a_checkpoint(int frames)
    {
        using var play = new Play("AthleteFinale");
        // A bar of death that is set before the first press makes the level go on at a checkpoint
        // instead of at its beginning.
        scnGame.lastBarDiedAt = 80;
        play.Tap(Play.P1);
        for (var i = 0; i < frames; i++)
            play.Frame();
        play.Tap(Key.Escape);
        for (var i = 0; i < 60; i++)
            play.Frame();
        // Compares the two states instead of asking for a pause, so it also holds if Escape came
        // too early to open the menu. What may not happen is a menu with the song running under
        // it, or silence without a menu.
        Assert.Equal(play.Scene.paused, Audio.Paused);
    }

    /// <summary>
    /// Records the same stretch twice, once with a pause of 30 frames, and compares the sound value
    /// by value. Apart from the silence and the fades, the pause must neither drop nor repeat
    /// anything.
    /// </summary>
    [Fact]
    public void After_a_pause_the_song_goes_on_at_the_next_sample()
    {
        var plain = Heard(pauseFrames: 0);
        var paused = Heard(pauseFrames: 30);
        var cut = 0;
        // Finds the first value where the recordings part, which is where the pause sets in. The
        // loop has no bound of its own: if both recordings were equal, it would end with an index
        // out of range, which fails the test as well.
        while (plain[cut] == paused[cut])
            cut++;
        // There is half a second of silence. Before and after it the song fades for a moment, so that there is no click.
        const int Silence = 48000,
            Fade = 128,
            Compared = 48000;
        // The first value other than zero has to come exactly 48000 values after the cut. The
        // pause had 30 frames, so that is 1600 values for a frame.
        Assert.Equal(Silence, paused.AsSpan(cut).IndexOfAnyExcept(0f));
        // The same music is expected 48000 values later in the paused recording. The first 128
        // values are left out on both sides, because the fade changes them.
        Assert.Equal(plain.AsSpan(cut + Fade, Compared).ToArray(), paused.AsSpan(cut + Silence + Fade, Compared).ToArray());

        static float[] Heard(int pauseFrames)
        {
            using var play = new Play(LevelFile("BeatClassic"), sound: AudioMode.Offline);
            // The sounds of the pause menu go on during the pause, so they are switched off here.
            scrGameManager.interfaceVolume = scrGameManager.feedbackVolume = 0;
            scrGameManager.ApplyLoadedVolumes();
            // Sound that was recorded before the level began is skipped, so both recordings start
            // at the same moment and can be compared by index.
            var before = play.Sound.Count;
            play.Begin().RunTo(3);
            if (pauseFrames > 0)
            {
                play.Scene.TogglePauseGame();
                for (var i = 0; i < pauseFrames; i++)
                    play.Frame();
                play.Scene.TogglePauseGame();
            }
            // Leaves enough sound after the pause: the comparison needs 128 + 48000 values, which
            // is a little over 30 frames.
            for (var i = 0; i < 120; i++)
                play.Frame();
            return [.. play.Sound.Skip(before)];
        }
    }

    [Fact]
    public void The_ward_shows_behind_the_curtain_and_goes_dark_in_a_pause()
    {
        // Pictures have to be switched on, because the test reads the brightness of what is drawn.
        using var play = new Play(LevelFile("BeatClassic"), pictures: true);
        var curtain = Light();
        play.Begin().RunTo(2);
        var ward = Light();
        play.Tap(Key.Escape);
        play.Until(() => false, 0.5);
        // The pause has to take away more than a fifth of the light. The message shows the three
        // values, as a bare false would not tell which one was off.
        Assert.True(Light() < ward * 0.8, $"{curtain} {ward} {Light()}");
        Assert.NotEqual(curtain, ward, 1);

        // Averages the bytes of the picture but leaves out every fourth one, so a constant value
        // there can't blur the differences.
        double Light() => play.Picture.Where(static (_, i) => i % 4 != 3).Average(static b => (double)b);
    }

    /// <summary>
    /// A pause must give back the silence it found. The first pause finds the sound running and the
    /// second finds it stopped, so a value remembered from the first one would wrongly start the
    /// sound again.
    /// </summary>
    [Fact]
    public void A_later_pause_does_not_break_the_silence_that_the_level_made()
    {
        using var play = new Play(LevelFile("BeatClassic")).Begin();
        play.Scene.TogglePauseGame();
        play.Scene.TogglePauseGame();
        Audio.Paused = true;
        play.Scene.TogglePauseGame();
        play.Scene.TogglePauseGame();
        Assert.True(Audio.Paused);
    }

    /// <summary>
    /// Goes through the menu twice: one step down from where it opens is the restart, one step up
    /// is the way out.
    /// </summary>
    [Fact]
    public void Restart_loads_the_level_again_and_quit_leaves_it()
    {
        using var play = new Play(LevelFile("BeatClassic")).Begin();
        play.RunTo(2);
        var first = play.Scene;
        OpenMenu();
        play.Tap(Key.Down);
        play.Tap(Key.Space);
        // A reload replaces the scene object, and there may be none for a while. Waiting for a
        // different scene that has finished loading avoids judging the old one.
        Assert.True(play.Until(() => play.Scene is not null && play.Scene != first && play.Scene.levelFinishedLoading, 5));
        // The restart came out of a pause, so stopped sound and a time scale of 0 must not reach
        // the new scene.
        Assert.Equal((GameState.PreStart, false, 1f), (play.Scene.gameState, Audio.Paused, Zomvara.Engine.Time.timeScale));
        OpenMenu();
        play.Tap(Key.Up);
        play.Tap(Key.Space);
        Assert.True(play.Until(() => play.Scene is null, 1.5));
        Assert.True(scnLevelSelect.playerQuitLevel);

        void OpenMenu()
        {
            play.Tap(Key.Escape);
            // The menu ignores keys while it is locked, so the taps that follow would be lost
            // without this wait.
            Assert.True(play.Until(static () => !PauseMenu.inputsLocked, 0.5));
        }
    }

    /// <summary>
    /// The file of the level holds plain text instead of sound. A clip of the same name is already
    /// in the library, and loading again must not fall back on it.
    /// </summary>
    [Fact]
    public void A_damaged_sound_is_silent_even_if_another_level_had_one_of_its_name()
    {
        using var level = new LevelFolder(RoomLevel.Text([0], """ "bar": 1, "type": "PlaySong", "song": { "filename": "own.ogg" } """));
        File.WriteAllText(Path.Combine(level.Folder, "own.ogg"), "damaged");
        using var play = new Play(level.Level);
        const string Key = "own.ogg" + GC.ExternalSoundSuffix;
        // Plays the part of a clip that another level left behind: the key is built from the file
        // name and the suffix for external sounds.
        AudioManager.Instance!.audioLib[Key] = AudioClip.Create(Key, 100, 1, 48000);
        var first = play.Scene;
        first.Restart();
        Assert.True(play.Until(() => play.Scene is not null && play.Scene != first && play.Scene.levelFinishedLoading, 5));
        Assert.Empty(play.Scene.currentLevel.preparedAudioClips);
    }

    [Fact]
    public void A_failed_level_encourages_and_ends_even_without_a_patient()
    {
        using var play = new Play(LevelFile("BeatClassic")).Begin();
        play.RunTo(2);
        // Failing is asked for twice without a row to blame. The second call must have no effect,
        // which the sum of exactly one death below shows.
        play.Scene.FailLevel(null);
        play.Scene.FailLevel(null);
        Assert.False(play.Clock.IsSongPlaying());
        Assert.Equal(1, ZVStartup.levelDeathsAtBars[typeof(LevelBase)].Values.Sum());
        Assert.True(play.Until(() => play.Scene is null, 12));
        Assert.DoesNotContain(play.Lines, l => l.StartsWith("Exception") || l.StartsWith("Error"));
    }

    /// <summary>
    /// The checkpoints are listed from last to first. With a death in bar 7, bar 8 is too late and
    /// bar 5 is the nearest one before it, so bar 3 isn't reached in the search.
    /// </summary>
    [Fact]
    public void The_next_try_begins_at_the_checkpoint_before_the_death()
    {
        using var play = new Play(LevelFile("BeatClassic"));
        play.Scene.currentLevel.checkpointBarsDesc = [8, 5, 3];
        scnGame.lastBarDiedAt = 7;
        play.Begin();
        Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber >= 5, 3), $"bar {play.Clock.barNumber}");
        // The bar of death is used up by the jump and back at 0, and the level no longer counts as
        // passed without checkpoints.
        Assert.Equal((5, 0, false), (play.Scene.barToScrubTo, scnGame.lastBarDiedAt, play.Scene.GetPassedLevelWithoutCheckpoints));
        // The song has jumped to the same bar as the level, so the next press counts.
        DebugSettings.instance.Auto = true;
        play.Until(() => play.Hits.Count > 0, 12);
        Assert.Equal([OffsetType.Perfect], play.Hits);
    }

    /// <summary>
    /// Bars 3 and 4 hold calls that would hurt, fail, skip, leave or finish the level. A jump to
    /// the checkpoint in bar 5 passes over them, and none may leave a trace. The damage in bar 5
    /// proves that such calls do work once the jump is over.
    /// </summary>
    [Fact]
    public void What_the_bars_before_a_checkpoint_cost_is_not_paid_again()
    {
        string[] calls =
        [
            "MistakeOrHeal(3)",
            "DamageHeart(0, 99)",
            "SkipLevel()",
            "GoToLevel(str:Garden)",
            "GoToLevelInstantly(str:Garden)",
        ];
        // The calls go to beats 1 to 5 of bar 3 in the order of the list.
        var events = calls
            .Select((call, i) => $$"""{ "bar": 3, "beat": {{i + 1}}, "type": "CallCustomMethod", "methodName": "{{call}}" }""")
            .Append("""{ "bar": 4, "beat": 1, "type": "FinishLevel" }, { "bar": 4, "beat": 2, "type": "FinishLevel" }""")
            .Append("""{ "bar": 5, "beat": 3, "type": "CallCustomMethod", "methodName": "DamageHeart(0, 2)" }""");
        using var play = new Play(
            LevelTexts.Write(67, string.Join(',', events), """{ "row": 0, "rowType": "Classic", "player": "P1", "character": "Samurai" }""")
        );
        var scene = play.Scene;
        scene.currentLevel.levelType = LevelType.Boss;
        scene.currentLevel.checkpointBarsDesc = [5];
        scnGame.lastBarDiedAt = 7;
        play.Begin();
        var soundsBefore = Audio.Notes.Count;
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: 5 }, 3));
        // Gives delayed effects of the skipped calls time to show. It has to end before beat 3 of
        // bar 5, where the two real misses come.
        play.Until(static () => false, 0.5);
        // The same scene object shows that no call led elsewhere; the unchanged count of notes
        // shows that nothing was heard of the skipped bars.
        Assert.Equal(
            (scene, false, 0, 0, soundsBefore),
            (play.Scene, scene.failedLevel, play.Mistakes, scene.rows[0].ent!.rowMisses, Audio.Notes.Count)
        );
        // From here on, everything counts.
        Assert.True(play.Until(() => scene.rows[0].ent!.rowMisses == 2, 3));
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// The burst lies in bar 3 and the jump ends in bar 5, so its particles belong to a moment the
    /// player doesn't see.
    /// </summary>
    [Fact]
    public void Confetti_from_before_a_checkpoint_is_not_thrown_after_it()
    {
        using var play = new Play(
            LevelTexts.Write(67, """{ "bar": 3, "beat": 1, "type": "SetVFXPreset", "preset": "ConfettiBurst", "rooms": [0] }""")
        );
        play.Scene.currentLevel.checkpointBarsDesc = [5];
        scnGame.lastBarDiedAt = 7;
        play.Begin();
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: 5 }, 3));
        play.Until(static () => false, 0.5);
        var thrown = play.Scene.rooms[0].GetComponentsInChildren<ParticleSystem>();
        // Without this, the check of the particles below would pass on an empty list.
        Assert.NotEmpty(thrown);
        Assert.All(thrown, static particles => Assert.Equal(0, particles.count));
    }

    /// <summary>
    /// Holding must last long enough, and letting go early starts the count again. The cutscene
    /// from bar 1 to 5 is the one being skipped, so the level has to land in bar 5.
    /// </summary>
    [Fact]
    public void A_cutscene_is_skipped_by_holding_for_its_time()
    {
        using var play = new Play(LevelFile("BeatClassic"));
        play.Scene.currentLevel.cutsceneBarsDesc = [(7, 9), (1, 5)];
        // One bar and one second is 6.5 s, which is in bar 2 and so inside the first cutscene.
        play.Begin().RunTo(Bar + 1);
        play.Scene.currentLevel.SetSkippableLabelAnchor(nameof(TextAnchor.UpperCenter));
        play.Scene.gameState = GameState.CutsceneSkippable;
        // A hold of 0.3 s, from 0.1 to 0.4 s from now. At 0.6 s it is over, so the time held must
        // be back at 0.
        play.PressAt(play.Now + 0.1, 0.3);
        play.RunTo(play.Now + 0.6);
        Assert.Equal((GameState.CutsceneSkippable, 0f), (play.Scene.gameState, play.Scene.skippingCutsceneElapsedTime));
        play.PressAt(play.Now + 0.1, 2);
        Assert.True(play.Until(() => play.Clock.barNumber >= 5, 2));
        Assert.Equal((GameState.Cutscene, true), (play.Scene.gameState, play.Scene.skippedLastSkippableCutscene));
        var label = play.Scene.rankscreen.SkippableLabel.gameObject;
        Assert.True(label.activeInHierarchy);
        // The label may stay for a moment after the skip, but it has to be gone 2.5 s later.
        play.RunTo(play.Now + 2.5);
        Assert.False(label.activeInHierarchy, "the words on how to skip stay in the picture");
    }

    /// <summary>
    /// Counts misses on one of two rows up to the limit. If the limit were 8, then 7 misses give
    /// the warning, healing brings them down to 5, and 3 more reach 8 and fail the level.
    /// </summary>
    [Fact]
    public void A_boss_breaks_the_heart_after_a_last_warning()
    {
        using var play = new Play(
            LevelTexts.Write(
                67,
                """{ "bar": 1, "beat": 1, "type": "SetBeatsPerMinute", "beatsPerMinute": 120 }""",
                """{ "row": 0, "rooms": [0], "rowType": "Classic", "player": "P1" }, { "row": 1, "rooms": [0], "rowType": "Classic", "player": "P1" }"""
            )
        );
        var (scene, level) = (play.Scene, play.Scene.currentLevel);
        level.levelType = LevelType.Boss;
        play.Begin().RunTo(1);
        var patient = scene.rows[1].ent!;
        var most = level.missesToCrackHeart;
        for (var miss = 0; miss < most - 1; miss++)
            patient.CrackAdvance(1, ignoreBoss2Hack: false);
        Assert.True(level.Is1HP && scene.hasEnteredLowHealth && !scene.failedLevel);
        // Healing to a minimum of 3 leaves room for three more misses and also takes back the
        // state of low health.
        scene.HealRowsToMinimum(3);
        Assert.Equal((most - 3, false), (patient.rowMisses, scene.hasEnteredLowHealth));
        for (var miss = 0; miss < 3; miss++)
            patient.CrackAdvance(1, ignoreBoss2Hack: false);
        Assert.True(scene.failedLevel);
    }

    /// <summary>
    /// The keys are pressed and not released, since both have to be down together. One of them
    /// alone, even for half a second, must not begin the level.
    /// </summary>
    [Fact]
    public void Two_players_begin_together()
    {
        using var play = new Play(LevelFile("Sample"), settings: "switcherTwoPlayer=1");
        InputFeed.KeyDown(Key.Space);
        play.Until(() => false, 0.5);
        Assert.False(play.Scene.startTheGameCalled);
        InputFeed.KeyDown(Key.S);
        play.Until(() => false, 0.1);
        Assert.True(play.Scene.startTheGameCalled);
    }

    /// <summary>
    /// The number of connected pads decides the words on the sign: keys for both, one pad and a
    /// key, or a button each. The voice has to say the same words first and then the sides.
    /// </summary>
    [Theory]
    [InlineData(0, "Two players: hold A and L")]
    [InlineData(1, "Two players: hold pad and key, or A and L")]
    [InlineData(2, "Hold both buttons to begin")]
    public void Two_players_are_told_and_hear_what_to_hold(int pads, string sign)
    {
        using var play = new Play(LevelFile("Sample"), settings: "switcherTwoPlayer=1");
        for (var i = 0; i < pads; i++)
            InputFeed.ConnectPad("Pad " + i);
        play.Until(static () => false, 0.1);
        Assert.Equal(sign, play.Scene.statusText.text);
        Assert.StartsWith(sign + ". Player two is on the left, Player one is on the right", Speech.Spoken[^1]);
    }

    /// <summary>
    /// The level isn't begun, so it waits at the curtain. The last thing spoken after the break
    /// must be the hint to begin, and F1 must lead to it again.
    /// </summary>
    [Fact]
    public void After_a_break_at_the_curtain_the_voice_says_again_what_opens_it()
    {
        using var play = new Play(LevelFile("Sample"));
        play.Until(static () => false, 0.1);
        play.Scene.TogglePauseGame();
        play.Until(static () => false, 1);
        play.Scene.TogglePauseGame();
        play.Until(static () => false, 1);
        Assert.StartsWith("Press to begin", Speech.Spoken[^1]);
        play.Tap(Key.F1);
        Assert.StartsWith("Press to begin", Speech.Spoken[^1]);
    }

    /// <summary>
    /// Advancing the result with isPlayer false stands for steps that come without a press. The
    /// hint has to be spoken exactly once in the six seconds, so both silence and a repetition
    /// fail.
    /// </summary>
    [Fact]
    public void A_result_that_comes_by_itself_says_how_to_go_on()
    {
        using var play = new Play(LevelFile("Sample")).Begin();
        play.RunTo(1);
        for (var step = 0; step < 3; step++)
            play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        play.Until(static () => false, 6);
        Assert.Single(Speech.Spoken, static text => text.StartsWith("Press to go on", StringComparison.Ordinal));
    }

    /// <summary>
    /// Both choices start from the same moment, a pause during the closing curtain. Restart has to
    /// bring a new scene, and going on has to let the closing finish and leave the scene.
    /// </summary>
    [Theory]
    [InlineData(PauseContentName.Restart)]
    [InlineData(PauseContentName.Continue)]
    public void Whoever_pauses_while_the_curtain_closes_can_try_again_or_leave(PauseContentName choice)
    {
        using var play = new Play(LevelFile("Sample")).Begin();
        play.RunTo(1);
        var played = play.Scene;
        // So many mistakes spoil the rank, which is why the menu opens on Restart further down.
        played.mistakesManager.AddMistake(ZVPlayer.P1, 0.1f, 500);
        // One step more than the three that show the result, which sets the curtain closing.
        for (var step = 0; step < 4; step++)
            played.rankscreen.AdvanceGameover(isPlayer: false);
        Assert.True(play.Until(() => played.blades.left.gameObject.activeSelf, 3));
        play.Tap(Key.Escape);
        play.Until(static () => false, 2);
        Assert.Equal(PauseContentName.Restart, played.pauseMenu.currentMode!.CurrentContentData.name);
        if (choice == PauseContentName.Restart)
        {
            play.Tap(Key.Space);
            Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != played, 5));
            return;
        }
        play.Tap(Key.Escape);
        // Keeps the last state of the menu seen while the scene was still there. It begins as
        // true, so a scene that vanished before the first look would fail the test.
        var menuWasInSight = true;
        Assert.True(
            play.Game.Until(
                () =>
                {
                    if (scnGame.instance != played)
                        return true;
                    menuWasInSight = played.pauseMenu.isInSight;
                    return false;
                },
                5
            )
        );
        Assert.False(menuWasInSight);
    }

    /// <summary>
    /// With 500 mistakes the voice offers another try and the menu opens on Restart; without
    /// mistakes there is no such hint and it opens on Continue.
    /// </summary>
    [Theory]
    [InlineData(500, PauseContentName.Restart)]
    [InlineData(0, PauseContentName.Continue)]
    public void A_rank_that_does_not_cure_says_how_to_try_again(int mistakes, PauseContentName selected)
    {
        using var play = new Play(LevelFile("Sample")).Begin();
        play.RunTo(1);
        play.Scene.mistakesManager.AddMistake(ZVPlayer.P1, 0.1f, mistakes);
        for (var step = 0; step < 3; step++)
            play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        play.Until(static () => false, 4);
        Assert.Equal(mistakes > 0, Speech.Spoken.Any(static text => text.StartsWith("Pause to try again", StringComparison.Ordinal)));
        play.Tap(Key.Escape);
        play.Until(static () => false, 1);
        Assert.Equal(selected, play.Scene.pauseMenu.currentMode!.CurrentContentData.name);
    }

    /// <summary>
    /// Two mistakes lead to rank A in both cases. With two players the counts are spoken first,
    /// player two before player one, and then the words of the rank.
    /// </summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(1, "Player two\nMistakes: 2\nPlayer one\nMistakes: 0\n")]
    public void The_result_of_two_players_tells_who_made_the_mistakes(int twoPlayers, string? said)
    {
        using var play = new Play(LevelFile("Sample"), settings: $"switcherTwoPlayer={twoPlayers}").Begin();
        play.RunTo(1);
        play.Scene.mistakesManager.AddMistake(twoPlayers == 1 ? ZVPlayer.P2 : ZVPlayer.P1, 0.1f, 2);
        for (var step = 0; step < 3; step++)
            play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        play.Until(static () => false, 4);
        // A null prefix adds nothing, so for one player the speech has to start with the
        // description itself.
        var result = said + play.Scene.currentLevel.rankDescriptions[Rank.A];
        Assert.Contains(Speech.Spoken, text => text.StartsWith(result, StringComparison.Ordinal));
    }

    /// <summary>
    /// The package is closed before the second level opens. That one is given as text whose
    /// settings are a number instead of an object, so it can't be read, and the voice must say so
    /// in the player's language.
    /// </summary>
    [Fact]
    public void A_package_plays_and_what_cannot_be_read_leads_back()
    {
        using (var play = new Play(Path.Combine(BuiltContent.Folder, "Packages", "Two Hearts.zvzip")).Begin())
        {
            play.RunTo(4);
            Assert.True(play.Clock.IsSongPlaying());
        }
        using var broken = new Play("{ \"settings\": 7 }");
        Assert.Contains(
            Speech.Spoken,
            static said => said.StartsWith(ZVString.Get("customLevelSelect.errorLoadingLevel"), StringComparison.Ordinal)
        );
    }

    /// <summary>
    /// Nothing here saves explicitly, so the level name can only reach the second game if ending
    /// the first one writes it.
    /// </summary>
    [Fact]
    public void Progress_is_written_when_the_game_ends_and_a_window_without_focus_is_silent_if_wanted()
    {
        using var folder = new TestFolder();
        using (var play = new Play(LevelFile("BeatClassic"), dataFolder: folder.Path))
        {
            Persistence.SetLastPlayedLevel("BeatClassic");
            scrGameManager.muteInBackground = true;
            play.Game.Focus(focused: false);
            Assert.Equal(0, scrGameManager.volume);
            play.Game.Focus(focused: true);
            Assert.Equal(Persistence.GetGlobalVolume(), scrGameManager.volume);
        }
        using var next = folder.Play();
        Assert.Equal("BeatClassic", Persistence.GetLastPlayedLevel());
    }

    /// <summary>
    /// With loadGameScene false no level is loaded, and only the bookkeeping of GoToLevel shows.
    /// Going to the same level keeps the bar of death for its checkpoint; going to another one sets
    /// it to 0.
    /// </summary>
    [Fact]
    public void Another_level_knows_nothing_of_the_bar_in_which_the_player_lost()
    {
        using var play = new Play("BeatClassic");
        scnGame.lastBarDiedAt = 7;
        scnBase.GoToLevel("BeatClassic", loadGameScene: false);
        Assert.Equal(7, scnGame.lastBarDiedAt);
        scnBase.GoToLevel("BeatHold", loadGameScene: false);
        Assert.Equal(0, scnGame.lastBarDiedAt);
    }

    /// <summary>
    /// The conditions sit on the first beat of the first bar, where settings that load late would
    /// be missed. The last two are opposites, so just one of i1 and i2 may go up, and the setting
    /// saved by the earlier game decides which.
    /// </summary>
    [Fact]
    public void The_very_first_level_already_knows_the_players_language_and_settings()
    {
        using var folder = new TestFolder();
        using (folder.Play())
        {
            Persistence.SetReducedFlash(true);
            Persistence.SaveAll();
        }
        using var play = new Play(
            LevelTexts.Write(
                67,
                """
                { "bar": 1, "beat": 1, "type": "CallCustomMethod", "methodName": "i0++", "if": "1d0" },
                { "bar": 1, "beat": 1, "type": "CallCustomMethod", "methodName": "i1++", "if": "~fd0" },
                { "bar": 1, "beat": 1, "type": "CallCustomMethod", "methodName": "i2++", "if": "fd0" }
                """,
                more: "\"conditionals\": [{ \"id\": 1, \"type\": \"Language\", \"name\": \"English\", \"Language\": \"English\" }]"
            ),
            dataFolder: folder.Path
        ).Begin();
        play.RunTo(1);
        var level = play.Scene.currentLevel;
        Assert.Equal((1, 1, 0), (level.i0, level.i1, level.i2));
    }

    /// <summary>
    /// The left button is the press of player two on a shared pad, so it must not also swap the
    /// sides. The button is released before the stick moves, so that the swap can only come from
    /// the stick.
    /// </summary>
    [Fact]
    public void A_press_on_a_shared_pad_does_not_change_sides_but_its_stick_does()
    {
        using var play = new Play(LevelFile("Sample"), settings: "switcherTwoPlayer=1");
        play.Tap(Key.F1);
        Assert.Contains("left arrow or right arrow", Speech.Spoken[^1]);
        var pad = InputFeed.ConnectPad("Pad");
        play.Frame();
        InputFeed.PadDown(pad, PadButton.Left);
        play.Frame();
        Assert.Equal((true, false), (ZVInput.p2Press, ZVInput.actuallySwapped));
        InputFeed.PadUp(pad, PadButton.Left);
        play.Frame();
        InputFeed.MoveAxis(pad, PadAxis.LeftX, -1);
        play.Frame();
        Assert.True(ZVInput.actuallySwapped);
        play.Tap(Key.Right);
        Assert.False(ZVInput.actuallySwapped);
    }

    /// <summary>
    /// A finger near the left edge presses for player two and one near the right edge for player
    /// one. Each half has to follow its own finger, also while the other one stays down.
    /// </summary>
    [Fact]
    public void On_a_phone_each_player_presses_on_one_half_of_the_screen()
    {
        using var play = new Play(LevelFile("Sample"), settings: "switcherTwoPlayer=1");
        DebugSettings.instance.EmulateMobile = true;
        // Has to come after the switch above, so that the input is set up again for touch.
        ZVInput.Reinitialize();
        var (left, right) = (new System.Numerics.Vector2(10, 10), new System.Numerics.Vector2(Screen.width - 10, 10));
        InputFeed.Touch(1, TouchPhase.Began, left);
        InputFeed.Touch(2, TouchPhase.Began, right);
        play.Frame();
        Assert.Equal((true, true), (ZVInput.p1Press, ZVInput.p2Press));
        play.Frame();
        Assert.True(play.Scene.startTheGameCalled);
        InputFeed.Touch(2, TouchPhase.Ended, right);
        play.Frame();
        Assert.Equal((true, false), (ZVInput.p1Release, ZVInput.p2Release));
        // The finger on the left is still down, so only the new one on the right may count as a
        // press.
        InputFeed.Touch(3, TouchPhase.Began, right);
        play.Frame();
        Assert.Equal((true, false), (ZVInput.p1Press, ZVInput.p2Press));
    }

    /// <summary>Tags may run far more often in a jump over many bars than they could in a single frame of play.</summary>
    [Fact]
    public void A_jump_over_many_bars_runs_every_tag()
    {
        // Eight runs of the tag in each bar, from bar 2, beat 1 to bar 51, beat 8 (i = 399: 2 + 49
        // and 1 + 7). The jump to bar 60 passes over all of them.
        var runs = string.Join(
            ",",
            Enumerable
                .Range(0, 400)
                .Select(static i =>
                    $"{{ \"bar\": {2 + i / 8}, \"beat\": {1 + i % 8}, \"type\": \"TagAction\", \"Action\": \"Run\", \"Tag\": \"t\" }}"
                )
        );
        using var play = new Play(
            LevelTexts.Write(67, runs + """, { "bar": 1, "beat": 1, "tag": "t", "type": "CallCustomMethod", "methodName": "i0++" }""")
        ).Begin();
        play.RunTo(1);
        play.Scene.StartRoutine(play.Clock.ScrubToBarNum(60));
        Assert.True(play.Until(() => play.Clock.barNumber >= 60 && !play.Clock.isScrubbing, 5));
        // The tagged event stands in bar 1 but counts only when its tag is run. If it also ran by
        // itself, this would be 401.
        Assert.Equal(400, play.Scene.currentLevel.i0);
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// Puts eight sentences in place of the words for the rank that a result without mistakes
    /// shows, then checks that the box of the text is at least as high as the text needs.
    /// </summary>
    [Fact]
    public void A_long_description_of_a_rank_stays_in_the_picture()
    {
        using var play = new Play(LevelFile("Sample")).Begin();
        play.RunTo(1);
        var words = string.Join(' ', Enumerable.Repeat("The whole ward dances.", 8));
        play.Scene.currentLevel.rankDescriptions[Rank.S] = words;
        for (var step = 0; step < 3; step++)
            play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        var shown = GameObject.FindComponents<Text>().First(text => text.text == words);
        Assert.True(shown.rectTransform.height >= shown.preferredHeight);
    }

    /// <summary>
    /// Needs a poor rank, because the sign about another try belongs to that result.
    /// </summary>
    [Fact]
    public void A_click_on_the_words_about_another_try_pauses()
    {
        using var play = new Play(LevelFile("Sample")).Begin();
        play.RunTo(1);
        play.Scene.mistakesManager.AddMistake(ZVPlayer.P1, 0.1f, 500);
        for (var step = 0; step < 3; step++)
            play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        play.Until(static () => false, 4);
        var sign = play.Scene.GetComponentsInChildren<Image>().First(static i => i.name == "TryAgain").rectTransform;
        // The pointer needs a point on the screen, while the centre of the rectangle is given in
        // its own coordinates. Movement, press and release then come in separate frames.
        InputFeed.MouseMove(sign.LocalToScreen(sign.rect.center));
        play.Frame();
        InputFeed.MouseDown(0);
        play.Frame();
        InputFeed.MouseUp(0);
        play.Until(static () => false, 1);
        Assert.True(play.Scene.paused);
    }
}
