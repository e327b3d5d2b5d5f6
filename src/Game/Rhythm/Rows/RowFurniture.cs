using System.Numerics;

namespace Zomvara;

/// <summary>
/// The frame of the bed under a row. It is visible only while the row is upright, has its normal size, and begins at its usual place.
/// </summary>
public sealed class RowFurniture : InvisibleEntity
{
    /// <summary>Rows that are closer to each other than this have no room for beds.</summary>
    private const int MinRowSpacing = 34;
    private const float Step = GC.PlayerboxWidth;
    private const float ShadowBefore = 26;
    private const float ShadowBehind = 36;
    private const float CastorAfterHitLine = 8;

    /// <summary>The colour of the bed's shadow on dark floors. On the pale floor of the ward, the shadow keeps its own colours.</summary>
    private static readonly Color veil = new(0.19f, 0.11f, 0.55f, 0.3f);

    public RowEntity ent = null!;
    public SheetSprite shadow = null!;
    public SheetSprite rail = null!;
    public SheetSprite head = null!;
    public SheetSprite foot = null!;
    public SheetSprite castor = null!;

    /// <summary>The patient's feet. They react to hits and mistakes as the face does.</summary>
    public SheetSprite feet = null!;
    public SpriteSheet? feetSheet;
    private float width;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var stands =
            ent.rowIsVisible
            // The empty bed of a row that is joined to another one would cover the patient of that row.
            && ent.targetCharacterRowEnt == ent
            // A row that an event only moved up or down, or holds where it is, takes its bed along.
            && (!ent.customPosition || ent.transform.x == GC.RowPositionX)
            && ent.transform.angle == 0
            && ent.rowContainer.angle == 0
            && ent.transform.localScale.X == 1
            && ent.lineLeft.visible
            && (ent.room?.verticalRowSpacing ?? MinRowSpacing) >= MinRowSpacing;
        foreach (var piece in (ReadOnlySpan<SheetSprite>)[shadow, rail, head, foot, castor, feet])
            piece.visible = stands;
        if (!stands)
            return;
        var shade = ent.room is { hasPaleFloor: true } ? Color.white : veil;
        shadow.color = shade.WithAlpha(shade.a * ent.lineLeft.sprite.color.a);
        if (width != ent.GetRowWidth())
            FitToRow();
        if (feetSheet?.Find(Pose()) is { } pose)
            feet.sprite = pose;
    }

    /// <summary>Makes the bed as long as the row.</summary>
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
        // Between hits, the feet tap on each beat.
        return conductor.songStarted && conductor.currentBeat % 1 < 0.2f ? "tap" : "rest";
    }
}
