namespace Zomvara;

/// <summary>Counts the beats of a preview in a menu, where no song clock runs, and tells the animations of each beat.</summary>
public sealed class BpmAnimationManager : ZVBase
{
    /// <param name="timeToNextBeat">Seconds; 0 when the preview starts again.</param>
    public delegate void OnBeat(float timeToNextBeat);

    public event OnBeat? onBeat;

    public const float MinBpm = 70;
    public const float MaxBpm = 200;
    public const float DefaultBpm = 100;

    /// <summary>The one that was made last. Animations follow it.</summary>
    public static BpmAnimationManager? instance;

    /// <summary>Seconds of sound since the last frame.</summary>
    public static float deltaDspTime;

    public PreviewSongPlayer? previewSongPlayer;

    /// <summary>A negative number stops the beats.</summary>
    public float bpm = DefaultBpm;

    /// <summary>Seconds to the first beat after the preview has started or the tempo was set.</summary>
    public float offset;

    /// <summary>Seconds from the start of the song to its first beat.</summary>
    private double songOffset;
    private double lastDspTime;
    private float currentTime;
    private float timeToNextBeat;
    private bool hasWaitedOffsetTime;

    // The start of the game finds this method by name.
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        deltaDspTime = 0;
    }

    /// <summary>Lets an animation follow the beats of the preview, or leave them.</summary>
    public static void Follow(OnBeat animation, bool follow)
    {
        if (instance is not { } clock)
            return;
        clock.onBeat -= animation;
        if (follow)
            clock.onBeat += animation;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        previewSongPlayer = GetComponent<PreviewSongPlayer>();
        if (previewSongPlayer is not null)
            previewSongPlayer.onStartPreviewSong += OnStartPreviewSong;
    }

    protected override void OnStart()
    {
        base.OnStart();
        currentTime = 0;
        lastDspTime = Audio.DeviceTime;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (bpm < 0)
            return;
        deltaDspTime = (float)(Audio.DeviceTime - lastDspTime);
        currentTime += deltaDspTime;
        lastDspTime = Audio.DeviceTime;
        var next = hasWaitedOffsetTime ? timeToNextBeat : offset;
        if (currentTime < next)
            return;
        // What is left counts for the next beat, so the beats stay with the sound.
        currentTime -= next;
        hasWaitedOffsetTime = true;
        timeToNextBeat = 60 / bpm;
        onBeat?.Invoke(timeToNextBeat);
    }

    /// <summary>Sets the tempo, halved or doubled until it suits an animation.</summary>
    /// <param name="newOffset">The time of the song's first beat in milliseconds.</param>
    public void SetBpm(float newBpm, float newOffset)
    {
        if (!float.IsFinite(newBpm) || newBpm <= 0)
            newBpm = DefaultBpm;
        while (newBpm > MaxBpm)
            newBpm /= 2;
        while (newBpm < MinBpm)
            newBpm *= 2;
        bpm = newBpm;
        songOffset = newOffset / 1000.0;
        WaitForBeat();
    }

    public void OnStartPreviewSong()
    {
        WaitForBeat();
        onBeat?.Invoke(0);
    }

    /// <summary>Finds the next beat from where the preview is now. The player can change its speed while it plays.</summary>
    private void WaitForBeat()
    {
        var (position, speed) = previewSongPlayer is { } song
            ? (song.Playing ? Math.Max(song.audioSource.time, song.startTime) : song.startTime, song.audioSource.pitch)
            : (0, 1);
        offset = FirstBeat((songOffset - position) / speed + ZVCalibration.calibration_v, 60.0 / bpm);
        hasWaitedOffsetTime = false;
        currentTime = 0;
    }

    /// <summary>The first beat that doesn't lie before the start.</summary>
    private static float FirstBeat(double beat, double beatSeconds)
    {
        if (!double.IsFinite(beat))
            return 0;
        return (float)(beat < 0 ? beat + Math.Ceiling(-beat / beatSeconds) * beatSeconds : beat);
    }
}
