namespace Zomvara.Engine;

/// <summary>The shape inside or outside of which masked sprites of the same sorting layer show.</summary>
public sealed class SpriteMask : Renderer
{
    public Sprite? sprite { get; set; }

    /// <summary>Pixels with less alpha than this do not belong to the shape.</summary>
    public float alphaCutoff { get; set; } = .5f;

    protected internal override void Collect(DrawList list) { }

    internal void AddShape(DrawList list)
    {
        if (sprite is not null)
            list.AddMaskShape(sprite.texture, transform.worldMatrix, sprite.Quad, alphaCutoff);
    }
}
