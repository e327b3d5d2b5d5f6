namespace Zomvara;

/// <summary>Prints the rows of a room in one colour, another one on each heartbeat, and gives them their own looks back.</summary>
public sealed class Silhouettes(ZVRoom room) : ZVClass
{
    /// <summary>What each row would look like without the silhouette. Null for the look that all rows share.</summary>
    private readonly Dictionary<RowEntity, ZVShaderProperties?> own = [];

    /// <summary>The colour that the rows got on the last heartbeat.</summary>
    private Color given;

    public void Change()
    {
        var rows = Array.FindAll(game.rows, r => r.room == room.index && r.ent is not null);
        foreach (var row in rows)
            own[row.ent!] = OwnLook(row.ent!);
        Vfx.CycleOverlayColor(room.index);
        if (rows is [{ ent: { } first }, ..])
            given = first.shaderData.overlayColor;
    }

    public void End()
    {
        foreach (var row in own.Keys)
            if (row.Exists())
                row.Wear(OwnLook(row));
        own.Clear();
    }

    private ZVShaderProperties? OwnLook(RowEntity row)
    {
        if (row.shaderDataSource is null)
            return null;
        var now = row.shaderData;
        var isSilhouette = own.TryGetValue(row, out var before) && now.overlayColor == given;
        var hasNewBorder = now.borderColor.a > 0;
        if (isSilhouette && !hasNewBorder && now.opacity == 1)
            return before;
        var look = new ZVShaderProperties();
        look.CopyFrom(now);
        // Whether the computer plays the row can change in the meantime, and the row knows.
        look.black = 0;
        if (!isSilhouette)
            return look;
        // The level has given the silhouette a border or an opacity: the row keeps them.
        before ??= Vfx.globalShaderData;
        look.overlayColor = before.overlayColor;
        if (!hasNewBorder)
            (look.borderColor, look.outline, look.glowPower) = (before.borderColor, before.outline, before.glowPower);
        return look;
    }
}
