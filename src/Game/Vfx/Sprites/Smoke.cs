using System.Numerics;

namespace Zomvara;

/// <summary>A puff of smoke that is gone after its one clip.</summary>
public sealed class Smoke : Entity
{
    private const string Clip = "smoke";

    /// <summary>More can't be told apart. A level that changes all its rows thousands of times would fill the memory.</summary>
    private const int MaxSeen = 500;
    private static readonly Template template = Templates.Register(
        "Smoke",
        static o =>
        {
            o.AddComponent<SheetSprite>();
            var animator = o.AddComponent<SpriteAnimator>();
            animator.sheet = Resources.LoadSheet("Row/Smoke");
            animator.defaultClip = Clip;
            animator.timeMode = AnimationTime.AlwaysOne;
            o.AddComponent<Smoke>();
        }
    );

    public static void Add(float x, float y, Vector2 scale, int sortingOrder = -8)
    {
        if (conductor is { isScrubbing: true } || gm is null || Vfx.smokes >= MaxSeen)
            return;
        Vfx.smokes++;
        var smoke = template.Make<Smoke>(gm.parentContainer, "Smoke");
        smoke.transform.localScale = new Vector3(scale, 1);
        smoke.transform.position = new Vector3(x, y, 0);
        smoke.sprite.sortingOrder = sortingOrder;
    }

    public static void AddMany(float x, float y, int count, Vector2 scale, int sortingOrder = -8)
    {
        for (var i = 0; i < count; i++)
            Add(x, y, scale, sortingOrder);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        isTintable = false;
        // Whole quarters: its pixels stay pixels.
        transform.angle = 90 * Random.Shared.Next(4);
        animator.onClipEnd = _ => gameObject.Destroy();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Vfx.smokes--;
    }
}
