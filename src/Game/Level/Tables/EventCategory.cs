namespace ZVLevelEditor;

/// <summary>Groups of event types, by which the editor's list of events can be filtered.</summary>
public enum EventCategory
{
    All,
    None,
    Gameplay,
    RowFX,
    Text,
    Environment,
    CamFX,
    VisualFX,
    Utility,
    Song,
    Sounds,
}
