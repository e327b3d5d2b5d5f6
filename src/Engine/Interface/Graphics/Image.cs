/*
 * Turns a sprite, or a plain colour where there is none, into quads that fill the object's
 * rectangle. OnBuildShape picks the path by type: one quad, one cut quad, or a frame of nine
 * fields that are stretched, tiled or cut around an opening. Sprite quads end in the private Add,
 * which maps texels to texture coordinates. Places grow upwards in units of the rectangle, while
 * texels are counted downwards from the sprite's top. Setters store a value and mark the shape
 * dirty, so that it is built again.
 */
using System.Numerics;

namespace Zomvara.Engine;

public enum ImageType
{
    /// <summary>Stretched over the rectangle.</summary>
    Simple,

    /// <summary>Borders keep their size, the middle is stretched.</summary>
    Sliced,

    /// <summary>Borders keep their size, the middle and the edges are repeated.</summary>
    Tiled,

    /// <summary>Only a part of the image shows.</summary>
    Filled,
}

/// <summary>The edge from which a filled image grows.</summary>
public enum FillOrigin
{
    Left,
    Right,
    Bottom,
    Top,
}

/// <summary>Shows a sprite, or a rectangle of one colour if it has none.</summary>
public class Image : Graphic
{
    private const int MaxTiles = 10_000;

    private Sprite? sprite_;
    private ImageType type_;
    private float fill = 1;
    private float multiplier = 1;
    private FillOrigin origin;
    private bool keepAspect;
    private (float Left, float Top, float Right, float Bottom)? opening_;

    public Sprite? sprite
    {
        get => sprite_;
        set
        {
            if (sprite_ == value)
                return;
            sprite_ = value;
            MarkShapeDirty();
        }
    }

    public ImageType type
    {
        get => type_;
        set
        {
            if (type_ == value)
                return;
            type_ = value;
            MarkShapeDirty();
        }
    }
    public float fillAmount
    {
        get => fill;
        set
        {
            // Clamping comes before the comparison, so setting 1.5 on a full image marks nothing.
            value = Math.Clamp(value, 0, 1);
            if (fill == value)
                return;
            fill = value;
            MarkShapeDirty();
        }
    }
    public FillOrigin fillOrigin
    {
        get => origin;
        set
        {
            origin = value;
            MarkShapeDirty();
        }
    }
    public bool preserveAspect
    {
        get => keepAspect;
        set
        {
            keepAspect = value;
            MarkShapeDirty();
        }
    }

    /// <summary>A hole in a sliced image, counted from its edges. One sees through it what lies behind.</summary>
    public (float Left, float Top, float Right, float Bottom)? opening
    {
        get => opening_;
        set
        {
            if (opening_ == value)
                return;
            opening_ = value;
            MarkShapeDirty();
        }
    }

    /// <summary>How many texels of borders and tiles fit into a unit.</summary>
    public float pixelsPerUnitMultiplier
    {
        get => multiplier;
        set
        {
            // The floor keeps 1 / multiplier in AddFrame finite, at most 100 units for a texel.
            // With a multiplier of 2, a border of 8 texels takes 4 units.
            multiplier = MathF.Max(value, .01f);
            MarkShapeDirty();
        }
    }

    /// <summary>
    /// Without a sprite, the quad takes its colour from the white spot of the glyph atlas, so the
    /// texture must be that atlas as well.
    /// </summary>
    public override Texture texture => sprite_?.texture ?? GlyphAtlas.Shared.Texture;

    public void SetNativeSize()
    {
        if (sprite_ is { } s)
            rectTransform.SetSize(s.width, s.height);
    }

    public static Image Make(Transform? parent, string name, Sprite? sprite = null, ImageType type = ImageType.Simple) =>
        RectTransform
            .Make(name, parent)
            .gameObject.AddComponent<Image>(i =>
            {
                i.sprite_ = sprite;
                i.type_ = type;
                if (sprite is not null)
                    i.rectTransform.SetSize(sprite.width, sprite.height);
            });

    protected override void OnBuildShape(List<UIVertex> shape)
    {
        var r = rectTransform.rect;
        var packed = color.Packed;
        if (sprite_ is not { } s)
        {
            Quads.AddPlain(shape, type_ == ImageType.Filled ? Filled(r) : r, packed);
            return;
        }
        // Frames keep the size of their borders instead, so they ignore preserveAspect.
        if (keepAspect && type_ is (ImageType.Simple or ImageType.Filled))
            r = Fitted(r, s);
        switch (type_)
        {
            case ImageType.Simple:
                Add(shape, s, r, new Rect(0, 0, s.width, s.height), packed);
                break;
            case ImageType.Filled:
                AddFilled(shape, s, r, packed);
                break;
            default:
                AddFrame(shape, s, r, type_ == ImageType.Tiled, packed);
                break;
        }
    }

    /// <summary>
    /// Takes the smaller scale, so that the sprite fits both ways, and centres it. A 32 by 32
    /// sprite in a 100 by 50 rectangle gets min(3.125, 1.5625) and covers 50 by 50. A sprite
    /// without width or height would divide by zero, so it gets the whole rectangle.
    /// </summary>
    private static Rect Fitted(Rect r, Sprite s)
    {
        if (s.width == 0 || s.height == 0)
            return r;
        var scale = MathF.Min(r.width / s.width, r.height / s.height);
        var size = new Vector2(s.width * scale, s.height * scale);
        var corner = r.center - size / 2;
        return new Rect(corner.X, corner.Y, size.X, size.Y);
    }

    /// <summary>
    /// Keeps the edge named by origin in place. AddFilled must cut the texels at the same edge, or
    /// the picture would shift as it fills.
    /// </summary>
    private Rect Filled(Rect r) =>
        origin switch
        {
            FillOrigin.Left => r with { width = r.width * fill },
            FillOrigin.Right => Rect.MinMax(r.xMax - r.width * fill, r.yMin, r.xMax, r.yMax),
            FillOrigin.Bottom => r with { height = r.height * fill },
            _ => Rect.MinMax(r.xMin, r.yMax - r.height * fill, r.xMax, r.yMax),
        };

    /// <summary>
    /// Cuts place and texels by the same share, so the sprite keeps its scale. With a width of 64,
    /// origin Right and fill .25, texels 48 to 64 go into the right quarter of the rectangle.
    /// </summary>
    private void AddFilled(List<UIVertex> shape, Sprite s, Rect r, uint packed)
    {
        if (fill <= 0)
            return;
        // Texel rows are counted from the top down.
        var part = origin switch
        {
            FillOrigin.Left => new Rect(0, 0, s.width * fill, s.height),
            FillOrigin.Right => new Rect(s.width * (1 - fill), 0, s.width * fill, s.height),
            FillOrigin.Bottom => new Rect(0, s.height * (1 - fill), s.width, s.height * fill),
            _ => new Rect(0, 0, s.width, s.height * fill),
        };
        Add(shape, s, Filled(r), part, packed);
    }

    /// <summary>Adds nine parts: the corners in their own size, the edges and the middle stretched or repeated.</summary>
    private void AddFrame(List<UIVertex> shape, Sprite s, Rect r, bool tiled, uint packed)
    {
        var (left, top, right, bottom) = s.border;
        var unit = 1 / multiplier;
        // In a rectangle smaller than its borders, these shrink.
        var squeezeX = left + right > 0 ? MathF.Min(1, r.width / ((left + right) * unit)) : 1;
        // At multiplier 1, borders of 8 and 8 in a height of 12 give 12 / 16 = .75, so each
        // shrinks to 6 units and the middle has no height left. Without borders, the test of the
        // sum avoids a division by zero.
        var squeezeY = top + bottom > 0 ? MathF.Min(1, r.height / ((top + bottom) * unit)) : 1;
        ReadOnlySpan<float> xs = [r.xMin, r.xMin + left * unit * squeezeX, r.xMax - right * unit * squeezeX, r.xMax];
        // These run downwards to match vs, so that row 0 is the top of both rectangle and sprite.
        ReadOnlySpan<float> ys = [r.yMax, r.yMax - top * unit * squeezeY, r.yMin + bottom * unit * squeezeY, r.yMin];
        ReadOnlySpan<float> us = [0, left, s.width - right, s.width];
        ReadOnlySpan<float> vs = [0, top, s.height - bottom, s.height];
        for (var row = 0; row < 3; row++)
        for (var column = 0; column < 3; column++)
        {
            var field = Rect.MinMax(xs[column], ys[row + 1], xs[column + 1], ys[row]);
            var texels = Rect.MinMax(us[column], vs[row], us[column + 1], vs[row + 1]);
            // Drops the fields of missing borders and of a squeezed middle. AddAround and AddTiles
            // divide by these sizes, so they rely on this.
            if (field.width <= 0 || field.height <= 0 || texels.width <= 0 || texels.height <= 0)
                continue;
            // An edge repeats only along its length, the middle both ways, and corners not at all.
            // The opening is cut only from fields that aren't tiled. It is measured in the
            // rectangle's units, so the multiplier doesn't scale it.
            if (tiled && (row == 1 || column == 1))
                AddTiles(shape, s, field, texels, column == 1, row == 1, unit, packed);
            else if (opening_ is { } o)
                AddAround(
                    Rect.MinMax(r.xMin + o.Left, r.yMin + o.Bottom, r.xMax - o.Right, r.yMax - o.Top),
                    shape,
                    s,
                    field,
                    texels,
                    packed
                );
            else
                Add(shape, s, field, texels, packed);
        }
    }

    /// <summary>Adds what a hole leaves of a field: the parts above and below it, and those beside it.</summary>
    private static void AddAround(Rect hole, List<UIVertex> shape, Sprite s, Rect field, Rect texels, uint packed)
    {
        // The strips beside the hole span only the height that field and hole share, so they don't
        // overlap those above and below. If the hole misses the field, some strips come out empty
        // or inverted and are dropped, and the others still cover the whole field.
        var (low, high) = (MathF.Max(field.yMin, hole.yMin), MathF.Min(field.yMax, hole.yMax));
        ReadOnlySpan<Rect> parts =
        [
            Rect.MinMax(field.xMin, MathF.Max(field.yMin, hole.yMax), field.xMax, field.yMax),
            Rect.MinMax(field.xMin, field.yMin, field.xMax, MathF.Min(field.yMax, hole.yMin)),
            Rect.MinMax(field.xMin, low, MathF.Min(field.xMax, hole.xMin), high),
            Rect.MinMax(MathF.Max(field.xMin, hole.xMax), low, field.xMax, high),
        ];
        // Texels per unit, which keep each part's piece of the picture in place. If a field 40
        // units high shows 10 texels, a part that begins 20 units below the top starts 5 texels
        // down.
        var (perX, perY) = (texels.width / field.width, texels.height / field.height);
        foreach (var part in parts)
            if (part.width > 0 && part.height > 0)
                Add(
                    shape,
                    s,
                    part,
                    new Rect(
                        texels.x + (part.xMin - field.xMin) * perX,
                        texels.y + (field.yMax - part.yMax) * perY,
                        part.width * perX,
                        part.height * perY
                    ),
                    packed
                );
    }

    /// <summary>Adds tiles from the upper left corner on. The last ones are cut.</summary>
    private static void AddTiles(List<UIVertex> shape, Sprite s, Rect field, Rect texels, bool alongX, bool alongY, float unit, uint packed)
    {
        // An axis that doesn't repeat holds one tile, stretched over the field.
        var width = alongX ? texels.width * unit : field.width;
        var height = alongY ? texels.height * unit : field.height;
        // Compares the field's area, counted in tiles, with the limit. Beyond it, one stretched
        // quad replaces the tiles, which cost six vertices each.
        if (field.width / width * (field.height / height) > MaxTiles)
        {
            Add(shape, s, field, texels, packed);
            return;
        }
        // The margin of .001 keeps rounding errors from adding a sliver of a tile. A field 20
        // units wide with tiles of 8 gets them at 0, 8 and 16, and the last is 4 wide with half
        // the texels.
        for (var y = field.yMax; y > field.yMin + .001f; y -= height)
        for (var x = field.xMin; x < field.xMax - .001f; x += width)
        {
            var (w, h) = (MathF.Min(width, field.xMax - x), MathF.Min(height, y - field.yMin));
            var part = new Rect(texels.x, texels.y, texels.width * (w / width), texels.height * (h / height));
            Add(shape, s, new Rect(x, y - h, w, h), part, packed);
        }
    }

    /// <summary>
    /// Adds the sprite's place in its texture and divides by the texture's size. The upper edge,
    /// texels.y, becomes v0, which Quads puts at the top.
    /// </summary>
    private static void Add(List<UIVertex> shape, Sprite s, Rect place, Rect texels, uint packed)
    {
        var (u, v) = (1f / s.texture.width, 1f / s.texture.height);
        Quads.Add(
            shape,
            place.xMin,
            place.yMin,
            place.xMax,
            place.yMax,
            (s.x + texels.x) * u,
            (s.y + texels.y) * v,
            (s.x + texels.xMax) * u,
            (s.y + texels.yMax) * v,
            packed
        );
    }
}
