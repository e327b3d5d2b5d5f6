namespace Zomvara;

/// <summary>A pale mirrored copy of a sprite in the floor below it. It follows the sprite's frame, colours, turns and jumps.</summary>
public sealed class SpriteReflection : ZVBase
{
    private const float Strength = 0.4f;

    public SheetSprite target = null!;

    /// <summary>What stands on the floor: a jump of this object moves the reflection the other way.</summary>
    public Transform reflectionToFollow = null!;

    /// <summary>How far this object's place is above the floor, in units of the unscaled row.</summary>
    public float heightOverFloor;

    /// <summary>The row of the sprite.</summary>
    public RowEntity row = null!;

    /// <summary>Where the object stands now is the floor from which it jumps.</summary>
    public bool updateOriginY;

    private SheetSprite copy = null!;
    private CustomAnimation? character;
    private bool isJumping;
    private float jumpOriginY;

    public static SpriteReflection Make(SheetSprite target, Transform standing, float heightOverFloor, RowEntity row) =>
        GameObject.Assemble(() =>
        {
            var reflection = new GameObject(target.name + "Reflection", row.transform.parent) { layer = target.gameObject.layer };
            return reflection.AddComponent<SpriteReflection>(r =>
            {
                r.target = target;
                r.reflectionToFollow = standing;
                r.heightOverFloor = heightOverFloor;
                r.row = row;
                r.copy = reflection.AddComponent<SheetSprite>();
                // Borders would show through each other.
                r.copy.leavesBorder = true;
            });
        });

    protected override void OnCreate()
    {
        base.OnCreate();
        character = target.GetComponent<CustomAnimation>();
    }

    // After the steps of the row, which choose this frame's pictures.
    protected override int FrameEndOrder => 10;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!target.Exists())
        {
            gameObject.Destroy();
            return;
        }
        copy.visible = target.visible && target.isActiveAndEnabled;
        if (!copy.visible)
            return;
        Place(target.transform);
        // The reflections of a row and of the one before it would be hard to tell apart.
        copy.visible = transform.position.Y > row.reflectionEndsAt;
        copy.sprite = target.sprite;
        copy.look = target.look;
        copy.mode = target.mode;
        copy.size = target.size;
        copy.shift = target.shift;
        copy.flipX = target.flipX;
        copy.flipY = target.flipY;
        copy.color = target.color.WithAlpha(target.color.a * Strength);
        copy.sortingLayer = target.sortingLayer;
        copy.sortingOrder = target.sortingOrder;
    }

    private void Place(Transform seen)
    {
        var scale = seen.lossyScale;
        transform.localScale = scale with { Y = -scale.Y };
        transform.angle = -seen.eulerAngles.Z;
        transform.position = seen.position with { Y = 2 * FloorY() - seen.position.Y };
    }

    private float FloorY()
    {
        var jumps =
            game is { currentLevel: { } level } && (level.rowReflectionsJumping || level.rowReflectionJumpOverrides.Contains(row.rowID));
        if (jumps && (!isJumping || updateOriginY))
        {
            jumpOriginY = reflectionToFollow.position.Y;
            updateOriginY = false;
        }
        isJumping = jumps;
        var standsAt = jumps ? jumpOriginY : reflectionToFollow.position.Y;
        return standsAt - (heightOverFloor + OwnOffset()) * MathF.Abs(reflectionToFollow.lossyScale.Y);
    }

    /// <summary>Clips may lie higher or lower than half of their frame, which is usual.</summary>
    private float OwnOffset() => character?.currentClip is { } clip ? (clip.reflectionOffset - character.data.spriteSize.y / 2f) / 2 : 0;
}
