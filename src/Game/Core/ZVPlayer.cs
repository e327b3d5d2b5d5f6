namespace Zomvara;

/// <summary>Who plays a row.</summary>
public enum ZVPlayer
{
    NoChange = -1,
    P1,
    P2,
    CPU,
    BOTH,
    AutoDetect,
}
