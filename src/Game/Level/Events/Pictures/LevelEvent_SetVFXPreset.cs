/*
 * Describes one visual effect with its settings, and switches it on or off in the chosen rooms.
 * Which settings count depends on the preset's VFXInfo: the Enable methods read it, and both the
 * editor attributes and Decode go by them. After decoding, Prepare notes the effect in each room
 * for preloading. Then RunPrebar or Run, depending on the preset, calls Switch, which turns the
 * settings into a call on the current level.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Switches an effect of the rooms on or off.</summary>
[LevelEventInfo(sortOffset: -10, roomsUsage: RoomsUsage.ManyRooms, categories: [EventCategory.VisualFX])]
public sealed class LevelEvent_SetVFXPreset : LevelEvent_Base, IDurationHaver
{
    private const float DefaultThreshold = 0.3f;
    private const float Full = 100;

    [JsonProperty, Dropdown(multiline: true)]
    public ZVThemeFX preset { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableEnableIf)), ToggleGroup]
    public bool enable { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(EnableThresholdIf))]
    public float? threshold { get; set; } = DefaultThreshold;

    [JsonProperty(enableIfMethod: nameof(EnableIntensityIf)), FloatInfo(-9999, 9999), InputField("%")]
    public float? intensity { get; set; } = Full;

    [JsonProperty(enableIfMethod: nameof(EnableColorIf))]
    public ColorOrPalette? color { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(EnableAmountIf))]
    public Float2? amount { get; set; } = Float2.one;

    [JsonProperty(enableIfMethod: nameof(EnableXYSpeedIf))]
    public Float2? xySpeed { get; set; } = Float2.zero;

    [JsonProperty(enableIfMethod: nameof(EnableSpeedIf)), FloatInfo(-9999, 9999), InputField("%")]
    public float? speedPerc { get; set; } = Full;

    [JsonProperty(enableIfMethod: nameof(EnableEaseIf)), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableEaseIf))]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>
    /// Looked up at each read, so it follows the preset when that changes.
    /// </summary>
    public VFXInfo presetInfo => ZVEditorConstants.VFXInfos.GetValueOrDefault(preset);

    /// <summary>
    /// DisableAll can only switch off, so it has no choice between on and off.
    /// </summary>
    public bool EnableEnableIf() => preset != ZVThemeFX.DisableAll;

    /// <summary>
    /// Needs an effect that is on and has a threshold. Decode uses this as well, so a value that
    /// fails the test is put back to its default there. The methods for intensity, colour, amount
    /// and speeds work the same way.
    /// </summary>
    public bool EnableThresholdIf() => enable && presetInfo.hasThreshold;

    public bool EnableIntensityIf() => enable && presetInfo.hasIntensity;

    public bool EnableColorIf() => enable && presetInfo.hasColor;

    public bool EnableAmountIf() => enable && presetInfo.hasXY;

    public bool EnableXYSpeedIf() => enable && presetInfo.hasXYSpeed;

    public bool EnableSpeedIf() => enable && presetInfo.hasSpeed;

    public bool EnableEaseIf() => enable && presetInfo.hasEase;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            ZVString.GetEnumValue(preset),
            enable ? null : ZVString.Get("editor.off"),
            EnableIntensityIf() && intensity is { } percent ? $"{percent}%" : null
        );

    protected override void Decode(EventFields fields)
    {
        // Preset and enable must be read before anything below, because the Enable methods depend
        // on them.
        base.Decode(fields);
        var floatX = fields["floatX"];
        var floatY = fields["floatY"];
        // The two separate numbers count only if both are there and the effect takes a pair.
        if (floatX.Exists && floatY.Exists && (EnableAmountIf() || EnableXYSpeedIf()))
            amount = new Float2(floatX.DecodeFloat(), floatY.DecodeFloat());
        // Has to stand between the step above, which may fill amount, and the defaults below,
        // which may reset it. With floatX 2 and floatY 0 in an event that is on, a missing xySpeed
        // becomes (2, 0).
        if (preset == ZVThemeFX.CustomScreenScroll && !fields.Has(nameof(xySpeed)))
            xySpeed = amount;

        // In files before version 67 an absent value means the default value. Today it means that the value doesn't change.
        var old = fields.Version <= 66;
        // For an effect that is on and has a threshold, null becomes 0.3 in version 66 but stays
        // null in version 67.
        if (!EnableThresholdIf() || (old && threshold is null))
            threshold = DefaultThreshold;
        if (!EnableIntensityIf() || (old && intensity is null))
            intensity = Full;
        if (!EnableColorIf() || (old && color is null))
            color = Color.white;
        if (!EnableSpeedIf() || (old && speedPerc is null))
            speedPerc = Full;
        if (!EnableAmountIf() || (old && amount is null))
            amount = Float2.one;
        // There is no case for old files here: a null stays null if the effect uses this pair.
        if (!EnableXYSpeedIf())
            xySpeed = Float2.zero;
        // Old drawings get black and full speed whatever the file says. This must follow the
        // defaults above, which could otherwise put white back.
        if (old && preset == ZVThemeFX.Drawing)
        {
            color = Color.black;
            speedPerc = Full;
        }
        if (old && preset == ZVThemeFX.RadialBlur)
            amount = Float2.one;
        UpdateRoomsUsage();
    }

    /// <summary>Whether the effect can be used for the layer above all rooms.</summary>
    public void UpdateRoomsUsage()
    {
        // Set before the rooms are sanitized, so that call already sees the usage of the current
        // preset.
        roomsUsage = presetInfo.roomsUsage;
        SanitizeRoomsData();
    }

    /// <summary>The rooms make what the effect shows before the level starts.</summary>
    public override IEnumerator<Wait> Prepare()
    {
        // Numbers without a room are skipped, and an effect that is already in the room's list
        // isn't added a second time.
        foreach (var number in rooms)
            if (game.rooms.ElementAtOrDefault(number) is { } room && !room.preloadedVFX.Contains(preset))
                room.preloadedVFX.Add(preset);
        return base.Prepare();
    }

    /// <summary>Runs ahead of the bar, because its beats need the counting voice.</summary>
    public override void RunPrebar()
    {
        base.RunPrebar();
        // Uses room 0 whatever rooms the event has. Run leaves this preset out, so it isn't
        // switched a second time on the beat.
        if (preset == ZVThemeFX.MiawMiaw)
            Switch(0);
    }

    public override void Run()
    {
        if (preset != ZVThemeFX.MiawMiaw)
            RunOnBeatInRooms(Switch);
    }

    private void Switch(int room)
    {
        var level = game.currentLevel;
        // DisableAll takes this branch only for the top camera. For an ordinary room it fails this
        // test and the next one, and goes to AddThemeFX as an effect of its own.
        if (preset == ZVThemeFX.DisableAll && room == scrVfxControl.TopCameraIndex)
        {
            foreach (var (fx, info) in ZVEditorConstants.VFXInfos)
                if (info.roomsUsage == RoomsUsage.ManyRoomsAndOnTop)
                    level.DisableThemeFX(fx, room);
        }
        else if (preset != ZVThemeFX.DisableAll && !enable)
            level.DisableThemeFX(preset, room);
        else
        {
            // A pair of 2 and an unused half is passed on as 2 and null. If the whole pair is
            // null, both are null.
            var pair = presetInfo.hasXYSpeed ? xySpeed : amount;
            // Percent become a factor, so 100 gives 1, and null stays null through the division.
            var extra = presetInfo.hasSpeed ? speedPerc / 100 : null;
            // Speed and threshold share one argument of AddThemeFX. For Bloom the threshold must
            // win, so it is set last.
            if (preset == ZVThemeFX.Bloom)
                extra = threshold;
            level.AddThemeFX(
                preset,
                room,
                pair is { xUsed: true } ? pair.Value.x : null,
                pair is { yUsed: true } ? pair.Value.y : null,
                intensity / 100,
                extra,
                ease,
                Seconds(duration),
                color?.ToColor()
            );
        }
    }
}
