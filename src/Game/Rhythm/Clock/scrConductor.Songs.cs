namespace Zomvara;

// The song: start, loop, fades.
public sealed partial class scrConductor
{
    /// <summary>A song without pitch would never end.</summary>
    private const float LowestSongPitch = 0.005f;
    private const float SlowestCrotchetSeconds = 99;

    public AudioSource? currentSong;

    /// <summary>The one that a loop replaced.</summary>
    public AudioSource? previousSong;
    public string? currentSongString;
    public double startOfSong;

    /// <summary>Seconds of the file before its first beat.</summary>
    public double songHeaderLengthDSpeedAdjusted;

    /// <summary>Seconds of count-in before the first bar.</summary>
    public float songHeaderLengthPrebar;
    public int startOfSongBarNumber;
    public bool shouldSongBeLooping;
    public string? currentLoopDestinationString;
    public AudioGroup? currentLoopDestinationGroup;

    /// <summary>A new song ends the old one where it starts.</summary>
    public bool oneSongAtATime;
    public double lastScheduledTime;

    /// <summary>The clock runs without a song.</summary>
    public bool FakeSongFunctionPlayed;

    /// <summary>The next song starts afresh, even while one plays.</summary>
    public bool forceNoSync;
    public bool justPlayedSongInThisBar;

    public Tween? volumeTween;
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

    public bool IsSongPlaying() => currentSong.Exists() && currentSong.isPlaying;

    /// <summary>Starts a song that loops if its entry in the table of offsets says so.</summary>
    public AudioSource? PlaySong(
        string song,
        AudioGroup? group,
        float pitch = 1,
        float pan = 0,
        bool useBeatsNotBar = false,
        float volume = 1
    )
    {
        currentSongString = song;
        shouldSongBeLooping = true;
        if (!SoundIsExternal(song))
        {
            var entry = songOffsets.Get(song);
            currentLoopDestinationString = string.IsNullOrEmpty(entry.loopDestination) ? entry.name : entry.loopDestination;
            currentLoopDestinationGroup = group;
        }
        return Play(song, 0, isSong: true, volume, group, pitch, pan);
    }

    /// <summary>The song begins again, or the one that follows it; it takes over at the very sample where it starts.</summary>
    public void ReplaySong()
    {
        if (currentLoopDestinationString is null)
            return;
        previousSong = currentSong;
        // What it sounds like now is kept as it is: the player's and the song's own settings are in it already.
        var (loudness, side) = (volume, pan);
        PlaySong(currentLoopDestinationString, currentLoopDestinationGroup);
        volume = loudness;
        pan = side;
        if (previousSong.Exists() && previousSong != currentSong)
            previousSong.SetScheduledEndTime(lastScheduledTime);
    }

    /// <summary>Lets the bars run without music.</summary>
    public void PlayNoSong()
    {
        startOfSongBarNumber = barNumber;
        startOfSong = startOfNextBar = audioPos + latency;
        startOfLastPrebar = audioPos;
        FakeSongFunctionPlayed = songStarted = true;
        startOfLastBeatVisual = startOfSong + calibration_v;
    }

    public Tween FadeSong(float to, float fadeDuration) => FadeSong(to, fadeDuration, null);

    public void StopSong(float fadeDuration = 0)
    {
        if (currentSong.Exists())
            FadeSong(0, fadeDuration, currentSong.Stop);
    }

    public void ToggleMuteCurrentSong()
    {
        if (!muted)
            savedSongVolume = volume;
        volume = muted ? savedSongVolume : 0;
        muted = !muted;
    }

    /// <summary>Pauses all sound, and with it this clock.</summary>
    public void Pause(bool isPause) => Audio.Paused = isPause;

    private Tween FadeSong(float to, float seconds, Action? then)
    {
        volumeTween?.Kill();
        return volumeTween = Tween.To(() => volume, v => volume = v, to, seconds, new() { target = this, onComplete = then });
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
        if (crotchet > SlowestCrotchetSeconds)
            Log.Error("NO BPM SET. NEED TO SET BPM BEFORE PLAYING SONG.");
        songHeaderLengthDSpeedAdjusted = header / ZVTime.speed;
        songHeaderLengthPrebar = crotchet * entry.PrebarBeats;

        double start;
        if (!IsSongPlaying() && !FakeSongFunctionPlayed || forceNoSync)
        {
            start = audioPos + latency;
            forceNoSync = false;
        }
        else
        {
            // Stitched to the grid of bars: the file's first beat falls on the coming bar.
            start = startOfNextBar - songHeaderLengthDSpeedAdjusted;
            if (entry.PrebarBeats > 0)
                Log.Warning("We shouldnt have prebarbeats when stitching songs together / looping.");
        }
        startOfSongBarNumber = barNumber;
        startOfSong = startOfNextBar = start + songHeaderLengthDSpeedAdjusted + songHeaderLengthPrebar;
        startOfLastPrebar = startOfLastPreActualBeat = startOfSong - latency;
        actualPreBeatNumber = 1;
        startOfLastBeatVisual = startOfSong + calibration_v;

        if (oneSongAtATime && currentSong.Exists())
            currentSong.SetScheduledEndTime(start);
        var playedPan = PlayedPan(pan);
        currentSong = AudioManager.Play(
            entry.File,
            start,
            gain,
            group,
            pitch,
            playedPan,
            entry.IsExternal ? startTruncation : 0,
            ignoreListenerPause: false
        );
        if (currentSong is not null)
            currentSong.priority = 0;
        lastScheduledTime = start;

        volumeTween?.Kill();
        volume = gain;
        this.pitch = ZVTime.speed;
        this.pan = playedPan;
        justPlayedSongInThisBar = songStarted = true;
        if (barNumber == 0)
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
