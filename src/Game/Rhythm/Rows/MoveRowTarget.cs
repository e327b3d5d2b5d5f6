namespace Zomvara;

/// <summary>What of a row is turned.</summary>
public enum MoveRowTarget
{
    WholeRow,
    Character,
    Heart,
}
