namespace Zomvara.Engine;

/// <summary>Clips all children of this object at its rectangle.</summary>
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
