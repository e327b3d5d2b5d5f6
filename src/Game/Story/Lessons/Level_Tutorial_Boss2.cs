namespace Zomvara;

/// <summary>"Knock, Knock, Quickly": the lesson about oneshots for shows, without help and with a turn for each player.</summary>
public sealed class Level_Tutorial_Boss2 : LevelBase
{
    private const float Tick = 2;

    /// <summary>From the fourth hit on, the second player presses.</summary>
    private const int HitsOfPlayer1 = 3;

    private readonly BarTable bars = new();
    private OneshotLesson steps = null!;

    public override void Init()
    {
        const string story = "diaTutorialBoss2";
        steps = new OneshotLesson(this, story, Tick, Tick);
        steps.lesson.Lead(scnBase.isBooth ? Level.Boss2Booth : Level.Lofi);
        ink.Load(story);
        steps.WriteOpening(bars, glow: false);
        bars.Before(1, Lesson.Glow);
        bars.Before(3, () => Lesson.Instruct("status.OneshotHitOnTheClap" + (GC.twoPlayerMode ? "2P" : ""), namesPlayers: true));
        bars.At(3, () => steps.lesson.SayOnce("Nurse"));
        steps.WritePractice(bars, FirstPhaseHit);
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

    private void FirstPhaseHit(int hit)
    {
        if (hit == HitsOfPlayer1)
            game.ChangeRowPlayers(singleplayer: false, [ZVPlayer.P2]);
        if (hit == OneshotLesson.FirstHits)
            steps.End("Interlude2NoMisses", "Interlude2", steps.lesson.anyMisses);
        else
            steps.lesson.Praise(hit);
    }
}
