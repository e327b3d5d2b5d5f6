namespace Zomvara;

/// <summary>How the song clock goes on at the end of a bar.</summary>
public enum PlayStyle
{
    Normal,
    Prolong,
    Loop,
    LoopBetween,
    BeatLoopOnly,
    ProlongOneBar,
}
