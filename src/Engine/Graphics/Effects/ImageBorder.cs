namespace Zomvara.Engine;

/// <summary>A border of one unit around the image. It is drawn over the edges, without a copy of the image.</summary>
public sealed class ImageBorder : ImageEffect
{
    private static readonly Rect[] edges =
    [
        new(0, 0, GraphicsDevice.UnitsWide, 1),
        new(0, GraphicsDevice.UnitsHigh - 1, GraphicsDevice.UnitsWide, 1),
        new(0, 1, 1, GraphicsDevice.UnitsHigh - 2),
        new(GraphicsDevice.UnitsWide - 1, 1, 1, GraphicsDevice.UnitsHigh - 2),
    ];

    private readonly Material material = new("Border");

    public Color color { get; set; } = Color.clear;

    public override EffectOrder order => EffectOrder.Overlay;

    /// <summary>The last of its kind: a picture that scrolls must not take the border along.</summary>
    internal override int rank => int.MaxValue;

    public override bool changesNothing => color.a == 0;
    public override bool keepsImage => true;

    public override float ReachIn(RenderTexture image) => 0;

    public override void Draw(RenderTexture source, RenderTexture target)
    {
        material.SetColor("_BorderColor", color);
        foreach (var edge in edges)
            GraphicsDevice.PaintInto(target, edge, material);
    }
}
