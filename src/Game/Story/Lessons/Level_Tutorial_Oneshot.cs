namespace Zomvara;

/// <summary>"Get, Set": the same gate in more wind. Oneshots at two speeds, each change of pace counted in.</summary>
public sealed class Level_Tutorial_Oneshot : LevelBase
{
    private const int PHASE2HITS = 14;
    private const float Slow = 2;
    private const float Fast = 1;

    private readonly BarTable bars = new();
    private OneshotLesson steps = null!;

    public override void Init()
    {
        steps = new OneshotLesson(this, "diaTutorialOneshot", Slow, Slow);
        steps.lesson.Lead(Level.SVT);
        bars.Before(1, () => ZVUtils.ShowTutorialTheme(OneshotLesson.notes, OneshotLesson.ground));
        steps.WriteOpening(bars);
        bars.Before(3, () => Lesson.Instruct("status.OneshotHitOnTheClap"));
        bars.Before(3, steps.lesson.HelpAfterMisses);
        bars.At(3, () => steps.lesson.SayOnce("Nurse"));
        steps.WritePractice(bars, steps.PraiseOrGoOn);

        bars.Before(5, () => steps.lesson.CountHits(PHASE2HITS, SecondPhaseHit));
        bars.Before(5, steps.CountIn);
        bars.Before(5, () => game.OnBeatOneshotConstInterval(1, 1, 8, Slow));
        bars.Before(6, PrepareLongBar);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    /// <summary>"Go" is the player's clap, so nobody sings it.</summary>
    public override void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null) => Vfx.oneshotSpotlights.Hide(fromTop: false);

    /// <summary>Four slow ones, then eight fast ones, again and again.</summary>
    private void PrepareLongBar()
    {
        conductor.crotchetsPerBar = 32;
        conductor.Freeze(PlayStyleChange.Loop);
        game.ChangeLoopOneshot(1, 0, Slow);
        game.ChangeLoopOneshot(1, 16, Fast);
        // "Set" falls on the first cue of the new speed.
        game.OneshotSayReady(13, Fast, sayGo: false);
        game.OneshotSayGetSet(30, Slow, sayGo: false);
    }

    private void SecondPhaseHit(int hit)
    {
        if (hit == PHASE2HITS)
            steps.End("Interlude2NoMisses", "Interlude2", steps.lesson.anyMisses);
    }
}
