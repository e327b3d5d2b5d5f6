namespace Zomvara;

/// <summary>A change that waits in a stream of oneshots, at a beat from the coming bar's start.</summary>
public sealed class LoopOneshotChange
{
    public float beat;
    public float tick;
    public bool kill;
    public float customBoomInterval;
}
