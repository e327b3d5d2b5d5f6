namespace Zomvara.Engine;

/// <summary>An effect on a group's samples. It runs on the audio thread, and its settings can change at any time.</summary>
public abstract class AudioEffect
{
    /// <summary>How many samples the effect sounds on after the end of its input.</summary>
    public virtual int TailFrames => 0;

    public abstract void Process(Span<float> stereo);
}
