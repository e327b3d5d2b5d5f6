namespace Zomvara.Engine;

/// <summary>Factors of blending. Level files store these numbers.</summary>
public enum BlendFactor
{
    Zero = 0,
    One = 1,
    DstColor = 2,
    SrcColor = 3,
    OneMinusDstColor = 4,
    SrcAlpha = 5,
    OneMinusSrcColor = 6,
    DstAlpha = 7,
    OneMinusDstAlpha = 8,
    SrcAlphaSaturate = 9,
    OneMinusSrcAlpha = 10,
}

/// <summary>
/// How a drawn colour is combined with the one beneath it. Shaders output premultiplied colours, so the usual pair is One,
/// OneMinusSrcAlpha.
/// </summary>
public readonly record struct Blend(BlendFactor first, BlendFactor second)
{
    public static readonly Blend Normal = new(BlendFactor.One, BlendFactor.OneMinusSrcAlpha);

    /// <summary>Nothing of what lies beneath stays. This is faster where nothing is transparent.</summary>
    public static readonly Blend Replace = new(BlendFactor.One, BlendFactor.Zero);
    public static readonly Blend Additive = new(BlendFactor.One, BlendFactor.One);
    public static readonly Blend Multiply = new(BlendFactor.DstColor, BlendFactor.OneMinusSrcAlpha);
    public static readonly Blend Invert = new(BlendFactor.OneMinusDstColor, BlendFactor.OneMinusSrcAlpha);
}
