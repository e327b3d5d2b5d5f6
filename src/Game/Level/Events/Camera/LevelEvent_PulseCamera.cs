using Zomvara;

namespace ZVLevelEditor;

/// <summary>Zooms rooms in and back again, once or several times.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.CamFX])]
public sealed class LevelEvent_PulseCamera : LevelEvent_Base
{
    private const float MaxPulseLength = 0.3f;
    private const float LeastFrequency = 0.001f;

    /// <summary>More pulses than this can't be told apart, and each one is an action that the clock has to keep.</summary>
    private const int MaxPulses = 1024;
    private static readonly float[] zooms = [0.03f, 0.1f, 0.2f];

    [JsonProperty, IntInfo(0, 2), Slider]
    public int strength { get; set; } = 1;

    [JsonProperty, IntInfo(0)]
    public int count { get; set; } = 1;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float frequency { get; set; } = 1;

    public override void Run() =>
        RunOnBeat(() =>
        {
            var zoom = zooms[Math.Clamp(strength, 0, zooms.Length - 1)];
            var seconds = MathF.Min(frequency, MaxPulseLength);
            frequency = MathF.Max(frequency, LeastFrequency);
            // A tag or a condition can run the event on another beat than its own. After a press, the camera answers at once.
            var isAhead = conductor.meansComingBar;
            var first = isAhead ? beat - 1 : conductor.dueBeat;
            foreach (var room in rooms)
            {
                var camera = Vfx.GetCamera(room);
                for (var pulse = 0; pulse < Math.Min(count, MaxPulses) && !scrExecuteOnCertainBeat.IsFull(); pulse++)
                    scrExecuteOnCertainBeat.Add(
                        () => camera.PulseCamera(zoom, seconds),
                        first + frequency * pulse,
                        "PulseCamera" + room,
                        minusLatency: false,
                        calledCloseToNextBarMaybe: !isAhead
                    );
            }
        });
}
