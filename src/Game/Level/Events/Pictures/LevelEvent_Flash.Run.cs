/*
 * Flashes each listed room on the beat for the chosen duration.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_Flash
{
    public override void Run()
    {
        var seconds = Seconds(duration);
        foreach (var room in rooms)
            RunOnBeat(() => Vfx.Flash(room, seconds, 1));
    }
}
