/*
 * On its beat, passes both flags to each room, so a false one is applied as well.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_FlipScreen
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var room in rooms)
            {
                Vfx.SetFlipScreenX(flipX, room);
                Vfx.SetFlipScreenY(flipY, room);
            }
        });
}
