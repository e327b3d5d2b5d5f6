/*
 * Holds the settings for a decoration's border, overlay colour and opacity, and loads, saves and
 * runs them. A null border, tint or opacity leaves that property as it is, while None or false
 * fades its colour to clear. Decode brings older levels into this form, and Encode adds what the
 * colour text can't hold, under keys that Decode reads back. Run then starts a tween for each
 * property that is set.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets the border, colour and opacity of a decoration.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed class LevelEvent_Tint : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, ToggleGroup(icons: true)]
    public BorderType? border { get; set; } = BorderType.None;

    [JsonProperty(enableIfMethod: nameof(EnableBorderColorIf))]
    public ColorOrPalette borderColor { get; set; } = Color.white;

    [JsonProperty(customLocalizationKey: "editor.TintRows.borderPulse", enableIfMethod: nameof(EnableBorderColorIf)), ToggleGroup, Off]
    public bool? borderPulse { get; set; } = true;

    [JsonProperty(customLocalizationKey: "editor.TintRows.borderPulseMin", enableIfMethod: nameof(EnableBorderPulseIf))]
    public float borderPulseMin { get; set; } = 0.1f;

    [JsonProperty(customLocalizationKey: "editor.TintRows.borderPulseMax", enableIfMethod: nameof(EnableBorderPulseIf))]
    public float borderPulseMax { get; set; } = 1;

    [JsonProperty, ToggleGroup]
    public bool? tint { get; set; } = false;

    [JsonProperty(enableIfMethod: nameof(EnableTintColorIf))]
    public ColorOrPalette tintColor { get; set; } = Color.white;

    [JsonProperty, IntInfo(0, 100), SliderAlpha]
    public int? opacity { get; set; } = 100;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public bool EnableBorderColorIf() => border is not (null or BorderType.None);

    /// <summary>
    /// The pulse has three states, and null counts here like false. Without a border to pulse, the
    /// limits stay disabled even if borderPulse is true.
    /// </summary>
    public bool EnableBorderPulseIf() => EnableBorderColorIf() && borderPulse == true;

    public bool EnableTintColorIf() => tint == true;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // The base call has to come first, because WithAlpha changes the colour that it read. The
        // key holds a percentage, so 50 becomes an alpha of 0.5. It is read in every version,
        // since Encode still writes it.
        if (fields[ZVEditorConstants.LegacyBorderOpacityKey] is { Exists: true } borderAlpha)
            borderColor = borderColor.WithAlpha(borderAlpha.DecodeFloat() * 0.01f);
        if (fields[ZVEditorConstants.LegacyTintOpacityKey] is { Exists: true } tintAlpha)
            tintColor = tintColor.WithAlpha(tintAlpha.DecodeFloat() * 0.01f);
        // From version 66 on, null has to survive loading. Filling it in there would make an event
        // reset properties that it should leave alone.
        if (fields.Version > 65)
            return;
        // In old files an absent value means the default value. Today it means that the value doesn't change.
        border ??= BorderType.None;
        tint ??= false;
        opacity ??= 100;
    }

    /// <summary>Writes an alpha outside 0 to 1 as a value of its own, because the text of a colour can't hold it.</summary>
    public override void Encode(LevelText text)
    {
        base.Encode(text);
        // An alpha of 1.5 is written as 150, which Decode turns back into 1.5. A null alpha fails
        // both comparisons, so nothing is added for it.
        if (borderColor.alpha is < 0 or > 1)
            text.Add(", ").Key(ZVEditorConstants.LegacyBorderOpacityKey).Add(borderColor.alpha.Value * 100);
        if (tintColor.alpha is < 0 or > 1)
            text.Add(", ").Key(ZVEditorConstants.LegacyTintOpacityKey).Add(tintColor.alpha.Value * 100);
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration() is not { } decoration)
                return;
            var look = decoration.look;
            // All three tweens share the ease, the target and the duration, so the properties
            // change together.
            var options = new TweenOptions { ease = ease, target = decoration };
            var seconds = Seconds(duration);
            if (border is { } kind)
                SetBorder(decoration, kind, seconds, options);
            if (tint is { } tinted)
            {
                var color = tinted ? tintColor.ToColor() : Color.clear;
                Tween.Replace(ref decoration.tintTween, Tween.To(() => look.overlay, v => look.overlay = v, color, seconds, options));
            }
            // The setting is a percentage and the look takes a fraction: 25 fades to 0.25.
            if (opacity is { } percent)
                Tween.Replace(
                    ref decoration.opacityTween,
                    Tween.To(() => look.opacity, v => look.opacity = v, percent / 100f, seconds, options)
                );
        });

    private void SetBorder(CustomSprite decoration, BorderType kind, float seconds, in TweenOptions options)
    {
        var look = decoration.look;
        var color = kind == BorderType.None ? Color.clear : borderColor.ToColor();
        // The outline switches at once, while the colour takes the whole duration to arrive.
        look.outline = kind == BorderType.Outline;
        Tween.Replace(ref decoration.borderTween, Tween.To(() => look.border, v => look.border = v, color, seconds, options));
        // The tracker writes the same border colour as the tween above, and gets the alpha of the
        // final colour, not of the current one. For None the pulse is forced off.
        scrVolumeTracker.Replace(
            ref decoration.borderGlowTracker,
            kind == BorderType.None ? false : borderPulse,
            () => look.border,
            v => look.border = v,
            borderPulseMin,
            borderPulseMax,
            color.a
        );
    }
}
