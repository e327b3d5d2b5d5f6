/*
 * Turns the tree of elements below a canvas into batches of triangles in the canvas's own space.
 * Paint starts Visit at the root; Visit hands place, clip, opacity and mask state down the tree,
 * Add lists pointer targets, and Append writes transformed vertices into a layer picked by
 * FindLayer. WriteBatches then joins the layers into the canvas's lists, replacing their content.
 * CollectHits reads the targets that the last Paint left behind, which is why the canvas refreshes
 * itself before calling it.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// Builds the triangles of a canvas from back to front: in their positions, with the groups' opacity, and clipped. It also lists the
/// elements that catch the pointer.
/// </summary>
internal sealed class CanvasPainter
{
    /// <summary>How many batches back an element can join one with the same state, if nothing drawn in between lies under it.</summary>
    private const int LookBack = 12;

    private readonly record struct Target(Graphic Graphic, Matrix3x2 Place, Rect Clip);

    /// <summary>
    /// In painting order, so the last one lies on top. Kept after Paint for CollectHits, unlike the
    /// layers, which live only until WriteBatches.
    /// </summary>
    private readonly List<Target> targets = [];
    private readonly List<Layer> layers = [];
    /// <summary>
    /// Emptied layers, reused so that their vertex lists keep their memory from one paint to the
    /// next.
    /// </summary>
    private readonly List<Layer> spare = [];
    private Canvas canvas = null!;
    /// <summary>
    /// The size of a screen pixel in canvas units, such as .25 at 4 pixels per unit. Zero switches
    /// snapping off.
    /// </summary>
    private float step;

    /// <summary>The vertices of one later batch.</summary>
    private sealed class Layer
    {
        public readonly List<UIVertex> Vertices = [];
        public Texture Texture = null!;
        public Material? Material;
        public ShapeUse Mask;
        /// <summary>
        /// Encloses all that joined the layer, in canvas space. FindLayer tests it for overlaps, so
        /// it may be too large but must not be too small.
        /// </summary>
        public Rect Bounds;
    }

    /// <summary>The state that an element passes on to its children.</summary>
    private readonly record struct Context(Matrix3x2 Place, Rect Clip, float Alpha, bool Catches, bool Masked);

    public void Paint(Canvas canvas)
    {
        this.canvas = canvas;
        step = canvas.pixelPerfect && canvas.mode != CanvasMode.World ? 1 / canvas.TargetPixelsPerUnit : 0;
        targets.Clear();
        var everywhere = new Rect(-1e6f, -1e6f, 2e6f, 2e6f);
        var screen = canvas.rectTransform.rect;
        // On a screen of odd size, snapping moves what lies at the upper right edges out by half a pixel.
        var clip = canvas.mode == CanvasMode.Screen ? new Rect(screen.x, screen.y, screen.width + step, screen.height + step) : everywhere;
        Visit(canvas.rectTransform, new Context(Matrix3x2.Identity, clip, 1, Catches: true, Masked: false), root: true);
        WriteBatches();
    }

    /// <summary>Adds the elements at a point that catch the pointer, topmost first.</summary>
    public void CollectHits(Canvas from, Vector2 point, List<PointerHit> into)
    {
        for (var i = targets.Count - 1; i >= 0; i--)
        {
            var t = targets[i];
            // An element can have been disabled since the last paint, and a scale of zero leaves
            // no way back to local coordinates.
            if (!t.Graphic.isActiveAndEnabled || !t.Clip.Contains(point) || !Matrix3x2.Invert(t.Place, out var back))
                continue;
            var local = Vector2.Transform(point, back);
            if (t.Graphic.IsHit(local))
                into.Add(new PointerHit(t.Graphic.gameObject, t.Graphic, from, local));
        }
    }

    private void Visit(Transform t, in Context outer, bool root = false)
    {
        // The root's own transform is left out because the canvas applies it to the finished
        // vertices. For the others, the local matrix comes first, then the parent's.
        var place = root ? Matrix3x2.Identity : LocalMatrix(t) * outer.Place;
        var inner = outer with { Place = place };
        if (t is RectTransform r)
        {
            if (r.Group is { } group)
            {
                var alpha = group.ignoreParentGroups ? group.alpha : outer.Alpha * group.alpha;
                // Opacities multiply: .5 inside of .5 gives .25. A group that ignores its parents
                // starts afresh with its own .5, and catches the pointer even where an outer group
                // doesn't.
                inner = inner with { Alpha = alpha, Catches = (outer.Catches || group.ignoreParentGroups) && group.blocksPointer };
                // Transparent elements that still catch the pointer must be visited, or they would
                // be missing from the targets.
                if (alpha <= 0 && !inner.Catches)
                    return;
            }
            // Comes before the clip is narrowed, so an element's own clip cuts its children but
            // not its own graphic.
            if (r.Graphic is { } graphic && graphic.Enabled)
                Add(graphic, r, inner);
            if (r.Clip is not null)
            {
                var clip = Cut(inner.Clip, Bounds(r.rect, place));
                if (clip.width <= 0 || clip.height <= 0)
                    return;
                inner = inner with { Clip = clip };
            }
            var mask = r.Graphic is { isMask: true, Enabled: true } m ? m : null;
            // Without any letters, a text hides all that it masks.
            if (mask is { Shape.Count: 0 })
                return;
            if (mask is not null)
                inner = inner with { Masked = true };
            VisitChildren(t, inner);
            // The mask's triangles are added a second time, after the children, to end the masking
            // that its Shape began.
            if (mask is not null)
                Append(mask, r, inner, ShapeUse.EndShape);
            return;
        }
        VisitChildren(t, inner);
    }

    private void VisitChildren(Transform t, in Context context)
    {
        var count = t.childCount;
        // Later siblings are painted over earlier ones, and children over their parent.
        for (var i = 0; i < count; i++)
        {
            var child = t.GetChild(i);
            if (child.gameObject.activeSelf)
                Visit(child, context);
        }
    }

    private void Add(Graphic graphic, RectTransform r, in Context context)
    {
        var bounds = Bounds(r.rect, context.Place);
        // Stands before the test of the opacity, so that an invisible element can catch the
        // pointer. The plain rectangle counts here, without the overhang.
        if (graphic.catchesPointer && context.Catches && bounds.Overlaps(context.Clip))
            targets.Add(new Target(graphic, context.Place, context.Clip));
        if (context.Alpha <= 0)
            return;
        var reach = graphic.Overhang;
        var near = new Rect(bounds.x - reach, bounds.y - reach, bounds.width + 2 * reach, bounds.height + 2 * reach);
        if (!near.Overlaps(context.Clip))
            return;
        var use = context.Masked ? ShapeUse.Inside : ShapeUse.None;
        Append(graphic, r, context, graphic.isMask ? ShapeUse.Shape : use);
    }

    private void Append(Graphic graphic, RectTransform r, in Context context, ShapeUse use)
    {
        var shape = CollectionsMarshal.AsSpan(graphic.Shape);
        // Unseen triangles are still needed when they serve as a mask, since they limit what the
        // children show.
        if (!graphic.ShapeIsSeen && use == ShapeUse.None)
            return;
        var place = context.Place;
        // Only this copy of the place is snapped. Children start from the exact one, so rounding
        // doesn't add up down the tree. Turned elements have no edges along the pixels and stay as
        // they are.
        if (step > 0 && place is { M12: 0, M21: 0 })
            place.Translation += Snapping(r.rect, place);
        var bounds = Bounds(graphic.ShapeBounds, place);
        if (!bounds.Overlaps(context.Clip))
            return;
        var inside =
            bounds.xMin >= context.Clip.xMin
            && bounds.xMax <= context.Clip.xMax
            && bounds.yMin >= context.Clip.yMin
            && bounds.yMax <= context.Clip.yMax;
        var layer = FindLayer(graphic.texture, graphic.material, use, inside ? bounds : Cut(bounds, context.Clip));
        var start = layer.Vertices.Count;
        // The list must grow before its span is taken, as growing can move its memory. The loop
        // then fills each new vertex.
        CollectionsMarshal.SetCount(layer.Vertices, start + shape.Length);
        var into = CollectionsMarshal.AsSpan(layer.Vertices)[start..];
        // Runs to 256, not 255, so that full opacity changes nothing. At .5 it is 128, and a
        // vertex alpha of 255 becomes 255 * 128 >> 8 = 127.
        var alpha = (uint)(Math.Clamp(context.Alpha, 0, 1) * 256);
        for (var i = 0; i < shape.Length; i++)
        {
            ref readonly var from = ref shape[i];
            ref var to = ref into[i];
            var p = Vector2.Transform(new Vector2(from.position.X, from.position.Y), place);
            to.position = new Vector3(p, from.position.Z);
            to.uv = from.uv;
            to.color = alpha == 256 ? from.color : from.color & 0x00FFFFFF | (from.color >> 24) * alpha >> 8 << 24;
        }
        // Vertices before the start belong to other elements with clips of their own.
        if (!inside)
            TriangleClipper.Clip(layer.Vertices, start, context.Clip);
    }

    /// <summary>The offset that moves the lower left corner to a whole screen pixel.</summary>
    private Vector2 Snapping(Rect rect, in Matrix3x2 place)
    {
        var corner = Vector2.Transform(rect.position, place);
        // Halves go up, also below zero. With a step of .25, a corner at 1.3 is 5.2 pixels, goes
        // to 5, and the offset is -.05.
        return new Vector2(MathF.Floor(corner.X / step + .5f), MathF.Floor(corner.Y / step + .5f)) * step - corner;
    }

    /// <summary>
    /// Finds an earlier batch with the same state. It can't be used if something drawn since would then cover the element.
    /// </summary>
    private Layer FindLayer(Texture texture, Material? material, ShapeUse mask, Rect bounds)
    {
        // Searches from the newest layer back. The same state is tested before the overlap,
        // because vertices added to the end of a layer are drawn over its earlier ones. No search
        // passes a Shape or EndShape, which keeps masked elements between the two.
        for (var i = layers.Count - 1; i >= 0 && i >= layers.Count - LookBack; i--)
        {
            var layer = layers[i];
            if (layer.Texture == texture && layer.Material == material && layer.Mask == mask)
            {
                layer.Bounds = Union(layer.Bounds, bounds);
                return layer;
            }
            if (
                layer.Mask is ShapeUse.Shape or ShapeUse.EndShape
                || mask is ShapeUse.Shape or ShapeUse.EndShape
                || layer.Bounds.Overlaps(bounds)
            )
                break;
        }
        var added = spare.Count > 0 ? spare[^1] : new Layer();
        if (spare.Count > 0)
            spare.RemoveAt(spare.Count - 1);
        added.Texture = texture;
        added.Material = material;
        added.Mask = mask;
        added.Bounds = bounds;
        layers.Add(added);
        return added;
    }

    private void WriteBatches()
    {
        canvas.vertices.Clear();
        canvas.batches.Clear();
        foreach (var layer in layers)
        {
            // Clipping can leave a layer without vertices.
            if (layer.Vertices.Count > 0)
            {
                // Must come before AddRange, while the count is still the index of the batch's
                // first vertex. Layers of 6 and 12 vertices give batches at 0 and 6.
                canvas.batches.Add(new UIBatch(canvas.vertices.Count, layer.Vertices.Count, layer.Texture, layer.Material, layer.Mask));
                canvas.vertices.AddRange(layer.Vertices);
            }
            layer.Vertices.Clear();
            spare.Add(layer);
        }
        layers.Clear();
    }

    /// <summary>Rotations around x and y give the flat projection of the rotated rectangle.</summary>
    private static Matrix3x2 LocalMatrix(Transform t)
    {
        var position = t.localPosition;
        var scale = t.localScale;
        var turn = t.localEulerAngles;
        if (turn == Vector3.Zero)
            return new Matrix3x2(scale.X, 0, 0, scale.Y, position.X, position.Y);
        var m = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(t.localRotation);
        return new Matrix3x2(m.M11, m.M12, m.M21, m.M22, position.X, position.Y);
    }

    private static Rect Bounds(Rect r, in Matrix3x2 m)
    {
        // Without turning or mirroring, the edges can be scaled directly. A negative scale would
        // give a negative width, so it takes the way over the four corners, which yields the
        // enclosing upright rectangle.
        if (m is { M12: 0, M21: 0, M11: > 0, M22: > 0 })
            return new Rect(r.x * m.M11 + m.M31, r.y * m.M22 + m.M32, r.width * m.M11, r.height * m.M22);
        var a = Vector2.Transform(new Vector2(r.xMin, r.yMin), m);
        var b = Vector2.Transform(new Vector2(r.xMax, r.yMin), m);
        var c = Vector2.Transform(new Vector2(r.xMin, r.yMax), m);
        var d = Vector2.Transform(new Vector2(r.xMax, r.yMax), m);
        var low = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var high = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return Rect.MinMax(low.X, low.Y, high.X, high.Y);
    }

    /// <summary>
    /// Without an overlap, the right edge ends up left of the left one: 0 to 10 and 20 to 30 give
    /// 20 and 10. Visit therefore checks the size of its result.
    /// </summary>
    private static Rect Cut(Rect a, Rect b) =>
        Rect.MinMax(MathF.Max(a.xMin, b.xMin), MathF.Max(a.yMin, b.yMin), MathF.Min(a.xMax, b.xMax), MathF.Min(a.yMax, b.yMax));

    private static Rect Union(Rect a, Rect b) =>
        Rect.MinMax(MathF.Min(a.xMin, b.xMin), MathF.Min(a.yMin, b.yMin), MathF.Max(a.xMax, b.xMax), MathF.Max(a.yMax, b.yMax));
}
