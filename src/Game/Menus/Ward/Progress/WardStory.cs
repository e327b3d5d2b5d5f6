using static Zomvara.ZVUtils;

namespace Zomvara;

/// <summary>What the story has to show when the ward opens.</summary>
public enum WardOpening
{
    /// <summary>The player may go on.</summary>
    None,

    /// <summary>Somebody new has come to the ward for the first time.</summary>
    FirstVisit,
    Act5Intro,
    Act6Intro,
    Airport,
    Act7Intro,
    FinaleIntro,

    /// <summary>Vuzuz stays, and teaches everybody to knit.</summary>
    KnittingLesson,

    /// <summary>A patient has just been cured.</summary>
    LevelJustPassed,
}

/// <summary>What the story has to show when the player goes through a door. Several can be due at once.</summary>
[Flags]
public enum DoorEvents
{
    None = 0,
    PostAct2 = 1,
    PostAct3 = 2,
    PostAct4 = 4,
    Act5Blockade = 8,
    PreAct6 = 16,
    PreBitterness = 32,
    Rooftop = 64,
    VododiDuetIntroduction = 128,
    BitternessWarning = 256,
}

/// <summary>
/// The course of the story between the levels: what is due, and what the save remembers of it. The scene only shows it.
/// What a story event changes is saved as it begins, together with its name. So the story can always go on behind it, also when it can't be
/// played, and whoever closes the game in its middle sees it again.
/// </summary>
public static class WardStory
{
    public const string WayHome = "cutscene_rivar";
    private const int LastVoidItem = 3;

    /// <summary>The levels that the story is made of, in its order. The cure of one leads to the next.</summary>
    public static readonly Level[] road =
    [
        Level.OrientalTechno,
        Level.Intimate,
        Level.OrientalInsomniac,
        Level.Lofi,
        Level.SVT,
        Level.Smokin,
        Level.SongOfTheSea,
        Level.Boss2,
        Level.Garden,
        Level.Classy,
        Level.DistantDuet,
        Level.Diduza,
        Level.Heldbeats,
        Level.Invisible,
        Level.Steinway,
        Level.KnowYou,
        Level.InsomniacHard,
        Level.CareLess,
        Level.LuckyBreak,
        Level.Freezeshot,
        Level.AthleteTherapy,
        Level.AthleteFinale,
        Level.VododiDuet,
        Level.RivarRave,
        Level.PaigesReckoning,
        Level.Blurred,
        Level.Bitterness,
        Level.Montage,
        Level.Montage2,
        Level.HelpingHands,
    ];

    /// <summary>The player waved. She comes back for the finale only.</summary>
    public static bool vuzuzHasFlown => Passed(Level.PaigesReckoning) && !Persistence.GetVuzuzEnding();

    public static bool vuzuzIsAwayFromHospital => vuzuzHasFlown && (!Persistence.GetPlayedRooftopCutscene() || Passed(Level.Montage2));

    public static bool doingRobots => vuzuzHasFlown && !Passed(Level.Montage);

    /// <summary>The fox holds the fuse, until the Watchman's second cure.</summary>
    public static bool hospitalLightsAreOut => Passed(Level.KnowYou) && !Passed(Level.InsomniacHard);

    public static bool vuzuzIsAtVendingMachine => Passed(Level.Diduza) && !Persistence.GetPlayedPostAct3Cutscene();

    /// <summary>The two with the scarf hide behind a shelf until somebody asks.</summary>
    public static bool duetIsHiding => !Persistence.GetPlayedVododiDuetIntroduction() && !Passed(Level.VododiDuet);

    /// <summary>The first level of the story that isn't passed. None after its end.</summary>
    public static Level nextLevel => Array.Find(road, static level => !Passed(level));

    /// <summary>The next level of the story. After its end, that of whoever is new in the art room, and then none.</summary>
    public static Level levelToVisit => nextLevel == Level.None && artRoomIsNew ? Level.ArtExercise : nextLevel;

    /// <summary>The player has come back to Vuzuz and given the other answer, and hasn't seen yet what follows on it.</summary>
    private static bool hasChangedAnswer
    {
        get
        {
            var stays = Persistence.GetVuzuzEnding();
            return Persistence.GetSeenEnding(!stays) && !Persistence.GetSeenEnding(stays);
        }
    }

    /// <summary>Since the end of the story, somebody lies in the art room whom the player hasn't met.</summary>
    private static bool artRoomIsNew =>
        !Locked(Level.ArtExercise) && !Passed(Level.ArtExercise) && Persistence.GetTriesToClearLevel(Level.ArtExercise) == 0;

    /// <summary>Who has the level to visit. Between two acts it is Vuzuz at the machine.</summary>
    public static SelectableEntity? WhoIsNext(List<SelectableEntity> entities)
    {
        if (vuzuzIsAtVendingMachine)
            return entities.Find(static entity => entity.id == scnLevelSelect.vendingMachineVuzuzName);
        var next = levelToVisit;
        return next == Level.None ? null : entities.Find(entity => entity is SelectableCharacter patient && patient.Holds(next));
    }

    /// <param name="selected">The patient whose level was played, if it was one.</param>
    /// <param name="isFromTitle">The player has just come back to the game, and may not know any more where the story goes on.</param>
    public static WardOpening Next(SelectableCharacter? selected, Level justPlayed, bool isFromTitle = false)
    {
        var isJustPassed = Persistence.GetGameResult() == GameResult.LevelJustPassed;
        var isFromWatchman = isJustPassed && selected?.levels[Difficulty.Hard] == Level.InsomniacHard;
        var hasSeenCutscene = Persistence.GetPlayedPassedLevelCutscene();
        if (!Persistence.GetPlayedPreAct5Cutscene() && Passed(Level.InsomniacHard) && Locked(Level.LuckyBreak) && !isFromWatchman)
            return WardOpening.Act5Intro;
        if (Persistence.GetPlayedPreAct6Cutscene() && !Persistence.GetPlayedAct6Intro())
            return WardOpening.Act6Intro;
        if (Passed(Level.PaigesReckoning) && Locked(Level.Blurred))
        {
            if (hasSeenCutscene)
                return WardOpening.Act7Intro;
            if (!Persistence.GetVuzuzEnding())
                return WardOpening.Airport;
        }
        else if (hasChangedAnswer)
            return Persistence.GetVuzuzEnding() ? WardOpening.KnittingLesson : WardOpening.Airport;
        var topFloorWaits = Persistence.GetPlayedRooftopCutscene() && Passed(Level.Bitterness) && Locked(Level.Montage);
        // Whoever has played something else meanwhile doesn't hear it again. A patient who waits to give thanks comes first.
        if (topFloorWaits && (!hasSeenCutscene && justPlayed == Level.Bitterness || isFromTitle && !(isJustPassed && selected is not null)))
            return WardOpening.FinaleIntro;
        if (selected is null || justPlayed == Level.None || !Passed(justPlayed))
            return WardOpening.None;
        return isJustPassed || WardUnlocks.NextLevels(selected).Any(Locked) ? WardOpening.LevelJustPassed : WardOpening.None;
    }

    /// <summary>What the save keeps as soon as an opening begins. Returns the cutscene that plays now, or null if the ward shows the opening.</summary>
    public static string? Begin(WardOpening opening)
    {
        var cutscene = opening switch
        {
            WardOpening.Airport => "cutscene_airport",
            WardOpening.KnittingLesson => CutsceneAfter(Level.PaigesReckoning),
            _ => null,
        };
        Persistence.BeginScene(cutscene ?? opening.ToString());
        switch (opening)
        {
            case WardOpening.Act5Intro:
                Persistence.SetLastPlayedLevel(Level.OrientalInsomniac);
                WardUnlocks.Open(Level.LuckyBreak);
                Persistence.SetPlayedPreAct5Cutscene(value: true);
                break;
            case WardOpening.Act6Intro:
                Persistence.SetLastPlayedLevel(Level.AthleteFinale);
                Persistence.SetPlayedAct6Intro(value: true);
                WardUnlocks.Open(Level.VododiDuet);
                break;
            case WardOpening.Act7Intro:
                WardUnlocks.Open(Level.Blurred);
                EndThanks();
                Persistence.SetSeenEnding(Persistence.GetVuzuzEnding());
                break;
            case WardOpening.Airport:
            case WardOpening.KnittingLesson:
                EndThanks();
                Persistence.SetSeenEnding(Persistence.GetVuzuzEnding());
                break;
            case WardOpening.FinaleIntro:
                EndThanks();
                break;
        }
        Persistence.SaveCurrentSlot();
        return cutscene;
    }

    /// <summary>The cutscene between a patient's thanks and the next patient. Most have none.</summary>
    public static string CutsceneAfter(Level passed) => passed + "_passed";

    /// <summary>The thanks of a patient have led to a cutscene.</summary>
    public static void BeginCutsceneAfter(Level passed)
    {
        Persistence.BeginScene(CutsceneAfter(passed));
        Persistence.SetPlayedPassedLevelCutscene(value: true);
        Persistence.SaveCurrentSlot();
    }

    /// <summary>
    /// The patient has given thanks. Opens what the cure leads to. The night shift leads nowhere, but for the Watchman's.
    /// </summary>
    /// <param name="introduced">The level whose patient speaks next.</param>
    public static void OpenAfterPass(SelectableCharacter patient, Level passed, Difficulty shift, Level introduced = Level.None)
    {
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        if (introduced != Level.None)
            Persistence.BeginScene(introduced.ToString());
        if (passed == Level.InsomniacHard)
            Begin(WardOpening.Act5Intro);
        else if (passed == Level.Montage2)
        {
            Persistence.BeginScene(WayHome);
            Persistence.SetLastPlayedLevel(Level.HelpingHands);
        }
        else if (shift == Difficulty.Normal)
            WardUnlocks.UnlockNextNormalLevels(patient);
        Persistence.SaveCurrentSlot();
    }

    /// <summary>What happens on the way through a door.</summary>
    /// <param name="from">The id of the door.</param>
    /// <param name="target">The id of the entity behind it.</param>
    public static DoorEvents Due(string from, string target)
    {
        var due = DoorEvents.None;
        Add(DoorEvents.PostAct2, from == "ExitSVTWard" && !Persistence.GetPlayedPostAct2Cutscene() && Passed(Level.Boss2));
        Add(DoorEvents.PostAct3, from == "VendingMachineVuzuz" && Passed(Level.Diduza));
        Add(DoorEvents.PostAct4, from == "ExitTrain" && !Persistence.GetPlayedPostAct4Cutscene() && Passed(Level.KnowYou));
        Add(DoorEvents.Act5Blockade, from == "GoToAthleteWard" && !Passed(Level.CareLess));
        Add(DoorEvents.PreAct6, from == "ExitAthleteWard" && !Persistence.GetPlayedPreAct6Cutscene() && Passed(Level.AthleteFinale));
        Add(DoorEvents.PreBitterness, from == "ExitRecordsRoom" && !Persistence.GetPlayedPreBitternessCutscene() && Passed(Level.Blurred));
        Add(DoorEvents.Rooftop, from == "ExitSVTWard" && !Persistence.GetPlayedRooftopCutscene() && Passed(Level.Bitterness));
        var isToRecords = target == "ExitRecordsRoom";
        Add(DoorEvents.VododiDuetIntroduction, isToRecords && !Persistence.GetPlayedVododiDuetIntroduction());
        Add(DoorEvents.BitternessWarning, isToRecords && !Locked(Level.Bitterness) && !Passed(Level.Bitterness));
        return due;

        void Add(DoorEvents one, bool isDue)
        {
            if (isDue)
                due |= one;
        }
    }

    /// <summary>What the save keeps when the player has gone through the door. Returns the cutscene that plays now, or null.</summary>
    public static string? Arrive(DoorEvents due)
    {
        string? cutscene = null;
        if (due.HasFlag(DoorEvents.PostAct2))
        {
            Persistence.BeginScene(cutscene = "act3_cutsceneA");
            Persistence.SetLastPlayedLevel(Level.Garden);
            Persistence.SetPlayedPostAct2Cutscene(value: true);
        }
        else if (due.HasFlag(DoorEvents.PostAct3))
        {
            Persistence.BeginScene(cutscene = "act4_cutsceneA");
            Persistence.SetLastPlayedLevel(Level.Heldbeats);
            Persistence.SetPlayedPostAct3Cutscene(value: true);
        }
        else
            cutscene = ArriveLater(due);
        Persistence.SaveCurrentSlot();
        return cutscene;
    }

    /// <summary>The player has looked at a thing of the top floor. Returns the number of the next thing, or 0 after the last.</summary>
    public static int ExamineVoidItem(int number)
    {
        if (number < LastVoidItem)
            return number + 1;
        WardUnlocks.Open(Level.Montage);
        Persistence.SaveCurrentSlot();
        return 0;
    }

    /// <summary>The opening follows on the last patient's thanks. If these stayed open, they would lead to it again.</summary>
    private static void EndThanks()
    {
        Persistence.SetPlayedPassedLevelCutscene(value: true);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
    }

    private static string? ArriveLater(DoorEvents due)
    {
        string? cutscene = null;
        if (due.HasFlag(DoorEvents.PostAct4))
        {
            Persistence.BeginScene(nameof(Level.InsomniacHard));
            Persistence.SetLastPlayedLevel(Level.InsomniacHard);
            Persistence.SetPlayedPostAct4Cutscene(value: true);
        }
        if (due.HasFlag(DoorEvents.PreBitterness))
        {
            Persistence.BeginScene(nameof(Level.Bitterness));
            Persistence.SetLastPlayedLevel(Level.Bitterness);
            Persistence.SetPlayedPreBitternessCutscene(value: true);
        }
        if (due.HasFlag(DoorEvents.PreAct6))
        {
            Persistence.BeginScene(cutscene = "RivarPerformance/RivarPerformance");
            Persistence.SetLastPlayedLevel(Level.AthleteFinale);
            WardUnlocks.Open(Level.VododiDuet);
            Persistence.SetPlayedPreAct6Cutscene(value: true);
        }
        if (due.HasFlag(DoorEvents.Rooftop))
        {
            Persistence.BeginScene(cutscene = Persistence.GetVuzuzEnding() ? "cutscene_rooftop_vuzuz" : "cutscene_rooftop");
            Persistence.SetLastPlayedLevel(Level.Bitterness);
            Persistence.SetPlayedRooftopCutscene(value: true);
            Persistence.SetPlayedPassedLevelCutscene(value: false);
        }
        return cutscene;
    }
}
