namespace Zomvara;

/// <summary>Writes a stretch of a clip as Ogg Vorbis while the game goes on, and tells how far it is.</summary>
public sealed class AudioclipToOggEncoder : ZVBase
{
    /// <summary>Silence behind the stretch, in seconds.</summary>
    private const float Padding = 0.3f;
    private const string Artist = "TEST";

    /// <summary>
    /// The callback gets each new whole percent, and with 100 the finished file's bytes. Without a path nothing is written to the disk.
    /// </summary>
    public IEnumerator<Wait> EncodeToOgg(
        AudioClip clip,
        float startTime,
        float duration,
        string? outputPath,
        Action<float, MemoryStream> progressCallback
    )
    {
        var output = new MemoryStream();
        var stopped = false;
        float done = 0;
        var encoding = Task.Run(() =>
        {
            using var file = new MemoryStream();
            VorbisWriter.Write(
                file,
                Cut(clip, startTime, duration),
                clip.Frequency,
                artist: Artist,
                progress: share =>
                {
                    if (Volatile.Read(ref stopped))
                        throw new OperationCanceledException();
                    Volatile.Write(ref done, share);
                }
            );
            return file.ToArray();
        });
        try
        {
            var last = -1f;
            while (!encoding.IsCompleted)
            {
                var percent = MathF.Floor(Volatile.Read(ref done) * 100);
                if (percent != last && percent < 100)
                    progressCallback(last = percent, output);
                yield return Wait.Frame;
            }
            var bytes = encoding.GetAwaiter().GetResult();
            output.Write(bytes);
            output.Position = 0;
            progressCallback(100, output);
            if (outputPath is not null)
                SafeFile.Write(outputPath, bytes);
        }
        finally
        {
            // Also when somebody stops the routine: then the worker must not go on for nothing.
            Volatile.Write(ref stopped, value: true);
        }
    }

    /// <summary>The samples of each side, with the silence behind them.</summary>
    private static float[][] Cut(AudioClip clip, float startTime, float duration)
    {
        clip.Load().Wait();
        var start = (int)Math.Clamp(Math.Round((double)startTime * clip.Frequency), 0, clip.Samples);
        var end = (int)Math.Clamp(Math.Round(((double)startTime + duration) * clip.Frequency), start, clip.Samples);
        var samples = new float[(end - start) * clip.Channels];
        clip.GetData(samples, start);
        var length = end - start + (int)(clip.Frequency * Padding);
        var sides = new float[clip.Channels][];
        for (var side = 0; side < sides.Length; side++)
        {
            sides[side] = new float[length];
            for (var i = 0; i < end - start; i++)
                sides[side][i] = Math.Clamp(samples[i * clip.Channels + side], -1, 1);
        }
        return sides;
    }
}
