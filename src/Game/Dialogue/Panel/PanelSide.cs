namespace Zomvara;

/// <summary>Where the dialogue panel stands.</summary>
public enum PanelSide
{
    Bottom,
    Top,
}
