namespace Zomvara.Engine;

/// <summary>One sound that waits or plays. The game's thread writes the wishes, the audio thread everything below them.</summary>
internal sealed class Voice
{
    public const long Now = long.MinValue;
    public const long Never = long.MaxValue;

    // Wishes: read afresh for every slice, so a change needs no order.
    public volatile float Volume = 1;
    public volatile float Pitch = 1;
    public volatile float Pan;
    public volatile float LowPass;
    public volatile float HighPass;
    public volatile float Distortion;
    public volatile int Priority = 128;
    public volatile bool Loop;
    public volatile bool Mute;
    public volatile bool IgnorePause;
    public volatile AudioGroup? Group;

    // Answers. A run is one start: the number tells an old end from a new one.
    public int EndedRun;
    public long Heard;
    public int SeeksDone;

    // The audio thread's own.
    public AudioClip? Clip;
    public int Run;
    public bool Listed;
    public bool Started;
    public bool Held;
    public bool HoldAfterFade;
    public long StartAt;
    public double StartTime;
    public long EndAt = Never;
    public int FadeLeft;
    public int RiseLeft;
    public long Step;
    public VoiceFilters Filters;

    /// <summary>As of its last sample.</summary>
    public Gain Gain;
    public FilterMemory Memory;
    public float[]? StreamWindow;
    public int StreamCount;

    /// <summary>Whole samples of the clip in the upper half, the fraction below.</summary>
    public long Position;

    /// <summary>Sounds on as another one does now.</summary>
    public void GoOnFrom(Voice v)
    {
        Clip = v.Clip;
        Position = v.Position;
        Step = v.Step;
        Loop = v.Loop;
        Group = v.Group;
        Gain = v.Gain;
        Filters = v.Filters;
        Memory = v.Memory;
        (HighPass, LowPass, Distortion) = v.Filters;
    }
}
