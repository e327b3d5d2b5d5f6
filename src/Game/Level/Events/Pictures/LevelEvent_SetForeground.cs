using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows images from the level's folder in front of rooms.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.Environment])]
public sealed class LevelEvent_SetForeground : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, Image]
    public string[] image { get; set; } = [];

    [JsonProperty]
    public ColorOrPalette color { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(EnableFpsIf)), FloatInfo(0)]
    public float fps { get; set; } = 30;

    [
        JsonProperty,
        Dropdown([
            nameof(ContentMode.ScaleToFill),
            nameof(ContentMode.AspectFit),
            nameof(ContentMode.AspectFill),
            nameof(ContentMode.Center),
            nameof(ContentMode.Tiled),
        ])
    ]
    public ContentMode contentMode { get; set; } = ContentMode.ScaleToFill;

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

    public override string GetTooltipText() => TooltipText.Names(image, 4);

    protected override void Decode(EventFields fields)
    {
        var single = fields.TakeText(nameof(image));
        base.Decode(fields);
        if (single is not null)
            image = single == "" ? [] : [single];
        // Only pulsing images have an interval, and only tiled images have a kind of movement.
        if (fields.Has(nameof(interval)) && !fields.Has(nameof(tilingType)))
            tilingType = TilingType.Pulse;
    }

    private Texture2D?[] textures = [];

    public override IEnumerator<Wait> Prepare()
    {
        textures = new Texture2D?[image.Length];
        return PreparePictures(image, textures);
    }

    public override void Run() =>
        RunOnBeatInRooms(room =>
        {
            var layer = Vfx.GetForegroundTextureLayer(room);
            if (textures.Length == 0)
                layer.Hide();
            else
                layer.Show(
                    new TextureLayer(textures, contentMode, color.ToColor(), fps)
                    {
                        Tiling = tilingType,
                        Speed = speed,
                        Seconds = Seconds(duration),
                        Ease = ease,
                        PulseEvery = interval,
                        FirstPulse = beat - 1,
                    }
                );
        });
}
