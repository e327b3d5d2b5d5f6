/*
 * Draws one quad with a chosen part of a texture, or a plain rectangle in the graphic's colour if
 * picture is null. OnBuildShape crops the quad where a clamped texture has nothing to show. It
 * then turns uvRect, counted from below, into the top-down coordinates that Quads takes.
 */
namespace Zomvara.Engine;

/// <summary>Shows a texture or a part of it. It can be one that cameras draw into.</summary>
public sealed class RawImage : Graphic
{
    private Texture? texture_;
    private Rect uv = new(0, 0, 1, 1);

    public override Texture texture => texture_ ?? GlyphAtlas.Shared.Texture;

    public Texture? picture
    {
        get => texture_;
        set
        {
            if (texture_ == value)
                return;
            texture_ = value;
            MarkShapeDirty();
        }
    }

    /// <summary>
    /// The visible part, from 0 to 1 and from the texture's lower left. Beyond that range, a texture with wrap mode "Repeat" repeats, and
    /// others show nothing.
    /// </summary>
    public Rect uvRect
    {
        get => uv;
        set
        {
            if (uv == value)
                return;
            uv = value;
            MarkShapeDirty();
        }
    }

    public void SetNativeSize()
    {
        // Only the visible part counts: a texture 256 wide with a uvRect width of .5 gives 128
        // units.
        if (texture_ is { } t)
            rectTransform.SetSize(t.width * uv.width, t.height * uv.height);
    }

    public static RawImage Make(Transform? parent, string name, Texture? picture = null) =>
        RectTransform
            .Make(name, parent)
            .gameObject.AddComponent<RawImage>(i =>
            {
                i.texture_ = picture;
                if (picture is not null)
                    i.rectTransform.SetSize(picture.width, picture.height);
            });

    protected override void OnBuildShape(List<UIVertex> shape)
    {
        var r = rectTransform.rect;
        if (texture_ is null)
        {
            Quads.AddPlain(shape, r, color.Packed);
            return;
        }
        var part = uv;
        // Quad and part shrink together, so the picture keeps its scale. With uv from -.5 to 1.5
        // on a quad 200 units wide, unitsX is 100 and the picture covers units 50 to 150. The test
        // for sizes above 0 also keeps the divisions by uv.width and uv.height from meeting a
        // zero.
        if (texture_.wrap == TextureWrap.Clamp && uv is { width: > 0, height: > 0 })
        {
            part = Rect.MinMax(MathF.Max(uv.xMin, 0), MathF.Max(uv.yMin, 0), MathF.Min(uv.xMax, 1), MathF.Min(uv.yMax, 1));
            if (part.width <= 0 || part.height <= 0)
                return;
            var (unitsX, unitsY) = (r.width / uv.width, r.height / uv.height);
            r = Rect.MinMax(
                r.xMin + (part.xMin - uv.xMin) * unitsX,
                r.yMin + (part.yMin - uv.yMin) * unitsY,
                r.xMax - (uv.xMax - part.xMax) * unitsX,
                r.yMax - (uv.yMax - part.yMax) * unitsY
            );
        }
        Quads.Add(shape, r.xMin, r.yMin, r.xMax, r.yMax, part.xMin, 1 - part.yMax, part.xMax, 1 - part.yMin, color.Packed);
    }
}
