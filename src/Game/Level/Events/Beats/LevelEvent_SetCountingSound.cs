using Zomvara;

namespace ZVLevelEditor;

/// <summary>Chooses the voice that counts a row's beats, or switches it off.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -1,
    defaultRow: 0,
    constantConditionalsOnly: true,
    actsOnItsOwnBar: true,
    categories: [EventCategory.Gameplay]
)]
public sealed class LevelEvent_SetCountingSound : LevelEvent_Base
{
    private const float DefaultOffset = 0.5f;

    [JsonProperty, Checkbox]
    public bool enabled { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(EnableIfOn)), Dropdown(multiline: true)]
    public CountingVoiceSource voiceSource { get; set; } = CountingVoiceSource.QoruCount;

    [JsonProperty(enableIfMethod: nameof(EnableIfOn)), IntInfo(0, 200), Slider("%")]
    public int volume { get; set; } = 100;

    /// <summary>How early a oneshot row is counted, as a share of the time that its hits take.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableOffsetIf)), Slider("")]
    public float subdivOffset { get; set; } = DefaultOffset;

    [JsonProperty(enableIfMethod: nameof(EnableSoundsIf)), SetCountingSound]
    public SoundDataStruct[] sounds { get; set; } = [];

    public bool EnableIfOn() => enabled;

    public bool EnableOffsetIf() => enabled && (subdivOffset != DefaultOffset || rows?.ElementAtOrDefault(row)?.rowType == RowType.Oneshot);

    public bool EnableSoundsIf() => enabled && voiceSource == CountingVoiceSource.Custom;

    public override string? GetTooltipText() =>
        TooltipText.OfRow(
            row,
            enabled
                ? ZVString.GetEnumValue(VoiceFor(editor.rowsData.ElementAtOrDefault(row)?.rowType))
                : ZVString.Get("editor.SetCountingSound.off"),
            $"{volume}%"
        );

    private SoundData[] ownSounds = [];

    /// <summary>While the author edits, the current level is the one that the preview has read, and its rows may be older.</summary>
    private static List<LevelEvent_MakeRow>? rows => editor is { } open ? open.rowsData : ZVLevelData.current?.rows;

    /// <summary>Oneshots are counted quickly, and one of the voices has no short words for that.</summary>
    private CountingVoiceSource VoiceFor(RowType? type) =>
        type == RowType.Oneshot && voiceSource == CountingVoiceSource.QoruCount ? CountingVoiceSource.QoruCountEnglish : voiceSource;

    public override IEnumerator<Wait> Prepare()
    {
        if (voiceSource == CountingVoiceSource.Custom)
            ownSounds = Array.ConvertAll(sounds, s => s.WithNewVolume(volume * s.volume / 100).Validated().ToSoundData());
        return PrepareSounds(ownSounds);
    }

    public override void Run()
    {
        var counted = game.rows[row];
        counted.rowCountingVoiceEnabled = enabled;
        if (!enabled)
            return;
        voiceSource = VoiceFor(counted.rowType);
        if (voiceSource == CountingVoiceSource.Custom)
            counted.countingSounds = [.. ownSounds];
        else
            counted.SetCountingSounds(voiceSource, volume / 100f);
        counted.rowCountingVoiceSubdivOffset = subdivOffset;
    }
}
