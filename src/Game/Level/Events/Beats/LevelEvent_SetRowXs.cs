/*
 * Changes the skipped boxes and the syncopation of rows in two steps: SetPattern changes how beats
 * are timed and cued, and the aesthetic calls in Run change how the row looks. An untagged event
 * does the first in RunPrebar and the second on its beat, while a tagged one does both in Run. The
 * Chirp style adds a sound, scheduled by RunPrebar or RunTaggedSounds. The row itself remembers
 * whether a closing sound is due.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets which of a classic row's boxes are skipped, and which one is syncopated.</summary>
[LevelEventInfo(
    sortOffset: -1,
    defaultRow: 0,
    constantConditionalsOnly: true,
    rowKind: RowKind.Classic,
    changesTiming: true,
    block: "SetRowXs"
)]
public sealed class LevelEvent_SetRowXs : LevelEvent_Base
{
    /// <summary>One character for each box: "x" skips it, "-" is a plain box, "b" bends the line and "r" releases it.</summary>
    [JsonProperty, BeatModifiers(middleClick: true, rightClick: true, syncoBeat: true)]
    public string? pattern { get; set; } = "------";

    /// <summary>The syncopated box, from 0; -1 for none.</summary>
    [JsonProperty, DontShow]
    public int syncoBeat { get; set; } = -1;

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), FloatInfo(0, 1), Slider("beats", expandInputBy: 16, multiline: true)]
    public float syncoSwing { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), IntInfo(0, 200), Slider("%")]
    public int syncoVolume { get; set; } = 70;

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), IntInfo(0, 200), Slider("%")]
    public int syncoPitch { get; set; } = 100;

    [JsonProperty(enableIfMethod: nameof(EnableSyncoIf)), ToggleGroup]
    public SyncoStyle syncoStyle { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableModifierSoundIf)), Checkbox]
    public bool syncoPlayModifierSound { get; set; } = true;

    /// <summary>
    /// Stored on the row when syncopation starts with its sound, and read by the later event that
    /// ends it.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableModifierSoundIf)), Checkbox]
    public bool syncoPlayModifierOffSound { get; set; } = true;

    public bool EnableSyncoIf() => syncoBeat >= 0;

    public bool EnableModifierSoundIf() => syncoBeat >= 0 && syncoStyle == SyncoStyle.Chirp;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // Settings by version, after the base decoding so that they win: below 58 the cue is
        // silent and has no modifier sounds, from 58 to 63 the closing sound follows the opening
        // one, and from 64 on the decoded values stand.
        if (fields.Version < 58)
        {
            syncoVolume = 0;
            syncoPlayModifierSound = false;
            syncoPlayModifierOffSound = false;
        }
        else if (fields.Version <= 63)
            syncoPlayModifierOffSound = fields[nameof(syncoPlayModifierSound)].IsTrue;
    }

    /// <summary>
    /// Filled up with plain boxes: with six boxes "x-" becomes "x-----", and null becomes all
    /// plain. Run indexes this by box, so a shorter text would throw there.
    /// </summary>
    private string Pattern => (pattern ?? "").PadRight(Row.BeatboxCount, '-');

    /// <summary>Runs ahead of the bar and before its beats, so that they follow the new pattern.</summary>
    public override void RunPrebar()
    {
        // A tagged event leaves the pattern to Run, so that it does not take effect before the tag
        // is run.
        if (string.IsNullOrEmpty(tag))
        {
            foreach (var r in game.currentLevel.RowsOf(this))
                SetPattern(r);
        }
        if (Chirps)
            RunOnBeat(PlayModifierSound, forcePrebar: true);
    }

    /// <summary>
    /// Only a chirping event has a sound to run apart from the rest of the tag.
    /// </summary>
    public override TaggedEventType partsInTag => Chirps ? TaggedEventType.All : TaggedEventType.OnlyNonSound;

    public override void RunTaggedSounds() => RunOnBeat(PlayModifierSound, forceNoIncrementTimesRun: true);

    /// <summary>
    /// The style is tested first, so the row is looked up only for Chirp.
    /// </summary>
    private bool Chirps => syncoStyle == SyncoStyle.Chirp && game.rows[row].ent is not null;

    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var r in game.currentLevel.RowsOf(this))
            {
                // An untagged event has already done this in RunPrebar.
                if (!string.IsNullOrEmpty(tag))
                    SetPattern(r);
                r.SetSyncopationAesthetic(syncoBeat);
                r.SetBeatSkipsAesthetic(Row.ShowBeatsFromString(Pattern));
                foreach (var box in r.ent!.classicRowController.beatboxes)
                    box.pulseMode = Pattern[box.index];
            }
        });

    private void SetPattern(Row r)
    {
        // At -1 the row keeps the volume and pitch of its last syncopation, because the closing
        // sound is played with them. Otherwise percentages become factors, 70 giving 0.7.
        if (syncoBeat >= 0)
        {
            r.syncoVolume = syncoVolume / 100f;
            r.syncoPitch = syncoPitch / 100f;
        }
        r.SetSyncopationCueStyle(syncoStyle);
        r.SetSyncopation(syncoBeat, syncoSwing);
        r.SetBeatSkips(Row.ShowBeatsFromString(Pattern));
    }

    /// <summary>Plays one sound when the row becomes syncopated, and another when it no longer is.</summary>
    private void PlayModifierSound()
    {
        var r = game.rows[row];
        // The opening sound leaves a note on the row saying whether a closing one is due. The
        // closing branch clears that note, so a second event without syncopation plays nothing.
        if (syncoBeat >= 0)
        {
            if (!syncoPlayModifierSound)
                return;
            r.syncoShouldPlayModifierOffSound = syncoPlayModifierOffSound;
            Play("sndSyncoModifierOn");
        }
        else if (r.syncoShouldPlayModifierOffSound)
        {
            r.syncoShouldPlayModifierOffSound = false;
            Play("sndSyncoModifierOff");
        }

        // Volume and pitch come from the row and not from this event, so SetPattern has to have
        // run before an opening sound.
        void Play(string sound) =>
            conductor.PlayBeat(
                sound,
                SoundTime,
                r.syncoVolume * r.rowSoundVolMultiplier,
                ZVUtils.GetMixerGroup("CuesoundsParent"),
                r.syncoPitch * r.rowSoundMinPitch,
                r.syncoPitch * r.rowSoundMaxPitch,
                r.rowSoundPanAdjustedFor2P
            );
    }
}
