namespace Zomvara;

/// <summary>What can be wrong with the description of a character.</summary>
public enum JsonError
{
    FailedDeserializing,
    NoSizeKey,
    WrongSizeLength,
    WrongClipsLength,
    NoHappyAnim,
    NoMissedAnim,
    NoBarelyAnim,
    NoNeutralAnim,
    NoNameKey,
    NoFramesKey,
    NoLoopKey,
    NoFpsKey,
    NoClipsKey,
    WrongSizeX,
    WrongSizeY,
}
