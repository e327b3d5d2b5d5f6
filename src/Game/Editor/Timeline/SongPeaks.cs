namespace Zomvara;

/// <summary>How loud a song is, a hundred times a second.</summary>
public sealed class SongPeaks(float[] peaks)
{
    public const int PerSecond = 100;

    public double seconds => (double)peaks.Length / PerSecond;

    /// <summary>Reads the whole song, which may take a while. Streams have no samples, so they stay silent.</summary>
    public static SongPeaks Measure(AudioClip clip)
    {
        var peaks = new float[(int)Math.Min(clip.Length * PerSecond, int.MaxValue / 2)];
        var data = new float[clip.Frequency * clip.Channels];
        for (var second = 0; second * PerSecond < peaks.Length; second++)
        {
            Array.Clear(data);
            if (!clip.GetData(data, second * clip.Frequency))
                break;
            for (var i = 0; i < data.Length; i++)
            {
                var place = second * PerSecond + (int)((long)i * PerSecond / data.Length);
                if (place < peaks.Length)
                    peaks[place] = Math.Max(peaks[place], Math.Abs(data[i]));
            }
        }
        return new SongPeaks(peaks);
    }

    /// <summary>The loudest moment between two times.</summary>
    public float Between(double from, double to)
    {
        var first = Math.Max(0, (int)(from * PerSecond));
        var last = Math.Min(peaks.Length - 1, (int)(to * PerSecond));
        var loudest = 0f;
        for (var i = first; i <= last; i++)
            loudest = Math.Max(loudest, peaks[i]);
        return loudest;
    }
}
