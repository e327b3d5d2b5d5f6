namespace Zomvara.Engine;

/// <summary>Finds built sounds by name or path. Their length is known without opening a file.</summary>
public static class SoundLibrary
{
    private static string? text;
    private static SoundIndex index = new();

    public static bool Has(string path) => Find(path, out _) || FileOf(path) is not null;

    /// <summary>Makes a clip of a built sound, or returns null. Folders before the name are ignored.</summary>
    public static AudioClip? Load(string path)
    {
        if (Find(path, out var entry))
        {
            PendingContent.Ask(entry.Path);
            return AudioClip.FromIndex(
                entry.Name,
                Path.Combine(Resources.folder, entry.Path),
                entry.Samples,
                entry.Channels,
                entry.Frequency
            );
        }
        return FileOf(path) is { } file ? AudioClip.FromFile(file) : null;
    }

    private static bool Find(string path, out SoundEntry entry)
    {
        if (!ReferenceEquals(text, Resources.LoadText(SoundIndex.FileName)))
            Read();
        return index.Find(path, out entry);
    }

    /// <summary>Sounds that were added to the folder by hand are not in the index.</summary>
    private static string? FileOf(string path) => Resources.FindFile(path, ".ogg", ".wav");

    private static void Read()
    {
        text = Resources.LoadText(SoundIndex.FileName);
        try
        {
            index = text is null ? new SoundIndex() : SoundIndex.Parse(text);
        }
        catch (FormatException e)
        {
            index = new SoundIndex();
            Log.Error($"The list of sounds is broken: {e.Message}");
        }
    }
}
