using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets when hearts explode after a hit.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -1,
    constantConditionalsOnly: true,
    actsOnItsOwnBar: true,
    categories: [EventCategory.Gameplay]
)]
public sealed class LevelEvent_SetHeartExplodeInterval : LevelEvent_Base
{
    [JsonProperty, Dropdown(multiline: true)]
    public HeartExplodeType intervalType { get; set; } = HeartExplodeType.GatherAndCeil;

    [JsonProperty(enableIfMethod: nameof(EnableIntervalIf)), InputField("beats")]
    public float interval { get; set; } = 1;

    public bool EnableIntervalIf() => intervalType != HeartExplodeType.Disabled;

    public override string GetTooltipText() => $"{ZVString.GetEnumValue(intervalType)}{ZVString.colon}{interval}";

    public override void Run()
    {
        game.currentLevel.heartExplodeType = intervalType;
        game.currentLevel.crotchetsToExplode = interval;
    }
}
