namespace ZVLevelEditor;

/// <summary>Takes the end of the level one step further; it has three.</summary>
[LevelEventInfo]
public sealed class LevelEvent_FinishLevel : LevelEvent_Base
{
    [JsonProperty, Description("editor.FinishLevel.description", height: 56)]
    public string? description => null;

    public override void Run() => RunOnBeat(() => game.rankscreen.AdvanceGameover(isPlayer: false));
}
