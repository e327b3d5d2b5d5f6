namespace ZVLevelEditor;

/// <summary>Chooses a hand, or those of a player.</summary>
public sealed class PropertyControl_Hand : PropertyControl_ToggleGroup;
