namespace Zomvara;

/// <summary>Measures how loud the whole game is.</summary>
public sealed class LoudnessMeter
{
    private const int AudioSamples = 1024;

    private readonly float[] samples = new float[AudioSamples];

    /// <summary>The loudness of the last frame, without the player's own volume setting.</summary>
    public float loudness { get; private set; }

    public void Update()
    {
        Audio.GetOutputData(samples, 0);
        var sum = 0f;
        foreach (var sample in samples)
            sum += sample * sample;
        loudness = Audio.Volume == 0 ? 0 : MathF.Sqrt(sum / AudioSamples) / Audio.Volume;
    }
}
