/*
 * Applies a pattern of skipped boxes and a syncopated box to the rows of the event. Without a tag,
 * RunPrebar sets the timing early and Run changes only the looks on the beat; with a tag, Run does
 * both. The Chirp style also schedules a sound for the event's own row.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetRowXs
{
    /// <summary>
    /// Filled up with plain boxes, so that Run can index it by any box even when the text is short
    /// or null.
    /// </summary>
    private string Pattern => (pattern ?? "").PadRight(Row.BeatboxCount, '-');

    /// <summary>Beats of the same bar are laid out after this, so they follow the new pattern.</summary>
    public override void RunPrebar()
    {
        if (string.IsNullOrEmpty(tag))
        {
            foreach (var r in game.currentLevel.RowsOf(this))
                SetPattern(r);
        }
        if (syncoStyle == SyncoStyle.Chirp && game.rows[row].ent is not null)
            RunOnBeat(PlayModifierSound, forcePrebar: true);
    }

    public override void Run()
    {
        foreach (var r in game.currentLevel.RowsOf(this))
        {
            // Each row gets an action of its own, which holds that row until the beat.
            RunOnBeat(() =>
            {
                if (!string.IsNullOrEmpty(tag))
                    SetPattern(r);
                r.SetSyncopationAesthetic(syncoBeat);
                r.SetBeatSkipsAesthetic(Row.ShowBeatsFromString(Pattern));
                foreach (var box in r.ent!.classicRowController.beatboxes)
                    box.pulseMode = Pattern[box.index];
            });
        }
    }

    private void SetPattern(Row r)
    {
        // Without a syncopated box the row keeps its old volume and pitch, which the closing sound
        // still uses.
        if (syncoBeat >= 0)
            (r.syncoVolume, r.syncoPitch) = (syncoVolume / 100f, syncoPitch / 100f);
        r.SetSyncopationCueStyle(syncoStyle);
        r.SetSyncopation(syncoBeat, syncoSwing);
        r.SetBeatSkips(Row.ShowBeatsFromString(Pattern));
    }

    /// <summary>One sound says that the row is syncopated from now on, another that it no longer is.</summary>
    private void PlayModifierSound()
    {
        var r = game.rows[row];
        if (syncoBeat >= 0)
        {
            if (!syncoPlayModifierSound)
                return;
            r.syncoShouldPlayModifierOffSound = syncoPlayModifierOffSound;
            Play("sndSyncoModifierOn");
        }
        else if (r.syncoShouldPlayModifierOffSound)
        {
            // Cleared so that a further event without syncopation stays silent.
            r.syncoShouldPlayModifierOffSound = false;
            Play("sndSyncoModifierOff");
        }

        void Play(string sound) =>
            conductor.PlayBeat(
                sound,
                conductor.BeatToTime(beat - 1),
                r.syncoVolume * r.rowSoundVolMultiplier,
                ZVUtils.GetMixerGroup("CuesoundsParent"),
                r.syncoPitch * r.rowSoundMinPitch,
                r.syncoPitch * r.rowSoundMaxPitch,
                r.rowSoundPanAdjustedFor2P
            );
    }
}
