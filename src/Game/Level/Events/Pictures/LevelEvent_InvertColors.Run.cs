/*
 * Switches colour inversion on or off in each listed room on the beat.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_InvertColors
{
    public override void Run()
    {
        foreach (var room in rooms)
            RunOnBeat(() => Vfx.InvertScreenColors(enable, room));
    }
}
