namespace Tabulo;

/// <summary>A range of keys, and the distance from each key to its value.</summary>
public sealed class CellDictionaryRange
{
    public CellRange cellRange = new();
    public int columnShift;
    public int rowShift;
}
