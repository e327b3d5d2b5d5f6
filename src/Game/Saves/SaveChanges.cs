namespace Zomvara;

/// <summary>
/// The keys of a save file that this copy of the game has changed since the file had its values. Of all others, the file keeps what another
/// copy has written.
/// </summary>
internal sealed class SaveChanges
{
    private const int ByStart = 0;

    /// <summary>Each key with the number of its last change.</summary>
    private readonly Dictionary<string, int> changed = [];

    /// <summary>The number of the last change.</summary>
    public int last { get; private set; }

    public void Note(string key) => changed[key] = ++last;

    /// <summary>Until now, the start of the game has set values by itself. They give way to everything that a player chose.</summary>
    public void NoteStart()
    {
        foreach (var key in changed.Keys)
            changed[key] = ByStart;
    }

    /// <summary>The file has everything up to this change.</summary>
    public void Forget(int written)
    {
        foreach (var (key, number) in changed)
            if (number <= written)
                changed.Remove(key);
    }

    /// <summary>
    /// Returns what the file must hold: its own values with the changes of this copy. Where another copy has changed the same value, the
    /// better rank or score stays, and of all others the own one.
    /// </summary>
    /// <param name="own">The values of this copy. From the file they take over what all copies share.</param>
    /// <param name="before">What this copy knew of the file.</param>
    /// <param name="file">What the file holds now.</param>
    public Dictionary<string, object?> Join(
        Dictionary<string, object?> own,
        Dictionary<string, object?> before,
        Dictionary<string, object?> file,
        Predicate<string> isShared
    )
    {
        var joined = new Dictionary<string, object?>(file);
        foreach (var key in own.Keys.Union(file.Keys).Union(changed.Keys).ToArray())
        {
            var inFile = file.GetValueOrDefault(key);
            var staysOwn =
                changed.TryGetValue(key, out var number)
                && (
                    AreSame(before.GetValueOrDefault(key), inFile)
                    || number != ByStart && !Persistence.IsBetterProgress(key, inFile, own.GetValueOrDefault(key))
                );
            if (staysOwn)
            {
                Copy(key, own, joined);
                continue;
            }
            changed.Remove(key);
            if (isShared(key))
                Copy(key, file, own);
        }
        return joined;
    }

    /// <summary>A number may have another type after it was read than before it was written.</summary>
    internal static bool AreSame(object? a, object? b) => Equals(a, b) || a is not null && b is not null && Text(a) == Text(b);

    private static string Text(object value) => SaveJson.Write(new() { [""] = value });

    private static void Copy(string key, Dictionary<string, object?> from, Dictionary<string, object?> to)
    {
        if (from.TryGetValue(key, out var value))
            to[key] = value;
        else
            to.Remove(key);
    }
}
