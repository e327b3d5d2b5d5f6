namespace Zomvara.Engine;

/// <summary>A mask. Sprites of the same sorting layer can show only inside or only outside of it.</summary>
public sealed class SpriteMask : Renderer
{
    public Sprite? sprite { get; set; }

    /// <summary>Pixels with less alpha than this don't belong to the mask.</summary>
    public float alphaCutoff { get; set; } = .5f;

    protected internal override void Collect(DrawList list) { }

    internal void AddShape(DrawList list)
    {
        if (sprite is not null)
            list.AddMaskShape(sprite.texture, transform.worldMatrix, sprite.Quad, alphaCutoff);
    }
}
