/*
 * Shows events of the song as blocks and keeps the last word of a phrase in place when its words
 * change. Measure takes a phrase's width from its length in beats, which comes from the table of
 * phrases. Draw and UpdateUI both store the phrase in a shared field, and UpdateUI compares the
 * changed event with it to find how far the start must move.
 */
using ZVLevelEditor;
using static ZVLevelEditor.OneshotPhraseToSay;

namespace Zomvara;

/// <summary>An event of the Song tab. The words of a phrase cover the beats that it takes.</summary>
public sealed class LevelEventControl_Song(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    /// <summary>What a block says, and how many ticks its words take before the last one.</summary>
    private static readonly Dictionary<OneshotPhraseToSay, (string Words, int Ticks)> phrases = new()
    {
        [SayReaDyGetSetGoNew] = ("Rea, Dy, Get, Set, Go!", 4),
        [SayGetSetGo] = ("Get, Set, Go!", 2),
        [SayReaDyGetSetOne] = ("Rea, Dy, Get, Set, One!", 4),
        [SayGetSetOne] = ("Get, Set, One!", 2),
        [SayReadyGetSetGo] = ("Ready, Get, Set, Go!", 4),
        [JustSayRea] = ("Rea", 0),
        [JustSayGet] = ("Get", 0),
        [JustSaySet] = ("Set", 0),
        [JustSayGo] = ("Go!", 0),
        [JustSayDy] = ("Dy", 0),
        [JustSayAnd] = ("And", 0),
        [JustSayStop] = ("Stop!", 0),
        [JustSayAndStop] = ("And Stop!", 0),
        [JustSayReady] = ("Ready", 0),
        [SaySwitch] = ("Switch!", 0),
        [SayWatch] = ("Watch!", 0),
        [SayListen] = ("Listen!!", 0),
        [Count1] = ("1", 0),
        [Count2] = ("2", 0),
        [Count3] = ("3", 0),
        [Count4] = ("4", 0),
        [Count5] = ("5", 0),
        [Count6] = ("6", 0),
        [Count7] = ("7", 0),
        [Count8] = ("8", 0),
        [Count9] = ("9", 0),
        [Count10] = ("10", 0),
    };

    /// <summary>The phrase as it was drawn last.</summary>
    private (LevelEvent_SayReadyGetSetGo? Event, OneshotPhraseToSay Phrase, float Tick, BarAndBeat Place) last;

    internal override double lengthInBeats =>
        levelEvent is LevelEvent_SayReadyGetSetGo phrase ? LengthOf(phrase.phraseToSay, phrase.tick) : base.lengthInBeats;

    /// <summary>
    /// A phrase is as wide as its beats, without the limit of one icon. The start of a song has two
    /// cells at each zoom.
    /// </summary>
    public override BlockPlace Measure(TimelineGrid grid)
    {
        var width = levelEvent switch
        {
            LevelEvent_SayReadyGetSetGo => (float)lengthInBeats * grid.cellWidth,
            LevelEvent_PlaySong => 2 * grid.cellWidth,
            _ => Math.Min(grid.cellWidth, IconCell),
        };
        return At(grid, levelEvent.y, width);
    }

    /// <summary>Another phrase can be longer. It then begins earlier, so that its last word stays in its place.</summary>
    public override void UpdateUI()
    {
        if (levelEvent is LevelEvent_SayReadyGetSetGo phrase)
        {
            var now = (phrase, phrase.phraseToSay, phrase.tick, phrase.barAndBeat);
            // Positive if the new words take more beats. From "Get, Set, Go!" to "Ready, Get, Set,
            // Go!" with tick 1 it is 5 - 3 = 2, so the phrase begins 2 beats earlier.
            var longer = lengthInBeats - LengthOf(last.Phrase, last.Tick);
            // A moved event, a new tick or another event in this block, as after an undo, must not
            // shift the start.
            var onlyWordsChanged = last.Event == phrase && last.Tick == phrase.tick && last.Place == phrase.barAndBeat;
            // Phrases of a single beat have no words before the last, so changing to or from them
            // leaves the start alone.
            if (onlyWordsChanged && longer != 0 && lengthInBeats > 1 && LengthOf(last.Phrase, last.Tick) > 1)
            {
                phrase.barAndBeat = document.bars.PositionAt(document.bars.ColumnOf(phrase.barAndBeat) - longer);
                // Without this, the next change would look like a move and not shift the start.
                now.barAndBeat = phrase.barAndBeat;
            }
            last = now;
        }
        // Comes last, so that the document is told once the event has its final place.
        base.UpdateUI();
    }

    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        // Bars of 10 or more beats show a dash.
        if (levelEvent is LevelEvent_SayReadyGetSetGo phrase)
            on.ShowWords(phrases.GetValueOrDefault(phrase.phraseToSay).Words ?? "");
        else if (levelEvent is LevelEvent_SetCrotchetsPerBar bars)
            on.ShowWords(bars.crotchetsPerBar < 10 ? $"{bars.crotchetsPerBar}" : "-");
        else
            base.Draw(on, grid);
        // Gives UpdateUI a state to compare with at the first change after drawing.
        if (levelEvent is LevelEvent_SayReadyGetSetGo said)
            last = (said, said.phraseToSay, said.tick, said.barAndBeat);
    }

    /// <summary>
    /// The last word takes one beat whatever the tick: "Get, Set, Go!" with tick 0.5 lasts 2 * 0.5
    /// + 1 = 2 beats. A phrase missing from the table counts as 1.
    /// </summary>
    private static double LengthOf(OneshotPhraseToSay phrase, float tick) => phrases.GetValueOrDefault(phrase).Ticks * tick + 1;
}
