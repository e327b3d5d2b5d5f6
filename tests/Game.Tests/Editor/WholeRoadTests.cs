/*
 * Runs one long story through the real screens: make a level, play it, save it, open it again,
 * package it, install it and load it as a player. The stages build on one another through the
 * files in FileFolder and the encoded text of the level, so their order can't be changed.
 * FileDialog.Stand answers in place of the file dialog and must be set before the action that asks
 * for a file. Work that may take longer than a few frames is awaited with Game.Until, and the
 * helpers below turn clicks, keys and files into single calls.
 */
using System.Numerics;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>The way of a new author, with mouse and keys: from an empty level to one that others play.</summary>
public class WholeRoadTests : EditorPlay
{
    [Fact]
    public void A_level_is_made_played_saved_and_published()
    {
        var file = Path.Combine(FileFolder, "My level", "main.zvlevel");
        var package = Path.Combine(FileFolder, "My level.zvzip");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        MakeSong(Path.Combine(FileFolder, "song.wav"));
        Start("scnEditor");
        Game.Frames(10);

        // A new level has a file at once.
        FileDialog.Stand = _ => [file];
        // The answer set above is used while this key is handled, so the path is known as soon as
        // the call returns.
        Hold(Key.N, Key.LeftControl);
        Assert.Equal(file, Editor.openedFilePath);
        Assert.True(File.Exists(file));

        // The song is copied beside the level.
        FileDialog.Stand = _ => [Path.Combine(FileFolder, "song.wav")];
        // PlaySong receives the name of the chosen song and writes it into the level.
        FileSelectors.ShowFileSelectorForAudio("", -1, PlaySong);
        Game.Frames(3);
        Assert.True(File.Exists(Path.Combine(Path.GetDirectoryName(file)!, "song.wav")));

        // Two beats: one is there, the other is laid behind it and dragged by two beats.
        Press(Key.Digit2);
        ClickCell(16, 0);
        var beat = Editor.selectedControl!;
        Assert.IsType<LevelEvent_AddClassicBeat>(beat.levelEvent);
        Drag(beat.element!.rectTransform, new Vector2(2 * Model.grid.cellWidth * Editor.scaleFactor, 0), fromLeft: 4);
        // Column 16, counted from 0, is bar 3, beat 1, as a bar has eight columns here. Two
        // columns to the right make it beat 3.
        Assert.Equal((3, 3f), (beat.bar, beat.beat));

        // The end of the level.
        Press(Key.Digit3);
        for (var i = 0; i < 3; i++)
        {
            // Columns 15, 16 and 17. Each click must find an empty cell, because Choose needs a
            // block that has no type yet.
            ClickCell(15 + i, 0);
            Choose("FinishLevel");
        }

        // Play from the third bar, stop, undo the last change and redo it.
        Editor.ScrubToBar(3, playAfterScrubbing: true);
        Assert.True(Game.Until(() => Editor.isPlaying));
        Press(Key.P);
        // The state that later stages are measured by: undo must leave it, redo must return to it,
        // and the saved file and the reopened level must equal it.
        var text = Editor.EncodeData();
        Hold(Key.Z, Key.LeftControl);
        Assert.NotEqual(text, Editor.EncodeData());
        Hold(Key.Y, Key.LeftControl);
        Assert.Equal(text, Editor.EncodeData());

        // The window doesn't close over unsaved work, and the question can be cancelled.
        Assert.False(Editor.ShowQuitDialog());
        Game.Frames(30);
        Click(Editor.dialog.buttons[2]);
        Game.Frames(30);
        Assert.False(Editor.isLeaving);
        Hold(Key.S, Key.LeftControl);
        Assert.Equal(text, File.ReadAllText(file));
        // Nothing is unsaved now, so the same call that was refused before lets the window close.
        Assert.True(Editor.ShowQuitDialog());

        // The same level again, after a new start.
        Start("scnEditor", file);
        Game.Frames(10);
        Assert.Equal(text, Editor.EncodeData());

        // Passed by ref, so the values land in the open document itself. They are set without a
        // step in the history.
        Fill(ref Model.document.levelSettings);
        FileDialog.Stand = _ => [package];
        Hold(Key.P, Key.LeftControl, Key.LeftShift);
        Game.Frames(20);
        Click(Editor.popups.Get<ZVPublishPopup>().transform.Find("Panel/Buttons/makePackage")!);
        // Frames can run faster than a file is written; the short sleep in the condition gives
        // that work real time.
        Assert.True(
            Game.Until(() =>
            {
                Thread.Sleep(10);
                return File.Exists(package);
            })
        );
        // The open level still plays its own song, and counts as unsaved.
        Assert.Equal("song.wav", Model.BlockOf<LevelEvent_PlaySong>().levelEvent is LevelEvent_PlaySong song ? song.song.filename : "");
        Assert.True(Model.document.hasUnsavedChanges);

        // Players install it and play it.
        Start("scnCLS");
        Game.Frames(2);
        scnCLS.instance!.importer.Showing = true;
        Game.Frames(60);
        InputFeed.DropFiles([package]);
        Game.Frames(3);
        scnCLS.instance!.importer.Install_Public();
        string[] installed = [];
        Assert.True(
            Game.Until(() =>
            {
                Thread.Sleep(10);
                // The result is kept in installed while waiting, because the folder of the
                // installed level isn't known beforehand.
                return (
                        installed = Directory.GetFiles(LevelValidation.CustomLevelsPath, "main.zvlevel", SearchOption.AllDirectories)
                    ).Length > 0;
            })
        );
        // The package carries the song as ogg, while the author's level still names the wav. The
        // loaded level must name the ogg as well, or it would have no song.
        Assert.True(File.Exists(Path.Combine(Path.GetDirectoryName(installed[0])!, "song.ogg")));
        scnBase.GoToLevel(installed[0]);
        Assert.True(Game.Until(() => scnBase.instance is scnGame { levelFinishedLoading: true }));
        Assert.Equal("song.ogg", ZVBase.game.currentLevel.data!.GetFirstSongFileName());
        // An exception that the game catches and logs would not fail the test by itself.
        Assert.DoesNotContain(Game.Lines, line => line.StartsWith("Exception", StringComparison.Ordinal));
    }

    private static void PlaySong(string name)
    {
        using var step = new SaveStateScope(Model.history);
        // Relies on the PlaySong event that a new level already has; none is added here.
        var block = Model.BlockOf<LevelEvent_PlaySong>();
        ((LevelEvent_PlaySong)block.levelEvent).song = new SoundDataStruct(name);
        block.UpdateUI();
    }

    private void Fill(ref ZVLevelSettings settings)
    {
        // The settings name picture and song without a folder, so both files must lie beside the
        // level.
        var picture = Path.Combine(Path.GetDirectoryName(Editor.openedFilePath)!, "cover.png");
        // 120 by 68 pixels with four bytes each, 32640 bytes, left at zero.
        File.WriteAllBytes(picture, PictureFile.EncodePng(new byte[120 * 68 * 4], 120, 68));
        (settings.artist, settings.song, settings.author) = ("The Ward", "Night shift", "A doctor");
        (settings.previewImageName, settings.previewSongName) = ("cover.png", "song.wav");
        settings.description = "One beat after the other";
        settings.tags = "slow";
    }

    /// <summary>A short tone.</summary>
    private static void MakeSong(string path)
    {
        const int frequency = 8000;
        using var file = new BinaryWriter(File.Create(path));
        // Written as bytes, because BinaryWriter puts a length before a string and that would
        // break the header.
        file.Write("RIFF"u8);
        // The size counts what follows this number: 36 bytes of header and 16000 of sound, for one
        // second of 8000 samples with two bytes each.
        file.Write(36 + frequency * 2);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        // The casts decide the size in the file: a short takes two bytes, a plain number four.
        file.Write((short)1);
        file.Write((short)1);
        file.Write(frequency);
        file.Write(frequency * 2);
        file.Write((short)2);
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(frequency * 2);
        // A step of 0.3 radians at 8000 samples a second gives about 382 Hz. The peak of 8000 fits
        // well into a short.
        for (var i = 0; i < frequency; i++)
            file.Write((short)(8000 * Math.Sin(i * .3)));
    }

    /// <summary>Marks an empty cell of the timeline. The first click may only end the selection.</summary>
    private void ClickCell(int column, int line)
    {
        Model.selection.DeselectAllEventControls(sound: false);
        Game.Frames(2);
        var content = Editor.timelineScript.scrollRect.content;
        var cell = new Vector2((column + .5f) * Model.grid.cellWidth, -(line + .5f) * Model.grid.cellHeight);
        // The pointer arrives one frame before the button goes down, and press and release fall
        // into different frames, as with a real mouse.
        InputFeed.MouseMove(content.LocalToScreen(cell));
        Game.Frame();
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frames(2);
    }

    private void Choose(string type)
    {
        Assert.True(Editor.selectedControl!.isBase);
        var entry = Editor.inspectorPanelManager.GetComponentInChildren<SelectLevelEventPanel>()!.transform.Find(type)!;
        // Scrolls the entry into view before the click. One at -300 gives an offset of 280, which
        // leaves 20 above it; the frame afterwards applies this.
        Editor.inspectorPanelManager.scrollRect.Offset = new Vector2(0, -((RectTransform)entry).anchoredPosition.Y - 20);
        Game.Frame();
        Click(entry);
        Assert.Equal(type, Editor.selectedControl!.levelEvent.name);
    }

    private void Hold(Key key, params Key[] with)
    {
        // The accompanying keys go down before the main key and come up after it, so it is seen as
        // a command. The last frame lets the editor notice the release before the next input.
        foreach (var other in with)
            InputFeed.KeyDown(other);
        Press(key, 0.1);
        foreach (var other in with)
            InputFeed.KeyUp(other);
        Game.Frame();
    }
}
