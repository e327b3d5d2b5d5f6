namespace Zomvara;

/// <summary>
/// The values of a save file as this game read or wrote them last. They tell what another copy of the game has changed in the file since, and
/// what this one has.
/// </summary>
internal sealed class SaveVersion(Dictionary<string, object?> onDisk)
{
    private Dictionary<string, object?> onDisk = new(onDisk);

    /// <summary>What the start of the game set by itself, until the first save. It gives way to everything that a player chose.</summary>
    private Dictionary<string, object?>? setByStart;

    public void NoteStart(Dictionary<string, object?> values) => setByStart = new(values);

    /// <summary>
    /// Takes over what has changed in the file. Where both sides have changed a value, the better rank or score stays, and of all others the
    /// own one.
    /// </summary>
    public void Join(Dictionary<string, object?> own, Dictionary<string, object?> file)
    {
        foreach (var key in file.Keys.Union(onDisk.Keys).ToArray())
        {
            var before = onDisk.GetValueOrDefault(key);
            var now = file.GetValueOrDefault(key);
            if (key == PlayerPrefsJson.ReleaseVersionKey || AreSame(before, now))
                continue;
            var mine = own.GetValueOrDefault(key);
            var isUntouched = AreSame(mine, before) || setByStart is not null && AreSame(mine, setByStart.GetValueOrDefault(key));
            if (!isUntouched && !Persistence.IsBetterProgress(key, now, mine))
                continue;
            if (file.ContainsKey(key))
                own[key] = now;
            else
                own.Remove(key);
        }
        // If the disk doesn't take the own values now, those from the file still give way to what the other copy saves next.
        onDisk = new(file);
    }

    /// <summary>A number may have another type after it was read than before it was written.</summary>
    private static bool AreSame(object? a, object? b) => Equals(a, b) || a is not null && b is not null && Text(a) == Text(b);

    private static string Text(object value) => SaveJson.Write(new() { [""] = value });
}
