namespace Tabulo;

/// <summary>Cells from a start on, until an empty one.</summary>
public sealed class CellRange(string startCell = "A1", RangeDirection direction = RangeDirection.Row)
{
    public Cell StartCell = new(startCell);
    public RangeDirection direction = direction;

    /// <summary>Goes on in the next line after so many cells.</summary>
    public bool useLinebreak;
    public int LineLength = 1;
}
