/*
 * Works out who and what can be chosen in the ward from the saved ranks, the calendar and the
 * state of WardStory. Load takes the entities of LevelSequence, hands each to the Apply for its
 * kind, and sets normalEnabled, hardEnabled and isPresent; on the way it may also save ranks
 * through Open. UnlockNightShiftLevel and UnlockNextNormalLevels write what a played level has
 * earned. Repair changes only the save. MoveVuzuzToVendingMachine changes only entities, and has
 * to come after Load, because it overrides what Load decided for 3-X.
 */
using static Zomvara.ZVUtils;

namespace Zomvara;

/// <summary>
/// Who can be chosen in the ward, by what the player has cured. A level without a saved rank is locked; opening it saves the rank
/// <see cref="Rank.NotFinished"/>.
/// </summary>
public sealed class WardUnlocks(WardCalendar calendar)
{
    private const int Cellar = 3;
    private const int RecordsFloor = 10;
    private const string ActThree = "3-";

    /// <summary>The guests of the cellar, and whose cure lets them in.</summary>
    private static readonly Dictionary<string, (Level After, Level Opens)> guests = new()
    {
        ["X-MAT"] = (Level.Garden, Level.MeetAndTweet),
        ["X-KOB"] = (Level.KnowYou, Level.SparkLine),
        ["X-WOT"] = (Level.Heldbeats, Level.Undaunted),
        ["X-FTS"] = (Level.Freezeshot, Level.BrightStillness),
        ["X-PBC"] = (Level.VododiDuet, Level.Pulsebrick),
    };

    /// <summary>Makes a locked level playable. One that was played keeps its rank.</summary>
    public static void Open(Level level)
    {
        // This check makes repeated calls harmless, and Apply relies on it: it calls Open for the
        // same levels at each load.
        if (Locked(level))
            Persistence.SetLevelRank(level, Rank.NotFinished);
    }

    /// <summary>Opens what a save lacks though its player has got so far. Runs when the ward is built.</summary>
    public static void Repair()
    {
        Open(Level.OrientalTechno);
        // These two come before the test of HelpingHands further down, which has to see the
        // repaired state.
        if (Passed(Level.Montage2))
        {
            Open(Level.HelpingHands);
            Open(Level.ArtExercise);
        }
        // Older releases didn't note it.
        if (
            Passed(Level.PaigesReckoning)
            && !Locked(Level.Blurred)
            && !Persistence.GetSeenEnding(true)
            && !Persistence.GetSeenEnding(false)
        )
            Persistence.SetSeenEnding(Persistence.GetVuzuzEnding());
        // The finale was played last and its cutscene is still to come.
        // StoryDebugScreen.SetCurrentLevelRank also brings this about when it ranks a finale that
        // wasn't passed before. VododiDuet then stays locked here.
        var isOnTheWay = Persistence.GetLastPlayedLevel() == nameof(Level.AthleteFinale) && !Persistence.GetPlayedPassedLevelCutscene();
        if (Locked(Level.HelpingHands) || !Passed(Level.AthleteFinale) || !Locked(Level.VododiDuet) || isOnTheWay)
            return;
        // Reached only with the finale passed, HelpingHands open and VododiDuet locked. Opening
        // VododiDuet makes that last test fail on the next run, so the last played level and the
        // game result aren't overwritten again.
        Open(Level.VododiDuet);
        Persistence.SetLastPlayedLevel(Level.AthleteFinale);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
    }

    /// <summary>Everybody and everything of all wards, as the current slot finds them.</summary>
    public List<SelectableEntity> Load()
    {
        var entities = LevelSequence.Load();
        // An open Garden counts as much as a passed Boss2. The answer is taken once, before Apply
        // starts to open levels, so all entities are judged alike.
        var actThreeIsOpen = Passed(Level.Boss2) || !Locked(Level.Garden);
        foreach (var entity in entities)
        {
            if (entity is SelectableObject thing)
            {
                Apply(thing);
                continue;
            }
            // Whatever isn't a SelectableObject must be a SelectableCharacter; another kind of
            // entity would throw here.
            Apply((SelectableCharacter)entity);
            // Has to follow Apply to have the last word. With DistantDuet passed, Apply enables
            // 3-X by day, and this line takes it back while act three is closed. isPresent keeps
            // its value.
            if (entity.id.StartsWith(ActThree, StringComparison.Ordinal) && !actThreeIsOpen)
                entity.normalEnabled = entity.hardEnabled = false;
            if (entity.id == "2-B1" && actThreeIsOpen)
                entity.normalEnabled = true;
        }
        return entities;
    }

    /// <summary>An A by day opens the night shift. Bosses have their own rules.</summary>
    public static void UnlockNightShiftLevel(SelectableCharacter? patient, Level justPlayed)
    {
        // The pattern also fails for null, so a level without a patient opens nothing.
        if (patient is { isBossLevel: false } && Persistence.GetLevelRank(justPlayed).unlocksNightShift)
            Open(patient.levels[Difficulty.Hard]);
    }

    /// <summary>
    /// A cure by day doesn't open the patient's own night shift, even if unlocks lists it:
    /// NextLevels drops it, and UnlockNightShiftLevel asks for a better rank.
    /// </summary>
    public static void UnlockNextNormalLevels(SelectableCharacter patient)
    {
        foreach (var level in NextLevels(patient))
            Open(level);
    }

    /// <summary>What the cure of this patient opens, without the patient's own night shift.</summary>
    public static IEnumerable<Level> NextLevels(SelectableCharacter patient) =>
        patient.unlocks.Where(level => level != patient.levels[Difficulty.Hard]);

    /// <summary>After her own level Vuzuz leaves her chair and waits at the vending machine, until she has bought the train tickets.</summary>
    public static void MoveVuzuzToVendingMachine(IEnumerable<SelectableEntity> entities)
    {
        if (!WardStory.vuzuzIsAtVendingMachine)
            return;
        // Both shifts are set together, so a change of shift can't bring her back to 3-X while she
        // waits at the machine.
        foreach (var entity in entities)
            if (entity.id is "VendingMachineVuzuz" or "VuzuzChair")
                entity.normalEnabled = entity.hardEnabled = true;
            else if (entity.id == "3-X")
                entity.normalEnabled = entity.hardEnabled = false;
    }

    private void Apply(SelectableCharacter patient)
    {
        // Guests are handled before the switch and still go through it. X-KOB, for example, gets
        // SparkLine once KnowYou is passed, then reaches the default case and is judged by group.
        if (guests.TryGetValue(patient.id, out var guest) && Passed(guest.After))
            Open(guest.Opens);
        // The cases assign the result of a test, so they also switch off what LevelSequence had
        // enabled. A flag that no case touches keeps its loaded value.
        switch (patient.id)
        {
            case "1-X":
                patient.hardEnabled = Passed(Level.KnowYou);
                break;
            case "2-X":
                patient.normalEnabled = Passed(Level.SongOfTheSea);
                patient.hardEnabled = Passed(Level.Blurred);
                break;
            case "3-X":
                patient.normalEnabled = Passed(Level.DistantDuet);
                patient.isPresent = !WardStory.vuzuzIsAwayFromHospital;
                break;
            case "7-X":
                // Montage2 depends on Montage. If a save has Montage2 at NotFinished but Montage
                // unpassed, the rank is put back to NotAvailable; a Montage2 that was passed keeps
                // its rank.
                if (Passed(Level.Montage))
                    Open(Level.Montage2);
                else if (!Locked(Level.Montage2) && !Passed(Level.Montage2))
                    Persistence.SetLevelRank(Level.Montage2, Rank.NotAvailable, force: true);
                patient.normalEnabled = !Locked(Level.Montage);
                break;
            case "7-X2":
                patient.normalEnabled = Passed(Level.Montage);
                break;
            case "1-CNY":
                Arrive(patient, calendar.isNewYear && Passed(Level.OrientalInsomniac));
                break;
            case "1-BOO":
                Arrive(patient, calendar.isHalloweenWeek && Passed(Level.OrientalInsomniac));
                break;
            case "3-B1":
                patient.normalEnabled = patient.isPresent = false;
                break;
            case "X-1":
                patient.normalEnabled = patient.isPresent = Passed(Level.Montage2);
                break;
            case "MD-1":
                Arrive(patient, Passed(Level.Diduza));
                break;
            case "2-4":
                if (Persistence.GetLevelRank(Level.KnowYou).unlocksNightShift)
                    Open(Level.Murmurs);
                break;
            case "X-0":
                patient.normalEnabled = patient.isPresent = Passed(Level.AthleteFinale);
                if (WardStory.vuzuzHasFlown)
                    patient.charactersNormal = patient.portraitsNormal = [Character.Zir, Character.Janitor];
                break;
            case "5-B1":
                patient.normalEnabled = Passed(Level.AthleteFinale);
                Open(Level.RozezoZideruzedori);
                break;
            default:
                ApplyWard(patient);
                break;
        }
    }

    private static void ApplyWard(SelectableCharacter patient)
    {
        switch (patient.group)
        {
            case Cellar:
                patient.normalEnabled = Passed(Level.OrientalInsomniac);
                break;
            case RecordsFloor:
                // 6-1 differs from the rest of its group: only its presence is decided here, and
                // normalEnabled stays as loaded even before VododiDuet is passed.
                if (patient.id == "6-1")
                    patient.isPresent = !WardStory.duetIsHiding;
                else
                    patient.normalEnabled = Passed(Level.VododiDuet);
                break;
            case WardPlan.Gym:
                ApplyAthleteWard(patient);
                break;
        }
    }

    private static void ApplyAthleteWard(SelectableCharacter patient)
    {
        // Until LuckyBreak is passed, 5-1 is the only patient not sent away, and there is no night
        // shift. Passing InsomniacHard enables 5-1 by day while LuckyBreak has no rank; once it
        // has one, the loaded value stands.
        if (!Passed(Level.LuckyBreak))
        {
            patient.hardEnabled = false;
            if (patient.id != "5-1")
                patient.normalEnabled = patient.isPresent = false;
            else if (Passed(Level.InsomniacHard) && Locked(Level.LuckyBreak))
                patient.normalEnabled = true;
        }
        if (patient.id == "5-3" && Persistence.GetLevelRank(Level.AthleteTherapy).unlocksNightShift)
            Open(Level.RizodovozsTango);
    }

    /// <summary>
    /// For patients who come and go. When isThere turns false, as after the new year for 1-CNY, the
    /// patient disappears but the rank of the level stays in the save.
    /// </summary>
    private static void Arrive(SelectableCharacter patient, bool isThere)
    {
        patient.normalEnabled = patient.isPresent = isThere;
        if (isThere)
            Open(patient.levels[Difficulty.Normal]);
    }

    private static void Apply(SelectableObject thing)
    {
        var isAfterTheScissors = Passed(Level.Diduza) && Persistence.GetPlayedPostAct3Cutscene();
        var isOpen = thing.id switch
        {
            "GoToSVTWard" => Passed(Level.OrientalInsomniac),
            "GoToTrain" or "GoToZivuZoroRoom" => isAfterTheScissors,
            "MainElevator" => Passed(Level.AthleteFinale),
            "GoToArtRoom" => Passed(Level.Montage2),
            "GoToAthleteWard" => Passed(Level.InsomniacHard),
            _ => false,
        };
        // Things are only switched on here. One whose condition fails, or whose id isn't listed,
        // keeps its loaded values.
        if (isOpen)
            thing.normalEnabled = thing.hardEnabled = true;
        // Tested apart from the switch because these ids share only a beginning. Only the day is
        // enabled, unlike the passages above.
        if (thing.id.StartsWith("VoidItem", StringComparison.Ordinal) && !Locked(Level.Montage))
            thing.normalEnabled = true;
    }
}
