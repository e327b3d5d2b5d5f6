namespace Zomvara;

/// <summary>What the sleeve painter changes. Hand and nails share one button.</summary>
public enum ToolPreset
{
    Brush,
    Eraser,
    Hand,
    Sleeve,
    Nails,
}
