using System.Numerics;

namespace Zomvara;

/// <summary>Several rows that are joined to a main row. They share its heart and turn around it.</summary>
public sealed class SpinningRows : ZVBase
{
    public RowEntity mainRow = null!;
    public Dictionary<RowEntity, SpinningRowData> spinningRows = [];

    /// <summary>The rows that share the heart of the main row now. Rows that were split off aren't among them.</summary>
    private readonly HashSet<RowEntity> mergedRows = [];

    public SpinningRows Setup(RowEntity mainRow)
    {
        this.mainRow = mainRow;
        mainRow.spinningRowsController = this;
        spinningRows.TryAdd(mainRow, new SpinningRowData());
        return this;
    }

    /// <summary>All rows that share the heart of this one, itself included.</summary>
    public RowEntity[] SharersOf(RowEntity row) =>
        row == mainRow || mergedRows.Contains(row) ? [.. mergedRows.Prepend(mainRow).Where(static sharer => sharer.Exists())] : [row];

    public void Connect(RowEntity row)
    {
        if (row == mainRow)
        {
            mainRow.heart.ChangeSprite("Heart_Joined");
            return;
        }
        spinningRows.TryAdd(row, new SpinningRowData());
        ShowAs(row, RowVisibilityMode.OnlyRow, ShowAnimationType.InstantNoEffects, withPatient: false);
        row.targetCharacterRowEnt = mainRow;
        row.customPosition = true;
        Merge(row, withEffects: false);
    }

    /// <summary>Joins a row to the main row. The heart that they share has the cracks of all joined rows.</summary>
    public void Merge(RowEntity row, bool withEffects = true)
    {
        mainRow.heart.ChangeSprite("Heart_Joined");
        // The main row carries the others, so it stays.
        if (row == mainRow)
            return;
        mergedRows.Add(row);
        mainRow.ShowMisses();
        row.Hide(keepCharacterVisible: false, withEffects);
    }

    /// <summary>Gives a row its own heart and its patient back.</summary>
    public void Disconnect(RowEntity row)
    {
        row.heart.ChangeSprite("Heart");
        if (row == mainRow)
            return;
        StopMerging(row);
        spinningRows.Remove(row);
        if (mergedRows.Remove(row))
            mainRow.ShowMisses();
        row.ShowMisses();
        ShowAs(row, RowVisibilityMode.Visible, ShowAnimationType.InstantNoEffects, withPatient: true);
        row.targetCharacterRowEnt = row;
    }

    /// <summary>Separates a row from the main row again. Each of the two keeps half of the heart.</summary>
    public void Split(RowEntity row)
    {
        if (row == mainRow)
            return;
        StopMerging(row);
        mainRow.heart.ChangeSprite("Heart_Right");
        row.heart.ChangeSprite("Heart_Left");
        mergedRows.Remove(row);
        mainRow.ShowMisses();
        row.ShowMisses();
        ShowAs(row, RowVisibilityMode.OnlyCharacter, ShowAnimationType.InstantWithEffects, withPatient: false);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        foreach (var (row, data) in spinningRows)
        {
            if (!data.active || !row.Exists())
                continue;
            var angle = data.Advance(Time.deltaTime);
            row.rowContainer.eulerAngles = new Vector3(0, 0, angle);
            // A row that points to the left would be upside down, so it is mirrored.
            var isMirrored = ((angle - 90) % 360 + 360) % 360 < 180;
            foreach (var part in (ReadOnlySpan<Transform>)[row.rowContainer, row.heartContainer])
                part.localScale = part.localScale with { Y = MathF.Abs(part.localScale.Y) * (isMirrored ? -1 : 1) };
            // The heart stays upright. Its angle depends on whether the row is mirrored, so it comes last.
            row.heartContainer.eulerAngles = Vector3.Zero;
            // The patient doesn't turn with the row. The fold of a turned sheet would lie across the face.
            row.sheetOverLap.transform.localScale = angle == 0 ? Vector3.One : Vector3.Zero;
            if (row != mainRow)
                row.transform.position = mainRow.transform.position;
        }
    }

    /// <summary>A row that leaves on the beat on which it was to be joined, or before, must not be hidden after that.</summary>
    private void StopMerging(RowEntity row) => spinningRows.GetValueOrDefault(row)?.merge?.Kill();

    private static void ShowAs(RowEntity row, RowVisibilityMode from, ShowAnimationType type, bool withPatient)
    {
        row.appearance = from;
        row.Show(type, setup: false, keepCharacterVisible: withPatient);
    }
}
