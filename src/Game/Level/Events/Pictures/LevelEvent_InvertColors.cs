namespace ZVLevelEditor;

/// <summary>Turns every colour into its opposite.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_InvertColors : LevelEvent_Base
{
    [JsonProperty(customLocalizationKey: "editor.InvertColors.enable"), ToggleGroup]
    public bool enable { get; set; } = true;
}
