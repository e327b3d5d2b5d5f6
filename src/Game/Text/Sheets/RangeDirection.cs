namespace Tabulo;

/// <summary>Along a row to the right, or down a column.</summary>
public enum RangeDirection
{
    Row,
    Column,
}
