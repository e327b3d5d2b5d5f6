namespace Zomvara;

/// <summary>How strictly the presses of a player are judged.</summary>
public enum DefibMode
{
    Unmissable,
    VeryEasy,
    Easy,
    Normal,
    Hard,
}
