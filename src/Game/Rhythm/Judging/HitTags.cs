namespace Zomvara;

/// <summary>Runs the events of the level that wait for a hit or a miss: first those for all rows, then those for this row.</summary>
public static class HitTags
{
    private const string RowTag = "[row";

    /// <param name="due">When the player should have pressed or released. A beat that nobody pressed is due when it counts as missed.</param>
    public static void Run(int rowID, double due, params ReadOnlySpan<string> tags)
    {
        if (scnGame.instance?.currentLevel is not { data: not null } level || level.taggedEvents.Count == 0)
            return;
        var conductor = scrConductor.instance;
        conductor.hitLate = conductor.visualPos - due;
        try
        {
            RunAll(level, rowID, tags);
        }
        finally
        {
            conductor.hitLate = 0;
        }
    }

    private static void RunAll(LevelBase level, int rowID, ReadOnlySpan<string> tags)
    {
        var forEveryRow = level.taggedEvents.Where(static t => !t.Key.Contains(RowTag, StringComparison.Ordinal)).ToDictionary();
        foreach (var tag in tags)
            if (tag != "")
                level.RunTagContainingGeneric(forEveryRow, legacy: true, tag);
        foreach (var tag in tags)
            if (tag != "")
                level.RunTagContaining(legacy: true, tag, $"{RowTag}{rowID}]");
    }
}
