/*
 * Queues a series of zoom pulses for each room on the beat clock. Run works out the zoom, the
 * length and the spacing once, and the queued actions share the first two.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_PulseCamera
{
    private const float LongestPulse = 0.3f,
        LeastFrequency = 0.001f;

    /// <summary>More are not felt, and each is an entry in the clock's list.</summary>
    private const int MostPulses = 1024;
    private static readonly float[] zooms = [0.03f, 0.1f, 0.2f];

    public override void Run() =>
        RunOnBeat(() =>
        {
            // The length is taken before frequency is raised below, so a frequency of 0 gives a
            // length of 0. A strength of 7 uses the last zoom.
            var (zoom, seconds) = (zooms[Math.Clamp(strength, 0, zooms.Length - 1)], MathF.Min(frequency, LongestPulse));
            frequency = MathF.Max(frequency, LeastFrequency);
            // Beats count from 1: in a bar of 8, this holds from beat 7 on.
            var nearNextBar = beat + 1 >= conductor.crotchetsPerBar && !conductor.isScrubbingRefreshOnBar;
            foreach (var room in rooms)
            {
                var camera = Vfx.GetCamera(room);
                for (var pulse = 0; pulse < Math.Min(count, MostPulses); pulse++)
                    scrExecuteOnCertainBeat.Add(
                        () => camera.PulseCamera(zoom, seconds),
                        beat - 1 + frequency * pulse,
                        "PulseCamera" + room,
                        false,
                        nearNextBar
                    );
            }
        });
}
