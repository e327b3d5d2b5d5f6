namespace Tabulo;

/// <summary>Cells from a start to the first empty one.</summary>
public sealed class CellRange(string startCell = "A1", RangeDirection direction = RangeDirection.Row)
{
    public Cell StartCell = new(startCell);
    public RangeDirection direction = direction;

    /// <summary>When true, the range continues in the next line after <see cref="LineLength"/> cells.</summary>
    public bool useLinebreak;
    public int LineLength = 1;
}
