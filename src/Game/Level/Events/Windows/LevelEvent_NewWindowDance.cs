/*
 * Gives a window a new dance preset, or moves it to a place, on the event's beat. Decode first
 * converts values from older files to the units and meanings that the rest of the code relies on.
 * The Enable methods say which properties matter for the chosen preset, and the tooltip follows
 * some of them. Run finds the window, and Dance converts percent, degrees and beats into the
 * dancer's units, then calls ChangePreset, SetPivot if needed, and UpdatePreset in this order.
 */
using System.Numerics;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Whether a window's position means its centre or its edges.</summary>
public enum ReferenceType
{
    Center,
    Edge,
}

/// <summary>Moves a window: to a place, or in a pattern.</summary>
[LevelEventInfo(dancesWindows: true, categories: [EventCategory.VisualFX])]
public sealed partial class LevelEvent_NewWindowDance : LevelEvent_Base, IDurationHaver
{
    private static readonly Float2 middle = new(0.5f, 0.5f);

    [JsonProperty]
    public WindowDancePreset preset { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnablePresetBehaviorIf)), ToggleGroup]
    public SamePresetBehavior samePresetBehavior { get; set; } = SamePresetBehavior.Reset;

    /// <summary>The position, in percent of the area in which windows move.</summary>
    [JsonProperty, PositionPicker(switchUnits: false, units: "%")]
    public Float2 position { get; set; } = new(50, 50);

    [JsonProperty(enableIfMethod: nameof(EnableReferenceIf)), ToggleGroup(icons: true)]
    public ReferenceType reference { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSpeedIf)), InputField("%/beat")]
    public float speed { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableUseCircleIf)), Checkbox]
    public bool useCircle { get; set; }

    /// <summary>
    /// Null means that the event doesn't set an amplitude, which differs from 0; see the flags in
    /// Dance.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableAmplitudeIf)), InputField("%"), Off]
    public float? amplitude { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableAmplitudeVectorIf)), PositionPicker(switchUnits: false, units: "%")]
    public Float2 amplitudeVector { get; set; } = Float2.zero;

    [JsonProperty(enableIfMethod: nameof(EnableAngleIf)), InputField("º"), Off]
    public float? angle { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableFrequencyIf)), InputField("/beat")]
    public float frequency { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnablePeriodIf)), InputField("beats")]
    public float period { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSubEaseIf))]
    public Ease subEase { get; set; } = Ease.Linear;

    [JsonProperty(enableIfMethod: nameof(EnableEaseTypeIf)), ToggleGroup(icons: true)]
    public EasingType easeType { get; set; }

    [JsonProperty("easingDuration"), InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>Older files have no window number, because there was only one window.</summary>
    public int window => tab == Tab.Windows ? y : 0;

    public bool presetBehaviorIsKeep => samePresetBehavior == SamePresetBehavior.Keep;
    /// <summary>
    /// ShakePer takes an amplitude for each axis, and so does an Ellipse that isn't a circle;
    /// otherwise the single amplitude counts for both axes.
    /// </summary>
    public bool amplitudeIsVector => preset == WindowDancePreset.ShakePer || (preset == WindowDancePreset.Ellipse && !useCircle);

    public bool EnablePresetBehaviorIf() => preset != WindowDancePreset.Move;

    public bool EnableReferenceIf() => preset == WindowDancePreset.Move;

    /// <summary>
    /// The or belongs to the pattern and binds tighter than &amp;&amp;, so Keep switches this off
    /// for Wrap and Ellipse alike. The methods below with this form work the same.
    /// </summary>
    public bool EnableSpeedIf() => preset is WindowDancePreset.Wrap or WindowDancePreset.Ellipse && !presetBehaviorIsKeep;

    public bool EnableUseCircleIf() => preset == WindowDancePreset.Ellipse;

    public bool EnableAmplitudeIf() => preset != WindowDancePreset.Move && !amplitudeIsVector;

    public bool EnableAmplitudeVectorIf() => amplitudeIsVector;

    /// <summary>
    /// Here Keep matters for Wrap only, because of the parentheses; Sway and Ellipse have an angle
    /// either way.
    /// </summary>
    public bool EnableAngleIf() =>
        preset is WindowDancePreset.Sway or WindowDancePreset.Ellipse || (preset == WindowDancePreset.Wrap && !presetBehaviorIsKeep);

    public bool EnableFrequencyIf() =>
        preset is WindowDancePreset.Sway or WindowDancePreset.Wrap or WindowDancePreset.ShakePer && !presetBehaviorIsKeep;

    public bool EnablePeriodIf() => preset == WindowDancePreset.ShakePer && !presetBehaviorIsKeep;

    public bool EnableSubEaseIf() => preset is WindowDancePreset.Sway or WindowDancePreset.ShakePer && !presetBehaviorIsKeep;

    public bool EnableEaseTypeIf() => preset == WindowDancePreset.Sway && !presetBehaviorIsKeep;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            ZVString.GetEnumValue(preset),
            TooltipText.Named("editor.NewWindowDance.position", position),
            EnableSpeedIf() ? TooltipText.Named("editor.NewWindowDance.speed", speed, ZVString.Get("editor.%/beat")) : null,
            EnableAmplitudeIf() ? TooltipText.Named("editor.NewWindowDance.amplitude", amplitude, "%") : null,
            EnableFrequencyIf() ? TooltipText.Named("editor.NewWindowDance.frequency", frequency, ZVString.Get("editor./beat")) : null
        );

    protected override void Decode(EventFields fields)
    {
        // The upgrades below rework the values read here, so this has to come first.
        base.Decode(fields);
        if (fields.Version <= 55)
            UpgradeOldDance(fields["usePosition"]);
        // Dance divides speed by 100, so an old 0.5 has to become 50 to stay the same. An Ellipse
        // from a file up to version 55 passes through both upgrades.
        if (fields.Version <= 62 && preset == WindowDancePreset.Ellipse)
            speed *= 100;
    }

    public override void Run()
    {
        // The window is looked up when the beat comes; a number without a window gives null, and
        // Dance then does nothing.
        if (game.windowChoreographer is { } choreographer)
            RunOnBeat(() => Dance(choreographer.dancers.ElementAtOrDefault(window)));
    }

    private void Dance(WindowDancer? dancer)
    {
        if (dancer is null)
            return;
        var wide = new Float2(amplitude ?? 0, amplitude ?? 0);
        if (amplitudeIsVector)
            wide = amplitudeVector;
        var seconds = Seconds(duration);
        // Percent become shares and degrees become radians. Rates per beat are divided by the
        // length of a beat: with a crotchet of 0.5, a speed of 50 gives 50 / 100 / 0.5 = 1.
        var dance = new WindowDancePresetInfo
        {
            preset = preset,
            samePresetBehavior = preset == WindowDancePreset.Move ? SamePresetBehavior.Keep : samePresetBehavior,
            pos = Share(position),
            amplitude = Share(wide),
            speed = speed / 100 / conductor.unscaledCrotchet,
            angle = (angle ?? 0) * MathF.PI / 180,
            frequency = frequency / conductor.unscaledCrotchet,
            period = Seconds(period),
            easeType = easeType,
            subEase = subEase,
            easeDur = seconds,
            ease = ease,
        };
        // An unset amplitude went into the dance as 0. The flags mark which values were really
        // given, so that such a 0 can be told from a chosen one.
        var usesWide = amplitudeIsVector || amplitude.HasValue;
        dancer.ChangePreset(dance, position.xUsed, position.yUsed, angle.HasValue, usesWide && wide.xUsed, usesWide && wide.yUsed);
        // Only a window that moves to a place can lie against an edge.
        if (preset == WindowDancePreset.Move && reference == ReferenceType.Edge)
            dancer.SetPivot(middle, ReferenceType.Edge, ReferenceType.Edge, seconds, ease);
        else if (!dancer.pivotIsInCenterMode)
            dancer.SetPivot(middle, ReferenceType.Center, ReferenceType.Center, seconds, ease);
        dancer.UpdatePreset();
        game.windowDanceEventCalled = true;

        static Vector2 Share(Float2 percent) => new(percent.xUsed ? percent.x / 100 : 0, percent.yUsed ? percent.y / 100 : 0);
    }

    private void UpgradeOldDance(JsonValue usePosition)
    {
        // Only files with usePosition get this: "Current", in upper or lower case, also clears the
        // position.
        if (usePosition.Exists)
        {
            samePresetBehavior = SamePresetBehavior.Reset;
            if (string.Equals(usePosition.DecodeString(), "Current", StringComparison.OrdinalIgnoreCase))
                position = Float2.empty;
        }
        // The remainder is taken first: 450 gives 90 - 90 = 0, and 30 gives 60. Null stays null.
        if (angle is { } old)
            angle = 90 - old % 360;
        switch (preset)
        {
            case WindowDancePreset.Sway:
                subEase = ease;
                // A duration of 4 beats becomes 0.25 per beat; 0 would divide by zero and gives 0
                // instead.
                frequency = duration == 0 ? 0 : 1 / duration;
                break;
            case WindowDancePreset.ShakePer:
                subEase = ease;
                // The order matters, as each value is read before it is overwritten: period 0.25
                // and duration 4 become frequency 4, period 4 and duration 0. The lower limit of
                // 0.001 keeps the frequency at 1000 or less.
                frequency = (float)(1 / Math.Max((double)period, 0.001));
                period = duration;
                duration = 0;
                break;
            case WindowDancePreset.Wrap:
                amplitude *= 2;
                amplitudeVector = amplitudeVector with { x = amplitudeVector.x * 2, y = amplitudeVector.y * 2 };
                break;
        }
    }
}
