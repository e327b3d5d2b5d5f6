namespace Zomvara.Engine;

/// <summary>Shows what hangs below this object only within its rectangle.</summary>
public sealed class ClipRect : Component
{
    protected override void OnEnable()
    {
        base.OnEnable();
        ((RectTransform)transform).Clip = this;
        ((RectTransform)transform).MarkDirty();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ((RectTransform)transform).Clip = null;
        ((RectTransform)transform).MarkDirty();
    }
}
