using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Lets bright parts glow: they are extracted at a quarter of a pixel for each unit, blurred with two radii, and added to the image.</summary>
public sealed class VideoBloom : ImageEffect
{
    public enum BlendingMode
    {
        Add,
        Screen,
    }

    /// <summary>Glows are soft, so a pixel for three units is enough.</summary>
    private const float GlowHeight = GraphicsDevice.UnitsHigh / 3;

    /// <summary>How far the first step of the blur spreads the light, squared, in pixels of the glow.</summary>
    private const float FirstVariance = 17 / 27f;

    /// <summary>The share of its colour that the glow gives to white things.</summary>
    private const float Colouring = .35f;

    private readonly Material parts = new("BloomParts");
    private readonly Material blur = new("BloomBlur");
    private readonly Material join = new("BloomJoin");
    public float Threshold = .75f;
    public float MasterAmount = .5f;
    public float MediumAmount = 1;

    /// <summary>The strength of the large glow. 0 switches it off.</summary>
    public float LargeAmount;

    public Color Tint = Color.white;

    /// <summary>The blur radius in pixels of the source.</summary>
    public float KernelSize = 50;
    public float MediumKernelScale = 1;
    public float LargeKernelScale = 3;
    public BlendingMode BlendMode;
    public bool HighQuality = true;

    public float masterAmount
    {
        get => MasterAmount;
        set => MasterAmount = value;
    }

    public override EffectOrder order => EffectOrder.Bloom;

    public override bool changesNothing => MasterAmount == 0 || MediumAmount == 0 && LargeAmount == 0;

    public override float ReachIn(RenderTexture image)
    {
        var (radius, scale) = (KernelSize * MediumKernelScale, GlowHeight / image.height);
        if (LargeAmount != 0)
            radius = Math.Max(radius, KernelSize * LargeKernelScale);
        // Each step doubles the variance of the blur. Only a fiftieth of the light comes from beyond two deviations, and may be a frame old.
        var deviation = MathF.Sqrt(FirstVariance * (MathF.Pow(2, StepsFor(scale * radius)) - 1));
        return 2 * deviation * GraphicsDevice.UnitsHigh / GlowHeight;
    }

    public override void Draw(RenderTexture source, RenderTexture target)
    {
        var scale = GlowHeight / source.height;
        var (width, height) = (Math.Max(1, (int)(scale * source.width)), Math.Max(1, (int)(scale * source.height)));
        var bright = Glow(width, height);
        var medium = Glow(width, height);
        var large = LargeAmount != 0 ? Glow(width, height) : null;

        parts.SetFloat("_Param2", Threshold);
        GraphicsDevice.Blit(source, bright, parts);

        var mediumRadius = scale * KernelSize * MediumKernelScale;
        Blur(bright, medium, large, mediumRadius, Math.Max(mediumRadius, scale * KernelSize * LargeKernelScale));
        medium = InUnits(medium);
        large = large is null ? null : InUnits(large);

        join.SetInt("_Screened", BlendMode == BlendingMode.Screen ? 1 : 0);
        join.SetTexture("_MediumBloom", medium);
        join.SetTexture("_LargeBloom", large);
        join.SetInt("_TwoGlows", large is null ? 0 : 1);
        var strength = .5f * MasterAmount * MediumAmount;
        join.SetVector(
            "_Param0",
            large is null ? new Vector4(MathF.Sign(strength), 0, 0, 0) : new Vector4(strength, .5f * MasterAmount * LargeAmount, 0, 0)
        );
        join.SetColor("_Param1", Tint);
        var strongest = Math.Max(.001f, Math.Max(Tint.r, Math.Max(Tint.g, Tint.b)));
        join.SetVector("_Hue", Colouring * (new Vector4(Tint.r, Tint.g, Tint.b, strongest) / strongest - Vector4.One));
        GraphicsDevice.Blit(source, target, join);

        GraphicsDevice.ReleaseTemporary(bright);
        GraphicsDevice.ReleaseTemporary(medium);
        if (large is not null)
            GraphicsDevice.ReleaseTemporary(large);
    }

    /// <summary>The number of blur steps for a radius. The fraction is the weight of the last step.</summary>
    internal static float StepsFor(float radius) =>
        Math.Max(
            0,
            radius switch
            {
                < 10 => radius * .1f * 1.468417f,
                < 36.3287f => radius * .127368f + .194737f,
                _ => MathF.Sqrt(radius) * .8f,
            }
        );

    private void Blur(RenderTexture bright, RenderTexture medium, RenderTexture? large, float mediumRadius, float largeRadius)
    {
        var strength = .5f * MathF.Abs(MasterAmount * MediumAmount);
        blur.SetVector("_Param1", new Vector4(strength * Tint.r, strength * Tint.g, strength * Tint.b, 1));
        var (now, step, reach) = (bright, 0, 1f);
        Run(StepsFor(mediumRadius), medium);
        // The large glow continues with the steps of the medium one.
        if (large is not null)
            Run(StepsFor(largeRadius), large);
        if (now != bright)
            GraphicsDevice.ReleaseTemporary(now);

        void Run(float steps, RenderTexture result)
        {
            for (; step < (int)steps; step++, reach *= 1.4142135f)
            {
                var next = Glow(bright.width, bright.height);
                GraphicsDevice.Blit(now, next, Turned(1));
                if (now != bright)
                    GraphicsDevice.ReleaseTemporary(now);
                now = next;
            }
            // A single glow gets its colour here, where it has fewer pixels than the image.
            blur.SetInt("_Limited", large is null ? 1 : 0);
            GraphicsDevice.Blit(now, result, Turned(steps - (int)steps));
            blur.SetInt("_Limited", 0);
        }

        Material Turned(float share)
        {
            var sign = step % 2 == 0 ? 1 : -1;
            blur.SetVector("_Param0", new Vector4(sign * reach * 4 / 3, reach / 3, sign * reach / 3, -reach * 4 / 3));
            blur.SetFloat("_Param2", share);
            return blur;
        }
    }

    /// <summary>Smooths the glow for each unit, because the image may have many times as many pixels.</summary>
    private static RenderTexture InUnits(RenderTexture glow)
    {
        var units = GraphicsDevice.GetUnits();
        GraphicsDevice.Blit(glow, units);
        GraphicsDevice.ReleaseTemporary(glow);
        return units;
    }

    private static RenderTexture Glow(int width, int height) => GraphicsDevice.GetTemporary(width, height, filter: TextureFilter.Bilinear);
}
