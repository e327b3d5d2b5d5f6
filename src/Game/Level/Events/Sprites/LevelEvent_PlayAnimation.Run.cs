namespace ZVLevelEditor;

public sealed partial class LevelEvent_PlayAnimation
{
    public override void Run() => RunOnBeat(() => FindDecoration("PlayAnimation R")?.PlayExpression(expression ?? ""));
}
