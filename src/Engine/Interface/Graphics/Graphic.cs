using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>An interface element that is seen. One stands on each object; its triangles are made when they are first drawn after a change.</summary>
public abstract class Graphic : Component
{
    private readonly List<UIVertex> shape = [];
    private readonly List<MeshEffect> effects = [];
    private Color color_ = Color.white;
    private Material? material_;
    private bool shapeIsOld = true;
    private bool catches = true;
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

    /// <summary>None is the usual shader: texture times colour.</summary>
    public Material? material
    {
        get => material_;
        set
        {
            material_ = value;
            rectTransform.MarkDirty();
        }
    }

    /// <summary>Whether the pointer meets it; what lies below it is then covered.</summary>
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

    public abstract Texture texture { get; }

    public Tween TweenColor(Color to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color, v => color = v, to, seconds, o.On(this));

    public Tween TweenAlpha(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color.a, v => color = color.WithAlpha(v), to, seconds, o.On(this));

    /// <summary>Its triangles are made anew before the next picture.</summary>
    public void MarkShapeDirty()
    {
        shapeIsOld = true;
        rectTransform.MarkDirty();
    }

    /// <summary>The triangles as they are drawn, from the pivot, effects included.</summary>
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

    /// <summary>Something of it has weight.</summary>
    internal bool ShapeIsSeen { get; private set; }

    /// <summary>False for what may stand over the edge of its rectangle.</summary>
    internal virtual bool StaysInside => effects.Count == 0;

    /// <summary>For shapes that rest on something that changes without telling.</summary>
    protected virtual bool ShapeIsOutdated => false;

    internal virtual void SizeWasSet() => MarkShapeDirty();

    /// <summary>Whether a point (from the pivot) meets it.</summary>
    public virtual bool IsHit(Vector2 local) => rectTransform.rect.Contains(local);

    /// <summary>Adds the triangles.</summary>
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

    /// <summary>Vertices were moved in place.</summary>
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
            // Blanks of texts have no picture, and lie somewhere.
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
