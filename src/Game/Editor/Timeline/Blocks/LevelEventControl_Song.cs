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

    internal override double lengthInBeats =>
        levelEvent is LevelEvent_SayReadyGetSetGo phrase
            ? phrases.GetValueOrDefault(phrase.phraseToSay).Ticks * phrase.tick + 1
            : base.lengthInBeats;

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

    internal override void Draw(BlockElement on, TimelineGrid grid)
    {
        base.Draw(on, grid);
        if (levelEvent is LevelEvent_SayReadyGetSetGo phrase)
            on.ShowWords(phrases.GetValueOrDefault(phrase.phraseToSay).Words ?? "");
        else if (levelEvent is LevelEvent_SetCrotchetsPerBar bars)
            on.ShowWords(bars.crotchetsPerBar < 10 ? $"{bars.crotchetsPerBar}" : "-");
    }
}
