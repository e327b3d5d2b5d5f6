namespace Zomvara;

/// <summary>Which part of a row is moved or turned.</summary>
public enum MoveRowTarget
{
    WholeRow,
    Character,
    Heart,
}
