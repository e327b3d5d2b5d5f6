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
    /// The visible part, from 0 to 1 and from the texture's lower left. Beyond that range, a texture with wrap mode "Repeat" repeats.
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
        Quads.Add(shape, r.xMin, r.yMin, r.xMax, r.yMax, uv.xMin, 1 - uv.yMax, uv.xMax, 1 - uv.yMin, color.Packed);
    }
}
