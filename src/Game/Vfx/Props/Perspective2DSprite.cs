using System.Numerics;

namespace Zomvara;

/// <summary>A sprite in a <see cref="Perspective2DRoom"/>: it gets smaller with the distance and has a shadow on the floor.</summary>
public sealed class Perspective2DSprite : Component
{
    private const int OrderBeforeRows = 10;
    private const int OrderBehindRows = -10;

    public Perspective2DRoom room = null!;

    /// <summary>The floor is at height 0, and z grows away from the camera.</summary>
    public Vector3 position;
    public Vector3 scale = Vector3.One;

    /// <summary>The way from the sprite's anchor to the point that <see cref="position"/> means.</summary>
    public Vector3 spritePivot;
    public Color shadowColor = Color.black.WithAlpha(0.5f);
    public bool renderShadow = true;
    public SheetSprite sprite = null!;
    public SheetSprite? shadow;

    protected override void OnCreate()
    {
        base.OnCreate();
        // A shadow doesn't turn and jump with its sprite.
        shadow?.transform.SetParent(transform.parent);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (shadow.Exists())
            shadow.visible = true;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (shadow.Exists())
            shadow.visible = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (shadow.Exists())
            shadow.gameObject.Destroy();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var isSeen = room.ApplyPerspective(transform, position, scale);
        if (isSeen)
            transform.position -= spritePivot * transform.localScale.Y;
        sprite.visible = isSeen;
        sprite.sortingOrder = position.Z > 0 ? OrderBehindRows : OrderBeforeRows;
        if (shadow is null)
            return;
        shadow.visible = isSeen && renderShadow;
        if (!isSeen)
            return;
        room.ApplyPerspective(shadow.transform, position with { Y = 0 }, scale);
        shadow.transform.localEulerAngles = default;
        shadow.color = shadowColor.WithAlpha(shadowColor.a * sprite.color.a);
    }
}
