/*
 * Shakes each room on the event's beat, with numbers looked up by strength. Run settles the kind
 * of shake first, and the queued actions read it later.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_ShakeScreen
{
    private const int Jitters = 15;
    /// <summary>
    /// Indexed by the number of shakeLevel, so the order must follow that enum.
    /// </summary>
    private static readonly (int Amount, float Seconds, float Strength)[] levels = [(5, 0.3f, 2), (10, 0.6f, 3), (20, 1, 4)];

    public override void Run()
    {
        var (amount, seconds, strength) = levels[(int)shakeLevel];
        // The result is stored in the property, so later runs keep it. Smooth wins when the level
        // sets both.
        if (shakeType == EditorShakeType.Normal)
            shakeType =
                game.currentLevel.smoothShake ? EditorShakeType.Smooth
                : game.currentLevel.rotateShake ? EditorShakeType.Rotate
                : shakeType;
        foreach (var room in rooms)
            RunOnBeat(() =>
            {
                if (shakeType == EditorShakeType.Smooth)
                    Vfx.ShakeCamSmooth(seconds, strength, room);
                else if (shakeType == EditorShakeType.Rotate)
                    Vfx.ShakeCamRotate(seconds, strength, room);
                else
                    Vfx.ShakeCam(Jitters, amount, room);
            });
    }
}
