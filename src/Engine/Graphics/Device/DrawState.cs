namespace Zomvara.Engine;

/// <summary>What must be equal for two pictures to share a draw call.</summary>
public readonly record struct DrawState(
    Texture? texture,
    Blend blend,
    Material? material = null,
    MaskInteraction mask = MaskInteraction.None
)
{
    /// <summary>Further pictures that the look asks for: overlay, noise, and the character's own border sheet.</summary>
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
