namespace Zomvara.Engine;

/// <summary>The state that must be equal for two sprites to share a draw call.</summary>
public readonly record struct DrawState(
    Texture? texture,
    Blend blend,
    Material? material = null,
    MaskInteraction mask = MaskInteraction.None
)
{
    /// <summary>Further textures of a sprite's look: the overlay, the noise, and the sheet with a character's border.</summary>
    public Texture? overlay { get; init; }
    public Texture? noise { get; init; }
    public Texture? border { get; init; }

    internal bool Joins(in DrawState o) =>
        ReferenceEquals(texture, o.texture)
        && ReferenceEquals(material, o.material)
        && blend.first == o.blend.first
        && blend.second == o.blend.second
        && mask == o.mask
        && ReferenceEquals(overlay, o.overlay)
        && ReferenceEquals(noise, o.noise)
        && ReferenceEquals(border, o.border);
}
