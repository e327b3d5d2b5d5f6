namespace Zomvara.Engine;

/// <summary>A sound file read from its beginning: the header when it is opened, the samples as they are asked for.</summary>
public abstract class SoundFile : IDisposable
{
    private const int MaxFrequency = 384_000;

    public int Channels { get; protected init; }

    /// <summary>Samples a second of each channel.</summary>
    public int Frequency { get; protected init; }

    /// <summary>Samples of each channel as the header tells it, but never more than the file's size explains.</summary>
    public long Frames { get; protected init; }

    /// <summary>The file ends before its own header says: a copy or download that broke off.</summary>
    public bool CutShort { get; protected init; }

    public double Seconds => (double)Frames / Frequency;

    /// <summary>Opens a file by its extension. What isn't such a file throws <see cref="InvalidDataException"/> with the reason.</summary>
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
            // A damaged file can make a decoder stumble in any way.
            throw new InvalidDataException("it is damaged: " + e.Message, e);
        }
    }

    /// <summary>Fills the buffer with interleaved samples and returns how many came; 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    public virtual void Dispose() => GC.SuppressFinalize(this);
}
