namespace ZVLevelEditor;

/// <summary>Sets which window lies in front.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_ReorderWindows : LevelEvent_Base
{
    /// <summary>The numbers, from front to back.</summary>
    [JsonProperty, FixedLength(ZVEditorConstants.WindowCount), ReorderRooms(isWindow: true)]
    public int[] order { get; set; } = [0, 1, 2, 3];

    public override void Run()
    {
        if (game.windowChoreographer is { } choreographer)
            RunOnBeat(() => choreographer.zOrder = order);
    }
}
