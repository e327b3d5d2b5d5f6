/*
 * Teaches a classic row with silent boxes through a table of steps by bar, which Init fills and
 * preactions and actions play. Bar 2 brings in the patient and the song, bar 3 starts the
 * practice, and the talks after the hits lead on to the farewell in bar 7. The dialogue reaches
 * back into the level through ShowRowX, which changes the row that WheelIn has furnished, so that
 * talk has to come after bar 2 begins.
 */
namespace Zomvara;

/// <summary>"Two Go Missing": a row with silent boxes still takes as long as before.</summary>
public sealed class Level_Tutorial_2 : LevelBase
{
    private readonly BarTable bars = new();
    private readonly string dialogueName = "diaTutorialIntimate";
    private Lesson lesson = null!;
    private bool helpgiven;

    public override void Init()
    {
        lesson = new Lesson(this, dialogueName);
        lesson.Lead(Level.Intimate);
        ink.Load(dialogueName);
        multiroom = true;
        WriteBars();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        ZVUtils.ShowTutorialTheme(Color.Rgb(0x422c87), Color.Rgb(0x210f72));
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    /// <summary>The dialogue takes two beats away.</summary>
    [LevelCall]
    public void ShowRowX()
    {
        // The pattern has one sign for each box, so the x signs silence the fifth and the sixth
        // while the first four still sound.
        game.rows[1].SetBeatSkipsLegacy("----xx", 0);
        if (!Narration.IsEnabled)
            return;
        scrConductor.PlayImmediately("sndPatientUpdate", 1, game.cuesoundsGroup);
        Narration.NarrateRowInfo(game.rows[1], NarrateInfoType.Update);
    }

    [LevelCall]
    public ZVInk DiaTutorialHit(string node)
    {
        Log.Info("running node: " + node);
        return lesson.SayAndGoOn(node);
    }

    private void WriteBars()
    {
        bars.Before(1, () => game.rooms[0].showTextAboveBeatboxes = true);
        bars.Before(1, () => lesson.Open("Tutorial0"));
        bars.At(1, () => NarrateDescription("Intimate.tutorial.desc1"));
        bars.At(1, OfferToSkip);

        bars.Before(2, () => conductor.Freeze(PlayStyleChange.Loop));
        bars.Before(2, WheelIn);
        bars.Before(2, () => lesson.StartSong(callText2));
        // WheelIn has run by now, in the steps before the same bar, so there is a patient to
        // describe.
        bars.At(2, () => Narration.NarrateRowInfo(game.rows[1], NarrateInfoType.Connect));

        bars.Before(3, StartPractice);
        bars.At(3, 2, () => lesson.Say("Tutorial1Nurse"));

        (int Bar, string Praise)[] practice = [(4, "Tutorial2"), (5, "Tutorial4")];
        foreach (var (bar, praise) in practice)
        {
            bars.Before(bar, () => Lesson.RepeatBeats(this));
            // A reaction from OnHitOnce is spent by its hit, so each bar registers its own: a hit
            // in bar 4 runs Tutorial2, one in bar 5 Tutorial4.
            bars.Before(bar, () => Lesson.OnHitOnce(() => DiaTutorialHit(praise)));
        }

        bars.Before(6, () => Lesson.RepeatBeats(this));
        bars.Before(6, () => game.nurseCount = false);
        // Has to come before the line that registers callTextHit5, or the clearing could remove
        // that reaction too.
        bars.Before(6, () => scrExecuteOnHit.Clear(clearUnoverwritables: false));
        bars.Before(6, () => Lesson.OnHitOnce(callTextHit5));
        // The hand that callText2 slid in has to be gone before the lesson takes its leave.
        bars.Before(7, () => game.handController0.Show(false));
        bars.Before(7, () => lesson.LeaveOnBeats(3, 5));
    }

    /// <summary>
    /// Puts a condition before the shared offer: only a player who already has a normal rank in
    /// Intimate gets it.
    /// </summary>
    private static void OfferToSkip()
    {
        if (Persistence.GetLevelRank(Level.Intimate).isNormalRank)
            Lesson.OfferToSkip();
    }

    /// <summary>The bar before the talk repeats, so the bed may be there already.</summary>
    private static void WheelIn()
    {
        // Without this return, a repeat of the bar would wheel in a second patient and play the
        // connecting sound again.
        if (game.rows[1].ent is not null)
            return;
        var row = Lesson.WheelIn(RowType.Classic, 1);
        Lesson.Glow();
        row.rowSound = "sndHatTight";
        row.rowSoundVolMultiplier = 1.5f;
        StoryStage.PlayCue(GC.PatientConnectSound, 1, 0);
    }

    private void callText2() =>
        lesson.Say("Tutorial1", () => game.handController0.SlideIn()).Freeze(PlayStyleChange.Prolong, PlayStyleChange.OnNextBar);

    private void StartPractice()
    {
        Lesson.Instruct("status.hitOnSeventhBeat");
        OnBeatClassic(1, 1, 0);
        scrExecuteOnHit.Add(() => DiaTutorialHit("Tutorial1Perfect"), HitType.Hit, persistent: false, autoDelete: true);
        // Both kinds of near miss share one handler and so one helpgiven flag. The talk for a
        // complete miss has no such flag here.
        Lesson.React(HitType.JustMiss, callTextMiss);
        Lesson.React(HitType.BigMiss, callTextMiss);
        Lesson.React(HitType.MissCompletely, () => lesson.Say("Tutorial1NoInput"));
    }

    private void callTextMiss()
    {
        if (helpgiven)
            return;
        // Set before the talk starts, so that another near miss during it can't start it again.
        // The beats and the text above the boxes come back in the talk's callback.
        helpgiven = true;
        StopAllBeats();
        lesson.SayAndWait(
            "Tutorial1Miss",
            () =>
            {
                OnBeat(1);
                game.rooms[0].showTextAboveBeatboxes = true;
            }
        );
        OffBeat(1);
    }

    private void callTextHit5()
    {
        lesson.SayAndJump("Tutorial5");
        OffBeat(1);
    }
}
