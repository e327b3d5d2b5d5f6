namespace Zomvara.Engine;

/// <summary>Finds built sounds by name or path. Their length is known without opening a file.</summary>
public static class SoundLibrary
{
    private static string? text;
    private static SoundIndex index = new();

    /// <summary>Makes a clip of a built sound, or returns null. Folders before the name are ignored.</summary>
    public static AudioClip? Load(string path)
    {
        if (!ReferenceEquals(text, Resources.LoadText(SoundIndex.FileName)))
            Read();
        if (index.Find(path, out var entry))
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
        // Sounds that were added to the folder by hand are not in the index.
        return Resources.FindFile(path, ".ogg", ".wav") is { } file ? AudioClip.FromFile(file) : null;
    }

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
