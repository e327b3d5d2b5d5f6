namespace Tabulo;

/// <summary>Keys, and how far from them their values lie.</summary>
public sealed class CellDictionaryRange
{
    public CellRange cellRange = new();
    public int columnShift;
    public int rowShift;
}
