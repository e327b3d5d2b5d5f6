namespace ZVLevelEditor;

/// <summary>Plays a clip of a decoration.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed class LevelEvent_PlayAnimation : LevelEvent_Base
{
    [JsonProperty, CharacterPicker(returnsExpression: true)]
    public string? expression { get; set; } = "";

    public override string GetTooltipText() => LevelEvent_PlayExpression.NameOf(expression);

    public override void Run() => RunOnBeat(() => FindDecoration("PlayAnimation R")?.PlayExpression(expression ?? ""));
}
