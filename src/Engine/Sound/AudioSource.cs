using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Plays a clip. Its settings may change while it plays; switched off or destroyed it is silent at once.</summary>
public sealed class AudioSource : Component
{
    private static int lastRun;

    private readonly Voice voice = new();
    private AudioClip? clip_;
    private double scheduledAt = double.NaN;
    private long position;
    private long soughtPosition;
    private int seeks;
    private int run;
    private bool held;
    private float volume_ = 1;
    private float panStereo_;
    private float spatialBlend_;
    private float distanceGain = 1;
    private float placePan;

    /// <summary>Takes effect at the next start.</summary>
    public AudioClip? clip
    {
        get => clip_;
        set
        {
            if (clip_ == value)
                return;
            if (isPlaying || held)
                Stop();
            clip_ = value;
            position = 0;
        }
    }

    public float volume
    {
        get => volume_;
        set
        {
            volume_ = float.IsFinite(value) ? Math.Max(value, 0) : 0;
            Blend();
        }
    }

    /// <summary>Speed of playing, and with it the pitch: 1 as recorded. At 0 the sound stands.</summary>
    public float pitch
    {
        get => voice.Pitch;
        set => voice.Pitch = float.IsFinite(value) ? Math.Max(value, 0) : 1;
    }

    /// <summary>From -1 (left) to 1 (right).</summary>
    public float panStereo
    {
        get => panStereo_;
        set
        {
            panStereo_ = float.IsFinite(value) ? value : 0;
            Blend();
        }
    }

    public bool loop
    {
        get => voice.Loop;
        set => voice.Loop = value;
    }

    /// <summary>0 is the most important: where there are too many sounds, the highest numbers end first.</summary>
    public int priority
    {
        get => voice.Priority;
        set => voice.Priority = value;
    }

    public bool mute
    {
        get => voice.Mute;
        set => voice.Mute = value;
    }

    /// <summary>Plays on while the game's sound is paused.</summary>
    public bool ignoreListenerPause
    {
        get => voice.IgnorePause;
        set => voice.IgnorePause = value;
    }

    public AudioGroup? outputGroup
    {
        get => voice.Group;
        set => voice.Group = value;
    }

    /// <summary>Hertz above which this source alone is dulled; 0 for none.</summary>
    public float lowPassCutoff
    {
        get => voice.LowPass;
        set => voice.LowPass = value;
    }

    /// <summary>Hertz below which it is thinned; 0 for none.</summary>
    public float highPassCutoff
    {
        get => voice.HighPass;
        set => voice.HighPass = value;
    }

    /// <summary>From 0 to 1, as of a loudspeaker that is driven too hard.</summary>
    public float distortion
    {
        get => voice.Distortion;
        set => voice.Distortion = value;
    }

    /// <summary>True from the order to start on, also while the start is still ahead.</summary>
    public bool isPlaying => run != 0 && !held && Volatile.Read(ref voice.EndedRun) != run;

    /// <summary>Seconds into the clip; 0 until it sounds. Set before the start, it begins there.</summary>
    public float time
    {
        get => clip_ is null ? 0 : (float)(Position / 4294967296.0 / clip_.Frequency);
        set => Seek(clip_ is null ? 0 : (long)(Math.Max(value, 0) * (double)clip_.Frequency * 4294967296.0));
    }

    public int timeSamples
    {
        get => (int)(Position >> 32);
        set => Seek((long)Math.Max(value, 0) << 32);
    }

    /// <summary>0: heard the same everywhere. 1: its loudness and side depend on where it is.</summary>
    public float spatialBlend
    {
        get => spatialBlend_;
        set
        {
            spatialBlend_ = Math.Clamp(value, 0, 1);
            Audio.KeepPlaced(this, spatialBlend_ > 0 && isActiveAndEnabled);
            Blend();
        }
    }

    /// <summary>Up to here it has its full loudness.</summary>
    public float minDistance { get; set; } = 1;

    public float maxDistance { get; set; } = 500;
    public AudioRolloff rolloff { get; set; }

    /// <summary>Degrees over which a placed sound spreads: at 180 it comes from everywhere.</summary>
    public float spread { get; set; }

    public void Play() => Start(Voice.Now, double.NaN);

    /// <summary>Starts at a time of <see cref="Audio.Time"/>, to the sample. A time that has passed means now.</summary>
    public void PlayScheduled(double clockTime) => Start(Audio.GameFrames(clockTime), clockTime);

    /// <summary>Moves the start. A source that already sounds falls silent until then.</summary>
    public void SetScheduledStartTime(double clockTime)
    {
        if (!isPlaying)
            return;
        scheduledAt = clockTime;
        Send(SoundOrderKind.MoveStart, Audio.GameFrames(clockTime), clockTime);
    }

    public void SetScheduledEndTime(double clockTime) => Send(SoundOrderKind.SetEnd, Audio.GameFrames(clockTime));

    public void Stop()
    {
        if (run != 0)
            Send(SoundOrderKind.Stop);
        run = 0;
        held = false;
        position = 0;
    }

    public void Pause()
    {
        if (!isPlaying)
            return;
        held = true;
        Send(SoundOrderKind.Hold);
    }

    public void UnPause()
    {
        if (!held)
            return;
        held = false;
        Send(SoundOrderKind.GoOn);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (spatialBlend_ > 0)
            Audio.KeepPlaced(this, keep: true);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Stop();
        Audio.KeepPlaced(this, keep: false);
    }

    /// <summary>Loudness and side as the ears have them.</summary>
    internal void Place(Vector3 ears)
    {
        var way = transform.position - ears;
        var distance = way.Length();
        var nearest = Math.Max(minDistance, 0.001f);
        distanceGain =
            rolloff == AudioRolloff.Linear
                ? 1 - Math.Clamp((distance - minDistance) / Math.Max(maxDistance - minDistance, 0.001f), 0, 1)
                : nearest / Math.Clamp(distance, nearest, Math.Max(maxDistance, nearest));
        placePan = distance > 0 ? way.X / distance * (1 - Math.Clamp(spread / 180, 0, 1)) : 0;
        Blend();
    }

    // A place that the audio thread hasn't jumped to yet counts already: who looks whether a loop is due must not see it twice.
    private long Position =>
        run == 0 ? position
        : !isPlaying && !held ? 0
        : Volatile.Read(ref voice.SeeksDone) != seeks && Volatile.Read(ref voice.Heard) != 0 ? soughtPosition
        : Volatile.Read(ref voice.Heard);

    private void Blend()
    {
        voice.Volume = volume_ * (1 + (distanceGain - 1) * spatialBlend_);
        voice.Pan = panStereo_ + placePan * spatialBlend_;
    }

    private void Start(long at, double clockTime)
    {
        if (clip_ is null || !isActiveAndEnabled)
            return;
        held = false;
        scheduledAt = clockTime;
        run = ++lastRun;
        if (!Audio.NotesOnly)
        {
            var reading = clip_.Load();
            // Memory doesn't wait for the disk as the ear would.
            if (Audio.Offline)
                reading.Wait();
            if (clip_.IsStream)
                voice.StreamWindow ??= ClipMixer.NewStreamWindow();
        }
        Audio.Send(
            new SoundOrder
            {
                Kind = SoundOrderKind.Start,
                Voice = voice,
                Clip = clip_,
                Run = run,
                At = at,
                Time = clockTime,
                Position = position,
            }
        );
        position = 0;
    }

    private void Seek(long to)
    {
        if (!isPlaying && !held)
        {
            position = to;
            return;
        }
        // Just scheduled, the place belongs to that start; later, to what the player hears now.
        var asOf = scheduledAt > Audio.Time - 0.25 ? scheduledAt : Audio.Time;
        soughtPosition = to;
        Audio.Send(
            new SoundOrder
            {
                Kind = SoundOrderKind.Seek,
                Voice = voice,
                Run = run,
                At = Audio.GameFrames(asOf),
                Position = to,
                Seek = ++seeks,
            }
        );
    }

    private void Send(SoundOrderKind kind, long at = 0, double time = 0)
    {
        if (run == 0)
            return;
        Audio.Send(
            new SoundOrder
            {
                Kind = kind,
                Voice = voice,
                Run = run,
                At = at,
                Time = time,
            }
        );
    }
}
