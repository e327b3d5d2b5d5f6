using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets which of a classic row's boxes are skipped, and which one is syncopated.</summary>
[LevelEventInfo(sortOffset: -1, defaultRow: 0, constantConditionalsOnly: true)]
public sealed partial class LevelEvent_SetRowXs : LevelEvent_Base
{
    /// <summary>One character a box: "x" skips it, "-" is an ordinary one, "b" and "r" bend and release the line.</summary>
    [JsonProperty, BeatModifiers(middleClick: true, rightClick: true, syncoBeat: true)]
    public string? pattern { get; set; } = "------";

    /// <summary>The syncopated box from 0, or -1.</summary>
    [JsonProperty, DontShow]
    public int syncoBeat { get; set; } = -1;

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), FloatInfo(0, 1)]
    public float syncoSwing { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), IntInfo(0, 200), Slider("%")]
    public int syncoVolume { get; set; } = 70;

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), IntInfo(0, 200), Slider("%")]
    public int syncoPitch { get; set; } = 100;

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), ToggleGroup]
    public SyncoStyle syncoStyle { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableModifierSoundIf)), Checkbox]
    public bool syncoPlayModifierSound { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(EnableModifierSoundIf)), Checkbox]
    public bool syncoPlayModifierOffSound { get; set; } = true;

    public bool EnableSyncoIf() => syncoBeat >= 0;

    public bool EnableModifierSoundIf() => syncoBeat >= 0 && syncoStyle == SyncoStyle.Chirp;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (ZVLevelData.currentVersion < 58)
            (syncoVolume, syncoPlayModifierSound, syncoPlayModifierOffSound) = (0, false, false);
        else if (ZVLevelData.currentVersion <= 63)
            syncoPlayModifierOffSound = fields[nameof(syncoPlayModifierSound)].IsTrue;
    }
}
