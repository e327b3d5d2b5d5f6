/*
 * Runs the two-player lesson on the seventh beat from a table of steps by bar, which Init fills
 * and preactions and actions play. The steps open talks, start the song and the row, and put
 * reactions to hits and misses in place, and the talks after the hits carry the lesson on. From
 * bar 1 on, WatchPresses runs beside the table on updates and shares its press state with the bar
 * hooks, the miss handlers and the timed prompt.
 */
namespace Zomvara;

/// <summary>"Seven, for Two": the seventh beat once more, for shows. Halfway through, the second player takes over.</summary>
public sealed class Level_Tutorial_1 : LevelBase
{
    private const float SecondsUntilPrompt = 8;
    private const int MashingPresses = 8;

    private readonly BarTable bars = new();
    private readonly Dictionary<string, object> inkParams = [];
    private Lesson lesson = null!;
    private bool helpGiven;
    private bool spacePressed;
    /// <summary>
    /// Presses made while there are beats. Both hooks of a bar, the reactions from StartPractice
    /// and each shout set it back to 0, so it measures one short stretch and not the whole lesson.
    /// </summary>
    private int pressCount;
    private int shoutCount;

    public override void Init()
    {
        var dialogueFile = DialogueFile();
        lesson = new Lesson(this, dialogueFile) { variables = inkParams };
        lesson.Lead(scnBase.isBooth ? Level.OrientalInsomniac : Level.OrientalTechno);
        ink.Load(dialogueFile);
        inkParams["TopStripColor"] = ColorWithCeilingSaturation(gc.player1StripColor).ToHex();
        inkParams["BottomStripColor"] = ColorWithCeilingSaturation(gc.player2StripColor).ToHex();
        WriteBars();
    }

    /// <summary>
    /// Outside the booth only the device decides. In the booth two-player mode goes first, so the
    /// kind of button matters only without it.
    /// </summary>
    private static string DialogueFile()
    {
        if (!scnBase.isBooth)
            return scnBase.isMobile ? "diaTutorial.mobile" : "diaExpoTwoPlayer";
        if (GC.twoPlayerMode)
            return "diaExpoTwoPlayer";
        return scnBase.isCustomButton ? "diaTutorialExpo" : "diaTutorialExpoButton";
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        ZVUtils.ShowTutorialTheme(Color.Rgb(0xe2a21c), Color.Rgb(0xe2ba1c));
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        pressCount = 0;
        bars.StartPrebar();
    }

    public override void actions()
    {
        pressCount = 0;
        bars.StartBar();
    }

    /// <summary>Letters in the colours of the strips are readable only if these aren't too strong.</summary>
    public static Color ColorWithCeilingSaturation(Color color)
    {
        const float mostSaturation = 0.7f;
        var strongest = MathF.Max(color.r, MathF.Max(color.g, color.b));
        // Black has a strongest channel of 0 and would divide 0 by 0, so it counts as unsaturated
        // and stays black.
        var saturation = strongest == 0 ? 0 : 1 - MathF.Min(color.r, MathF.Min(color.g, color.b)) / strongest;
        var kept = saturation > mostSaturation ? mostSaturation / saturation : 1;
        return new Color(Pale(color.r), Pale(color.g), Pale(color.b), 1);

        // Moves a channel towards the strongest one, which itself stays. For (1, 0, 0.5) the
        // saturation is 1 and kept is 0.7, which gives (1, 0.3, 0.65). At a saturation of 0.7 or
        // less kept is 1, and the channels come out as they were.
        float Pale(float channel) => strongest - (strongest - channel) * kept;
    }

    private void WriteBars()
    {
        bars.Before(1, () => game.rooms[0].showTextAboveBeatboxes = true);
        bars.Before(1, () => scrExecuteOnUpdate.Add(WatchPresses));
        bars.Before(1, () => Timer.Add(spaceprompt, SecondsUntilPrompt));
        bars.Before(1, Lesson.OfferToSkip);
        bars.Before(1, () => lesson.Open("expoTwoPlayer0"));
        bars.Before(2, () => conductor.Freeze(PlayStyleChange.Loop));
        bars.Before(2, () => lesson.StartSong(callText2));

        bars.Before(3, () => Lesson.Instruct("status.hitOnSeventhBeatP1", namesPlayers: true));
        bars.Before(3, () => OnBeatClassic(1, 1, 0));
        bars.Before(3, StartPractice);
        bars.At(3, SayNurse);

        (int Bar, string Praise)[] practice = [(4, "expoTwoPlayer2"), (5, "expoTwoPlayer3"), (6, "expoTwoPlayer4")];
        foreach (var (bar, praise) in practice)
        {
            bars.Before(bar, () => Lesson.RepeatBeats(this));
            bars.Before(bar, () => Lesson.OnHitOnce(() => lesson.SayAndGoOn(praise)));
        }
        // Stands before bar 5, so the first player has bars 3 and 4, and the second has 5, 6 and
        // the last hit in 7.
        bars.Before(5, () => game.ChangeRowPlayers(singleplayer: false, [ZVPlayer.P2], warningFlash: false));

        bars.Before(7, () => Lesson.RepeatBeats(this));
        bars.Before(7, () => game.nurseCount = false);
        // Old reactions go before callTextHit5 is registered. The other way round, the clearing
        // could take the new one along.
        bars.Before(7, () => scrExecuteOnHit.Clear(clearUnoverwritables: false));
        bars.Before(7, () => Lesson.OnHitOnce(callTextHit5));
        bars.Before(8, () => lesson.LeaveOnBeats(0, 1));
    }

    private void callText2() => lesson.Introduce("expoTwoPlayer1", RowType.Classic, 1);

    private void StartPractice()
    {
        scrExecuteOnHit.Add(
            () =>
            {
                pressCount = 0;
                // missedAny is read when the hit lands, not when this is registered, so a miss
                // made in between already rules out the perfect praise.
                lesson.SayAndGoOn(missedAny ? "expoTwoPlayer3" : "expoTwoPlayer1Perfect");
            },
            HitType.Hit,
            persistent: false
        );
        Lesson.React(HitType.JustMiss, callTextMiss);
        Lesson.React(HitType.BigMiss, callTextMiss);
        Lesson.React(HitType.MissCompletely, callTextMisscom);
    }

    private void SayNurse()
    {
        if (shoutCount == 0)
            lesson.Say("expoTwoPlayer01Nurse");
    }

    /// <summary>
    /// Only the first near miss is explained; later ones just start the count of presses anew. The
    /// running beats stop before the talk, and the talk gets the restart as its callback.
    /// </summary>
    private void callTextMiss()
    {
        pressCount = 0;
        if (helpGiven)
            return;
        helpGiven = true;
        StopAllBeats();
        lesson.Say("expoTwoPlayer1Miss", () => OnBeat(1)).Prolong(0).BeatLoopOnlyOnEnd();
        OffBeat(1);
    }

    private void callTextMisscom()
    {
        pressCount = 0;
        lesson.Say("expoTwoPlayer1NoInput");
    }

    private void callTextHit5()
    {
        lesson.SayAndJump("expoTwoPlayer5");
        OffBeat(1);
    }

    /// <summary>
    /// The timer from bar 1 calls this after 8 seconds. If WatchPresses has seen any unpaused press
    /// by then, nothing happens.
    /// </summary>
    private void spaceprompt()
    {
        if (spacePressed)
            return;
        // The question that this replaces would lead to the next bar, too, and everybody would begin twice.
        ink.exitPlayStyleCache = PlayStyleChange.None;
        lesson.SayAndJump("expoTwoPlayer0NoInput");
    }

    /// <summary>Notices who presses on every beat instead of the seventh.</summary>
    private void WatchPresses()
    {
        if (ZVInput.anyPlayerPress && !game.paused)
        {
            spacePressed = true;
            // A press while there are no beats answers the prompt but doesn't count as mashing.
            if (game.beats.Count > 0)
                pressCount++;
        }
        // Eight presses bring a shout only in the instruction bar; elsewhere the count just stands
        // until something resets it. It starts over after a shout, so the next one takes eight
        // more.
        if (pressCount < MashingPresses || conductor.barNumber != Lesson.InstructionBar)
            return;
        shoutCount++;
        pressCount = 0;
        StopAllBeats();
        Vfx.ShoutEffect();
        lesson.Say(shoutCount == 1 ? "expoTwoPlayerEveryBeat" : "expoTwoPlayerEveryBeat2", () => OnBeat(1)).Prolong(0).BeatLoopOnlyOnEnd();
    }
}
