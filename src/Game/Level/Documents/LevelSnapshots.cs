using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Takes snapshots of a level that is edited. The text of each event is kept until the event is said to have changed, so a snapshot
/// costs little, and what two snapshots have in common is in memory once.
/// </summary>
public sealed class LevelSnapshots(ZVLevelData data)
{
    private readonly LevelText text = new() { KeepsUids = true };

#if DEBUG
    private const int EventsCheckedEachTime = 8;
    private int lastChecked;
#endif

    /// <summary>Tells the next snapshot that the event has changed, so its text must be written again.</summary>
    public static void Changed(LevelEvent_Base levelEvent) => levelEvent.snapshotText = null;

    public LevelSnapshot Take()
    {
        var parts = new List<string>(data.levelEvents.Count + 16);
        ForgetMoved(data.rows);
        ForgetMoved(data.sprites);
        data.NumberRowsAndSprites();
#if DEBUG
        FindForgotten();
#endif
        parts.Add(Write(data.WriteSettings));
        AddList(parts, ZVEditorConstants.RowsKey, data.rows);
        AddList(parts, ZVEditorConstants.DecorationsKey, data.sprites);
        var firstEvent = parts.Count + 1;
        var ids = new List<int>(data.levelEvents.Count);
        // Of thousands of events, each is touched only once.
        AddList(parts, ZVEditorConstants.EventsKey, data.levelEvents, ids);
        parts.Add(Write(data.WriteRest));
        return new LevelSnapshot(parts, firstEvent, ids);
    }

    /// <summary>A row's text contains its place in the list, so rows that have moved are written again.</summary>
    private static void ForgetMoved<T>(List<T> events)
        where T : LevelEvent_Base
    {
        for (var i = 0; i < events.Count; i++)
            if (events[i].row != i)
                Changed(events[i]);
    }

    /// <param name="ids">If given, gets the ids of the events, and those that stand in another list are left out.</param>
    private void AddList<T>(List<string> parts, string key, List<T> events, List<int>? ids = null)
        where T : LevelEvent_Base
    {
        parts.Add(Write(to => ZVLevelData.OpenList(to, key)));
        foreach (var levelEvent in events)
        {
            if (ids is not null && !ZVLevelData.StandsAmongEvents(levelEvent))
                continue;
            ids?.Add(levelEvent.uid);
            parts.Add(levelEvent.snapshotText ??= WriteEvent(levelEvent));
        }
        parts.Add("\t]," + Environment.NewLine);
    }

#if DEBUG
    /// <summary>An event that changed without <see cref="Changed"/> would be wrong after an undo, so a few are written anew each time.</summary>
    private void FindForgotten()
    {
        for (var i = 0; i < EventsCheckedEachTime && data.levelEvents.Count > 0; i++)
        {
            lastChecked = (lastChecked + 1) % data.levelEvents.Count;
            var levelEvent = data.levelEvents[lastChecked];
            if (levelEvent.snapshotText is { } known && WriteEvent(levelEvent) != known)
                Log.Error(
                    $"{levelEvent.name} in bar {levelEvent.bar} was changed without a word to the undo history. Use EventEdits.Change."
                );
        }
    }
#endif

    private string WriteEvent(LevelEvent_Base levelEvent) => Write(to => ZVLevelData.WriteEvent(to, levelEvent));

    private string Write(Action<LevelText> write)
    {
        text.Clear();
        write(text);
        return text.ToString();
    }
}
