namespace Zomvara.Engine;

/// <summary>The order of the kinds of effects on one camera.</summary>
public enum EffectOrder
{
    Paste,
    Stutter,
    Distortion,
    Colour,
    Bloom,
    Overlay,
    Tile,
}

/// <summary>An effect that changes the finished image of a camera.</summary>
public abstract class ImageEffect
{
    public abstract EffectOrder order { get; }

    /// <summary>The place among effects of the same order.</summary>
    internal virtual int rank => 0;

    public bool enabled { get; set; } = true;

    /// <summary>True if the effect, though enabled, would change nothing with its current values. It is then skipped.</summary>
    public virtual bool changesNothing => false;

    /// <summary>True if the effect needs no copy of the image now: it only reads it, or draws over a part of it.</summary>
    public virtual bool keepsImage => false;

    /// <summary>
    /// True if nobody needs the result before the screen is drawn. Such effects run after all other images are drawn: each one would otherwise
    /// wait until its own image is finished.
    /// </summary>
    public virtual bool canWait => false;

    /// <summary>How many units away from a pixel the effect reads. By default it may read the whole image.</summary>
    public virtual float ReachIn(RenderTexture image) => float.PositiveInfinity;

    /// <summary>The part of the image that the effect reads at all, wherever it shows it.</summary>
    internal virtual Rect readPart => new(0, 0, 1, 1);

    /// <summary>Draws the source into the target with the device's copy operations. Not called while the effect is disabled.</summary>
    public abstract void Draw(RenderTexture source, RenderTexture target);
}
