namespace Zomvara;

/// <summary>A change of tempo: its bar and beat, and how many seconds after the start of the bar it comes.</summary>
public sealed class BPMChange(int bar, float beat, float bpm, float time)
{
    public int bar = bar;
    public float beat = beat;
    public float bpm = bpm;
    public float time = time;

    public BPMChange(float beat, float bpm)
        : this(0, beat, bpm, 0) { }
}
