using ZVLevelEditor;

namespace Zomvara;

/// <summary>Which rows play a beat.</summary>
public partial class LevelBase
{
    private const string MimicTag = "[mimic]";
    private const string NoMimicTag = "[nomimic]";

    /// <summary>A beat written for one row is also played by the rows that copy it, unless its tag says otherwise.</summary>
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

    /// <summary>The rows for which an event of one row counts, in their order.</summary>
    public IEnumerable<Row> RowsOf(LevelEvent_Base levelEvent) => game.rows.Where(r => RowGetsBeat(levelEvent.row, r.id, levelEvent.tag));

    /// <summary>Those of them that are not mute.</summary>
    public IEnumerable<Row> RowsWithBeatsOf(LevelEvent_Base levelEvent) =>
        RowsOf(levelEvent).Where(r => RowEvent(r.id) is not { muted: true });

    /// <summary>The event that made a row.</summary>
    public LevelEvent_MakeRow? RowEvent(int row) => data?.rows.Find(r => r.row == row);
}
