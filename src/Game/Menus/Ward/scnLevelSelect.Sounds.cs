/*
 * Chooses the ward's song by the floor of the selected entity, switches the ambiences of the
 * environments, and fades the picture with the overlay of the top camera. UpdateMusic runs with
 * each refresh of the ward, so PlaySong must bear being called again for the same song.
 * StartFadeIn keeps its waiting call in startFadeIn, where StartFadeOut can cancel it.
 */
namespace Zomvara;

// Music, sounds and fades of the ward.
public sealed partial class scnLevelSelect
{
    private const string WardSong = "sndTutorial";
    private const float WardSongBPM = 88;
    private const string RecordsSong = "sndMarksTheme";
    private const float RecordsSongBPM = 55;
    private const string NoSong = "sndNone";
    private const int RecordsFloor = 10;
    private const int TopFloor = 11;
    private const float SecondsInTheDark = 0.5f;
    private const float FadeSeconds = 2.5f;

    public List<ZVEnvironment> environments = [];
    private Tween? startFadeIn;

    /// <summary>
    /// Gives back the source so that the caller can go on changing it, as the launch of a level
    /// does when it fades its sound out.
    /// </summary>
    public static AudioSource? LevelSelectPlaySound(string sound = "sndMenuPop", float volume = 1, float pitch = 1, float pan = 0) =>
        scrConductor.PlayImmediately(sound, volume, ZVUtils.GetMixerGroup(MixerPath.StoryLevelSelect), pitch, pan);

    /// <summary>Starts the song of the ward. On the records floor it changes with the selection.</summary>
    /// <param name="changedArea">The player has just come into the ward.</param>
    public void UpdateMusic(SelectableEntity? entity, bool changedArea = false)
    {
        if (entity is null)
            return;
        if (entity.group == TopFloor)
            conductor.FadeSong(0, 0);
        else if (entity.group == RecordsFloor)
            PlayRecordsSong(entity.id);
        else if (changedArea && entity.id is not ("ExitSVTWard" or "GoToSVTWard"))
            PlaySong(WardSong, WardSongBPM);
        // Where the choice above has left the conductor without a song, as it can on the top
        // floor, it still gets one, with a tempo.
        if (changedArea && !conductor.IsSongPlaying())
            PlaySong(NoSong, WardSongBPM);
    }

    public void PlaySong(string songName, float bpm, float fadeInDuration = 0)
    {
        conductor.oneSongAtATime = true;
        // A song that is already playing isn't started anew, so it keeps its place.
        if (!conductor.IsSongPlaying() || conductor.currentSongString != songName)
        {
            conductor.SetBPM(bpm);
            conductor.PlaySong(songName, ZVUtils.GetMixerGroup(MixerPath.MenuMusic), volume: conductor.volume);
            if (songName == WardSong)
                conductor.SkipBeatsOfSong(WardVerses.Instance?.TakeNext(scrConductor.songOffsets.Get(WardSong)) ?? 0);
        }
        // Also needed for a song that goes on playing: it may have been faded to 0 on the records
        // floor.
        conductor.FadeSong(1, fadeInDuration);
    }

    public void MusicFadeOut(float duration = FadeSeconds) => conductor.StopSong(duration);

    /// <summary>
    /// Counts as an arrival, because the ward song of ordinary floors starts only then.
    /// </summary>
    public void StartConductor() => UpdateMusic(selectedEntity, changedArea: true);

    public void StopAllAmbiences(float duration = 1)
    {
        foreach (var environment in environments)
            environment.StopAmbiences(duration);
    }

    public void StartAllAmbiences(float duration = 0.2f)
    {
        foreach (var environment in environments)
            environment.StartAmbiences(duration);
    }

    /// <summary>The picture comes out of the dark.</summary>
    public void StartFadeIn()
    {
        var overlay = Vfx.GetRoomOverlay(scrVfxControl.TopCameraIndex);
        overlay.SetColor(Color.black);
        // Unscaled time, like the tween below: answers count from the moment the dark begins to
        // lift.
        answersFrom = Time.unscaledTime + SecondsInTheDark;
        // Whoever presses in the dark after a scene still reads on. After a level, he is waiting for the ward.
        if (scnGame.levelToLoadSource == LevelSource.CutscenesPath)
            chosenFrom = answersFrom;
        startFadeIn = Tween.Call(
            SecondsInTheDark,
            () =>
            {
                Tweens.Kill(overlay.sprite);
                overlay.sprite.TweenAlpha(0, FadeSeconds);
            },
            new() { unscaled = true, target = this }
        );
    }

    /// <summary>Picture and music fade away.</summary>
    public Tween StartFadeOut(float duration = FadeSeconds)
    {
        // A fade-in still waiting would otherwise go off during the fade-out, kill its tween and
        // clear the picture again.
        startFadeIn?.Kill();
        var overlay = Vfx.GetRoomOverlay(scrVfxControl.TopCameraIndex);
        Tweens.Kill(overlay.sprite);
        overlay.SetColor(Color.clear);
        MusicFadeOut(duration);
        return overlay.sprite.TweenAlpha(1, duration, new() { ease = Ease.InQuad, unscaled = true });
    }

    private void PlayRecordsSong(string id)
    {
        // Three entities have the records song, coming in over 3 seconds. Beside them it is silent
        // once VododiDuet is passed; until then the ward song plays.
        if (id is "6-2" or "6-X" or "7-1")
            PlaySong(RecordsSong, RecordsSongBPM, 3);
        else if (ZVUtils.Passed(Level.VododiDuet))
            conductor.FadeSong(0, 2);
        else
            PlaySong(WardSong, WardSongBPM);
    }
}
