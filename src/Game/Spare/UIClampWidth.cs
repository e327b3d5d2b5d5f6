namespace Zomvara;

/// <summary>Makes a panel as wide as its canvas without the padding, but never narrower or wider than its limits.</summary>
public sealed class UIClampWidth : ZVBase
{
    public Canvas canvas = null!;
    public float minWidth;
    public float maxWidth = float.MaxValue;
    public float padding;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var width = canvas.referenceSize.X > 0 ? canvas.referenceSize.X : canvas.rectTransform.width;
        ((RectTransform)transform).SetSize(MathF.Min(MathF.Max(width - padding, minWidth), MathF.Max(minWidth, maxWidth)));
    }
}
