namespace Zomvara.Engine;

/// <summary>Where an effect stands in a camera's chain.</summary>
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

/// <summary>Reads a camera's finished picture and writes it back changed.</summary>
public abstract class ImageEffect
{
    public abstract EffectOrder order { get; }

    /// <summary>Its place among those of the same order.</summary>
    internal virtual int rank => 0;

    public bool enabled { get; set; } = true;

    /// <summary>Switched on, but at values that leave the picture as it is: it is passed over.</summary>
    public virtual bool changesNothing => false;

    /// <summary>Draws the source into the target with the device's copy operations. Not called while switched off.</summary>
    public abstract void Draw(RenderTexture source, RenderTexture target);
}
