/*
 * Announces a row to players who use narration, as a cue sound and as speech. RunPrebar schedules
 * the sound ahead of its beat, Run speaks on the beat, and RunTaggedSounds plays the sound when it
 * is due. All three do nothing while the level is scrubbed or narration is off. The sound follows
 * from infoType, and its pan from the row and the chosen player.
 */
using Zomvara;

namespace ZVLevelEditor;

public enum NarrateSkipBeats
{
    /// <summary>
    /// The first value is the default of narrateSkipBeats, which has no initializer, so the order
    /// matters.
    /// </summary>
    On,
    Custom,
    Off,
}

/// <summary>Tells players who use narration about a row, with its sound.</summary>
[LevelEventInfo(sortOffset: -1, defaultRow: 0, categories: [EventCategory.Sounds])]
public sealed class LevelEvent_NarrateRowInfo : LevelEvent_Base
{
    private const string SoundGroup = "CuesoundsParent";

    [JsonProperty, Dropdown(multiline: true)]
    public NarrateInfoType infoType { get; set; }

    [JsonProperty, Checkbox]
    public bool soundOnly { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSkipBeatsIf)), ToggleGroup]
    public NarrateSkipBeats narrateSkipBeats { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableUnstableIf)), Checkbox]
    public bool skipsUnstable { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnablePatternIf)), BeatModifiers]
    public string? customPattern { get; set; } = "------";

    [JsonProperty, ToggleGroup(options: [nameof(ZVPlayer.AutoDetect), nameof(ZVPlayer.P1), nameof(ZVPlayer.P2)], multiline: true)]
    public ZVPlayer customPlayer { get; set; } = ZVPlayer.AutoDetect;

    [JsonProperty(enableIfMethod: nameof(EnableRowLengthIf)), IntInfo(1, 7), Off]
    public int? customRowLength { get; set; } = 7;

    public bool EnableSkipBeatsIf() => infoType != NarrateInfoType.Disconnect;

    public bool EnableUnstableIf() => EnableSkipBeatsIf() && narrateSkipBeats != NarrateSkipBeats.Off;

    public bool EnablePatternIf() => EnableSkipBeatsIf() && narrateSkipBeats == NarrateSkipBeats.Custom;

    /// <summary>
    /// A length that is already set stays editable outside advanced mode, so that it can still be
    /// switched off.
    /// </summary>
    public bool EnableRowLengthIf() => isAdvanced || customRowLength.HasValue;

    public override string? GetTooltipText() =>
        TooltipText.OfRow(
            row,
            ZVString.GetEnumValue(infoType),
            soundOnly ? $"({ZVString.Get("editor.NarrateRowInfo.soundOnly")})" : null,
            customPlayer == ZVPlayer.AutoDetect ? null : ZVString.GetEnumValue(customPlayer)
        );

    public override TaggedEventType partsInTag => TaggedEventType.All;

    private static bool IsSilent => conductor.isScrubbing || !Narration.IsEnabled;

    /// <summary>
    /// Null if the event's row doesn't exist. The sound then plays with a pan of 0, and the
    /// narration gets null.
    /// </summary>
    private Row? Named => game.rows.ElementAtOrDefault(row);

    /// <summary>
    /// With AutoDetect the row's already adjusted pan is used. A chosen player needs the unadjusted
    /// one, because OverridePanFor2P works out the side itself.
    /// </summary>
    private float Pan =>
        customPlayer == ZVPlayer.AutoDetect
            ? Named?.rowSoundPanAdjustedFor2P ?? 0
            : ZVUtils.OverridePanFor2P(customPlayer, Named?.rowSoundPan ?? 0);

    public override void RunPrebar()
    {
        // The offset counts from 0, so beat 3 is 2 crotchets in. The sound must not count as a run
        // of its own, since Run passes through RunOnBeat for the same event.
        if (!IsSilent)
            RunOnBeat(
                () => conductor.PlayBeatInCrotchets(GetSoundName(), beat - 1, 1, ZVUtils.GetMixerGroup(SoundGroup), 1, Pan),
                forcePrebar: true,
                forceNoIncrementTimesRun: true
            );
    }

    public override void Run()
    {
        if (!IsSilent)
            RunOnBeat(NarrateNow);
    }

    public override void RunTaggedSounds()
    {
        if (!IsSilent)
            RunOnBeat(
                () => conductor.PlayWhenDue(GetSoundName(), 1, ZVUtils.GetMixerGroup(SoundGroup), 1, Named?.rowSoundPanAdjustedFor2P ?? 0),
                forceNoIncrementTimesRun: true
            );
    }

    public string GetSoundName() =>
        infoType switch
        {
            NarrateInfoType.Connect => "sndPatientConnect",
            NarrateInfoType.Update => "sndPatientUpdate",
            NarrateInfoType.Disconnect => "sndPatientDisconnect",
            NarrateInfoType.Online => "sndZudaActivate",
            NarrateInfoType.Offline => "sndZudaDeactivate",
            _ => "sndError",
        };

    /// <summary>
    /// The three skip choices become a flag and a pattern: Off gives false and null, On gives true
    /// and null, and Custom gives true and customPattern. A pattern left over from Custom is
    /// therefore ignored under the other two.
    /// </summary>
    public void NarrateNow() =>
        Narration.NarrateRowInfo(
            Named,
            infoType,
            soundOnly,
            narrateSkipBeats != NarrateSkipBeats.Off,
            narrateSkipBeats == NarrateSkipBeats.Custom ? customPattern : null,
            skipsUnstable,
            customPlayer,
            customRowLength
        );
}
