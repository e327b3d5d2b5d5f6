/*
 * Stores one content mode and gives it to the room on the event's line when the beat comes.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets how a room's image fills its area on the screen.</summary>
[LevelEventInfo(block: "Room")]
public sealed class LevelEvent_SetRoomContentMode : LevelEvent_Base
{
    /// <summary>
    /// The editor offers just these three modes.
    /// </summary>
    [JsonProperty, ToggleGroup(options: [nameof(ContentMode.Center), nameof(ContentMode.AspectFill), nameof(ContentMode.Real)])]
    public ContentMode mode { get; set; } = ContentMode.Center;

    public override string GetTooltipText() => ZVString.GetEnumValue(mode);

    public override void Run() =>
        RunOnBeat(() =>
        {
            // A line number without a room does nothing.
            if (game.rooms.ElementAtOrDefault(y) is { } room)
                room.contentMode = mode;
        });
}
