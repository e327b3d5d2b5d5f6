/*
 * Opens levels in the editor, works the panel of a sound or song event as an author would, and
 * checks the event, the popups and what is heard. A test selects an event first, because Panel
 * shows the controls of the selection, and then clicks, types or presses keys. Loading a sound
 * takes time, so results are awaited with Until or Wait. What was heard is read from the notes in
 * Audio or from the sources of the AudioManager.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Authors choose sounds and songs, and find the tempo.</summary>
public class SongPanelTests : EditorPlay
{
    [Fact]
    public void The_settings_of_a_sound_close_with_their_panel()
    {
        // The copy of the beat is moved to beat 8, so that Right leads to another event of the
        // same type before the flash is selected.
        Open($"{Beat}, {Beat.Replace("\"beat\": 1", "\"beat\": 8")}, {Flashes}", Tab.Rows);
        var popup = Editor.popups.Get<SoundSettingsPopup>();
        SelectFirst<LevelEvent_AddClassicBeat>();
        popup.Toggle(Panel.propertiesContainer.rectTransform, new SoundDataStruct("Shaker"), showOffset: false, static (_, _) => { });
        // The next event has the same panel.
        Press(Key.Right);
        Assert.True(popup.isOpen);
        // A flash has another panel, so the popup would be left without the control it was opened
        // for.
        SelectFirst<LevelEvent_Flash>();
        Assert.False(popup.isOpen);
    }

    [Fact]
    public void A_song_that_another_program_has_exported_anew_is_heard_without_choosing_it_again()
    {
        const string Song = "{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"song.wav\" }, \"bpm\": 120 }";
        // The lengths tell the exports apart: 30 for the first and 20 for the one written later
        // under the same name.
        using var level = new LevelFolder(LevelTexts.Write(67, Song, Row)).AddSilence("song.wav", 30);
        Start("scnEditor", level.Level);
        WaitForPreview();
        // The author is in the other program while the file is replaced; the return of the focus
        // is the only hint the editor gets.
        Game.Focus(false);
        Game.Frames(2);
        level.AddSilence("song.wav", 20);
        // Both files are written within a moment, so their times could look alike. A minute ahead
        // makes the new one clearly newer.
        File.SetLastWriteTimeUtc(Path.Combine(level.Folder, "song.wav"), DateTime.UtcNow.AddMinutes(1));
        Game.Focus(true);
        Assert.True(
            Game.Until(
                static () => AudioManager.Instance!.audioLib.GetValueOrDefault("song.wav" + GC.ExternalSoundSuffix) is { Length: 20 },
                10
            )
        );
    }

    [Fact]
    public void The_settings_of_all_sounds_are_those_of_the_next_event_and_close_where_there_is_only_one()
    {
        Open("", Tab.Song);
        // The first two events have the same type and differ only in volume, so the slider shows
        // which of them the open popup belongs to. The third has a single sound and therefore no
        // settings for all sounds.
        var loud = Add(GameSoundType.ClapSoundHold, 100);
        var quiet = Add(GameSoundType.ClapSoundHold, 30);
        var single = Add(GameSoundType.SmallMistake, 50);
        var popup = Editor.popups.Get<SoundSettingsPopup>();
        Select(loud);
        Click(Panel.Control<PropertyControl_SetGameSound>("sounds").GetComponentInChildren<Button>()!);
        // The popup must stay open and show 30 instead of 100. An open popup with the old value
        // would change the wrong event.
        Select(quiet);
        Assert.Equal((true, 30), (popup.isOpen, (int)popup.GetComponentInChildren<Slider>()!.value));
        Select(single);
        Assert.False(popup.isOpen);

        // The second sound of a group has settings of its own.
        Select(loud);
        Click(Panel.GetComponentsInChildren<PropertyControl_SoundInput>().ElementAt(1).transform.Find("soundOn")!);
        Assert.True(popup.isOpen);
        Select(single);
        Assert.False(popup.isOpen);

        // Gives the event as many sounds as its group has, or one if the type has no group, all
        // with the same volume.
        static LevelEventControl_Base Add(GameSoundType type, int volume) =>
            Model.events.CreateEventControl(
                new LevelEvent_SetGameSound
                {
                    soundType = type,
                    sounds =
                    [
                        .. Enumerable.Repeat(
                            new SoundDataStruct("").WithNewVolume(volume),
                            ZVEditorConstants.gameSoundGroups.GetValueOrDefault(type)?.Length ?? 1
                        ),
                    ],
                },
                Tab.Song
            );

        // The pause lets the panel and popup follow the new selection before anything is clicked
        // or read.
        void Select(LevelEventControl_Base block)
        {
            Model.selection.SelectEventControl(block, sound: false);
            Wait(0.5);
        }
    }

    [Fact]
    public void A_voice_of_the_authors_own_begins_with_the_sounds_that_the_panel_shows()
    {
        Open("{ \"type\": \"SetCountingSound\", \"bar\": 1, \"beat\": 1, \"row\": 0 }", Tab.Song);
        var counting = (LevelEvent_SetCountingSound)SelectFirst<LevelEvent_SetCountingSound>().levelEvent;
        var voices = Panel.Control<PropertyControl_Dropdown>("voiceSource");
        // The dropdown works with indexes, so the name is looked up among its options, whose order
        // can change without harm.
        voices.dropdown.value = Array.IndexOf(voices.dropdownOptions, nameof(CountingVoiceSource.Custom));
        // The event had no sounds of its own in the file. After the switch it must hold the seven
        // that belong to the voice chosen before, ChineseCount1 to ChineseCount7.
        Assert.Equal(Enumerable.Range(1, 7).Select(static n => $"Qoru - ChineseCount{n}"), counting.sounds.Select(static s => s.filename));
        PressWithControl(Key.Z);
        // The event is looked up again, as an undo may have put another object in its place. One
        // undo must be enough to return to the old voice.
        Assert.Equal(CountingVoiceSource.QoruCount, Model.document.EventsOf<LevelEvent_SetCountingSound>().Single().voiceSource);
    }

    /// <summary>
    /// The last value is how often the new sound may be heard: never for a song, once for a sound.
    /// </summary>
    [Theory]
    [InlineData("\"type\": \"PlaySong\", \"song\"", "song", 0)]
    [InlineData("\"type\": \"PlaySound\", \"sound\"", "sound", 1)]
    public void A_chosen_sound_is_heard_at_once_but_no_whole_song(string held, string property, int times)
    {
        Open($"{{ \"bar\": 1, {held}: {{ \"filename\": \"sndTutorial\" }} }}", Tab.Song);
        Model.selection.SelectEventControl(Model.document.eventControls[0], sound: false);
        Game.Frames(2);
        Type(Panel.Control<PropertyControl_Sound>(property), "sndGarden", Key.Return);
        Wait(1);
        // The level begins with another sound, so notes with this name can only come from the
        // choice.
        Assert.Equal(times, Audio.Notes.Count(static note => note.Name == "sndGarden"));
    }

    /// <param name="leaves">The author clicks elsewhere while the song is still being loaded.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_export_of_a_song_keeps_the_offset_and_another_song_is_measured(bool leaves)
    {
        // The usual length of a WAV header. Writing starts behind it, so the file stays readable.
        const int Header = 44;
        using var songs = new LevelFolder("").AddSilence("mine.wav", 1).AddSilence("other.wav", 1);
        using (var other = File.OpenWrite(Path.Combine(songs.Folder, "other.wav")))
        {
            // Nothing moves at 128. A fifth of a second has 9600 samples.
            other.Position = Header;
            other.Write(Enumerable.Repeat((byte)128, 9600).ToArray());
        }
        // The level begins with an offset of 70, which no measurement here would give, so a kept
        // offset can be told from a measured one.
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"mine.wav\", \"offset\": 70 } }", Tab.Song);
        LevelEvent_PlaySong song;
        // The same name counts as a new export and keeps 70. The other song is measured: 9600
        // samples at 48000 a second are 0.2 seconds, hence 200.
        Assert.Equal(("mine.wav", 70), Choose("mine.wav"));
        Assert.Equal(("other.wav", 200), Choose("other.wav"));
        // One undo has to take back the name and the offset together, though the offset is found
        // later than the name.
        Editor.Undo();
        song = Model.document.EventsOf<LevelEvent_PlaySong>().Single();
        Assert.Equal(("mine.wav", 70), (song.song.filename, song.song.offset));

        (string?, int) Choose(string name)
        {
            song = (LevelEvent_PlaySong)SelectFirst<LevelEvent_PlaySong>().levelEvent;
            // Answers the file dialog in place of the author.
            FileDialog.Stand = _ => [Path.Combine(songs.Folder, name)];
            Click(Panel.Control<PropertyControl_Sound>("song").soundInput.transform.Find("open")!.GetComponent<Button>()!);
            // True at once when the same name is chosen again, so only the wait below gives the
            // loading its time.
            Assert.True(Game.Until(() => song.song.filename == name));
            // The name is already set, but the loading goes on. The offset must still reach the
            // event though its panel is gone.
            if (leaves)
            {
                Model.selection.DeselectAllEventControls(sound: false);
                Editor.inspectorPanelManager.UpdateUI();
            }
            Wait(1);
            return (song.song.filename, song.song.offset);
        }
    }

    /// <summary>
    /// One file exists but holds plain text, the other was never written. Each must be reported
    /// with its own name and its own fault.
    /// </summary>
    [Theory]
    [InlineData("broken.wav", ZVAudioLoadType.ErrorLoadingWAV)]
    [InlineData("gone.ogg", ZVAudioLoadType.ErrorFileNotFound)]
    public void A_song_that_cannot_be_read_is_named(string name, ZVAudioLoadType fault)
    {
        File.WriteAllText(Path.Combine(FileFolder, "broken.wav"), "no sound");
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"sndTutorial\" } }", Tab.Song);
        SelectFirst<LevelEvent_PlaySong>();
        Type(Panel.Control<PropertyControl_Sound>("song"), name, Key.Return);
        Wait(1);
        // The whole text of one element must match, so the name and the reason have to stand
        // together.
        Assert.Contains(
            $"{name}: {ZVString.GetEnumValue(fault)}",
            Editor.dialog.GetComponentsInChildren<Text>().Select(static t => t.text)
        );
    }

    [Fact]
    public void The_tempo_can_be_tapped_with_keys_that_usually_do_something_while_autoplay_plays()
    {
        var beats = string.Concat(
            Enumerable.Range(1, 8).Select(static bar => $", {{ \"type\": \"AddClassicBeat\", \"bar\": {bar}, \"beat\": 1 }}")
        );
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"sndTutorial\" } }" + beats, Tab.Song);
        ZVBase.debugSettings.Auto = true;
        SelectFirst<LevelEvent_PlaySong>();
        Click(Panel.GetComponentInChildren<BPMCalculator>()!.GetComponentInChildren<Button>()!);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        // All three are commands elsewhere: P pauses, Backspace deletes the selection. While the
        // tempo is tapped they may only count as taps.
        Key[] keys = [Key.P, Key.Backspace, Key.Digit1];
        // Some taps come after the last one that counts.
        for (var i = 0; i < 26; i++)
            Press(keys[i % 3], 0.4);
        // Backspace was tapped nine times, yet the song must still be selected.
        var song = Assert.IsType<LevelEvent_PlaySong>(Editor.selectedControl?.levelEvent);
        // A tap every 0.4 seconds makes 60 / 0.4 = 150. The range allows 0.375 to 0.5 seconds, as
        // frames make the taps uneven.
        Assert.InRange(song.bpm, 120, 160);
        // After this pause the keys are commands again, so Backspace deletes the song and nothing
        // is selected.
        Wait(0.5f);
        Press(Key.Backspace);
        Assert.Null(Editor.selectedControl);
    }

    [Fact]
    public void After_a_search_for_the_tempo_was_stopped_the_next_key_is_a_command()
    {
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"sndTutorial\" } }", Tab.Song);
        SelectFirst<LevelEvent_PlaySong>();
        var button = Panel.GetComponentInChildren<BPMCalculator>()!.GetComponentInChildren<Button>()!;
        Click(button);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Wait(0.6f);
        // The same button starts and stops the search. Stopping it ends the play too, so the P
        // that follows has to start it and must not be taken for a tap.
        Click(button);
        Assert.False(Editor.isPlaying);
        Press(Key.P);
        Assert.True(Game.Until(static () => Editor.isPlaying));
    }

    [Fact]
    public void An_own_sound_is_as_loud_in_the_panel_as_in_the_level()
    {
        // The level's song is None, so nothing covers the sound. Its volume of 50 is the same that
        // the panel is given below.
        const string Events = """
            { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
            { "bar": 1, "beat": 3, "type": "PlaySound", "sound": { "filename": "own.wav", "volume": 50 } }
            """;
        using var level = new LevelFolder(LevelTexts.Write(67, Events, Row)).AddSilence("own.wav", 1);
        Start("scnEditor", level.Level);
        WaitForPreview();
        // The panel plays the sound before the level starts, so the first note is the panel's and
        // the second the level's.
        Editor.StartRoutine(EditorSounds.LoadAndPlay(new SoundDataStruct("own.wav", 50), MixerPath.LevelEditorInspectorPanel));
        Assert.True(Game.Until(static () => Heard().Length == 1, 5));
        Press(Key.P);
        Assert.True(Game.Until(static () => Heard().Length == 2, 10));
        Assert.Equal(Heard()[1], Heard()[0]);

        // Compares only the beginning of the name, so an ending added while loading does not
        // matter.
        static float[] Heard() => [.. Audio.Notes.Where(static note => note.Name.StartsWith("own")).Select(static note => note.Volume)];
    }

    /// <summary>
    /// Both plays happen without a frame in between, so the second has to silence the first by
    /// itself.
    /// </summary>
    [Fact]
    public void A_sound_that_is_tried_out_again_is_heard_once()
    {
        Open("{ \"type\": \"PlaySound\", \"bar\": 1, \"beat\": 1 }", Tab.Song);
        var manager = AudioManager.Instance!;
        var clip = manager.FindOrLoadAudioClip("sndGarden")!;
        for (var i = 0; i < 2; i++)
            EditorSounds.Play(new SoundDataStruct("sndGarden"), clip, "CustomCueSound");
        // Exists is asked first, as the list may still hold sources that were destroyed.
        Assert.Single(manager.liveSources, source => source.Exists() && source.isPlaying && source.clip == clip);
    }

    [Fact]
    public void A_sound_that_is_tried_out_in_a_pause_ends_when_the_level_goes_on()
    {
        Open("{ \"type\": \"PlaySound\", \"bar\": 1, \"beat\": 1 }", Tab.Song);
        Press(Key.P);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Press(Key.P);
        var clip = AudioManager.Instance!.FindOrLoadAudioClip("sndGarden")!;
        var source = EditorSounds.Play(new SoundDataStruct("sndGarden"), clip, MixerPath.LevelEditorInspectorPanel)!;
        // The level stands still, but the sound that is tried out must go on playing.
        Wait(0.5f);
        Assert.Equal((false, true), (Editor.isPlaying, source.isPlaying));
        Press(Key.P);
        // The source may be stopped or destroyed when the level goes on. Either counts as silent,
        // so Exists comes before isPlaying.
        Assert.Equal((true, false), (Editor.isPlaying, source.Exists() && source.isPlaying));
    }
}
