using System.Globalization;
using System.Text.RegularExpressions;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Events and conditions refer to rows by their numbers. This gives them the new ones when rows are added, deleted or moved.</summary>
internal static partial class RowNumbers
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
            if (TagFor(levelEvent.tag, numberOf) is var tag && tag != levelEvent.tag)
                Set(levelEvent, () => levelEvent.tag = tag);
            if (levelEvent is LevelEvent_TagAction run && TagFor(run.Tag, numberOf) is var wanted && wanted != run.Tag)
                Set(run, () => run.Tag = wanted);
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

    /// <summary>A tag can wait for the hits of one row, as "[onHit][row0]" does.</summary>
    private static string? TagFor(string? tag, Func<int, int> numberOf) =>
        tag is null
            ? null
            : RowInTag()
                .Replace(tag, match => $"[row{Math.Max(0, numberOf(int.Parse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture)))}]");

    [GeneratedRegex(@"\[row(\d{1,4})\]")]
    private static partial Regex RowInTag();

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
