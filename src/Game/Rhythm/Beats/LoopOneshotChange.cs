namespace Zomvara;

/// <summary>A change of pace that a series of oneshots will make. Its beat counts from the start of the coming bar.</summary>
public sealed class LoopOneshotChange
{
    public float beat;
    public float tick;
    public bool kill;
    public float customBoomInterval;
}
