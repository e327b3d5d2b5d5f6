using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Lets bright parts glow: they are extracted with a pixel for three units, blurred with two radii, and added to the image.</summary>
public sealed class VideoBloom : ImageEffect
{
    public enum BlendingMode
    {
        Add,
        Screen,
    }

    /// <summary>With this value, "RoomQuad" adds the glow. It must be taken back when the effect ends.</summary>
    public const string ShownGlow = "_Glow";

    /// <summary>Glows are soft, so a pixel for three units is enough.</summary>
    private const float GlowHeight = GraphicsDevice.UnitsHigh / 3;

    /// <summary>How far the first step of the blur spreads the light, squared, in pixels of the glow.</summary>
    private const float FirstVariance = 17 / 27f;

    /// <summary>The share of its colour that the glow gives to white things.</summary>
    private const float Colouring = .35f;

    /// <summary>Finds the bright parts and blurs them a first time. Small passes cost more by their number than by their pixels.</summary>
    private readonly Material parts = new("BloomParts");

    private readonly Material blur = new("BloomBlur");
    private readonly Material join = new("BloomJoin");

    /// <summary>The glow that <see cref="shownBy"/> adds.</summary>
    private RenderTexture? shown;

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

    /// <summary>
    /// A material with the shader "RoomQuad" that shows the image, and can add the glow meanwhile. This saves a copy of the whole image.
    /// </summary>
    public Material? shownBy;

    public override bool keepsImage => shownBy is not null && LargeAmount == 0 && BlendMode == BlendingMode.Add;

    /// <summary>Only the screen shows the image, and no other effect follows.</summary>
    public bool isLast;

    public override bool canWait => isLast;

    /// <summary>What still has to be done to the image, if <see cref="shownBy"/> does it.</summary>
    public Material? stillToDo => enabled && !changesNothing && keepsImage && shown is not null ? join : null;

    public override bool changesNothing => MasterAmount == 0 || MediumAmount == 0 && LargeAmount == 0;

    public override float ReachIn(RenderTexture image)
    {
        var (radius, scale) = (KernelSize * MediumKernelScale, GlowHeight / image.height);
        if (LargeAmount != 0)
            radius = Math.Max(radius, KernelSize * LargeKernelScale);
        // Only a fiftieth of the light comes from further away, and may be a frame old.
        return 2 * MathF.Sqrt(Variance(scale * radius)) * GraphicsDevice.UnitsHigh / GlowHeight;
    }

    public override void Draw(RenderTexture source, RenderTexture target)
    {
        var scale = GlowHeight / source.height;
        var spread = Variance(scale * KernelSize * MediumKernelScale);
        var strength = .5f * MasterAmount * MediumAmount;
        parts.SetFloat("_Param2", Threshold);
        // A single glow gets its colour in its last step, where it has fewer pixels than the image.
        var light = MathF.Abs(strength) * new Vector4(Tint.r, Tint.g, Tint.b, 1);
        parts.SetVector("_Param1", light);
        blur.SetVector("_Param1", light);
        var medium = Blur(source, spread, parts, limited: LargeAmount == 0);
        var large = LargeAmount != 0 ? Blur(medium, Math.Max(0, Variance(scale * KernelSize * LargeKernelScale) - spread), blur) : null;

        var strongest = Math.Max(.001f, Math.Max(Tint.r, Math.Max(Tint.g, Tint.b)));
        join.SetVector("_Hue", Colouring * (new Vector4(Tint.r, Tint.g, Tint.b, strongest) / strongest - Vector4.One));
        join.SetInt("_Screened", BlendMode == BlendingMode.Screen ? 1 : 0);
        join.SetTexture("_MediumBloom", medium);
        join.SetTexture("_LargeBloom", large);
        join.SetInt("_TwoGlows", large is null ? 0 : 1);
        join.SetVector(
            "_Param0",
            large is null ? new Vector4(MathF.Sign(strength), 0, 0, 0) : new Vector4(strength, .5f * MasterAmount * LargeAmount, 0, 0)
        );
        join.SetColor("_Param1", Tint);
        if (keepsImage)
        {
            if (shown is not null)
                GraphicsDevice.ReleaseTemporary(shown);
            shown = medium;
            shownBy!.TakeFrom(join);
            shownBy.SetInt(ShownGlow, 1);
            return;
        }
        GraphicsDevice.Blit(source, target, join);

        GraphicsDevice.ReleaseTemporary(medium);
        if (large is not null)
            GraphicsDevice.ReleaseTemporary(large);
    }

    /// <summary>How far a blur with this radius spreads the light, squared, in pixels of the glow.</summary>
    private static float Variance(float radius)
    {
        var steps = radius switch
        {
            < 10 => radius * .1f * 1.468417f,
            < 36.3287f => radius * .127368f + .194737f,
            _ => MathF.Sqrt(radius) * .8f,
        };
        return FirstVariance * (MathF.Pow(2, Math.Max(0, steps)) - 1);
    }

    /// <summary>Spreads the light in steps that reach further and further, so that no pattern shows.</summary>
    private RenderTexture Blur(RenderTexture source, float variance, Material first, bool limited = false)
    {
        var steps = Math.Max(1, (int)MathF.Round(MathF.Log2(1 + variance / FirstVariance)));
        var reach = MathF.Sqrt(variance / FirstVariance / (MathF.Pow(2, steps) - 1));
        var now = source;
        for (var i = 0; i < steps; i++, reach *= 1.4142135f)
        {
            var next = Glow();
            var sign = i % 2 == 0 ? 1 : -1;
            var step = i == 0 ? first : blur;
            step.SetVector("_Param0", new Vector4(sign * reach * 4 / 3, reach / 3, sign * reach / 3, -reach * 4 / 3));
            step.SetInt("_Limited", i == steps - 1 && limited ? 1 : 0);
            GraphicsDevice.Blit(now, next, step);
            if (now != source)
                GraphicsDevice.ReleaseTemporary(now);
            now = next;
        }
        return now;
    }

    private static RenderTexture Glow() =>
        GraphicsDevice.GetTemporary((int)(GraphicsDevice.UnitsWide / 3), (int)GlowHeight, filter: TextureFilter.Bilinear);
}
