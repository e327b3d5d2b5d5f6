using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Plays a clip. Its settings can be changed while it plays. It stops at once when it is disabled or destroyed.</summary>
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
    private bool pausedByCaller;
    private float volume_ = 1;
    private float panStereo_;
    private float spatialBlend_;
    private float distanceGain = 1;
    private float placePan;

    /// <summary>The clip that plays. A change stops the current one.</summary>
    public AudioClip? clip
    {
        get => clip_;
        set
        {
            if (clip_ == value)
                return;
            if (isPlaying || pausedByCaller)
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

    /// <summary>The playback speed, which also changes the pitch. 1 is as recorded; 0 pauses the sound.</summary>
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

    /// <summary>
    /// The priority, of which 0 is the highest. If there are too many sounds, those with the highest numbers are stopped first.
    /// </summary>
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

    /// <summary>When true, the source plays on while the game's sound is paused.</summary>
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

    /// <summary>The cutoff frequency in hertz of a low-pass filter for this source. 0 switches it off.</summary>
    public float lowPassCutoff
    {
        get => voice.LowPass;
        set => voice.LowPass = value;
    }

    /// <summary>The cutoff frequency in hertz of a high-pass filter for this source. 0 switches it off.</summary>
    public float highPassCutoff
    {
        get => voice.HighPass;
        set => voice.HighPass = value;
    }

    /// <summary>The strength of the distortion, from 0 to 1.</summary>
    public float distortion
    {
        get => voice.Distortion;
        set => voice.Distortion = value;
    }

    /// <summary>True from the call that starts the source, even if the start is scheduled for later.</summary>
    public bool isPlaying => run != 0 && !pausedByCaller && Volatile.Read(ref voice.EndedRun) != run;

    /// <summary>The position in the clip in seconds. Set before the start, it is where the clip begins.</summary>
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

    /// <summary>How far volume and pan depend on the object's position: 0 is not at all, 1 fully.</summary>
    public float spatialBlend
    {
        get => spatialBlend_;
        set
        {
            spatialBlend_ = Math.Clamp(value, 0, 1);
            Audio.SetPlaced(this, spatialBlend_ > 0 && isActiveAndEnabled);
            Blend();
        }
    }

    /// <summary>The distance up to which the source has its full volume.</summary>
    public float minDistance { get; set; } = 1;

    public float maxDistance { get; set; } = 500;
    public AudioRolloff rolloff { get; set; }

    /// <summary>The angle in degrees over which a source with a position spreads. At 180 it comes from all sides.</summary>
    public float spread { get; set; }

    public void Play() => Start(Voice.Now, double.NaN);

    /// <summary>Starts at an exact time of <see cref="Audio.Time"/>. With a time in the past, it starts at once.</summary>
    public void PlayScheduled(double clockTime) => Start(Audio.GameFrames(clockTime), clockTime);

    /// <summary>Changes the time of a scheduled start. A source that already plays is silent until then.</summary>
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
        pausedByCaller = false;
        position = 0;
    }

    public void Pause()
    {
        if (!isPlaying)
            return;
        pausedByCaller = true;
        Send(SoundOrderKind.Hold);
    }

    public void UnPause()
    {
        if (!pausedByCaller)
            return;
        pausedByCaller = false;
        Send(SoundOrderKind.GoOn);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (spatialBlend_ > 0)
            Audio.SetPlaced(this, keep: true);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Stop();
        Audio.SetPlaced(this, keep: false);
    }

    /// <summary>Updates volume and pan for the listener's position.</summary>
    internal void Place(Vector3 listener)
    {
        var way = transform.position - listener;
        var distance = way.Length();
        var nearest = Math.Max(minDistance, 0.001f);
        distanceGain =
            rolloff == AudioRolloff.Linear
                ? 1 - Math.Clamp((distance - minDistance) / Math.Max(maxDistance - minDistance, 0.001f), 0, 1)
                : nearest / Math.Clamp(distance, nearest, Math.Max(maxDistance, nearest));
        placePan = distance > 0 ? way.X / distance * (1 - Math.Clamp(spread / 180, 0, 1)) : 0;
        Blend();
    }

    /// <summary>
    /// The current position. A new one counts before the audio thread has jumped to it, so that a caller who loops a part doesn't jump
    /// twice.
    /// </summary>
    private long Position
    {
        get
        {
            if (run == 0)
                return position;
            var hasBegun = Volatile.Read(ref voice.Run) == run;
            if (!hasBegun || !isPlaying && !pausedByCaller)
                return 0;
            var isJumping = Volatile.Read(ref voice.SeeksDone) != seeks && Volatile.Read(ref voice.Heard) != 0;
            return isJumping ? soughtPosition : Volatile.Read(ref voice.Heard);
        }
    }

    private void Blend()
    {
        voice.Volume = volume_ * (1 + (distanceGain - 1) * spatialBlend_);
        voice.Pan = panStereo_ + placePan * spatialBlend_;
    }

    private void Start(long at, double clockTime)
    {
        if (clip_ is null || !isActiveAndEnabled)
            return;
        pausedByCaller = false;
        scheduledAt = clockTime;
        run = ++lastRun;
        if (!Audio.NotesOnly)
        {
            var reading = clip_.Load();
            // A song that is rendered into memory must not begin before its file is read.
            if (Audio.Offline)
                reading.Wait();
            clip_.Prepare((int)(position >> 32));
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
        if (!isPlaying && !pausedByCaller)
        {
            position = to;
            return;
        }
        // Soon after a scheduled start, the position is meant for the moment of that start. Later it is meant for now.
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
