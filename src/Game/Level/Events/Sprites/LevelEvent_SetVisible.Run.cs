namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetVisible
{
    public override void Run() => RunOnBeat(() => FindDecoration("SetVisible")?.gameObject.SetActive(visible));
}
