namespace Zomvara;

/// <summary>
/// How a drawn thing is printed. Things that share a record all follow it: whoever shows it copies it into its renderers at the end of a
/// frame in which it changed.
/// </summary>
public sealed class ZVShaderProperties
{
    public const string OverlayColorProperty = "_ColorOverlay";
    public const string AdditiveColorProperty = "_AdditiveColor";
    public const string GlowColorProperty = "_GlowColor";
    public const string GlowPowerProperty = "_GlowPower";
    public const string OutlineProperty = "_Outline";
    public const string OpacityProperty = "_Opacity";
    public const string FlashProperty = "_Flash";
    public const string OverlayTexturePower = "_OverlayTexturePower";
    public const string OverlayTexture = "_OverlayTexture";
    public const string NoiseTexturePower = "_NoiseTexturePower";
    public const string NoiseTexture = "_NoiseTexture";
    public const string PixelScaleProperty = "_PixelScale";
    public const string GreyscaleProperty = "_Greyscale";
    public const string HideOutlineProperty = "_HideOutline";
    public const string GlowTexProperty = "_GlowTex";
    public const string OutlineTexProperty = "_OutlineTex";
    public const string UVBoundsProperty = "_UVBounds";

    public int frameChanged { get; private set; }

    /// <summary>Counts up with each change: a frame number alone would lose a second one in the same frame.</summary>
    public int version { get; private set; }

    private Color _overlayColor = Color.clear;

    private Color _additiveColor = Color.clear;

    private Color _borderColor = Color.clear;
    private float _glowPower = 1;
    private float _opacity = 1;
    private float _black;
    private float _overlayTexturePower;
    private float _noiseTexturePower;
    private int _outline;
    private int _greyscale;
    private Texture? _overlayTexture;
    private Texture? _noiseTexture;
    private Blend _blend = Blend.Normal;

    public ZVShaderProperties() => frameChanged = ZVTime.currentFrame;

    /// <summary>Shows only once something of it was set.</summary>
    public ZVShaderProperties(Color overlayColor, Color borderColor, float glowPower, bool borderType)
    {
        _overlayColor = overlayColor;
        _borderColor = borderColor;
        _glowPower = glowPower;
        _outline = borderType ? 1 : 0;
        frameChanged = -1;
    }

    /// <summary>Laid over the picture; its alpha is the strength.</summary>
    public Color overlayColor
    {
        get => _overlayColor;
        set => Set(ref _overlayColor, value);
    }
    public Color additiveColor
    {
        get => _additiveColor;
        set => Set(ref _additiveColor, value);
    }
    public Color borderColor
    {
        get => _borderColor;
        set => Set(ref _borderColor, value);
    }
    public float glowPower
    {
        get => _glowPower;
        set => Set(ref _glowPower, value);
    }
    public float opacity
    {
        get => _opacity;
        set => Set(ref _opacity, value);
    }

    /// <summary>1 is a hard border, 0 a glow.</summary>
    public int outline
    {
        get => _outline;
        set => Set(ref _outline, value);
    }

    /// <summary>Towards the dark print, 0 to 1.</summary>
    public float black
    {
        get => _black;
        set => Set(ref _black, value);
    }
    public int greyscale
    {
        get => _greyscale;
        set => Set(ref _greyscale, value);
    }
    public float overlayTexturePower
    {
        get => _overlayTexturePower;
        set => Set(ref _overlayTexturePower, value);
    }
    public Texture? overlayTexture
    {
        get => _overlayTexture;
        set => Set(ref _overlayTexture, value);
    }
    public float noiseTexturePower
    {
        get => _noiseTexturePower;
        set => Set(ref _noiseTexturePower, value);
    }
    public Texture? noiseTexture
    {
        get => _noiseTexture;
        set => Set(ref _noiseTexture, value);
    }
    public Blend blend
    {
        get => _blend;
        set => Set(ref _blend, value);
    }

    /// <summary>Takes over everything but the blending.</summary>
    public void CopyFrom(ZVShaderProperties other)
    {
        _overlayColor = other._overlayColor;
        _additiveColor = other._additiveColor;
        _borderColor = other._borderColor;
        _glowPower = other._glowPower;
        _opacity = other._opacity;
        _outline = other._outline;
        _black = other._black;
        _greyscale = other._greyscale;
        _overlayTexturePower = other._overlayTexturePower;
        _overlayTexture = other._overlayTexture;
        _noiseTexturePower = other._noiseTexturePower;
        _noiseTexture = other._noiseTexture;
        SetFrameChanged();
    }

    public void SetPropertiesInRenderer(Renderer renderer)
    {
        if (LookOf(renderer) is not { } look)
            return;
        // In the dark print, a tint is darker, too. Its own tones do half of that already.
        look.overlay = Color.Lerp(_overlayColor, Color.black.WithAlpha(_overlayColor.a), Math.Clamp(_black, 0, 1) / 2);
        look.additive = _additiveColor;
        look.border = _borderColor;
        // Beds are full of colour: in a flat one nobody would see the beats.
        look.overlayKeepsLines = true;
        look.glowPower = _glowPower;
        look.opacity = _opacity;
        look.outline = _outline != 0;
        // There is no half dark print: a flash of the black switches it on and off.
        look.black = _black >= 0.5f ? 1 : 0;
        look.greyscale = _greyscale;
        look.overlayTexturePower = _overlayTexturePower;
        look.noiseTexturePower = _noiseTexturePower;
        look.overlayTexture = _overlayTexture ?? look.overlayTexture;
        look.noiseTexture = _noiseTexture ?? look.noiseTexture;
        if (renderer is SpriteRenderer sprite)
            sprite.blend = _blend;
    }

    public override string ToString() => "[ZVShaderProperties ]";

    /// <summary>The renderer's own record, made on first use; none for lines and particles.</summary>
    public static SpriteLook? LookOf(Renderer renderer) =>
        renderer switch
        {
            SpriteRenderer sprite => sprite.look ??= new SpriteLook(),
            MeshRenderer mesh => mesh.look ??= new SpriteLook(),
            _ => null,
        };

    private void Set<T>(ref T field, T value)
    {
        field = value;
        SetFrameChanged();
    }

    private void SetFrameChanged()
    {
        frameChanged = ZVTime.currentFrame;
        version++;
    }
}
