namespace ZVLevelEditor;

/// <summary>Sets how loud hearts explode.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, sortOffset: -1, usesBeat: false, constantConditionalsOnly: true)]
public sealed partial class LevelEvent_SetHeartExplodeVolume : LevelEvent_Base
{
    [JsonProperty, Description("editor.SetHeartExplodeVolume.description")]
    public string? description => null;

    [JsonProperty, IntInfo(0), InputField("%")]
    public int volume { get; set; } = 60;
}
