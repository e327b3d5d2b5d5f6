using System.Numerics;

namespace Zomvara;

/// <summary>The bed under a row: there only while the row stands in its room as it should, upright and in full size.</summary>
public sealed class RowFurniture : InvisibleEntity
{
    /// <summary>Rows that lie closer have no room for beds.</summary>
    private const int LeastSpacing = 34;
    private const float Step = GC.PlayerboxWidth;
    private const float ShadowBefore = 26;
    private const float ShadowBehind = 36;
    private const float CastorAfterHitLine = 8;

    /// <summary>The shadow is drawn for the ward's pale floor; on any other ground it is a thin veil of ink.</summary>
    private static readonly Color veil = new(0.19f, 0.11f, 0.55f, 0.3f);

    public RowEntity ent = null!;
    public SheetSprite shadow = null!;
    public SheetSprite rail = null!;
    public SheetSprite head = null!;
    public SheetSprite foot = null!;
    public SheetSprite castor = null!;

    /// <summary>They answer like the face.</summary>
    public SheetSprite feet = null!;
    public SpriteSheet? feetSheet;
    private float width;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var stands =
            ent.rowIsVisible
            && !ent.customPosition
            && ent.transform.angle == 0
            && ent.transform.localScale.X == 1
            && ent.lineLeft.visible
            && (ent.room?.verticalRowSpacing ?? LeastSpacing) >= LeastSpacing;
        foreach (var piece in (ReadOnlySpan<SheetSprite>)[shadow, rail, head, foot, castor, feet])
            piece.visible = stands;
        if (!stands)
            return;
        shadow.color = ent.room?.activeBackground is { hasPaleFloor: true } ? Color.white : veil;
        if (width != ent.GetRowWidth())
            FitToRow();
        if (feetSheet?.Find(Pose()) is { } pose)
            feet.sprite = pose;
    }

    /// <summary>The bed is as long as its music.</summary>
    private void FitToRow()
    {
        width = ent.GetRowWidth();
        Stretch(shadow, -ShadowBefore, width + ShadowBehind);
        Stretch(rail, 0, width);
        foot.transform.x = width;
        feet.transform.x = width + Step;
        castor.transform.x = ent.lineHitContainer.x + CastorAfterHitLine;

        static void Stretch(SheetSprite piece, float from, float to)
        {
            piece.transform.x = from;
            piece.transform.localScale = new Vector3((to - from) / Step, 1, 1);
        }
    }

    private string Pose()
    {
        var face = ent.character;
        if (face.IsCurrentExpression(GC.HappyExpression))
            return "happy";
        if (face.IsCurrentExpression(GC.PrehitExpression))
            return "prehit";
        if (face.IsCurrentExpression(GC.MissedExpression) || face.IsCurrentExpression(GC.BarelyExpression))
            return "missed";
        // They tap on the beat.
        return conductor.songStarted && conductor.currentBeat % 1 < 0.2f ? "tap" : "rest";
    }
}
