using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, scales and turns a decoration.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed partial class LevelEvent_Move : LevelEvent_Base, IDurationHaver
{
    // The sheet of this character was 19 x 37 with a picture of 16 x 31 when levels of version 64 were made.
    private const float OldWidthShare = 16f / 19f,
        OldHeightShare = 31f / 37f,
        Middle = 50;

    [JsonProperty("position"), ExpPositionPicker(percent: false)]
    public FloatExpression2? spritePosition { get; set; } = new(50, 50);

    [JsonProperty, ExpPositionPicker, Off]
    public FloatExpression2? scale { get; set; } = new(1, 1);

    [JsonProperty, InputField("º"), Off]
    public FloatExpression? angle { get; set; } = 0;

    [JsonProperty, PositionPicker(crosshair: true), Off]
    public Float2? pivot { get; set; } = new Float2(50, 50);

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>The decoration that the event names.</summary>
    public LevelEvent_MakeSprite? makeSprite =>
        ZVLevelData.current is { } level ? level.sprites.ElementAtOrDefault(level.IndexOfSprite(target)) : null;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (ZVLevelData.currentVersion > 64 || pivot is not { } old || makeSprite?.character != Character.Beans)
            return;
        pivot = old with
        {
            x = old.xUsed ? (old.x - Middle) * OldWidthShare + Middle : old.x,
            y = old.yUsed ? (old.y - Middle) * OldHeightShare + Middle : old.y,
        };
    }
}
