namespace ZVLevelEditor;

/// <summary>Shows the next of the three steps in which a level ends.</summary>
[LevelEventInfo(categories: [EventCategory.Gameplay])]
public sealed class LevelEvent_FinishLevel : LevelEvent_Base
{
    [JsonProperty, Description("editor.FinishLevel.description", height: 56)]
    public string? description => null;

    public override void Run() => RunOnBeat(() => game.rankscreen.AdvanceGameover(isPlayer: false));
}
