using Zomvara.Engine;

namespace Zomvara;

/// <summary>The bed under a row: there only while the row stands in its room as it should, upright and in full size.</summary>
public sealed class RowFurniture : InvisibleEntity
{
    /// <summary>Rows that lie closer have no room for beds.</summary>
    private const int LeastSpacing = 34;

    public RowEntity ent = null!;
    public SheetSprite[] pieces = [];

    /// <summary>They answer like the face.</summary>
    public SheetSprite feet = null!;
    public SpriteSheet? feetSheet;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var stands = ent.rowIsVisible && !ent.customPosition && ent.transform.angle == 0 && ent.transform.localScale.X == 1
            && ent.entranceSequence is not { isActive: true } && (ent.room?.verticalRowSpacing ?? LeastSpacing) >= LeastSpacing;
        foreach (var piece in pieces) piece.visible = stands;
        feet.visible = stands;
        if (stands && feetSheet?.Find(Pose()) is { } pose) feet.sprite = pose;
    }

    private string Pose()
    {
        var face = ent.character;
        if (face.IsCurrentExpression(GC.HappyExpression)) return "happy";
        if (face.IsCurrentExpression(GC.PrehitExpression)) return "prehit";
        if (face.IsCurrentExpression(GC.MissedExpression) || face.IsCurrentExpression(GC.BarelyExpression)) return "missed";
        // They tap on the beat.
        return conductor.songStarted && conductor.currentBeat % 1 < 0.2f ? "tap" : "rest";
    }
}
