namespace Zomvara.Engine;

/// <summary>A sound that waits or plays. The game's thread writes the settings, and the audio thread writes all other fields.</summary>
internal sealed class Voice
{
    public const long Now = long.MinValue;
    public const long Never = long.MaxValue;

    // Settings. The audio thread reads them for every slice, so a change needs no order.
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

    // Answers to the game's thread. Each start of a voice has a run number, which tells the end of an earlier run from that of the current
    // one.
    public int Run;
    public int EndedRun;
    public long Heard;
    public int SeeksDone;

    // State of the audio thread
    public AudioClip? Clip;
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

    /// <summary>The volume at the last sample.</summary>
    public Gain Gain;
    public FilterMemory Memory;
    public float[]? StreamWindow;
    public int StreamCount;

    /// <summary>The position in the clip: whole samples in the upper 32 bits, the fraction in the lower ones.</summary>
    public long Position;

    /// <summary>Continues the sound of another voice.</summary>
    public void ContinueFrom(Voice v)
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
