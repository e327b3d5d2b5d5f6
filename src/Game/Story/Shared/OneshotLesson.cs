namespace Zomvara;

/// <summary>What lessons about oneshots have in common: a spoken "get, set, go", and bars with counted hits.</summary>
public sealed class OneshotLesson(LevelBase level, string story, float rowTick, float tick) : ZVClass
{
    public const int FirstHits = 6;

    /// <summary>The bar that repeats until the first hits are made.</summary>
    public const int PracticeBar = 4;

    public readonly Lesson lesson = new(level, story);

    public static Color notes => Color.Rgb(0xb163e0);
    public static Color ground => Color.Rgb(0x9f55cf);

    public void WriteOpening(BarTable bars, bool glow = true)
    {
        bars.Before(1, () => game.SetPlayerHitSounds(RowType.Oneshot, "sndClapHitMassivePreEcho", "sndClapHitMassivePreEchoP2"));
        bars.Before(1, Lesson.OfferToSkip);
        bars.Before(1, () => lesson.Open("NoMusic"));
        bars.Before(2, () => lesson.StartSong(() => lesson.Introduce("OnMusic", RowType.Oneshot, rowTick, glow)));
        bars.Before(3, () => level.shouldQoruSayOneshot = true);
        bars.Before(3, () => conductor.crotchetsPerBar = 4);
        bars.Before(3, CountIn);
    }

    /// <summary>"Get", then "set" on the first cue of the next bar. A tick later comes the press, so nobody says "go".</summary>
    public void CountIn() => game.OneshotSayGetSet(conductor.crotchetsPerBar - tick, tick, sayGo: false);

    /// <summary>One oneshot a bar, until six are hit.</summary>
    /// <param name="made">Called for each hit with its number.</param>
    public void WritePractice(BarTable bars, Action<int> made)
    {
        bars.Before(PracticeBar, () => conductor.Freeze(PlayStyleChange.Loop));
        bars.Before(PracticeBar, () => level.AddBeatOneshot(1, 0, tick));
        bars.Before(PracticeBar, () => lesson.CountHits(FirstHits, made));
    }

    /// <summary>Praise for the first hits, and after the last one a talk that leads to the next bar.</summary>
    public void PraiseOrGoOn(int hit)
    {
        if (hit == FirstHits)
            lesson.SayAndWait("Interlude1");
        else
            lesson.Praise(hit);
    }

    /// <summary>The last words depend on whether all went well. Then the lesson ends.</summary>
    public void End(string flawless, string otherwise, bool missed, Level? next = null) =>
        lesson.SayAndWait(missed ? otherwise : flawless, () => lesson.Leave(next));
}
