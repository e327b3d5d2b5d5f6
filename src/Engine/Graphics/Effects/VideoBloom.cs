using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Lets bright parts glow: they are extracted at a height of 198 pixels, blurred with two radii, and added to the image.</summary>
public sealed class VideoBloom : ImageEffect
{
    public enum BlendingMode
    {
        Add,
        Screen,
    }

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

    public override void Draw(RenderTexture source, RenderTexture target)
    {
        var scale = GraphicsDevice.UnitsHigh / source.height;
        var (width, height) = (Math.Max(1, (int)(scale * source.width)), Math.Max(1, (int)(scale * source.height)));
        var bright = Glow(width, height);
        var medium = Glow(width, height);
        var large = LargeAmount != 0 ? Glow(width, height) : null;

        parts.SetFloat("_Param2", Threshold);
        if (scale > .99f)
        {
            GraphicsDevice.Blit(source, bright, parts);
        }
        else
        {
            var twice = Glow(width * 2, height * 2);
            GraphicsDevice.Blit(source, twice);
            GraphicsDevice.Blit(twice, bright, parts);
            GraphicsDevice.ReleaseTemporary(twice);
        }

        var mediumRadius = scale * KernelSize * MediumKernelScale;
        Blur(bright, medium, large, mediumRadius, Math.Max(mediumRadius, scale * KernelSize * LargeKernelScale));

        join.SetInt("_Screened", BlendMode == BlendingMode.Screen ? 1 : 0);
        join.SetTexture("_MediumBloom", medium);
        join.SetTexture("_LargeBloom", large);
        join.SetInt("_TwoGlows", large is null ? 0 : 1);
        join.SetVector("_Param0", new Vector4(.5f * MasterAmount * MediumAmount, .5f * MasterAmount * LargeAmount, 0, 0));
        join.SetColor("_Param1", Tint);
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
        if (mediumRadius == 0)
        {
            GraphicsDevice.Blit(bright, medium);
            if (large is not null)
                GraphicsDevice.Blit(bright, large);
            return;
        }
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
            GraphicsDevice.Blit(now, result, Turned(steps - (int)steps));
        }

        Material Turned(float share)
        {
            var sign = step % 2 == 0 ? 1 : -1;
            blur.SetVector("_Param0", new Vector4(sign * reach * 4 / 3, reach / 3, sign * reach / 3, -reach * 4 / 3));
            blur.SetFloat("_Param2", share);
            return blur;
        }
    }

    private static RenderTexture Glow(int width, int height) =>
        GraphicsDevice.GetTemporary(width, height, halfFloat: true, TextureFilter.Bilinear);
}
