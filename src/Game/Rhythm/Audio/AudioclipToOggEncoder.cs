namespace Zomvara;

/// <summary>Writes a part of a clip to an Ogg Vorbis file in the background, and reports its progress.</summary>
public sealed class AudioclipToOggEncoder : ZVBase
{
    /// <summary>Seconds of silence that are added at the end.</summary>
    private const float Padding = 0.3f;
    private const string Artist = "TEST";

    /// <summary>
    /// The callback gets every whole percent of the progress, and at 100 the bytes of the file. Without a path no file is written.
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
            // This also runs when the routine is stopped early, and ends the work in the background.
            Volatile.Write(ref stopped, value: true);
        }
    }

    /// <summary>The samples of the left and the right side, with the silence at the end.</summary>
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
