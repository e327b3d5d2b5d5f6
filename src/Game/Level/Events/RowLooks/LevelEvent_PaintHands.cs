/*
 * Tints the hands' sprites, draws or removes their borders and sets their opacity, in each chosen
 * room. Run works out the target colours once, then TintArm starts the tweens for each sprite of
 * each targeted arm. In border, tint and opacity null means no change, while None and false mean a
 * tween to clear. Decode fills in the nulls of files up to version 65 so that they keep their
 * meaning.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets the border, colour and opacity of the players' hands.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.VisualFX])]
public sealed class LevelEvent_PaintHands : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, Hand]
    public Hand hands { get; set; } = Hand.Right;

    [JsonProperty, ToggleGroup(icons: true)]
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

    /// <summary>
    /// False for null as well as for None, so Run checks border for null before it asks.
    /// </summary>
    public bool HasBorder() => border is BorderType.Outline or BorderType.Glow;

    public bool HasPulse() => HasBorder() && borderPulse == true;

    public bool HasTint() => tint == true;

    public override string GetTooltipText() => ZVString.GetEnumValue(hands);

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (fields.Version > 65)
            return;
        // In old files an absent value means the default value. Today it means that the value doesn't change.
        border ??= BorderType.None;
        tint ??= false;
        opacity ??= 100;
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // Stays null when border is null, and TintArm then skips the border. None gives
            // Color.clear instead, which takes away a border that is there.
            Color? borderTo = null;
            if (border is not null)
                borderTo = HasBorder() ? borderColor.ToColor() : Color.clear;
            Color? tintTo = null;
            if (tint is not null)
                tintTo = HasTint() ? tintColor.ToColor() : Color.clear;
            foreach (var roomIndex in rooms)
            foreach (var arm in game.GetHandControllerFromInt(roomIndex).Targets(hands))
                TintArm(arm, borderTo, tintTo);
        });

    private void TintArm(ZVArm arm, Color? borderTo, Color? tintTo)
    {
        var seconds = Seconds(duration);
        foreach (var sprite in arm.allSprites)
        {
            if (borderTo is { } wanted)
            {
                // Sprites in dontOutline get a clear line even when the rest of the arm gets a
                // border. The line's alpha, 0 for them, also goes to the pulse below.
                var line = arm.dontOutline.Contains(sprite) ? Color.clear : wanted;
                sprite.SetBorderType(border == BorderType.Outline);
                sprite.TweenBorder(line, seconds, ease);
                // Without a border the pulse is false, whatever borderPulse holds. With one, a
                // null borderPulse is passed on as null.
                scrVolumeTracker.Replace(
                    ref sprite.borderGlowTracker,
                    HasBorder() ? borderPulse : false,
                    () => sprite.shaderData.borderColor,
                    v => sprite.shaderData.borderColor = v,
                    borderPulseMin,
                    borderPulseMax,
                    line.a
                );
            }
            if (tintTo is { } color)
                sprite.TweenTint(color, seconds, ease);
            // The f keeps the fraction: 50 becomes 0.5, where whole-number division would give 0
            // for everything below 100.
            if (opacity is { } percent)
                sprite.TweenOpacity(percent / 100f, seconds, ease);
        }
    }
}
