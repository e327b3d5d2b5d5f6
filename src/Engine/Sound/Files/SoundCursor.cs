namespace Zomvara.Engine;

/// <summary>Reads samples from any place of a file, as they are stored in memory. The file is open from the first read on.</summary>
internal sealed class SoundCursor(string path)
{
    private readonly float[] buffer = new float[4096];
    private SoundFile? file;
    private long position;
    private bool hasFailed;

    /// <summary>Fills the buffer. After the end of the file and where it is damaged, the samples are silent.</summary>
    /// <param name="channels">1 or 2. Files with more channels are mixed down.</param>
    public void Read(long frame, Span<short> packed, int channels)
    {
        packed.Clear();
        try
        {
            file ??= SoundFile.Open(path);
            if (frame != position)
                file.GoTo(frame);
            position = frame;
            while (!packed.IsEmpty)
            {
                var wanted = Math.Min(packed.Length / channels, buffer.Length / file.Channels);
                var frames = file.Read(buffer.AsSpan(0, wanted * file.Channels)) / file.Channels;
                if (frames == 0)
                    break;
                for (var i = 0; i < frames; i++)
                {
                    var sample = buffer.AsSpan(i * file.Channels, file.Channels);
                    SoundFile.MixDown(sample);
                    for (var c = 0; c < channels; c++)
                        packed[i * channels + c] = SampleStore.Pack(sample[c]);
                }
                packed = packed[(frames * channels)..];
                position += frames;
            }
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    /// <summary>
    /// The samples of each channel that the file really has, up to the number that its header tells. Later jumps are faster after that.
    /// </summary>
    public int Measure(int told)
    {
        try
        {
            file ??= SoundFile.Open(path);
            position = -1;
            if (told == 0 || Has(told - 1))
                return told;
            var (known, missing) = (-1, told - 1);
            while (missing - known > 1)
            {
                var middle = known + (missing - known) / 2;
                if (Has(middle))
                    known = middle;
                else
                    missing = middle;
            }
            return missing;
        }
        catch (Exception e)
        {
            Fail(e);
            return told;
        }
    }

    public void Close()
    {
        file?.Dispose();
        file = null;
        position = 0;
    }

    private bool Has(int frame)
    {
        file!.GoTo(frame);
        return file.Read(buffer.AsSpan(0, file.Channels)) > 0;
    }

    /// <summary>A damaged file can cause any exception in a decoder.</summary>
    private void Fail(Exception e)
    {
        Close();
        if (!hasFailed)
            Audio.Warn($"The sound \"{Path.GetFileName(path)}\" is silent in some places: {e.Message}");
        hasFailed = true;
    }
}
