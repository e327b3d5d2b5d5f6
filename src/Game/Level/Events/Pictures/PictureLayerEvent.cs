using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows images from the level's folder in a layer of a room. They can lie there as tiles, and move.</summary>
public abstract class PictureLayerEvent : LevelEvent_Base, IDurationHaver
{
    protected Texture2D?[] textures = [];

    public abstract string[] image { get; set; }

    public abstract ContentMode contentMode { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIfTiled)), ToggleGroup]
    public TilingType tilingType { get; set; }

    /// <summary>The position in pixels. In files its two numbers are separate values.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableIfTiled), saveIfMethod: nameof(Never)), PositionPicker(switchUnits: false, units: "px")]
    public Float2 speed { get; set; } = Float2.zero;

    [JsonProperty(enableIfMethod: nameof(EnableIfTiled)), DontShow]
    public float scrollX
    {
        get => speed.x;
        set => speed = new Float2(value, speed.y);
    }

    [JsonProperty(enableIfMethod: nameof(EnableIfTiled)), DontShow]
    public float scrollY
    {
        get => speed.y;
        set => speed = new Float2(speed.x, value);
    }

    [JsonProperty(enableIfMethod: nameof(EnableIfTiled)), FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIntervalIf)), FloatInfo(0.01f), InputField("beats")]
    public float interval { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableIfTiled))]
    public Ease ease { get; set; } = Ease.Linear;

    public bool EnableFpsIf() => image.Length > 1;

    public bool EnableIfTiled() => contentMode == ContentMode.Tiled;

    public bool EnableIntervalIf() => tilingType == TilingType.Pulse;

    public bool Never() => false;

    protected virtual bool showsImages => true;

    public override IEnumerator<Wait> Prepare()
    {
        if (!showsImages)
            return base.Prepare();
        textures = new Texture2D?[image.Length];
        return PreparePictures(image, textures);
    }

    /// <summary>Old levels have one image instead of a list.</summary>
    protected virtual string[] ImagesOf(string single) => [single];

    protected override void Decode(EventFields fields)
    {
        var single = fields.TakeText(nameof(image));
        base.Decode(fields);
        if (single is not null)
            image = ImagesOf(single);
        // Only pulsing images have an interval, and only tiled images have a kind of movement.
        if (fields.Has(nameof(interval)) && !fields.Has(nameof(tilingType)))
            tilingType = TilingType.Pulse;
    }

    protected TextureLayer Layer(Color color, float fps) =>
        new(textures, contentMode, color, fps)
        {
            Tiling = tilingType,
            Speed = speed,
            Seconds = Seconds(duration),
            Ease = ease,
            PulseEvery = interval,
            FirstPulse = MeantBeat,
        };
}
