/*
 * Hands the event's content mode to its room on the beat, if that room exists.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetRoomContentMode
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rooms.ElementAtOrDefault(y) is { } room)
                room.contentMode = mode;
        });
}
