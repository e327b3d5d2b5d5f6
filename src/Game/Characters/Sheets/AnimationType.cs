namespace Zomvara;

/// <summary>What a clip does when its frames are through.</summary>
public enum AnimationType
{
    Once,
    Loop,
    LoopOnBeat,
}
