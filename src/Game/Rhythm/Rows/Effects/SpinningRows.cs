using System.Numerics;

namespace Zomvara;

/// <summary>Several rows that are joined to a main row. They share its heart and turn around it.</summary>
public sealed class SpinningRows : ZVBase
{
    public RowEntity mainRow = null!;
    public Dictionary<RowEntity, SpinningRowData> spinningRows = [];

    public SpinningRows Setup(RowEntity mainRow)
    {
        this.mainRow = mainRow;
        spinningRows.TryAdd(mainRow, new SpinningRowData());
        return this;
    }

    public void Connect(RowEntity row)
    {
        if (row == mainRow)
        {
            mainRow.heart.ChangeSprite("Heart_Joined");
            return;
        }
        spinningRows.TryAdd(row, new SpinningRowData());
        ShowAs(row, RowVisibilityMode.OnlyRow, ShowAnimationType.InstantNoEffects);
        row.targetCharacterRowEnt = mainRow;
        row.customPosition = true;
        Merge(row, withEffects: false);
    }

    /// <summary>Joins a row to the main row.</summary>
    public void Merge(RowEntity row, bool withEffects = true)
    {
        mainRow.heart.ChangeSprite("Heart_Joined");
        row.heart.SetMisses(row.rowMisses + mainRow.rowMisses);
        row.Hide(keepCharacterVisible: false, withEffects);
    }

    public void Disconnect(RowEntity row)
    {
        row.heart.ChangeSprite("Heart");
        if (row == mainRow)
            return;
        spinningRows.Remove(row);
        ShowAs(row, RowVisibilityMode.Visible, ShowAnimationType.InstantNoEffects);
        row.targetCharacterRowEnt = row;
    }

    /// <summary>Separates a row from the main row again. Each of the two keeps half of the heart.</summary>
    public void Split(RowEntity row)
    {
        mainRow.heart.ChangeSprite("Heart_Right");
        row.heart.ChangeSprite("Heart_Left");
        mainRow.heart.SetMisses(mainRow.rowMisses);
        row.heart.SetMisses(row.rowMisses);
        ShowAs(row, RowVisibilityMode.OnlyCharacter, ShowAnimationType.InstantWithEffects);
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
            row.heartContainer.eulerAngles = Vector3.Zero;
            // The patient of a row that points to the left would be upside down, so it is mirrored.
            var down = ((angle - 90) % 360 + 360) % 360 < 180;
            foreach (var part in (ReadOnlySpan<Transform>)[row.rowContainer, row.heartContainer])
                part.localScale = part.localScale with { Y = MathF.Abs(part.localScale.Y) * (down ? -1 : 1) };
            if (row != mainRow)
                row.transform.position = mainRow.transform.position;
        }
    }

    private static void ShowAs(RowEntity row, RowVisibilityMode from, ShowAnimationType type)
    {
        row.appearance = from;
        row.Show(type, setup: false, keepCharacterVisible: false);
    }
}
