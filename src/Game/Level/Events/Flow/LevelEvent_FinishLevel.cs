using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows the next of the three steps in which a level ends. A lesson has no rank: it leads to its level.</summary>
[LevelEventInfo]
public sealed class LevelEvent_FinishLevel : LevelEvent_Base
{
    [JsonProperty, Description("editor.FinishLevel.description", height: 56)]
    public string? description => null;

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.currentLevel.levelType == LevelType.Tutorial)
                game.SkipLevel();
            else
                game.rankscreen.AdvanceGameover(isPlayer: false);
        });
}
