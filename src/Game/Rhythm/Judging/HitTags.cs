namespace Zomvara;

/// <summary>Runs the events of the level that wait for a hit or a miss: first those for all rows, then those for this row.</summary>
public static class HitTags
{
    private const string RowTag = "[row";

    public static void Run(int rowID, params ReadOnlySpan<string> tags)
    {
        if (scnGame.instance?.currentLevel is not { data: not null } level || level.taggedEvents.Count == 0)
            return;
        var forEveryRow = level.taggedEvents.Where(static t => !t.Key.Contains(RowTag, StringComparison.Ordinal)).ToDictionary();
        foreach (var tag in tags)
            if (tag != "")
                level.RunTagContainingGeneric(forEveryRow, legacy: true, tag);
        foreach (var tag in tags)
            if (tag != "")
                level.RunTagContaining(legacy: true, tag, $"{RowTag}{rowID}]");
    }
}
