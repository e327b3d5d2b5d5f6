namespace Zomvara.Engine;

/// <summary>Changes a group's samples on the audio thread. Its settings may change at any time.</summary>
public abstract class AudioEffect
{
    /// <summary>How long it is still heard after the last sound went in.</summary>
    public virtual int TailFrames => 0;

    public abstract void Process(Span<float> stereo);
}
