namespace ZVLevelEditor;

// Does nothing by itself: the pattern before it takes it in.
public sealed partial class LevelEvent_PulseFreeTimeBeat
{
    /// <summary>The pulse, from 0, to which this one leads from another.</summary>
    public int PulseAfter(int current) =>
        Math.Clamp(
            action switch
            {
                PulseAction.Decrement => current - 1,
                PulseAction.Increment => current + 1,
                PulseAction.Custom => customPulse,
                _ => current,
            },
            0,
            6
        );
}
