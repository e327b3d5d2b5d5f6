namespace Zomvara;

/// <summary>What a recording of a beep and of a slammed key tells about the delays of a computer, in seconds.</summary>
public readonly record struct SlamTest(float Input, float Visual)
{
    /// <summary>Samples a second.</summary>
    public const int Frequency = 1000;
    public const int BeepSamples = 1500;
    public const int KeySamples = 2500;

    /// <summary>The beep is played so long after the start of the recording.</summary>
    public const float BeepAt = 1.02f;
    private const float PictureLead = 0.03f;
    private const float LeastInput = 0.03f;

    public bool HasFailed => Input <= LeastInput;

    /// <param name="spacePressedAt">When the game noticed the key, on the time line of the recording.</param>
    public static SlamTest Measure(ReadOnlySpan<float> recording, float spacePressedAt)
    {
        var beep = recording[..Math.Min(BeepSamples, recording.Length)];
        var key = recording[beep.Length..Math.Min(BeepSamples + KeySamples, recording.Length)];
        var heardKeyAt = Peak(key) + (float)BeepSamples / Frequency;
        var input = MathF.Max(Peak(beep) - MathF.Abs(heardKeyAt - spacePressedAt) - BeepAt, 0);
        return new SlamTest(input, MathF.Max(input - PictureLead, 0));
    }

    /// <summary>The time of the first loudest sample.</summary>
    private static float Peak(ReadOnlySpan<float> samples)
    {
        var loudest = 0;
        for (var i = 1; i < samples.Length; i++)
            if (MathF.Abs(samples[i]) > MathF.Abs(samples[loudest]))
                loudest = i;
        return (float)loudest / Frequency;
    }
}
