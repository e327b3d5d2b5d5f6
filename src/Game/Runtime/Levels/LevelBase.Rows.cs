using ZVLevelEditor;

namespace Zomvara;

// Finds the rows that play an event's beats.
public partial class LevelBase
{
    private const string MimicTag = "[mimic]";
    private const string NoMimicTag = "[nomimic]";

    /// <summary>
    /// Whether a row plays a beat that was written for another. Rows that copy the other one do, unless the beat's tag says otherwise.
    /// </summary>
    [LevelCall]
    public bool RowGetsBeat(int originalRow, int rowID, string? tag)
    {
        if (game.rows.ElementAtOrDefault(rowID)?.ent is null)
            return false;
        tag ??= "";
        var copies = game.rows[rowID] is { isShadow: true } row && row.shadowOrHostID == originalRow;
        if (!tag.Contains(MimicTag, StringComparison.Ordinal))
            return rowID == originalRow || copies && !tag.Contains(NoMimicTag, StringComparison.Ordinal);
        return copies || rowID == originalRow && !Array.Exists(game.rows, r => r.isShadow && r.shadowOrHostID == originalRow);
    }

    /// <summary>The rows that play an event, in their order.</summary>
    public IEnumerable<Row> RowsOf(LevelEvent_Base levelEvent) => game.rows.Where(r => RowGetsBeat(levelEvent.row, r.id, levelEvent.tag));

    /// <summary>The rows that play an event and aren't muted.</summary>
    public IEnumerable<Row> RowsWithBeatsOf(LevelEvent_Base levelEvent) =>
        RowsOf(levelEvent).Where(r => RowEvent(r.id) is not { muted: true });

    /// <summary>The event in the document that makes this row.</summary>
    public LevelEvent_MakeRow? RowEvent(int row) => data?.rows.Find(r => r.row == row);
}
