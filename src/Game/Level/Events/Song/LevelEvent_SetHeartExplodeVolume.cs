namespace ZVLevelEditor;

/// <summary>Sets how loud hearts explode.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -1,
    usesBeat: false,
    constantConditionalsOnly: true,
    actsOnItsOwnBar: true,
    categories: [EventCategory.Gameplay]
)]
public sealed class LevelEvent_SetHeartExplodeVolume : LevelEvent_Base
{
    [JsonProperty, Description("editor.SetHeartExplodeVolume.description")]
    public string? description => null;

    [JsonProperty, IntInfo(0), InputField("%")]
    public int volume { get; set; } = 60;

    public override string GetTooltipText() => $"{volume}%";

    public override void Run() => game.currentLevel.heartExplodeMultiplier = volume / 100f;
}
