namespace Zomvara;

/// <summary>Moves a value with the loudness of the music.</summary>
public sealed class scrVolumeTracker : InvisibleEntity
{
    public delegate void ZVSetter<in T>(T value);

    public const string TrackerTag = "VolumeTracker";

    // The volume setting makes the music softer in steps of 2 dB; the tracker must not see that.
    private const float StepsOfFullVolume = 10;
    private const float DecibelsAStep = 2;

    /// <summary>Loud music reaches about a third of the range that the setter of an alpha tracker works with.</summary>
    private const float AlphaRange = 0.3f;
    private const float AlphaGain = 10;

    private static readonly List<scrVolumeTracker> all = [];

    public bool isActive = true;
    public ZVSetter<float> setter = null!;

    /// <summary>For silence. It may be greater than the value for full loudness.</summary>
    public float minValue;

    /// <summary>For full loudness.</summary>
    public float maxValue;

    internal static void ResetStatics() => all.Clear();

    public static scrVolumeTracker Add(ZVSetter<float> setter, float min, float max)
    {
        var tracker = new GameObject(TrackerTag, gm?.parentContainer).AddComponent<scrVolumeTracker>();
        tracker.setter = setter;
        tracker.minValue = min;
        tracker.maxValue = max;
        all.Add(tracker);
        return tracker;
    }

    /// <summary>Moves the alpha of a colour, never above its base.</summary>
    public static scrVolumeTracker CreateAlphaTracker(Func<Color> read, Action<Color> write, float min, float max, float baseAlpha)
    {
        var reversed = min > max;
        return Add(
            value =>
            {
                var alpha = AlphaGain * value;
                write(read().WithAlpha(Math.Clamp(reversed ? baseAlpha - alpha : alpha, 0, MathF.Max(0, baseAlpha))));
            },
            AlphaRange * MathF.Min(min, max),
            AlphaRange * MathF.Max(min, max)
        );
    }

    /// <summary>Puts a new alpha tracker in the place of the running one, or none; without a wish the running one stays.</summary>
    public static void Replace(
        ref scrVolumeTracker? running,
        bool? pulses,
        Func<Color> read,
        Action<Color> write,
        float min,
        float max,
        float baseAlpha
    )
    {
        if (pulses is null)
            return;
        running?.Delete();
        running = pulses.Value ? CreateAlphaTracker(read, write, min, max, baseAlpha) : null;
    }

    public static void ClearAll()
    {
        for (var i = all.Count - 1; i >= 0; i--)
            all[i].gameObject.Destroy();
        all.Clear();
    }

    public void Delete(float? finalValue = null)
    {
        if (finalValue is { } value)
            setter(value);
        gameObject.Destroy();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isActive || Time.timeScale == 0 || !conductor.Exists())
            return;
        var loudness =
            MathF.Pow(10, DecibelsAStep * (StepsOfFullVolume - Persistence.GetGlobalVolume()) / 20)
            * conductor.mainVolume
            * gc.volTrackerMultiplier;
        setter(minValue + (maxValue - minValue) * Math.Clamp(loudness, 0, 1));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        all.Remove(this);
    }
}
