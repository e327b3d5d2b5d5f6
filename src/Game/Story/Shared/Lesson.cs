namespace Zomvara;

/// <summary>
/// The steps that all lessons share: talks for which the song waits, bars that repeat until the player has done it, help after the first
/// mistakes, and the way on to the level that needs what was taught.
/// </summary>
public sealed class Lesson(LevelBase level, string story) : ZVClass
{
    public const string Song = "sndTutorial";
    public const float BPM = 88;

    /// <summary>The bar that tells what to do. After help the lesson goes on from here.</summary>
    public const int InstructionBar = 3;

    /// <summary>The Farmer's own blanket is green, which can't be seen in a green classroom.</summary>
    public const Character BlanketInGreenRoom = Character.Politician;

    private const float SecondsOfMusicBeforeTalk = 3;
    private const float FadeSeconds = 0.5f;

    /// <summary>Story variables, set at the start of each talk.</summary>
    public Dictionary<string, object>? variables;

    /// <summary>Whose blanket the Farmer brings along, if it isn't his own.</summary>
    public Character? borrowedBlanket;

    /// <summary>The player missed something since the last practice began.</summary>
    public bool anyMisses;

    /// <summary>Nobody has pressed on a beat or missed one yet.</summary>
    private bool firstTimeHitPossible = true;

    /// <summary>Whoever pressed beside a beat was told how it goes.</summary>
    public bool helpGivenForPress { get; private set; }
    private bool helpGivenForSilence;
    private bool nurseSaid;
    private int hitsWanted;
    private int hitsMade;

    /// <summary>Set in a level's Init: what it plays, and where it leads.</summary>
    public void Lead(Level next)
    {
        level.songsUsed = [Song];
        level.levelType = LevelType.Tutorial;
        level.levelToSkipTo = (int)next;
    }

    // Talks

    public ZVInk Say(string knot, Action? then = null) => ink.Run(story, knot, then, variables);

    /// <summary>The song plays on, but the next bar waits for the end of this talk.</summary>
    public ZVInk SayAndWait(string knot, Action? then = null) => Say(knot, then).Prolong(0).WaitForNextBarOnEnd();

    /// <summary>The same, and the next bar begins at once.</summary>
    public ZVInk SayAndJump(string knot, Action? then = null) => Say(knot, then).Prolong(0).JumpOnEnd();

    /// <summary>Ends the repetition of a bar with a word of praise.</summary>
    public ZVInk SayAndGoOn(string knot)
    {
        conductor.SetPlayStyle(PlayStyleChange.OnNextBar);
        return Say(knot);
    }

    /// <summary>The first words of the teacher in the instruction bar. They come once, also when the lesson goes back.</summary>
    public void SayOnce(string knot)
    {
        if (nurseSaid)
            return;
        nurseSaid = true;
        Say(knot);
    }

    // The opening

    /// <summary>Before bar 1: no song, no hands, and a first talk.</summary>
    public void Open(string knot)
    {
        game.nurseCount = true;
        game.handController0.HideInstant();
        conductor.SetBPM(BPM);
        ShowTalksAbove();
        // The clock runs without a song, so that the second bar can begin when the talk ends.
        conductor.PlayNoSong();
        SayAndJump(knot);
    }

    /// <summary>Above the row, so that the hand below it stays visible, and with the portrait over its feet: at the left it would stand on the patient's hat.</summary>
    public static void ShowTalksAbove()
    {
        ink.SetPanelSide(PanelSide.Top);
        ink.SetPortraitSide(PortraitSide.Right);
    }

    public static void OfferToSkip() => game.statusText.SetStatusText(ZVString.Get("status.skipTutorial"), narrate: true);

    /// <summary>Before bar 2: the song begins, and soon somebody talks over it.</summary>
    public void StartSong(Action talk)
    {
        level.PlayMusic(Song);
        game.nurseCount = true;
        Timer.Add(talk, SecondsOfMusicBeforeTalk);
    }

    /// <summary>The talk over the song, after which the bed is wheeled in.</summary>
    public void Introduce(string knot, RowType type, float tick, bool glow = true) =>
        SayAndWait(
            knot,
            () =>
            {
                WheelIn(type, tick).ent!.borrowedBlanket = borrowedBlanket;
                if (glow)
                    Glow();
                game.handController0.SlideIn();
            }
        );

    public static Row WheelIn(RowType type, float tick)
    {
        var row = game.MakeRow(type, 1, tick, Character.Farmer);
        if (GC.twoPlayerMode)
        {
            // The usual place of the first player's row lies under the talks.
            row.ent!.Reposition(scrVfxControl.CanvasHeight / 2, instant: true);
            row.ent.customPosition = true;
        }
        return row;
    }

    public static void Glow() =>
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.Glow, Color.black.WithAlpha(0.2f), scrVfxControl.AllRooms, 1, resetOverrides: false);

    /// <summary>Tells two players that this is for the first one alone.</summary>
    public static string ForPlayerOne(string words) =>
        GC.twoPlayerMode
            ? ZVString
                .Get("narration.dialogue")
                .Replace("[character]", ZVString.Get("rankscreen.playerOne"))
                .Replace("[text]", ZVString.AfterColon(words))
            : words;

    /// <summary>Tells what to do, and from now on after each press whether it was early or late.</summary>
    /// <param name="namesPlayers">The text says itself which player it is for, or is for both.</param>
    public static void Instruct(string textKey, bool namesPlayers = false)
    {
        var words = ZVString.Get(textKey);
        game.statusText.SetStatusText(namesPlayers ? words : ForPlayerOne(words), narrate: true);
        LEDSign.showMarginError = true;
    }

    // Practice with sevens: only the beats repeat

    public static void RepeatBeats(LevelBase level, int loop = 1)
    {
        level.OnBeat(loop);
        conductor.Freeze(PlayStyleChange.BeatLoopOnly);
    }

    public static void OnHitOnce(Action action) => scrExecuteOnHit.Add(action, HitType.Hit, persistent: false);

    // Practice with counted hits

    /// <summary>Begins to count, or goes on when the bar is repeated. After the last hit, all reactions to presses are gone.</summary>
    public void CountHits(int wanted, Action<int> made)
    {
        if (hitsMade >= hitsWanted)
        {
            hitsWanted = wanted;
            hitsMade = 0;
        }
        React(
            HitType.Hit,
            () =>
            {
                hitsMade++;
                if (hitsMade == hitsWanted)
                    scrExecuteOnHit.Clear();
                made(hitsMade);
                firstTimeHitPossible = false;
            }
        );
        React(HitType.AnyMiss, () => anyMisses = true);
    }

    /// <summary>Praise for each hit of the first practice but the last.</summary>
    /// <param name="flawless">Whether the first hit came without a miss before it; if not given, the lesson knows.</param>
    public void Praise(int hit, bool? flawless = null) =>
        Say(hit == 1 && (flawless ?? firstTimeHitPossible) ? "FirstHitPerfect" : $"Phase1_{hit}Hit");

    /// <summary>A missed press and a beat without a press each get help once. Then the lesson goes back to its instruction.</summary>
    public void HelpAfterMisses()
    {
        React(HitType.JustMiss, HelpAfterPress);
        React(HitType.BigMiss, HelpAfterPress);
        React(HitType.MissCompletely, HelpAfterSilence);
    }

    public static void React(HitType to, Action action) => scrExecuteOnHit.Add(action, to, persistent: true);

    // The end

    /// <summary>The bed is wheeled out, it gets dark, and the next level begins.</summary>
    public void Leave(Level? next = null)
    {
        const float musicSeconds = 1;
        game.DeleteRow(1);
        Darken();
        level.FadeOutMusic(musicSeconds);
        LevelBase.AfterInLevel(musicSeconds, () => scnBase.GoToLevelWithEnum(next ?? (Level)level.levelToSkipTo));
    }

    /// <summary>The same in time with the song, at two beats of the last bar.</summary>
    public void LeaveOnBeats(float fade, float next)
    {
        level.OffBeat(1);
        game.DeleteRow(1);
        scrExecuteOnCertainBeat.Add(
            () =>
            {
                Darken();
                level.FadeOutMusic(FadeSeconds);
            },
            fade
        );
        scrExecuteOnCertainBeat.Add(() => scnBase.GoToLevelWithEnum((Level)level.levelToSkipTo), next);
    }

    /// <summary>The sign lies over the dark, and has nothing more to say, not even about a last press.</summary>
    private static void Darken()
    {
        game.statusText.EndFeedback();
        Vfx.FadeOut(FadeSeconds, scrVfxControl.AllRooms);
    }

    private void HelpAfterPress()
    {
        firstTimeHitPossible = false;
        if (helpGivenForPress)
            return;
        helpGivenForPress = true;
        SayAndWait(helpGivenForSilence ? "FirstMissAfterMissCompletely" : "FirstMiss", GoBack);
    }

    private void HelpAfterSilence()
    {
        firstTimeHitPossible = false;
        if (helpGivenForPress || helpGivenForSilence)
            return;
        SayAndWait(
            "FirstMissCompletely",
            () =>
            {
                helpGivenForSilence = true;
                GoBack();
            }
        );
    }

    private static void GoBack() => conductor.barNumberToGo = InstructionBar;
}
