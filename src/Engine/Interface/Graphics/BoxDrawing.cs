using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Many plain rectangles as one element, for small drawings that change with their values. Their positions count from the upper left corner
/// of the parent, with y downwards.
/// </summary>
public sealed class BoxDrawing : Graphic
{
    private readonly List<(Vector2 Low, Vector2 High, uint Color)> boxes = [];
    private Vector2 low;
    private Vector2 high;

    public override Texture texture => GlyphAtlas.Shared.Texture;

    public static BoxDrawing Make(Transform parent, string name) =>
        RectTransform.Make(name, parent).gameObject.AddComponent<BoxDrawing>(static d => d.catchesPointer = false);

    public void Clear()
    {
        if (boxes.Count == 0)
            return;
        boxes.Clear();
        MarkShapeDirty();
    }

    public void Add(float x, float y, float width, float height, Color color)
    {
        if (!(width > 0 && height > 0))
            return;
        var (from, to) = (new Vector2(x, y), new Vector2(x + width, y + height));
        low = boxes.Count == 0 ? from : Vector2.Min(low, from);
        high = boxes.Count == 0 ? to : Vector2.Max(high, to);
        boxes.Add((from, to, color.Packed));
    }

    /// <summary>Shows what was added since <see cref="Clear"/>.</summary>
    public void Show()
    {
        if (boxes.Count > 0)
            rectTransform.Put(TextAnchor.UpperLeft, low.X, -low.Y, high.X - low.X, high.Y - low.Y);
        MarkShapeDirty();
    }

    protected override void OnBuildShape(List<UIVertex> shape)
    {
        var rect = rectTransform.rect;
        var (left, top) = (rect.xMin - low.X, rect.yMax + low.Y);
        foreach (var (from, to, color) in boxes)
            Quads.AddPlain(shape, Rect.MinMax(left + from.X, top - to.Y, left + to.X, top - from.Y), color);
    }
}
