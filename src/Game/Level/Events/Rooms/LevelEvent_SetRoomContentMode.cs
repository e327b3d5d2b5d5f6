using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets how a room's picture fills its place.</summary>
[LevelEventInfo]
public sealed class LevelEvent_SetRoomContentMode : LevelEvent_Base
{
    [JsonProperty, ToggleGroup(options: [nameof(ContentMode.Center), nameof(ContentMode.AspectFill), nameof(ContentMode.Real)])]
    public ContentMode mode { get; set; } = ContentMode.Center;

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rooms.ElementAtOrDefault(y) is { } room)
                room.contentMode = mode;
        });
}
