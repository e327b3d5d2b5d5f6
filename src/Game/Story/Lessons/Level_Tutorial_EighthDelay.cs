namespace Zomvara;

/// <summary>"A Little Later": the gate wants oiling, and bangs a beat and a half after its cue.</summary>
public sealed class Level_Tutorial_EighthDelay : LevelBase
{
    private const float RowTick = 2.5f;
    private const float Tick = 1.5f;

    private readonly BarTable bars = new();
    private OneshotLesson steps = null!;

    public override void Init()
    {
        steps = new OneshotLesson(this, "diaTutorialEighthDelay", RowTick, Tick);
        steps.lesson.Lead(Level.SVT);
        bars.Before(1, ShowGround);
        steps.WriteOpening(bars, glow: false);
        bars.Before(3, () => Lesson.Instruct("status.OneshotHitOnTheClap"));
        bars.Before(3, steps.lesson.HelpAfterMisses);
        steps.WritePractice(bars, FirstPhaseHit);
        bars.Before(OneshotLesson.PracticeBar, TickEighths);
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    /// <summary>"Go" is the player's clap, so nobody sings it.</summary>
    public override void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null) => Vfx.oneshotSpotlights.Hide(fromTop: false);

    private static void ShowGround()
    {
        Vfx.AddBg("TutorialNoteBlack", 1, 1).SetColor(ZVUtils.GrayColor(0.4f));
        Vfx.BgColor(Color.Rgb(0xbf99b1), 0);
    }

    /// <summary>Whoever pressed beside a beat hears the eighths up to the press.</summary>
    private void TickEighths()
    {
        if (!steps.lesson.helpGivenForPress)
            return;
        foreach (var beat in (ReadOnlySpan<float>)[0.5f, 1, 1.5f])
            conductor.PlayBeatInCrotchets("sndTypewriter", beat);
    }

    private void FirstPhaseHit(int hit)
    {
        if (hit == OneshotLesson.FirstHits)
            steps.End("Interlude1Perfect", "Interlude1", missedAny, Level.EighthDelay);
        else
            steps.lesson.Praise(hit, flawless: !missedAny);
    }
}
