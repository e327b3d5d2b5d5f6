using Zomvara;

namespace ZVLevelEditor;

/// <summary>Whether the hit waits for a frozen pulse, or comes after a burning one.</summary>
public enum FreezeBurnMode
{
    None,
    Freezeshot,
    Burnshot,
}

public enum HoldCueType
{
    Auto,
    Early,
    Late,
}

/// <summary>A cue that runs along a oneshot row's line; the player presses one tick later.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, defaultRow: 0)]
public sealed partial class LevelEvent_AddOneshotBeat : LevelEvent_Base
{
    private const int MaxSubdivisions = 10;

    [JsonProperty, ToggleGroup(icons: true)]
    public OneshotPulseType pulseType { get; set; }

    [JsonProperty(saveIf: nameof(SaveModeIf)), ToggleGroup]
    public FreezeBurnMode freezeBurnMode { get; set; }

    /// <summary>Between loops; for freeze, burn and hold shots from the cue to the end.</summary>
    [JsonProperty(enableIfMethod: nameof(UsesInterval), saveIf: nameof(SaveIntervalIf)), InputField("beats")]
    public float interval { get; set; } = 2;

    /// <summary>From the cue to the hit.</summary>
    [JsonProperty, InputField("beats")]
    public float tick { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableDelayIf)), InputField("beats")]
    public float delay { get; set; }

    [JsonProperty(saveIf: nameof(SaveLoopsIf)), IntInfo(0)]
    public int loops { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSubdivisionsIf)), IntInfo(1, MaxSubdivisions)]
    public int subdivisions { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSubdivisionsIf)), Checkbox]
    public bool subdivSound { get; set; } = true;

    [JsonProperty(saveIf: nameof(SaveSkipshotIf)), Checkbox]
    public bool skipshot { get; set; }

    [JsonProperty(saveIf: nameof(SaveHoldIf)), Checkbox]
    public bool hold { get; set; }

    [JsonProperty(enableIfMethod: nameof(SaveHoldIf)), ToggleGroup]
    public HoldCueType holdCue { get; set; }

    /// <summary>How long the hits of a burn shot take together; 0 for the usual time.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableOverrideIf), saveIf: nameof(SaveOverrideIf)), InputField("beats")]
    public float subdivTickOverride { get; set; }

    [JsonProperty, Sound(optionsMethod: nameof(SoundOptions)), Off]
    public SoundDataStruct? sound { get; set; } = new("Shaker");

    public bool UsesInterval() => freezeBurnMode != FreezeBurnMode.None || loops > 0 || skipshot || hold;

    public bool SaveIntervalIf() => interval > 0;

    public bool SaveModeIf() => freezeBurnMode != FreezeBurnMode.None;

    public bool EnableDelayIf() => freezeBurnMode == FreezeBurnMode.Freezeshot;

    public bool SaveLoopsIf() => loops > 0;

    public bool EnableSubdivisionsIf() => pulseType is OneshotPulseType.Square or OneshotPulseType.Triangle;

    public bool SaveSkipshotIf() => skipshot;

    public bool SaveHoldIf() => hold;

    public bool EnableOverrideIf() =>
        freezeBurnMode == FreezeBurnMode.Burnshot && pulseType == OneshotPulseType.Triangle && subdivisions >= 2;

    public bool SaveOverrideIf() => subdivTickOverride > 0;

    public List<string> SoundOptions() => SoundChoices.BeatSounds;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (fields["squareSound"] is { Exists: true } square)
            subdivSound = square.DecodeBool();
        if (freezeBurnMode == FreezeBurnMode.None && delay > 0)
        {
            // Freeze shots once had no mode, counted the delay into the interval and stood where the cue began.
            freezeBurnMode = FreezeBurnMode.Freezeshot;
            interval -= delay;
            beat += interval - tick;
        }
        if (freezeBurnMode == FreezeBurnMode.Burnshot && delay > 0)
            (tick, delay) = (tick - delay, 0);
        if (ZVLevelData.currentVersion <= 58 && freezeBurnMode == FreezeBurnMode.None && loops <= 0 && skipshot && interval == 2)
            interval = 2 * tick;
        Validate();
    }

    public override void Encode(LevelText text)
    {
        Validate();
        base.Encode(text);
    }

    /// <summary>Brings the numbers in line with the kind of shot.</summary>
    public void Validate()
    {
        loops = Math.Max(loops, 0);
        tick = Math.Max(tick, 0);
        if (freezeBurnMode == FreezeBurnMode.Freezeshot)
        {
            if (!(delay > 0))
                delay = 0.5f;
            interval = Math.Max(interval, 0);
        }
        else
        {
            delay = 0;
            interval = UsesInterval() ? Math.Max(interval, 0) : 2 * tick;
        }
        subdivisions = pulseType switch
        {
            OneshotPulseType.Square => 1,
            OneshotPulseType.Triangle => Math.Clamp(subdivisions, 1, MaxSubdivisions),
            _ => 0,
        };
        if (!EnableOverrideIf())
            subdivTickOverride = 0;
    }
}
