namespace ZVLevelEditor;

/// <summary>Plays a clip of a decoration.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed partial class LevelEvent_PlayAnimation : LevelEvent_Base
{
    [JsonProperty, CharacterPicker(returnsExpression: true)]
    public string? expression { get; set; } = "";
}
