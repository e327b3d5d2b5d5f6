/*
 * Exercises the path of a sound from its name to its note: lookup and loading of clips,
 * scheduling, mixer groups and volumes, previews and loops, and the tables of game sounds and song
 * offsets. The constructor starts a fresh game with the built content and an empty scene for each
 * test, and Dispose ends it. Time moves only when a test steps frames, a default frame being 1/60
 * s. What began to sound is read from Audio.Notes, and warnings from the lines of the game.
 */
using System.Reflection;
using Xunit;

namespace Zomvara.Game.Tests;

/// <summary>Tests the game's sound manager, its mixer and its tables, in a game that only lists the sounds that begin.</summary>
public sealed class GameAudioTests : IDisposable
{
    private readonly Headless game;

    public GameAudioTests()
    {
        game = new Headless(
            new AppOptions
            {
                title = "Test",
                folderName = "test",
                width = 704,
                height = 396,
                resourceFolder = BuiltContent.Folder,
                start = () =>
                {
                    Conventions.ResetAll();
                    Scenes.Register("Empty", () => { });
                    Scenes.LoadNow("Empty");
                },
            }
        );
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Reads the string constants by reflection, so one that is added to these classes is checked
    /// against the mixer without a change here.
    /// </summary>
    private static IEnumerable<string> Constants(Type type) =>
        type.GetFields(BindingFlags.Public | BindingFlags.Static)
            .Where(f => f.IsLiteral && f.FieldType == typeof(string))
            .Select(f => (string)f.GetValue(null)!);

    [Fact]
    public void The_mixer_has_every_group_and_parameter()
    {
        var mixer = AudioManager.Instance!.Mixer;
        // Looks for groups without a constant, and the next line for constants without a group, so
        // a name missing on either side fails.
        Assert.Empty(mixer.Groups.Select(static group => group.Name).Except(Constants(typeof(MixerPath))));
        Assert.All(Constants(typeof(MixerPath)), name => Assert.NotNull(mixer.Find(name)));
        Assert.All(Constants(typeof(MixerParameters)), name => Assert.True(mixer.GetFloat(name, out _), name));
        Assert.All(MixerPath.BeatsoundsRows, name => Assert.Equal(MixerPath.Beatsounds, mixer.Find(name)!.Parent!.Name));

        Assert.Null(ZVUtils.GetMixerGroup("Nowhere"));
        ZVUtils.SetMixerVolume("NoVolume", 1);
        // Compares the whole log: unknown names give a warning instead of an exception, and
        // nothing else may have been logged before.
        Assert.Equal(["Warning: AudioMixerGroup not found: Nowhere!", "Warning: Audio Parameter not found: $NoVolume!"], game.Lines);
    }

    /// <summary>
    /// Below 1 the rows lie on a straight line, 20 * (linear - 1), so 0.5 gives -10 and 0.0001
    /// gives -19.998. Above 1 the slope is smaller, with 1.5 giving 5. At 0 the value drops to -80,
    /// and negative numbers and NaN end there as well.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(0.5, -10)]
    [InlineData(1.5, 5)]
    [InlineData(0.0001, -19.998)]
    [InlineData(0, -80)]
    [InlineData(-1, -80)]
    [InlineData(float.NaN, -80)]
    public void A_control_turned_up_becomes_decibels(float linear, float decibels)
    {
        ZVUtils.SetMixerVolume(MixerParameters.MusicVolume, linear);
        Assert.Equal(decibels, ZVUtils.GetMixerParameter(MixerParameters.MusicVolume), 3);
    }

    [Fact]
    public void Sounds_start_on_their_time_in_their_group_and_are_swept_away()
    {
        var manager = AudioManager.Instance!;
        // The folder and the short name must still lead to the clip sndClap, and a null group
        // becomes the Fallback group in the note below.
        var late = AudioManager.Play("Sfx/Anywhere/Clap", 0.5, 0.7f, null, 1.5f, -0.5f, 0, ignoreListenerPause: false)!;
        AudioManager.PlayImmediately(
            "sndClap",
            1,
            manager.GetMixerGroup(MixerPath.Applause),
            1,
            0,
            ignoreListenerPause: false,
            dontActuallyPlayIt: false
        );
        var prepared = AudioManager.PlayImmediately("sndClap", 1, null, 1, 0, ignoreListenerPause: false, dontActuallyPlayIt: true)!;
        game.Frame();
        // True although the sound begins only at 0.5 s: a scheduled source already counts as
        // playing.
        Assert.True(late.isPlaying);
        Assert.False(prepared.isPlaying);
        game.Frames(60);

        // Notes are in the order in which sounds begin, not in that of the calls, and the prepared
        // source has none.
        Assert.Equal(
            [("sndClap", 0.0, MixerPath.Applause), ("sndClap", 0.5, MixerPath.Fallback)],
            Audio.Notes.Select(n => (n.Name, Math.Round(n.Time, 6), n.Group))
        );
        Assert.Equal((0.7f, 1.5f, -0.5f), (Audio.Notes[1].Volume, Audio.Notes[1].Pitch, Audio.Notes[1].Pan));
        Assert.Empty(manager.liveSources);
        // Leaving liveSources is not yet the end of the object; after these four seconds it must
        // be destroyed too.
        game.Frames(4 * 60);
        Assert.False(late.Exists());
    }

    [Fact]
    public void A_truncated_start_begins_inside_the_clip()
    {
        var source = AudioManager.Play("sndTutorial", 0.1, 1, null, 1, 0, 1.5f, ignoreListenerPause: false)!;
        game.Frames(6);
        // Just at its start time the source still reports 0. Six frames later it is at 1.5 + 0.1,
        // so the truncation skips the beginning of the clip and does not postpone the sound.
        Assert.Equal(0, source.time, 1);
        game.Frames(6);
        Assert.Equal(1.5 + 0.1, source.time, 0.001);
    }

    [Fact]
    public void Muting_keeps_every_volume()
    {
        var a = AudioManager.Play("sndTutorial", 0, 0.3f, null, 1, 0, 0, ignoreListenerPause: false)!;
        // Works through the mute flag and leaves the volume alone, so 0.3 is there again
        // afterwards.
        AudioManager.Instance!.MuteAllSounds();
        Assert.True(a.mute);
        AudioManager.Instance.UnmuteAllSounds();
        Assert.Equal((false, 0.3f), (a.mute, a.volume));
        AudioManager.Instance.FlushData();
        Assert.False(a.Exists());
        Assert.Empty(AudioManager.Instance.audioLib);
    }

    [Theory]
    [InlineData("a+b song.wav", true, ZVAudioLoadType.SuccessExternalClipLoaded)]
    [InlineData("empty.wav", true, ZVAudioLoadType.ErrorLoadingWAV)]
    [InlineData("empty.ogg", true, ZVAudioLoadType.ErrorLoadingOggVorbis)]
    [InlineData("empty.mp3", true, ZVAudioLoadType.ErrorLoadingMP3)]
    [InlineData("missing.ogg", false, ZVAudioLoadType.ErrorFileNotFound)]
    [InlineData("song.flac", true, ZVAudioLoadType.ErrorFormatNotSupported)]
    public void Players_files_load_or_say_why_not(string name, bool exists, ZVAudioLoadType expected)
    {
        // Files named empty get no bytes, the others get those of a real WAV. So song.flac holds
        // readable sound and is refused for its extension alone.
        var path = Path.Combine(App.dataFolder, name);
        if (exists)
            File.WriteAllBytes(
                path,
                name.StartsWith("empty")
                    ? []
                    : File.ReadAllBytes(
                        Resources.FindFile("Sfx/Beatsounds/sndKick", ".wav")
                            ?? Directory.EnumerateFiles(BuiltContent.Folder, "sndKick.wav", SearchOption.AllDirectories).First()
                    )
            );
        var manager = AudioManager.Instance!;
        var results = new List<ZVAudioLoadResult>();

        // Both requests start before a frame has passed, so the second cannot count on a finished
        // first one. Each must still get its answer, with the same clip.
        manager.StartRoutine(manager.FindOrLoadAudioClipExternal(path, results.Add));
        manager.StartRoutine(manager.FindOrLoadAudioClipExternal(path, results.Add));
        game.Frames(2);

        Assert.Equal([expected, expected], results.Select(r => r.type));
        Assert.Same(results[0].clip, results[1].clip);
        // Only a loaded clip enters the library, under its file name with a suffix; failures leave
        // no entry.
        Assert.Equal(expected == ZVAudioLoadType.SuccessExternalClipLoaded, manager.audioLib.ContainsKey(name + "*external"));
    }

    /// <summary>
    /// The song lasts 65.4545 s. A length of 30 is cut to 20 and one of 0.5 raised to 1. A start at
    /// 64.9 leaves only 0.55 s and goes back to 0, as does a negative one. A start at 60 keeps the
    /// 5.4545 s that remain. Previews of 3 s or less do not fade, those of 5 s or more do.
    /// </summary>
    [Theory]
    [InlineData(0, 30, 0, 20, true)]
    [InlineData(5, 0.5f, 5, 1, false)]
    [InlineData(64.9f, 5, 0, 5, true)]
    [InlineData(-3, 3, 0, 3, false)]
    [InlineData(60, 20, 60, 5.4545f, true)]
    public void A_preview_is_fitted_into_its_song(float start, float duration, float fittedStart, float fittedDuration, bool fades)
    {
        const int rate = 48000;
        var silence = new float[(int)(65.4545 * rate)];
        var preview = new GameObject("preview").AddComponent<PreviewSongPlayer>();
        preview.Play(AudioClip.Create("song", silence.Length, 1, rate, silence), start, duration, isCLS: true);
        Assert.Equal(fittedStart, preview.startTime);
        Assert.Equal(fittedDuration, preview.duration, 0.01);
        Assert.Equal(fades, preview.UseFade);
    }

    [Fact]
    public void A_preview_that_is_read_too_late_stays_silent_while_its_level_starts()
    {
        var preview = new GameObject("preview").AddComponent<PreviewSongPlayer>();
        // Has to be set before Play, which then must not begin the sound.
        preview.StartingLevel = true;
        preview.Play(AudioManager.Instance!.FindOrLoadAudioClip("sndTutorial")!, 10, 10, isCLS: true);
        Assert.False(preview.Playing);
    }

    [Fact]
    public void A_preview_loops_fades_and_plays_through_a_pause()
    {
        var preview = new GameObject("preview").AddComponent<PreviewSongPlayer>();
        var starts = 0;
        preview.onStartPreviewSong += () => starts++;
        // The whole preview runs under this pause, so the positions below advance only if its
        // source ignores it.
        Audio.Paused = true;
        preview.Play(AudioManager.Instance!.FindOrLoadAudioClip("sndTutorial")!, 10, 10, isCLS: false);
        game.Frames(30);
        Assert.Equal(10.5, preview.audioSource.time, 0.05);
        // Three quarters of the full volume after half a second, which fits a fade of one second
        // that slows down: 1 - 0.5 * 0.5.
        Assert.Equal(0.75 * 0.2376, preview.audioSource.volume, 0.01);
        game.Frames(60);
        Assert.Equal(0.2376, preview.audioSource.volume, 0.001);
        // Goes to 18 in the window from 10 to 20. After 1.5 s it is at 19.5 and fading out, and
        // 0.75 s later it has wrapped round to 10.25, which counts as a second start.
        preview.SeekToEnd(-2);
        game.Frames(90);
        Assert.Equal(0.75 * 0.2376, preview.audioSource.volume, 0.01);
        game.Frames(45);
        Assert.Equal(2, starts);
        Assert.Equal(10.25, preview.audioSource.time, 0.1);

        preview.Stop(0.4f);
        // 0.2 s into a fade of 0.4 s it still plays; 0.3 s later it has stopped.
        game.Frames(12);
        Assert.True(preview.Playing);
        game.Frames(18);
        Assert.False(preview.Playing);
    }

    [Fact]
    public void A_preview_of_a_whole_song_starts_again_even_if_a_frame_skips_its_end()
    {
        var preview = new GameObject("preview").AddComponent<PreviewSongPlayer>();
        var starts = 0;
        preview.onStartPreviewSong += () => starts++;
        preview.Play(AudioClip.Create("song", 5 * 48000, 1, 48000, new float[5 * 48000]), 0, 5, isCLS: true);
        game.Frames(49, 0.1);
        // Back to 4.0, from where nine frames lead to 4.9, just before the end of the clip.
        preview.SeekToEnd(-1);
        game.Frames(9, 0.1);
        Assert.Equal((1, 4.9f), (starts, preview.audioSource.time));
        // Would lead to 5.05, beyond the clip, so no frame ever sees the end itself. The preview
        // has to notice and begin again at exactly 0, without the extra 0.05.
        game.Frame(0.15);
        Assert.Equal((2, 0), (starts, preview.audioSource.time));
        game.Frames(3, 0.1);
        Assert.Equal((2, 0.3f), (starts, preview.audioSource.time));
    }

    [Fact]
    public void A_preview_can_begin_near_its_end()
    {
        var preview = new GameObject("preview").AddComponent<PreviewSongPlayer>();
        preview.Play(AudioManager.Instance!.FindOrLoadAudioClip("sndTutorial")!, 10, 10, isCLS: false);
        preview.SeekToEnd(-1.5f);
        // The first frame comes before the first sound.
        game.Frame(0);
        // From 20 - 1.5 = 18.5 these 0.1 s lead to 18.6, so a seek made before the first frame is
        // not lost.
        game.Frames(6);
        Assert.Equal(18.6, preview.audioSource.time, 0.05);
    }

    [Fact]
    public void A_song_loop_has_no_seam()
    {
        var loop = new GameObject("loop").AddComponent<SongLoop>();
        // Each sample tells its own index, and i / 2048 is exact in a float, so the blocks can be
        // compared without a tolerance.
        loop.clip = AudioClip.Create("c", 1500, 1, 48000, [.. Enumerable.Range(0, 1500).Select(i => i / 2048f)]);
        loop.audioSource = loop.gameObject.AddComponent<AudioSource>();
        var block = new float[1024];
        loop.OnAudioRead(block);
        Assert.Equal(Enumerable.Range(0, 1024).Select(i => i / 2048f), block);
        loop.OnAudioRead(block);
        // The second block starts at sample 1024, reaches the end of the clip after 476 samples
        // and goes on with sample 0 in the same block.
        Assert.Equal(Enumerable.Range(1024, 1024).Select(i => i % 1500 / 2048f), block);
        game.Frames(2);
        Assert.True(loop.audioSource.isPlaying);
    }

    [Fact]
    public void Only_actually_playing_counts_when_asked_for()
    {
        var source = AudioManager.Play("sndTutorial", 0.2, 1, null, 1, 0, 0, ignoreListenerPause: false)!;
        // At 0.083 s the start at 0.2 s is still ahead; the ten frames below lead to 0.25 s.
        game.Frames(5);
        Assert.False(ZVUtils.IsActuallyPlayingNotJustScheduled(source));
        game.Frames(10);
        Assert.True(ZVUtils.IsActuallyPlayingNotJustScheduled(source));
    }

    [Fact]
    public void Levels_change_game_sounds_until_the_next_one()
    {
        // Taken before the first change, as the measure for what Set must keep and what
        // LoadDefaults must bring back.
        var asset = ZVGameSounds.Get(GameSoundType.SmallMistake);
        ZVGameSounds.Set(GameSoundType.SmallMistake, "sndKick");
        Assert.Equal(asset with { filename = "sndKick" }, ZVGameSounds.Get(GameSoundType.SmallMistake));
        // The one value 1.2 fills both the fourth and the fifth field of the expected data. The
        // pan has its own setter and must not disturb the rest.
        ZVGameSounds.Set(GameSoundType.SmallMistake, "sndKick", 0.8f, 1.2f);
        ZVGameSounds.SetPan(GameSoundType.SmallMistake, 0.5f);
        Assert.Equal(
            new ZVGameSoundData(GameSoundType.SmallMistake, "sndKick", 0.8f, 1.2f, 1.2f, 0.5f),
            ZVGameSounds.Get(GameSoundType.SmallMistake)
        );
        ZVGameSounds.LoadDefaults();
        Assert.Equal(asset, ZVGameSounds.Get(GameSoundType.SmallMistake));
    }

    [Fact]
    public void Offsets_are_found_by_any_form_of_the_name_and_can_be_edited_as_a_table()
    {
        var offsets = new ZVSongOffsets
        {
            misc =
            [
                new SongOffset
                {
                    name = "sndSong",
                    offset = 1,
                    volume = 0.5f,
                },
            ],
        };
        offsets.Setup();
        // The prefix snd and the extension do not matter for the lookup.
        Assert.Same(offsets.misc[0], offsets.Get("Song.ogg"));
        // An unknown name gives a neutral dummy instead of null, so callers can use the result
        // without a check.
        Assert.True(offsets.Get("other") is { dummy: true, offset: 0, volume: 1 });
        // Changes the existing entry in spite of the extension. The empty volume becomes 1 and
        // does not keep the old 0.5.
        offsets.ImportFromCSV("Filename, Offset, Volume\nsndSong.ogg, 0.25, \n");
        Assert.Equal((0.25f, 1f), (offsets.misc[0].offset, offsets.misc[0].volume));
        offsets.ExportToCSV();
        Assert.Equal(
            "Filename, Offset, Volume\nsndSong, 0.25, 1\n",
            File.ReadAllText(Path.Combine(App.dataFolder, "ExportedSongOffsets.csv"))
        );
    }
}
