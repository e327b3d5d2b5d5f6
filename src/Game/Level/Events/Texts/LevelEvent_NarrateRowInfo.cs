using Zomvara;

namespace ZVLevelEditor;

public enum NarrateSkipBeats
{
    On,
    Custom,
    Off,
}

/// <summary>Tells players who use narration about a row, with its sound.</summary>
[LevelEventInfo(sortOffset: -1, defaultRow: 0)]
public sealed partial class LevelEvent_NarrateRowInfo : LevelEvent_Base
{
    [JsonProperty]
    public NarrateInfoType infoType { get; set; }

    [JsonProperty, Checkbox]
    public bool soundOnly { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSkipBeatsIf)), ToggleGroup]
    public NarrateSkipBeats narrateSkipBeats { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableUnstableIf)), Checkbox]
    public bool skipsUnstable { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnablePatternIf)), BeatModifiers]
    public string? customPattern { get; set; } = "------";

    [JsonProperty, ToggleGroup(options: [nameof(ZVPlayer.AutoDetect), nameof(ZVPlayer.P1), nameof(ZVPlayer.P2)])]
    public ZVPlayer customPlayer { get; set; } = ZVPlayer.AutoDetect;

    [JsonProperty(enableIfMethod: nameof(EnableRowLengthIf)), IntInfo(1, 7), Off]
    public int? customRowLength { get; set; } = 7;

    public bool EnableSkipBeatsIf() => infoType != NarrateInfoType.Disconnect;

    public bool EnableUnstableIf() => EnableSkipBeatsIf() && narrateSkipBeats != NarrateSkipBeats.Off;

    public bool EnablePatternIf() => EnableSkipBeatsIf() && narrateSkipBeats == NarrateSkipBeats.Custom;

    public bool EnableRowLengthIf() => isAdvanced || customRowLength.HasValue;
}
