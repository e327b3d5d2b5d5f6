using ZVLevelEditor;

namespace Zomvara;

/// <summary>Events and conditions refer to rows by their numbers. This gives them the new ones when rows are added, deleted or moved.</summary>
internal static class RowNumbers
{
    /// <param name="numberOf">The new number of a row, by its old one.</param>
    /// <param name="withPlayers">Also moves what <see cref="LevelEvent_ChangePlayersRows"/> says about each row.</param>
    public static void Change(EditorDocument document, Func<int, int> numberOf, bool withPlayers)
    {
        foreach (var row in document.rowsData)
            if (row.mimicsRow)
                row.rowToMimic = numberOf(row.rowToMimic);
        foreach (var condition in document.conditionals.OfType<Conditional_LastHit>())
            if (condition.row >= 0)
                condition.row = Math.Max(0, numberOf(condition.row));
        foreach (var block in document.eventControls)
        {
            var levelEvent = block.levelEvent;
            if (block.tab != Tab.Sprites && levelEvent.row >= 0 && numberOf(levelEvent.row) is var number && number != levelEvent.row)
                Set(levelEvent, () => levelEvent.row = number);
            if (levelEvent is LevelEvent_SpinningRows spinning)
                Set(spinning, () => spinning.toRow = Math.Max(0, numberOf(spinning.toRow)));
            else if (withPlayers && levelEvent is LevelEvent_ChangePlayersRows change)
                Set(
                    change,
                    () =>
                    {
                        change.players = Move(change.players, numberOf);
                        change.cpuMarkers = Move(change.cpuMarkers, numberOf);
                    }
                );
        }
    }

    private static void Set(LevelEvent_Base levelEvent, Action change)
    {
        change();
        LevelSnapshots.Changed(levelEvent);
    }

    private static T[] Move<T>(T[] values, Func<int, int> numberOf)
    {
        var moved = (T[])values.Clone();
        for (var i = 0; i < values.Length; i++)
            if (numberOf(i) is var to && to >= 0 && to < moved.Length)
                moved[to] = values[i];
        return moved;
    }
}
