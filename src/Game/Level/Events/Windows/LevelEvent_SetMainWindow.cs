namespace ZVLevelEditor;

/// <summary>Chooses the window that also shows what lies over all rooms.</summary>
[LevelEventInfo(dancesWindows: true)]
public sealed partial class LevelEvent_SetMainWindow : LevelEvent_Base
{
    [JsonProperty, Description("editor.SetMainWindow.description")]
    public string? description => null;

    public int window => y;

    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var dancer in game.windowChoreographer?.dancers ?? [])
                dancer.window.shouldRenderUI = dancer.window.index == window;
        });
}
