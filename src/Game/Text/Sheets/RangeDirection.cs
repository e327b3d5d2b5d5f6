namespace Tabulo;

/// <summary>The direction of a range: right along a row, or down a column.</summary>
public enum RangeDirection
{
    Row,
    Column,
}
