using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>A visible interface element, at most one on each object. Its triangles are built at the next draw after a change.</summary>
public abstract class Graphic : Component
{
    private readonly List<UIVertex> shape = [];
    private readonly List<MeshEffect> effects = [];
    private Color color_ = Color.white;
    private Material? material_;
    private bool shapeIsOld = true;
    private bool catches = true;
    private bool mask;
    private int lettersVersion;

    public RectTransform rectTransform => (RectTransform)transform;
    public Canvas? canvas => rectTransform.canvas;

    public Color color
    {
        get => color_;
        set
        {
            if (color_ == value)
                return;
            color_ = value;
            MarkShapeDirty();
        }
    }

    /// <summary>Null uses the default shader, which multiplies the texture by the colour.</summary>
    public Material? material
    {
        get => material_;
        set
        {
            material_ = value;
            rectTransform.MarkDirty();
        }
    }

    /// <summary>True when the pointer hits this element, which then covers the elements below it.</summary>
    public bool catchesPointer
    {
        get => catches;
        set
        {
            if (catches == value)
                return;
            catches = value;
            rectTransform.MarkDirty();
        }
    }

    /// <summary>True for a mask. It isn't visible itself, and its children show only where its picture or its letters are opaque.</summary>
    public bool isMask
    {
        get => mask;
        set
        {
            mask = value;
            MarkShapeDirty();
        }
    }

    public abstract Texture texture { get; }

    public Tween TweenColor(Color to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color, v => color = v, to, seconds, o.On(this));

    public Tween TweenAlpha(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color.a, v => color = color.WithAlpha(v), to, seconds, o.On(this));

    /// <summary>Has the triangles built again before the next draw.</summary>
    public void MarkShapeDirty()
    {
        shapeIsOld = true;
        rectTransform.MarkDirty();
    }

    /// <summary>The triangles with all mesh effects, relative to the pivot.</summary>
    public List<UIVertex> Shape
    {
        get
        {
            var letters = GlyphAtlas.Shared;
            if (shapeIsOld || ShapeIsOutdated || lettersVersion != letters.Version && texture == letters.Texture)
                BuildShape();
            return shape;
        }
    }

    internal Rect ShapeBounds { get; private set; }

    /// <summary>True when any part of the shape isn't transparent.</summary>
    internal bool ShapeIsSeen { get; private set; }

    /// <summary>How far a text or an effect usually reaches beyond its rectangle.</summary>
    protected const float UsualOverhang = 200;

    /// <summary>How far the shape can reach beyond its rectangle. Whatever is further outside of the clip isn't drawn.</summary>
    internal virtual float Overhang => effects.Count == 0 ? 0 : UsualOverhang;

    /// <summary>True when something that the shape depends on has changed without a call of <see cref="MarkShapeDirty"/>.</summary>
    protected virtual bool ShapeIsOutdated => false;

    internal virtual void SizeWasSet() => MarkShapeDirty();

    /// <summary>True when the element is hit by a point, given relative to the pivot.</summary>
    public virtual bool IsHit(Vector2 local) => rectTransform.rect.Contains(local);

    /// <summary>Builds the triangles.</summary>
    protected abstract void OnBuildShape(List<UIVertex> shape);

    protected override void OnEnable()
    {
        base.OnEnable();
        rectTransform.Graphic = this;
        rectTransform.MarkDirty();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        rectTransform.MarkDirty();
    }

    internal void EffectsChanged()
    {
        effects.Clear();
        foreach (var effect in gameObject.GetComponents<MeshEffect>())
            if (effect.isActiveAndEnabled)
                effects.Add(effect);
        MarkShapeDirty();
    }

    /// <summary>Must be called after vertices of <see cref="Shape"/> were changed.</summary>
    protected void ShapeWasEdited()
    {
        FindBounds();
        rectTransform.MarkDirty();
    }

    protected void BuildShape()
    {
        shape.Clear();
        shapeIsOld = false;
        OnBuildShape(shape);
        lettersVersion = GlyphAtlas.Shared.Version;
        foreach (var effect in effects)
            try
            {
                effect.ModifyMesh(shape);
            }
            catch (Exception e)
            {
                Log.Exception(e, effect);
            }
        FindBounds();
    }

    private void FindBounds()
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        ShapeIsSeen = false;
        foreach (ref readonly var v in CollectionsMarshal.AsSpan(shape))
        {
            // The vertices of blanks in a text are never seen, and their positions mean nothing.
            if (v.uv == Vector2.Zero)
                continue;
            ShapeIsSeen |= v.color >> 24 != 0;
            var p = new Vector2(v.position.X, v.position.Y);
            low = Vector2.Min(low, p);
            high = Vector2.Max(high, p);
        }
        ShapeBounds = low.X > high.X ? default : Rect.MinMax(low.X, low.Y, high.X, high.Y);
    }
}
