namespace Zomvara;

/// <summary>What the song clock does at the end of a bar.</summary>
public enum PlayStyleChange
{
    Default,
    Immediately,
    ExtraImmediately,
    OnNextBar,
    Loop,
    BeatLoopOnly,
    Prolong,
    ProlongOneBar,
    ScrubToNext,
    Normal,
    None,
}
