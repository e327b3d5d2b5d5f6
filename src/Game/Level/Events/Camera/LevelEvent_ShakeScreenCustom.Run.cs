/*
 * Shakes each room on the beat with the event's own strength and length. Run converts the values
 * once, then branches on the kind of shake.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ShakeScreenCustom
{
    public override void Run()
    {
        // Written as a negation so that NaN is refused along with zero and negative lengths.
        if (!(duration > 0))
            return;
        var seconds = useBeats ? Seconds(duration) : duration;
        // Rounds to a whole number: a frequency of 2.52 gives 25.
        var vibrato = (int)MathF.Round(frequency * 10);
        foreach (var room in rooms)
            RunOnBeat(() =>
            {
                switch (shakeType)
                {
                    case EditorShakeType.Smooth:
                        Vfx.ShakeCamSmooth(seconds, amplitude, room, vibrato, fadeOut);
                        break;
                    case EditorShakeType.Rotate:
                        Vfx.ShakeCamRotate(seconds, amplitude, room, vibrato, fadeOut);
                        break;
                    case EditorShakeType.BassDrop:
                        Vfx.BassDropNew(room, amplitude, seconds, seconds * 1.5f, (int)MathF.Round(frequency));
                        break;
                    // Normal ends here and ignores frequency and fadeOut.
                    default:
                        ZVUtils.ShakeWithDuration(Vfx.GetCamera(room), seconds, (int)MathF.Round(amplitude));
                        break;
                }
            });
    }
}
