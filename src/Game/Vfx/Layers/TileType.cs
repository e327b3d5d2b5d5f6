namespace Zomvara;

/// <summary>In which directions a background layer repeats its picture.</summary>
public enum TileType
{
    Both,
    Horizontal,
    Vertical,
    None,
}
