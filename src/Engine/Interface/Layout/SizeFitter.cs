/*
 * Resizes its rectangle to the size UILayout prefers for it; UILayout calls Fit before and after
 * arranging the rectangle's own group.
 */
namespace Zomvara.Engine;

/// <summary>Gives its rectangle the preferred size of its text or its layout group.</summary>
public sealed class SizeFitter : Component
{
    public bool horizontal { get; set; }
    public bool vertical { get; set; } = true;

    internal void Fit()
    {
        var r = (RectTransform)transform;
        if (horizontal)
            r.SetSize(width: UILayout.PreferredWidth(r));
        // Height comes after width, because a wrapped text's height depends on it.
        if (vertical)
            r.SetSize(height: UILayout.PreferredHeight(r));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ((RectTransform)transform).Fitter = this;
        UILayout.MarkDirty((RectTransform)transform);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ((RectTransform)transform).Fitter = null;
    }
}
