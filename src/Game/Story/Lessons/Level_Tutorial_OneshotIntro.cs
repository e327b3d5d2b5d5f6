namespace Zomvara;

/// <summary>"Knock, Knock": a cue, and a press two beats later. Like a gate that swings, then bangs.</summary>
public sealed class Level_Tutorial_OneshotIntro : LevelBase
{
    private const int Phase2Hits = 6;
    private const float Tick = 2;
    private const float LongTick = 2.5f;

    private readonly BarTable bars = new();
    private OneshotLesson steps = null!;

    public override void Init()
    {
        steps = new OneshotLesson(this, "diaTutorialOneshotIntro", Tick, Tick);
        steps.lesson.Lead(Level.Lofi);
        steps.WriteOpening(bars);
        bars.Before(3, () => Lesson.Instruct("status.OneshotHitOnTheClap"));
        bars.Before(3, steps.lesson.HelpAfterMisses);
        bars.At(3, () => steps.lesson.SayOnce("Nurse"));
        steps.WritePractice(bars, steps.PraiseOrGoOn);

        bars.Before(5, () => steps.lesson.CountHits(Phase2Hits, SecondPhaseHit));
        bars.Before(5, steps.CountIn);
        bars.Before(6, PrepareLongBar);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        ZVUtils.ShowTutorialTheme(OneshotLesson.notes, OneshotLesson.ground);
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    /// <summary>"Go" is the player's clap, so nobody sings it.</summary>
    public override void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null) => Vfx.oneshotSpotlights.Hide(fromTop: false);

    /// <summary>Four in sixteen beats; every second one has its cue a little earlier.</summary>
    private void PrepareLongBar()
    {
        conductor.crotchetsPerBar = 16;
        conductor.Freeze(PlayStyleChange.Loop);
        AddBeatOneshot(1, 0, Tick);
        AddBeatOneshot(1, 3.5f, LongTick);
        AddBeatOneshot(1, 8, Tick);
        AddBeatOneshot(1, 11.5f, LongTick);
    }

    private void SecondPhaseHit(int hit)
    {
        if (hit == Phase2Hits)
            steps.End("Interlude2NoMisses", "Interlude2", steps.lesson.anyMisses);
    }
}
