using ZVLevelEditor;

namespace Zomvara;

/// <summary>Makes other events from a oneshot beat: single oneshots, a copy behind it, or the words that count it in.</summary>
public sealed class OneshotEdits(EditorModel editor)
{
    /// <summary>A cue on the very first beat would come before the level has begun to play.</summary>
    private const float EarliestBeat = 1.001f;

    /// <summary>A file can have more, but nobody wants so many single events.</summary>
    public const int MostLoops = 999;

    private readonly EditorDocument document = editor.document;

    /// <summary>By how many beats the cue of a oneshot is ahead of its own place.</summary>
    public static float CueOf(LevelEvent_Base levelEvent) =>
        levelEvent switch
        {
            LevelEvent_AddOneshotBeat { freezeBurnMode: FreezeBurnMode.Burnshot } shot => shot.interval,
            LevelEvent_AddOneshotBeat { freezeBurnMode: FreezeBurnMode.Freezeshot } shot => shot.interval - shot.tick,
            LevelEvent_AddOneshotBeat { hold: true, holdCue: not HoldCueType.Late } shot => shot.interval - shot.tick,
            _ => 0,
        };

    /// <summary>Moves a oneshot whose cue would come before the level begins.</summary>
    public void LeaveRoomForCue(LevelEvent_Base levelEvent)
    {
        var cue = CueOf(levelEvent);
        if (document.bars.ColumnOf(levelEvent.barAndBeat) < cue)
            levelEvent.barAndBeat = document.bars.PositionAt(cue);
    }

    /// <summary>Replaces a repeated oneshot by as many single ones, which are played in the same way.</summary>
    public void BreakIntoOneshotBeats(LevelEventControl_Base block)
    {
        var source = (LevelEvent_AddOneshotBeat)block.levelEvent;
        if (source.loops > MostLoops)
        {
            editor.Play("sndEditorErrorSmall");
            return;
        }
        using var step = new SaveStateScope(editor.history);
        editor.Play("sndEditorEventBreak");
        var column = document.bars.ColumnOf(source.barAndBeat);
        for (var i = 0; i <= source.loops; i++)
        {
            var single = (LevelEvent_AddOneshotBeat)source.Clone();
            single.loops = 0;
            // The game skips only the hit after the last repeat, and only the first one has a time of its own for its hits.
            single.skipshot = source.skipshot && i == source.loops;
            single.subdivTickOverride = i == 0 ? source.subdivTickOverride : 0;
            single.barAndBeat = document.bars.PositionAt(column + (double)source.interval * i);
            single.Validate();
            editor.events.CreateEventControl(single, Tab.Rows);
        }
        editor.events.DeleteEventControl(block, selectControlToTheLeft: false, sound: false);
    }

    /// <summary>Puts a copy behind the oneshot, its repeats and the hit that is skipped after them, and selects it.</summary>
    public void Clone(LevelEventControl_Base block)
    {
        var source = (LevelEvent_AddOneshotBeat)block.levelEvent;
        var copy = (LevelEvent_AddOneshotBeat)source.Clone();
        var hits = Math.Min(source.loops, MostLoops) + (source.skipshot ? 2 : 1);
        copy.barAndBeat = document.bars.PositionAt(document.bars.ColumnOf(source.barAndBeat) + (double)source.interval * hits);
        editor.selection.SelectEventControl(editor.events.CreateEventControl(copy, Tab.Rows), sound: false);
    }

    /// <summary>Has the nurse count in the oneshot. False if its rhythm has no words.</summary>
    public bool CreateNurseCue(LevelEvent_AddOneshotBeat oneshot)
    {
        var repeats = oneshot.loops > 0;
        var (tick, interval) = (oneshot.tick, oneshot.interval);
        if (!(tick > 0) || repeats && interval < tick)
        {
            editor.Play("sndEditorErrorSmall");
            return false;
        }
        using var step = new SaveStateScope(editor.history);
        foreach (var (phrase, before, factor) in PhrasesFor(oneshot))
            AddCue(oneshot, phrase, before, factor);
        if (repeats)
            AddCue(oneshot, OneshotPhraseToSay.JustSayStop, -(tick + interval * oneshot.loops), 1);
        editor.Play("sndEditorEventCreate");
        editor.ShowTab(Tab.Song);
        return true;
    }

    /// <summary>The words, by how many beats each is ahead of the oneshot, and the share of its tick in which they are said.</summary>
    private static (OneshotPhraseToSay Phrase, float Before, float Factor)[] PhrasesFor(LevelEvent_AddOneshotBeat oneshot)
    {
        var repeats = oneshot.loops > 0;
        var (tick, interval) = (oneshot.tick, oneshot.interval);
        if (!repeats || interval == 2 * tick)
        {
            var saysOne = oneshot is { pulseType: OneshotPulseType.Square, subdivSound: true } && !repeats;
            if (tick < 1)
                return [(saysOne ? OneshotPhraseToSay.SayReaDyGetSetOne : OneshotPhraseToSay.SayReaDyGetSetGoNew, tick * 4, 1)];
            return [(saysOne ? OneshotPhraseToSay.SayGetSetOne : OneshotPhraseToSay.SayGetSetGo, tick * 2, 1)];
        }
        if (interval == tick)
            return
            [
                (OneshotPhraseToSay.SayReaDyGetSetGoNew, 1.5f * tick, 0.5f),
                (OneshotPhraseToSay.JustSayDy, 2 * tick, 1),
                (OneshotPhraseToSay.JustSayRea, 2.5f * tick, 1),
            ];
        return
        [
            (OneshotPhraseToSay.JustSayGo, 0, 1),
            (OneshotPhraseToSay.JustSaySet, interval - tick, 1),
            (OneshotPhraseToSay.JustSayGet, interval, 1),
            (OneshotPhraseToSay.JustSayDy, 2 * interval - tick, 1),
            (OneshotPhraseToSay.JustSayRea, 2 * interval, 1),
        ];
    }

    private void AddCue(LevelEvent_AddOneshotBeat oneshot, OneshotPhraseToSay phrase, float before, float factor)
    {
        var cue = new LevelEvent_SayReadyGetSetGo();
        cue.CopyBasePropertiesFrom(oneshot, copyBarAndBeat: true, copyRow: false);
        cue.tab = Tab.Song;
        (cue.y, cue.phraseToSay, cue.tick) = (0, phrase, oneshot.tick * factor);
        cue.rooms = [ZVEditorConstants.OnTopIndex];
        var place = document.bars.PositionAt(document.bars.ColumnOf(oneshot.barAndBeat) - before);
        cue.barAndBeat = place is { bar: 1, beat: 1 } ? new BarAndBeat(1, EarliestBeat) : place;
        editor.events.CreateEventControl(cue, Tab.Song);
    }
}
