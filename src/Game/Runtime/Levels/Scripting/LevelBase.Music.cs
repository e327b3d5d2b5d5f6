/*
 * Starts, fades and stops songs, and moves the level to another bar or the game to another level.
 * The conductor holds the current and the previous song: changes to the current one go through its
 * own methods, while other sources are faded directly by Fade. The calls for bars limit the number
 * and meet in JumpTo. GoToLevel fades out, waits, and then takes the same path as
 * GoToLevelInstantly, which ends in GoToLevelWithWarning and its checks.
 */
namespace Zomvara;

// Calls for music, and for jumps to another bar or level.
public partial class LevelBase
{
    private const float LeaveSeconds = 0.5f;
    private const float ArriveSeconds = 1;

    public void PrepareMusic()
    {
        // Loads the clips ahead, so that they needn't be loaded when a song starts. A level
        // without a list loads nothing.
        foreach (var song in songsUsed ?? [])
            AudioManager.Instance?.FindOrLoadAudioClip("Music/" + song);
    }

    [LevelCall]
    public void PlayMusic(string song)
    {
        // The old song must be saved before the next line replaces it, or FadeOutMusic and
        // PreviousSongVol would lose hold of it.
        conductor.previousSong = conductor.currentSong;
        conductor.currentSong = conductor.PlaySong(song, musicGroup);
    }

    [LevelCall]
    public void FadeOutMusic(float duration)
    {
        // The previous song may still be sounding, so it is faded out and stopped too.
        if (conductor.previousSong is { } previous && previous.Exists())
            Fade(previous, 0, duration, stop: true);
        if (conductor.currentSong.Exists())
            conductor.StopSong(duration);
        else
            Log.Warning($"Trying to fadeout music but audiosource is null: {GetType().Name}");
    }

    [LevelCall, ListedMethod]
    public void StopSong(float duration) => FadeSeenSong(0, duration);

    [LevelCall]
    public void StopCurrentSong(float duration) => FadeSeenSong(0, duration);

    [LevelCall, ListedMethod]
    public void CurrentSongVol(float volume, float duration)
    {
        if (conductor.seenSong is { } song && song.Exists())
            Log.Info($"current song audioSource clip: {song.clip?.Name}");
        FadeSeenSong(volume, duration);
    }

    [LevelCall]
    public void PreviousSongVol(float volume, float duration)
    {
        if (conductor.previousSong is not { } song || !song.Exists())
        {
            Log.Info("previous song not found!!");
            return;
        }
        Log.Info($"previous song audioSource clip: {song.clip?.Name}");
        // Without stop, a volume of 0 makes the song silent but doesn't end it, unlike in
        // CurrentSongVol.
        Fade(song, scrConductor.GlobalSongVolume * volume, duration);
    }

    /// <summary>Changes the volume of every source that plays the clip of this name.</summary>
    [LevelCall]
    public void SongVol(string name, float volume, float duration)
    {
        // Sources are found by the name of their game object, so the name has to match exactly,
        // capitals included.
        var wanted = $"Audio Source ({name})";
        var playing = AudioManager.Instance?.liveSources.FindAll(s => s.Exists() && s.gameObject.name == wanted) ?? [];
        if (playing.Count == 0)
            Log.Error($"There is no \"{wanted}\"");
        // The conductor gets the plain volume for its current song. For other sources
        // GlobalSongVolume has to be multiplied in here.
        foreach (var source in playing)
            if (source == conductor.currentSong)
                conductor.FadeSong(volume, duration);
            else
                Fade(source, scrConductor.GlobalSongVolume * volume, duration);
    }

    // Jumps to a bar. They do nothing while the song clock is winding forward to a bar itself.

    [LevelCall]
    public void SetNextBar(int barNumber)
    {
        var bar = Math.Clamp(barNumber, 1, LevelEventRunner.LastBar);
        // In the editor a jump back also pulls the start bar back: with start bar 9, a jump to 5
        // makes it 5, and a jump to 12 leaves it at 9.
        if (editorMode && !conductor.isScrubbingRefreshOnBar)
            editor!.startBar = Math.Min(editor.startBar, bar);
        JumpTo(bar, PlayStyleChange.OnNextBar);
    }

    /// <summary>
    /// Adding as long keeps a huge number from overflowing before the clamp. From bar 10, -3 leads
    /// to 7; from bar 2, -5 leads to 1.
    /// </summary>
    [LevelCall]
    public void SetNextBarRelative(int barNumber) =>
        SetNextBar((int)Math.Clamp((long)conductor.barNumberUpdateOnBar + barNumber, 1, LevelEventRunner.LastBar));

    /// <summary>
    /// Negative numbers become 1 and those past the end become LastBar.
    /// </summary>
    [LevelCall]
    public void SetNextBarImmediately(int barNumber) =>
        JumpTo(barNumber < 0 ? 1 : Math.Min(barNumber, LevelEventRunner.LastBar), PlayStyleChange.Immediately);

    [LevelCall]
    public void SetNextBarExtraImmediately(int barNumber) =>
        JumpTo(barNumber < 0 ? 1 : Math.Min(barNumber, LevelEventRunner.LastBar), PlayStyleChange.ExtraImmediately);

    [LevelCall]
    public void SetPlayStyle(string changeStylestr) => conductor.SetPlayStyle(ZVUtils.ParseEnum<PlayStyleChange>(changeStylestr));

    // Levels

    [LevelCall]
    public void GoToLevel(string level)
    {
        // The name is checked before the fade, so a refused level leaves picture and music alone.
        // GoToLevelWithWarning checks again, because the game may have changed during the wait.
        if (game.isJumpingToCheckpoint || !IsLevelName(level))
            return;
        game.statusText.EndFeedback();
        Vfx.FadeOut(LeaveSeconds, scrVfxControl.AllRooms);
        FadeOutMusic(LeaveSeconds);
        AfterInLevel(ArriveSeconds, () => GoToLevelWithWarning(level, instantly: false));
    }

    [LevelCall]
    public void GoToLevelInstantly(string level) => GoToLevelWithWarning(level, instantly: true);

    [LevelCall]
    public void GoToLevelWithWarning(string level, bool instantly)
    {
        // Whoever leaves the level or begins it again in its last moment doesn't want the next one.
        if (game.isJumpingToCheckpoint || !IsLevelName(level) || !game.enabled)
            return;
        if (!editorMode)
            Go();
        // The editor stays open. Only developers can leave it this way, after a question.
        else if (ZVBase.isDev)
            editor.dialog.Show(
                "GoToLevel() has been called.\n<color=red>Unsaved changes will be lost!</color>",
                ["Go to " + level, "Cancel"],
                answer =>
                    editor.dialog.Hide(() =>
                    {
                        // Answer 0 is the first button. Escape counts as answer 1, Cancel, and the
                        // scene changes after the dialog has been hidden.
                        if (answer == 0)
                            editor.DoSceneChange(Go);
                    }),
                onEscape: 1,
                first: 1
            );

        // Shared by the game and the editor's dialog. Without instantly, the flag for an immediate
        // start is left as it is.
        void Go()
        {
            // Somebody who has lost the pad finds it again while the next level waits for the first press.
            if (instantly)
                scnGame.forceNextTimeStartImmediately = game.GetComponent<PadBreak>() is not { hasLostPad: true };
            scnBase.GoToLevel(level, loadGameScene: true, attemptToLoadTutorial: false);
        }
    }

    /// <summary>Levels can only go to levels of the game. A path to a file is refused.</summary>
    private static bool IsLevelName(string level)
    {
        // Letters, digits and underscores pass. A slash, dot, colon or space, as in "a/b", makes
        // the name fail.
        if (level.All(static c => char.IsLetterOrDigit(c) || c == '_'))
            return true;
        Log.Warning($"There is no level \"{level}\"");
        return false;
    }

    private void JumpTo(int bar, PlayStyleChange how)
    {
        if (conductor.isScrubbingRefreshOnBar)
            return;
        // The target bar is set before the play style, so that it is in place when the style takes
        // effect.
        conductor.barNumberToGo = bar;
        conductor.SetPlayStyle(how, forceFix: true);
    }

    /// <summary>A volume of 0 stops the song.</summary>
    private static void FadeSeenSong(float volume, float seconds)
    {
        if (conductor.seenSong is not { } song || !song.Exists())
            return;
        // A song that is not the current one is unknown to StopSong and FadeSong, so it is faded
        // by hand, with the global volume multiplied in.
        if (song != conductor.currentSong)
            Fade(song, scrConductor.GlobalSongVolume * volume, seconds, stop: volume <= 0);
        else if (volume <= 0)
            conductor.StopSong(seconds);
        else
            conductor.FadeSong(volume, seconds);
    }

    private static void Fade(AudioSource source, float volume, float seconds, bool stop = false)
    {
        // An earlier fade would go on pulling at the volume, so it ends first. With stop the
        // volume given is not used.
        Tweens.Kill(source);
        if (stop)
            source.DOFadeStop(seconds);
        else
            source.DOFade(volume, seconds);
    }
}
