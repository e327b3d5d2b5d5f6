/*
 * Rewrites a selected or given event of the open level as one or more equivalent events. Splitting
 * a phrase, a number or a classic beat only builds the new events and leaves the exchange to
 * Replace, which deletes the old block, adds the new ones and selects them within one undo step.
 * Times inside a beat are first worked out in beats from its start, then turned into a snapped bar
 * and beat. Copying a row's sound instead changes the event in place, and switching to row Xs acts
 * on the current selection.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Replaces events by others that do the same. The buttons of their panels do this, each in one undo step.</summary>
/// <param name="editor">The open level.</param>
/// <param name="snap">Moves a column to the nearest place of the timeline's grid.</param>
public sealed class EventConversions(EditorModel editor, Func<double, double> snap)
{
    private const int FullLength = 7;
    private const float UnsetSyncoSwing = 0.5f;

    /// <summary>
    /// Voices that are missing here get the Qoru pair that Automate passes as its default.
    /// </summary>
    private static readonly Dictionary<GameVoiceSource, (CountingVoiceSource Oneshot, CountingVoiceSource Other)> countingVoices = new()
    {
        [GameVoiceSource.ZirCalm] = (CountingVoiceSource.ZirCountEnglishCalm, CountingVoiceSource.ZirCountCalm),
        [GameVoiceSource.ZirExcited] = (CountingVoiceSource.ZirCountEnglish, CountingVoiceSource.ZirCount),
        [GameVoiceSource.ZirSlow] = (CountingVoiceSource.ZirCountEnglishSlow, CountingVoiceSource.ZirCountSlow),
    };

    /// <summary>Makes an event of each word.</summary>
    public void BreakPhrase(LevelEvent_SayReadyGetSetGo phrase) =>
        Replace(phrase, [.. phrase.Words(beats => PositionAfter(phrase, beats))]);

    /// <summary>Counts each hit of a oneshot row, instead of saying one number.</summary>
    public void Automate(LevelEvent_SayReadyGetSetGo number)
    {
        // FindIndex gives -1 if the level has no oneshot row. The second voice of the pair is then
        // used, and the row is raised to 0 to stay a valid index.
        var row = editor.document.rowsData.FindIndex(static row => row.rowType == RowType.Oneshot);
        var voice = countingVoices.GetValueOrDefault(
            number.voiceSource,
            (CountingVoiceSource.QoruCountEnglish, CountingVoiceSource.QoruCount)
        );
        var counting = new LevelEvent_SetCountingSound
        {
            volume = number.volume,
            voiceSource = row < 0 ? voice.Item2 : voice.Item1,
            barAndBeat = number.barAndBeat,
            y = number.y,
            row = Math.Max(0, row),
        };
        Replace(number, [counting]);
    }

    /// <summary>Takes over the beat sound with which the row begins.</summary>
    public void CopyRowBeatSound(LevelEvent_SetBeatSound change)
    {
        // A row number outside the list gives null, so the event keeps its sound and no undo step
        // is made.
        if (editor.document.rowsData.ElementAtOrDefault(change.row) is not { } row)
            return;
        if (editor.document.Find(change.uid) is { } block)
            editor.events.Change(block, _ => change.sound = SoundDataStruct.FromSoundData(row.pulseSound));
    }

    /// <summary>Turns the selected event into one that skips beats.</summary>
    public void SwitchToSetRowXs() => editor.events.SetLevelEventControlType(LevelEventType.SetRowXs, copyRow: true);

    /// <summary>Makes an event of each pulse, so that the author can move them one by one.</summary>
    public void BreakIntoFreeTime(LevelEvent_AddClassicBeat beat)
    {
        var length = beat.GetLength;
        // A shorter beat starts later, so that its last pulse is still number 6: length 7 starts
        // at pulse 0, length 5 at pulse 2 with four increments after it.
        var first = new LevelEvent_AddFreeTimeBeat { pulse = FullLength - length, hold = beat.hold };
        first.CopyBasePropertiesFrom(beat, copyBarAndBeat: true, copyRow: true);
        var events = new List<LevelEvent_Base> { first };
        // The beat's own setXs counts only while EnableSetXsIf holds; otherwise each pulse is
        // kept.
        var skips = beat.EnableSetXsIf() ? beat.setXs : SetXs.NoChange;
        // With length 7, ThreeBeat leaves pulses 3 and 6 after the first, FourBeat leaves 2, 4 and
        // 6, and the rest 1 to 6.
        var step = skips switch
        {
            SetXs.ThreeBeat => 3,
            SetXs.FourBeat => 2,
            _ => 1,
        };
        for (var i = step; i < length; i += step)
        {
            var pulse = new LevelEvent_PulseFreeTimeBeat { hold = beat.hold, action = PulseAction.Increment };
            if (skips != SetXs.NoChange)
            {
                // An increment can't jump over the skipped pulses, so the number is set outright.
                pulse.action = PulseAction.Custom;
                pulse.customPulse = i;
            }
            pulse.CopyBasePropertiesFrom(beat, copyBarAndBeat: false, copyRow: true);
            pulse.barAndBeat = PositionAfter(beat, BeatsBefore(beat, i));
            events.Add(pulse);
        }
        if (skips != SetXs.NoChange)
        {
            // The row gets the matching pattern at the beat's own position.
            var pattern = new LevelEvent_SetRowXs { pattern = LevelEvent_AddClassicBeat.PatternOf(skips) };
            pattern.CopyBasePropertiesFrom(beat, copyBarAndBeat: true, copyRow: true);
            events.Add(pattern);
        }
        Replace(beat, events);
    }

    /// <summary>The beats from the event to one of its pulses.</summary>
    private float BeatsBefore(LevelEvent_AddClassicBeat beat, int pulse)
    {
        // Swing is the gap from an odd pulse to the next even one, so even pulses stay put. With
        // tick 1 and swing 0.75, pulse 1 falls at 2 - 0.75 = 1.25.
        var isSwung = beat.swing != 0 && beat.hold == 0 && pulse % 2 == 1;
        var beats = isSwung ? (pulse + 1) * beat.tick - beat.swing : pulse * beat.tick;
        var offbeat = editor.grid.GetClosestSetBeatModifiersEventWithRow(beat.row, beat.barAndBeat);
        // Pulses after the syncopated one come earlier by a share of a tick, where 0 stands for
        // one half. The last pulse has none after it, hence the upper bound.
        if (offbeat is { syncoBeat: >= 0 and < FullLength - 1 } && pulse > offbeat.syncoBeat)
            beats -= (offbeat.syncoSwing == 0 ? UnsetSyncoSwing : offbeat.syncoSwing) * beat.tick;
        return beats;
    }

    private BarAndBeat PositionAfter(LevelEvent_Base start, float beats)
    {
        var bars = editor.document.bars;
        // Snaps the final column, not the distance, so the result is on the grid even if the start
        // isn't.
        return bars.PositionAt(snap(bars.ColumnOf(start.barAndBeat) + beats));
    }

    private void Replace(LevelEvent_Base old, IReadOnlyList<LevelEvent_Base> events)
    {
        if (editor.document.Find(old.uid) is not { } block)
            return;
        var tab = block.tab;
        // Deleting opens a scope of its own, which joins this one, and AddNewEventControl opens
        // none. Without this scope, undo would not treat the exchange as one step.
        using var step = new SaveStateScope(editor.history);
        editor.events.DeleteEventControl(block, selectControlToTheLeft: false, sound: false);
        LevelEventControl_Base[] made = [.. events.Select(levelEvent => editor.events.AddNewEventControl(levelEvent, tab))];
        editor.selection.SelectEventControls(made);
        editor.Play("sndEditorEventCreateMultiple");
    }
}
