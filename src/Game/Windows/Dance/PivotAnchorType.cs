namespace Zomvara;

/// <summary>The edge at which a window holds on while its size changes.</summary>
public enum PivotAnchorType
{
    None,
    LeftEdge,
    RightEdge,
    BottomEdge,
    TopEdge,
}
