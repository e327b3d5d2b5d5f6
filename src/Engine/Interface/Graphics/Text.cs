using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A text of the interface. Its lines, characters and sizes are up to date right after each change. Font sizes of our pixel fonts go in
/// steps of 8.
/// </summary>
public class Text : Graphic
{
    private const string Dots = "…";
    private const float LongestOverhang = 1e6f;

    private static readonly TextLayout measuring = new();

    private readonly TextLayout layout_ = new();
    private string text_ = "";
    private Font? font_;
    private int fontSize_ = 8;
    private int minSize_ = 1;
    private int maxSize_ = 40;
    private FontStyle style;
    private float spacing = 1;
    private TextAnchor anchor;
    private bool byGeometry;
    private bool rich = true;
    private bool wrap_ = true;
    private bool even;
    private bool truncate_;
    private bool shorten_;
    private bool fit;
    private bool layoutIsOld = true;
    private Vector2 preferred = new(-1);
    private float preferredFor = -1;
    private float laidFor;

    public string text
    {
        get => text_;
        set
        {
            value ??= "";
            if (text_ == value)
                return;
            text_ = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>The font. The default is the plain pixel font.</summary>
    public Font font
    {
        get => font_ ??= Fonts.Plain;
        set
        {
            if (font_ == value)
                return;
            font_ = value;
            MarkLayoutDirty();
        }
    }

    public int fontSize
    {
        get => fontSize_;
        set
        {
            value = Math.Clamp(value, 1, 500);
            if (fontSize_ == value)
                return;
            fontSize_ = value;
            MarkLayoutDirty();
        }
    }
    public FontStyle fontStyle
    {
        get => style;
        set
        {
            if (style == value)
                return;
            style = value;
            MarkLayoutDirty();
        }
    }
    public float lineSpacing
    {
        get => spacing;
        set
        {
            if (spacing == value)
                return;
            spacing = value;
            MarkLayoutDirty();
        }
    }
    public TextAnchor alignment
    {
        get => anchor;
        set
        {
            if (anchor == value)
                return;
            anchor = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>Aligns the visible parts of the letters, and not the spaces that they take.</summary>
    public bool alignByGeometry
    {
        get => byGeometry;
        set
        {
            if (byGeometry == value)
                return;
            byGeometry = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>Honours the tags b, i, size, color, link and a.</summary>
    public bool richText
    {
        get => rich;
        set
        {
            if (rich == value)
                return;
            rich = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>Breaks lines at the rectangle's width.</summary>
    public bool wrap
    {
        get => wrap_;
        set
        {
            if (wrap_ == value)
                return;
            wrap_ = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>Makes wrapped lines about equally long, so that no single word is left for the last one.</summary>
    public bool evenLines
    {
        get => even;
        set
        {
            if (even == value)
                return;
            even = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>Hides lines that don't fit into the height.</summary>
    public bool truncate
    {
        get => truncate_;
        set
        {
            if (truncate_ == value)
                return;
            truncate_ = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>Ends a line that is wider than the rectangle in dots. This is for texts that aren't wrapped.</summary>
    public bool shorten
    {
        get => shorten_;
        set
        {
            if (shorten_ == value)
                return;
            shorten_ = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>The rectangle is too narrow, so dots stand for the end of the text.</summary>
    public bool isShortened => shorten_ && !wrap_ && preferredWidth > MathF.Max(0, rectTransform.width);

    /// <summary>Takes the largest size between <see cref="minSize"/> and <see cref="maxSize"/> that fits.</summary>
    public bool bestFit
    {
        get => fit;
        set
        {
            if (fit == value)
                return;
            fit = value;
            MarkLayoutDirty();
        }
    }
    public int minSize
    {
        get => minSize_;
        set
        {
            minSize_ = value;
            MarkLayoutDirty();
        }
    }
    public int maxSize
    {
        get => maxSize_;
        set
        {
            maxSize_ = value;
            MarkLayoutDirty();
        }
    }

    /// <summary>The scale of the positions in <see cref="layout"/>.</summary>
    public float pixelsPerUnit => 1;

    /// <summary>The current layout of lines and characters.</summary>
    public TextLayout layout
    {
        get
        {
            // The letters' outlines are drawn for the scale of the canvas.
            if (layoutIsOld || laidFor != PixelsPerUnit)
            {
                layoutIsOld = false;
                layout_.Lay(isShortened ? Beginning(rectTransform.width) : text_, Settings(rectTransform.rect));
            }
            return layout_;
        }
    }

    public int lineCount => layout.lines.Count;

    /// <summary>Width of the longest line when nothing is wrapped.</summary>
    public float preferredWidth
    {
        get
        {
            if (preferred.X < 0)
            {
                measuring.Lay(text_, OneLine);
                preferred.X = MathF.Ceiling(measuring.size.X);
            }
            return preferred.X;
        }
    }

    /// <summary>Height of all lines at the present width.</summary>
    public float preferredHeight
    {
        get
        {
            var width = rectTransform.width;
            if (preferred.Y < 0 || preferredFor != width)
            {
                preferredFor = width;
                measuring.Lay(text_, Settings(new Rect(0, 0, width, 0)) with { truncate = false, bestFit = false });
                preferred.Y = MathF.Ceiling(measuring.size.Y);
            }
            return preferred.Y;
        }
    }

    /// <summary>The rectangle that the visible letters cover, relative to the pivot. Empty without letters.</summary>
    public Rect inkBounds
    {
        get
        {
            _ = Shape;
            return ShapeBounds;
        }
    }

    public override Texture texture => GlyphAtlas.Shared.Texture;
    internal override float Overhang => isScrolled ? LongestOverhang : UsualOverhang;

    /// <summary>A text field has moved the text aside to show its end, however long it is.</summary>
    internal bool isScrolled;

    public static Text Make(
        Transform? parent,
        string name,
        string text = "",
        TextAnchor alignment = TextAnchor.UpperLeft,
        Color? color = null
    ) => RectTransform.Make(name, parent).gameObject.AddComponent<Text>(t => t.SetUp(text, alignment, color));

    protected void SetUp(string text, TextAnchor alignment, Color? color)
    {
        text_ = text;
        anchor = alignment;
        catchesPointer = false;
        if (color is { } c)
            this.color = c;
    }

    /// <summary>The address of the link at a point of the screen, or null.</summary>
    public string? LinkAt(Vector2 screen)
    {
        var point = rectTransform.ScreenToLocal(screen);
        var laid = layout;
        for (var l = 0; l < laid.lines.Count; l++)
        {
            var line = laid.lines[l];
            if (point.Y > line.topY || point.Y <= line.topY - line.height)
                continue;
            var end = l + 1 < laid.lines.Count ? laid.lines[l + 1].startCharIndex : laid.characterCountVisible;
            for (var c = line.startCharIndex; c < end; c++)
                if (laid.characters[c] is var at && point.X >= at.cursorX && point.X < at.cursorX + at.width)
                    return laid.LinkAt(c);
        }
        return null;
    }

    /// <summary>Types a text letter by letter, at an even speed by default. Tags take no time.</summary>
    public Tween TweenText(string to, float seconds, TweenOptions o = default)
    {
        var ends = new List<int> { 0 };
        measuring.Lay(to, OneLine);
        for (var i = 0; i < measuring.characters.Count && i < to.Length; i++)
            if (!measuring.IsTagLetter(i) && !char.IsHighSurrogate(to[i]))
                ends.Add(i + 1);
        // Closing tags behind the last letter appear together with it.
        ends[^1] = to.Length;
        if (o.ease == Ease.Unset)
            o.ease = Ease.Linear;
        return Tween.Run(seconds, k => text = to[..ends[Math.Clamp((int)(k * (ends.Count - 1)), 0, ends.Count - 1)]], o.On(this));
    }

    internal override void SizeWasSet() => MarkLayoutDirty(textChanged: false);

    protected override bool ShapeIsOutdated => layoutIsOld || laidFor != PixelsPerUnit;

    protected override void OnBuildShape(List<UIVertex> shape)
    {
        var laid = layout;
        laid.Build(color);
        shape.AddRange(laid.vertices);
    }

    private float PixelsPerUnit => canvas?.pixelsPerUnit ?? 1;
    private TextSettings OneLine => Settings(default) with { wrap = false, truncate = false, bestFit = false };

    /// <summary>As much of the text as fits into the width together with the dots. Tags and pairs of code units stay whole.</summary>
    private string Beginning(float width)
    {
        measuring.Lay(text_, OneLine);
        var ends = new List<int>();
        for (var i = 0; i < measuring.characters.Count - 1; i++)
            if (!measuring.IsTagLetter(i) && !char.IsLowSurrogate(text_[i]))
                ends.Add(i);
        var (low, high) = (0, ends.Count - 1);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            measuring.Lay(Cut(middle), OneLine);
            if (measuring.size.X <= width)
                low = middle;
            else
                high = middle - 1;
        }
        return Cut(low);

        string Cut(int letters) => text_[..ends[letters]].TrimEnd() + Dots;
    }

    private void MarkLayoutDirty(bool textChanged = true)
    {
        layoutIsOld = true;
        if (textChanged)
        {
            preferred = new Vector2(-1);
            UILayout.MarkDirty(rectTransform);
        }
        MarkShapeDirty();
    }

    private TextSettings Settings(Rect rect) =>
        new()
        {
            font = font,
            fontSize = fontSize_,
            fontStyle = style,
            lineSpacing = spacing,
            alignment = anchor,
            alignByGeometry = byGeometry,
            richText = rich,
            wrap = wrap_,
            evenLines = even,
            truncate = truncate_,
            bestFit = fit,
            minSize = minSize_,
            maxSize = maxSize_,
            rect = rect,
            pixelsPerUnit = laidFor = PixelsPerUnit,
        };
}
