/*
 * Preloads a theme for the event's rooms and shows it on the beat. Prepare and Run pick the rooms
 * with the same filter, so the rooms that show the theme are those that preloaded it.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetTheme
{
    public override IEnumerator<Wait> Prepare()
    {
        foreach (var room in ThemedRooms())
            room.PreloadTheme(preset, variant);
        return base.Prepare();
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var room in ThemedRooms())
            {
                room.ShowThemeBackgrounds(preset, true, true, moveRowContainer, firstRowOnFloor, !skipPaintEffects, variant);
                if (enablePosition)
                    room.ScrollTheme(positionX, Seconds(positionDuration), positionEase);
                else
                    room.TryResetScroll();
            }
        });

    private IEnumerable<ZVRoom> ThemedRooms() => game.rooms.Where(room => rooms.Contains(room.index));
}
