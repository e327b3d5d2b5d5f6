/*
 * Holds the settings for the border, tint and opacity of the players' hands and decides which of
 * them apply together. The Has methods are named in the attributes and gate the values that depend
 * on another: a colour needs a border or tint, and the pulse range needs a pulsing border. Decode
 * then fills gaps for levels up to version 65.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets the border, colour and opacity of the players' hands.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_PaintHands : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, Hand]
    public Hand hands { get; set; } = Hand.Right;

    [JsonProperty, ToggleGroup]
    public BorderType? border { get; set; } = BorderType.None;

    [JsonProperty(enableIfMethod: nameof(HasBorder))]
    public ColorOrPalette borderColor { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(HasBorder)), ToggleGroup, Off]
    public bool? borderPulse { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(HasPulse))]
    public float borderPulseMin { get; set; } = 0.1f;

    [JsonProperty(enableIfMethod: nameof(HasPulse))]
    public float borderPulseMax { get; set; } = 1;

    [JsonProperty, ToggleGroup]
    public bool? tint { get; set; } = false;

    [JsonProperty(enableIfMethod: nameof(HasTint))]
    public ColorOrPalette tintColor { get; set; } = Color.white;

    [JsonProperty, IntInfo(0, 100), SliderAlpha]
    public int? opacity { get; set; } = 100;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public bool HasBorder() => border is BorderType.Outline or BorderType.Glow;

    /// <summary>
    /// Null counts as no pulse, and a border of None or null disables the range even while
    /// borderPulse is true.
    /// </summary>
    public bool HasPulse() => HasBorder() && borderPulse == true;

    public bool HasTint() => tint == true;

    protected override void Decode(EventFields fields)
    {
        // The base has to read the fields first, because the defaults below replace only what is
        // still null afterwards.
        base.Decode(fields);
        // Version 65 itself still gets the defaults; from 66 on a null is kept.
        if (ZVLevelData.currentVersion > 65)
            return;
        // An absent value was the ordinary one then, not "leave as it is".
        border ??= BorderType.None;
        tint ??= false;
        opacity ??= 100;
    }
}
