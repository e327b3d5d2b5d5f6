/*
 * Teaches swung sevens in two phases of three hits each, written as steps by bar in Init. Each
 * phase loops its beats and counts hits through a handler, whose third hit starts the talk that
 * ends the phase. The table holds only steps before a bar, which preactions plays; a step added
 * with At would also need an actions override that calls StartBar.
 */
namespace Zomvara;

/// <summary>"One Boot": sevens that limp. First from the start of the bar, then a beat later.</summary>
public sealed class Level_Tutorial_DistantDuet : LevelBase
{
    private const int PHASE1HITS = 3;
    private const int PHASE2HITS = 3;
    private const float Swing = 0.5f;

    private readonly BarTable bars = new();
    private Lesson lesson = null!;
    private bool helpgiven2;

    public override void Init()
    {
        lesson = new Lesson(this, "diaTutorialDistantDuet") { borrowedBlanket = Lesson.BlanketInGreenRoom };
        lesson.Lead(Level.DistantDuet);
        bars.Before(1, Lesson.OfferToSkip);
        bars.Before(1, () => lesson.Open("NoMusic"));
        bars.Before(1, () => game.rooms[0].showTextAboveBeatboxes = true);
        bars.Before(2, () => lesson.StartSong(() => lesson.Introduce("OnMusic", RowType.Classic, 1)));

        bars.Before(3, () => conductor.Freeze(PlayStyleChange.BeatLoopOnly));
        bars.Before(3, () => Lesson.Instruct("status.hitOnSeventhBeat"));
        bars.Before(3, () => Lesson.React(HitType.MissCompletely, callTextMisscom));
        bars.Before(3, () => Limp(1, 0));
        bars.Before(3, () => lesson.CountHits(PHASE1HITS, FirstPhaseHit));

        // The first phase is taken down before the second is set up: reactions first, then the
        // beats of the row. Otherwise a hit could still reach FirstPhaseHit.
        bars.Before(4, () => scrExecuteOnHit.Clear());
        bars.Before(4, () => OffBeat(1));
        bars.Before(4, () => conductor.Freeze(PlayStyleChange.BeatLoopOnly));
        bars.Before(4, () => Limp(2, 1));
        bars.Before(4, () => lesson.CountHits(PHASE2HITS, SecondPhaseHit));
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        ZVUtils.ShowTutorialTheme(Color.Rgb(0x3cc349), Color.Rgb(0x2dad18));
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    /// <summary>
    /// Start is the beat of the bar on which the row begins: 0 in the first phase and 1 in the
    /// second. The swing is the same in both.
    /// </summary>
    private void Limp(int loop, float start) => OnBeatClassic(loop, 1, start, 1, beatType: SwingBeatType.SwingCustom, customSwing: Swing);

    private void callTextMisscom()
    {
        // The flag is set by the talk's callback and not here, so the help counts as given only
        // once that callback has run.
        if (!helpgiven2)
            lesson.Say("FirstMissCompletely", () => helpgiven2 = true);
    }

    private void FirstPhaseHit(int hit)
    {
        // Hits count from 1, so the first and second are praised and the third starts the
        // interlude instead.
        if (hit == PHASE1HITS)
            lesson.SayAndWait("Interlude1");
        else
            lesson.Praise(hit, flawless: !missedAny);
    }

    private void SecondPhaseHit(int hit)
    {
        // The first two hits pass without a word. The third picks the talk by missedAny, and its
        // callback leaves the lesson.
        if (hit == PHASE2HITS)
            lesson.SayAndWait(missedAny ? "Interlude2" : "Interlude2NoMisses", () => lesson.Leave());
    }
}
