namespace Zomvara;

// Starts, repeats and fades songs.
public sealed partial class scrConductor
{
    /// <summary>The lowest pitch of a song. With a pitch of 0 it would never end.</summary>
    private const float MinSongPitch = 0.005f;
    private const float MaxCrotchetSeconds = 99;

    public AudioSource? currentSong;

    /// <summary>The song that played before the current one.</summary>
    public AudioSource? previousSong;
    public string? currentSongString;
    public double startOfSong;

    /// <summary>How many seconds of the file come before its first beat.</summary>
    public double songHeaderLengthDSpeedAdjusted;

    /// <summary>How many seconds the song counts in before its first bar.</summary>
    public float songHeaderLengthPrebar;
    public int startOfSongBarNumber;
    public bool shouldSongBeLooping;
    public string? currentLoopDestinationString;
    public AudioGroup? currentLoopDestinationGroup;

    /// <summary>When a new song starts, the one before it ends.</summary>
    public bool oneSongAtATime;
    public double lastScheduledTime;

    /// <summary>The song clock runs without a song.</summary>
    public bool FakeSongFunctionPlayed;

    /// <summary>
    /// The next song starts as soon as possible, even if another one is playing. Otherwise it would wait for the next bar.
    /// </summary>
    public bool forceNoSync;
    public bool justPlayedSongInThisBar;

    /// <summary>The songs that the coming bar has started, each with the one before it.</summary>
    private readonly Stack<(AudioSource Song, SongState Before)> songsOfComingBar = [];
    private AudioSource? songOfLastBar;

    public Tween? volumeTween;

    /// <summary>The song that <see cref="volumeTween"/> fades, to which volume, and whether it then stops.</summary>
    private (AudioSource? Song, float To, bool Stops) fading;

    /// <summary>How long the song still fades. While the song clock jumps, a fade counts as finished.</summary>
    private float? fadeSecondsLeft =>
        volumeTween is { isActive: true } fade
            ? isScrubbing
                ? 0
                : fade.duration - (float)fade.elapsed
            : null;
    private float _volume;
    private float _pitch;
    private float _pan;
    public bool muted;
    public float savedSongVolume;

    public float volume
    {
        get => _volume;
        set
        {
            _volume = value;
            if (IsSongPlaying())
                currentSong!.volume = GlobalSongVolume * value;
        }
    }

    public float pitch
    {
        get => _pitch;
        set
        {
            _pitch = value;
            if (IsSongPlaying())
                currentSong!.pitch = value;
        }
    }

    public float pan
    {
        get => _pan;
        set
        {
            _pan = value;
            if (IsSongPlaying())
                currentSong!.panStereo = value;
        }
    }

    /// <summary>The song of the bar to which the running code belongs. The current song may already be that of the coming bar.</summary>
    public AudioSource? seenSong
    {
        get
        {
            // A jump begins the bar first, and then runs what was left of the one before.
            if (scrExecuteOnCertainBeat.skippedTime < seen.start)
                return songOfLastBar;
            return runsAheadOfBar || songsOfComingBar.Count == 0 ? currentSong : songsOfComingBar.Last().Before.Song;
        }
    }

    public bool IsSongPlaying() => currentSong.Exists() && currentSong.isPlaying;

    /// <summary>Starts a song. It repeats if its entry in the table of songs says so.</summary>
    public AudioSource? PlaySong(
        string song,
        AudioGroup? group,
        float pitch = 1,
        float pan = 0,
        bool useBeatsNotBar = false,
        float volume = 1
    )
    {
        var before = songState;
        currentSongString = song;
        shouldSongBeLooping = true;
        if (!SoundIsExternal(song))
        {
            var entry = songOffsets.Get(song);
            currentLoopDestinationString = string.IsNullOrEmpty(entry.loopDestination) ? entry.name : entry.loopDestination;
            currentLoopDestinationGroup = group;
        }
        var source = Play(song, 0, isSong: true, volume, group, pitch, pan);
        if (source is not null && runsAheadOfBar)
            songsOfComingBar.Push((source, before));
        return source;
    }

    /// <summary>
    /// Starts the song again, or the song that follows it. The old one ends at the very sample at which the new one starts.
    /// </summary>
    public void ReplaySong()
    {
        if (currentLoopDestinationString is null)
            return;
        previousSong = currentSong;
        // The new song takes over volume and side as they are now, and fades on. The settings of the player are already part of them.
        var (loudness, side) = (volume, pan);
        var (fade, secondsLeft) = (fading, fadeSecondsLeft);
        PlaySong(currentLoopDestinationString, currentLoopDestinationGroup);
        volume = loudness;
        pan = side;
        if (secondsLeft is { } seconds)
            FadeSong(fade.To, seconds, fade.Stops);
        if (previousSong.Exists() && previousSong != currentSong)
            previousSong.SetScheduledEndTime(lastScheduledTime);
    }

    /// <summary>Lets the song that has just been started begin so many beats further on. It repeats as much earlier.</summary>
    public void SkipBeatsOfSong(int beats)
    {
        if (!currentSong.Exists())
            return;
        var seconds = beats * crotchet;
        currentSong.time += seconds * ZVTime.speed;
        startOfSong -= seconds;
        actualPreBeatNumber += beats;
    }

    /// <summary>Starts the bars without music.</summary>
    public void PlayNoSong()
    {
        startOfSongBarNumber = coming.number;
        startOfSong = coming.start = audioPos + latency;
        startOfLastPrebar = audioPos;
        FakeSongFunctionPlayed = songStarted = true;
        startOfLastBeatVisual = startOfSong + calibration_v;
    }

    public Tween FadeSong(float to, float fadeDuration) => FadeSong(to, fadeDuration, stops: false);

    public void StopSong(float fadeDuration = 0)
    {
        if (currentSong.Exists())
            FadeSong(0, fadeDuration, stops: true);
    }

    public void ToggleMuteCurrentSong()
    {
        if (!muted)
            savedSongVolume = volume;
        volume = muted ? savedSongVolume : 0;
        muted = !muted;
    }

    /// <summary>Pauses all sounds. The song clock stands still with them.</summary>
    public void Pause(bool isPause) => Audio.Paused = isPause;

    /// <summary>What belongs to the song that plays.</summary>
    private readonly record struct SongState(
        AudioSource? Song,
        string? Name,
        string? LoopDestination,
        AudioGroup? LoopGroup,
        double Start,
        double Header,
        float CountIn,
        float PreBeats,
        double LastPreBeat,
        float Volume,
        float Pan
    );

    private SongState songState
    {
        get =>
            new(
                currentSong,
                currentSongString,
                currentLoopDestinationString,
                currentLoopDestinationGroup,
                startOfSong,
                songHeaderLengthDSpeedAdjusted,
                songHeaderLengthPrebar,
                actualPreBeatNumber,
                startOfLastPreActualBeat,
                _volume,
                _pan
            );
        set =>
            (
                currentSong,
                currentSongString,
                currentLoopDestinationString,
                currentLoopDestinationGroup,
                startOfSong,
                songHeaderLengthDSpeedAdjusted,
                songHeaderLengthPrebar,
                actualPreBeatNumber,
                startOfLastPreActualBeat,
                _volume,
                _pan
            ) = value;
    }

    /// <summary>The coming bar doesn't come after all. Its songs don't begin, and the one before them goes on.</summary>
    private void TakeBackSongs()
    {
        while (songsOfComingBar.TryPop(out var started))
        {
            if (started.Song.Exists())
                started.Song.Stop();
            songState = started.Before;
            if (currentSong.Exists())
                currentSong.SetScheduledEndTime(double.PositiveInfinity);
        }
    }

    private Tween FadeSong(float to, float seconds, bool stops)
    {
        volumeTween?.Kill();
        fading = (currentSong, to, stops);
        return volumeTween = Tween.To(
            () => volume,
            v => volume = v,
            to,
            seconds,
            new() { target = this, onComplete = stops && currentSong is { } song ? song.Stop : null }
        );
    }

    private AudioSource? StartSong(
        string song,
        float gain,
        AudioGroup? group,
        float pitch,
        float pan,
        float startTruncation,
        in SoundEntry entry,
        float header
    )
    {
        if (crotchet > MaxCrotchetSeconds)
            Log.Error("NO BPM SET. NEED TO SET BPM BEFORE PLAYING SONG.");
        songHeaderLengthDSpeedAdjusted = header / ZVTime.speed;
        songHeaderLengthPrebar = crotchet * entry.PrebarBeats;

        double start;
        // A level that starts a song while it prepares a bar, or a tag on its first beat, wants it to begin with that bar.
        var isOnFirstBeat = songStarted && !forceNoSync && actionDue <= coming.start + SameTime;
        var belongsToBar = isOnFirstBeat || songStarted && runsAheadOfBar && coming.start > audioPos;
        if (belongsToBar || !forceNoSync && (IsSongPlaying() || FakeSongFunctionPlayed))
        {
            start = coming.start - songHeaderLengthDSpeedAdjusted;
            if (entry.PrebarBeats > 0)
                Log.Warning("We shouldnt have prebarbeats when stitching songs together / looping.");
        }
        else
            start = audioPos + latency;
        forceNoSync = false;
        startOfSongBarNumber = coming.number;
        startOfSong = coming.start = start + songHeaderLengthDSpeedAdjusted + songHeaderLengthPrebar;
        startOfLastPrebar = startOfLastPreActualBeat = startOfSong - latency;
        actualPreBeatNumber = 1;
        startOfLastBeatVisual = startOfSong + calibration_v;

        if (!entry.IsExternal)
            startTruncation = 0;
        // Many songs have more seconds before their first beat than are left until the coming bar. A tag runs when the bar has just begun.
        if (coming.start > audioPos || isOnFirstBeat)
            startTruncation += LeaveOutStart(ref start, double.PositiveInfinity, ZVTime.speed);
        if (oneSongAtATime && currentSong.Exists())
            currentSong.SetScheduledEndTime(start);
        var playedPan = PlayedPan(pan);
        currentSong = AudioManager.Play(entry.File, start, gain, group, pitch, playedPan, startTruncation, ignoreListenerPause: false);
        if (currentSong is not null)
            currentSong.priority = 0;
        lastScheduledTime = start;

        // The song before fades on by itself.
        if (fadeSecondsLeft is { } left && fading.Song is { } last && last.Exists())
            last.DOFade(GlobalSongVolume * fading.To, left, new() { onComplete = fading.Stops ? last.Stop : null });
        volumeTween?.Kill();
        volume = gain;
        this.pitch = ZVTime.speed;
        this.pan = playedPan;
        justPlayedSongInThisBar = songStarted = true;
        if (coming.number == 0)
            OnPreBar();
        return currentSong;
    }

    private void LoopSongWhenItIsTime()
    {
        if (!shouldSongBeLooping || string.IsNullOrEmpty(currentSongString) || SoundIsExternal(currentSongString))
            return;
        var beats = songOffsets.Get(currentSongString).numberOfBeatsFromSongStart;
        if (beats != 0 && actualPreBeatNumber > beats)
            ReplaySong();
    }
}
