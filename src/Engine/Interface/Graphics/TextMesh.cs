using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A text in the world, drawn in the sorting order like a sprite. Its anchor is the point that lies on the object's position.
/// </summary>
public sealed class TextMesh : BatchRenderer
{
    private readonly TextLayout layout_ = new();
    private string text_ = "";
    private Font? font_;
    private int fontSize_ = 8;
    private float characterSize_ = 1;
    private float spacing = 1;
    private TextAnchor anchor_ = TextAnchor.UpperLeft;
    private int alignment_;
    private Color color_ = Color.white;
    private bool rich = true;
    private bool dirty = true;
    private int atlasVersion;
    private float pixelsPerUnit = Math.Max(1, Screen.height / 198);

    public string text
    {
        get => text_;
        set
        {
            value ??= "";
            if (text_ == value)
                return;
            text_ = value;
            dirty = true;
        }
    }
    public Font font
    {
        get => font_ ??= Fonts.Plain;
        set
        {
            font_ = value;
            dirty = true;
        }
    }
    public int fontSize
    {
        get => fontSize_;
        set
        {
            fontSize_ = value;
            dirty = true;
        }
    }

    /// <summary>Multiplies the font size.</summary>
    public float characterSize
    {
        get => characterSize_;
        set
        {
            characterSize_ = value;
            dirty = true;
        }
    }
    public float lineSpacing
    {
        get => spacing;
        set
        {
            spacing = value;
            dirty = true;
        }
    }
    public TextAnchor anchor
    {
        get => anchor_;
        set
        {
            anchor_ = value;
            dirty = true;
        }
    }

    /// <summary>The alignment of the lines: 0 left, 1 centred, 2 right.</summary>
    public int alignment
    {
        get => alignment_;
        set
        {
            alignment_ = Math.Clamp(value, 0, 2);
            dirty = true;
        }
    }
    public Color color
    {
        get => color_;
        set
        {
            if (color_ == value)
                return;
            color_ = value;
            dirty = true;
        }
    }
    public bool richText
    {
        get => rich;
        set
        {
            rich = value;
            dirty = true;
        }
    }

    /// <summary>Width and height of the text in units.</summary>
    public Vector2 size
    {
        get
        {
            Refresh();
            return layout_.size;
        }
    }

    public static TextMesh Make(Transform? parent, string name, string text = "", TextAnchor anchor = TextAnchor.UpperLeft) =>
        new GameObject(name, parent).AddComponent<TextMesh>(t =>
        {
            t.text_ = text;
            t.anchor_ = anchor;
            t.alignment_ = (int)anchor % 3;
        });

    public Tween TweenColor(Color to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color, v => color = v, to, seconds, o.On(this));

    public Tween TweenAlpha(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color.a, v => color = color.WithAlpha(v), to, seconds, o.On(this));

    protected internal override void Collect(DrawList list)
    {
        // The scale changes in whole steps, or a camera with a pulsing size would have all letters rasterised again in each frame.
        var seen = MathF.Max(1, MathF.Round(list.pixelsPerUnit));
        if (pixelsPerUnit != seen)
            dirty = true;
        pixelsPerUnit = seen;
        base.Collect(list);
    }

    public override void Refresh()
    {
        if (!dirty && atlasVersion == GlyphAtlas.Shared.Version)
            return;
        dirty = false;
        var settings = new TextSettings
        {
            font = font,
            fontSize = Math.Max(1, (int)MathF.Round(fontSize_ * characterSize_)),
            lineSpacing = spacing,
            richText = rich,
            pixelsPerUnit = pixelsPerUnit,
        };
        layout_.Lay(text_, settings);
        // With the size known, the text is laid out again in a rectangle of that size around its anchor.
        var size = layout_.size;
        var pivot = RectTransform.Point(anchor_);
        settings.rect = new Rect(MathF.Round(-pivot.X * size.X), MathF.Round(-pivot.Y * size.Y), size.X, size.Y);
        settings.alignment = (TextAnchor)alignment_;
        layout_.Lay(text_, settings);
        layout_.Build(color_);
        atlasVersion = GlyphAtlas.Shared.Version;
        vertices.Clear();
        vertices.AddRange(layout_.vertices);
        batches.Clear();
        if (vertices.Count > 0)
            batches.Add(new UIBatch(0, vertices.Count, GlyphAtlas.Shared.Texture, material, ShapeUse.None));
        MarkDrawn();
    }
}
