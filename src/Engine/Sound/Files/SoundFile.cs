namespace Zomvara.Engine;

/// <summary>A sound file. Its header is read when it is opened, and its samples on request.</summary>
public abstract class SoundFile : IDisposable
{
    private const int MaxFrequency = 384_000;

    public int Channels { get; protected init; }

    /// <summary>Samples of each channel in a second.</summary>
    public int Frequency { get; protected init; }

    /// <summary>Samples of each channel according to the header, but never more than the file's size allows.</summary>
    public long Frames { get; protected init; }

    /// <summary>True if the file is shorter than its header says, as after an incomplete download.</summary>
    public bool CutShort { get; protected init; }

    public double Seconds => (double)Frames / Frequency;

    /// <summary>
    /// Opens a file by its extension. Throws an <see cref="InvalidDataException"/> with the reason if it isn't such a file.
    /// </summary>
    public static SoundFile Open(string path)
    {
        var extension = Path.GetExtension(path).TrimStart('.').ToLowerInvariant();
        Stream stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, 1 << 16);
        SoundFile? file = null;
        try
        {
            if (stream.Length == 0)
                throw new InvalidDataException("the file is empty");
            file = extension switch
            {
                "ogg" => new VorbisFile(stream),
                "mp3" => new Mp3File(stream),
                "wav" => PcmFile.OpenWav(stream),
                "aif" or "aiff" => PcmFile.OpenAiff(stream),
                _ => throw new InvalidDataException($"\".{extension}\" is no sound format that the game knows"),
            };
            if (file.Channels is < 1 or > 32)
                throw new InvalidDataException($"it claims {file.Channels} channels");
            if (file.Frequency is < 1 or > MaxFrequency)
                throw new InvalidDataException($"it claims {file.Frequency} samples a second");
            return file;
        }
        catch (Exception e)
        {
            file?.Dispose();
            stream.Dispose();
            if (e is InvalidDataException or IOException)
                throw;
            // A damaged file can cause any exception in a decoder.
            throw new InvalidDataException("it is damaged: " + e.Message, e);
        }
    }

    /// <summary>Mixes a sample of more than two channels down to its first two.</summary>
    internal static void MixDown(Span<float> sample)
    {
        if (sample.Length <= 2)
            return;
        // Left and right keep their channels. The centre and all others go to both.
        float rest = 0;
        foreach (var other in sample[2..])
            rest += other;
        sample[0] += rest / 2;
        sample[1] += rest / 2;
    }

    /// <summary>Fills the buffer with interleaved samples, and returns how many it has read. 0 is the end.</summary>
    public abstract int Read(Span<float> samples);

    /// <summary>Goes to a sample of each channel, so that the next read begins with the very same one as if all before had been read.</summary>
    public abstract void GoTo(long frame);

    public virtual void Dispose() => GC.SuppressFinalize(this);
}
