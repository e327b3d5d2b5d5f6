namespace Zomvara;

/// <summary>What a change to the dance that a window already dances does.</summary>
public enum SamePresetBehavior
{
    Keep,
    Reset,
}
