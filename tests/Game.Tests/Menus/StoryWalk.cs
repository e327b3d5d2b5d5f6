/*
 * Walks through the ward at random to find out whether the story can get stuck. Open rebuilds the
 * ward from the current slot and runs the openings that are due, and Step then picks an enabled
 * neighbour and either plays a patient's level or uses an object. Results go into Persistence, so
 * progress survives each reopening, while the entities and the position are replaced. The Random
 * passed in decides every choice.
 */
namespace Zomvara.Game.Tests.Menus;

/// <summary>A player who tries things at random, and leaves the game now and then.</summary>
public sealed class StoryWalk(Random random)
{
    private const int MaxSteps = 20_000;

    private List<SelectableEntity> entities = [];
    /// <summary>
    /// Set by the first Open. It must belong to the current entities, because Step compares its
    /// group with theirs.
    /// </summary>
    private SelectableEntity at = null!;
    private Difficulty shift = Difficulty.Normal;
    /// <summary>
    /// The highest void item examined since the ward was last opened. Items with the same or a
    /// lower number are ignored.
    /// </summary>
    private int voidItems;

    /// <summary>
    /// Describes where a walk stands: the position, the shift and the levels that are unlocked but
    /// not yet passed. It needs an opened ward, since the position is null before that.
    /// </summary>
    public override string ToString() =>
        $"{at.id}, {shift}; open: {string.Join(' ', Enum.GetValues<Level>().Where(static l => !ZVUtils.Locked(l) && !ZVUtils.Passed(l)))}";

    /// <summary>Plays on from where the current slot is, until one more patient is cured. Returns false if that never happens.</summary>
    public bool GoesOn()
    {
        var cured = CountCured();
        // Allows 1,000 steps, a twentieth of a whole walk, and stops as soon as the count of
        // passed levels changes.
        for (var steps = 0; steps < MaxSteps / 20 && CountCured() == cured; steps++)
            Step();
        return CountCured() > cured;

        static int CountCured() => Enum.GetValues<Level>().Count(ZVUtils.Passed);
    }

    /// <summary>Plays from an empty slot to the last level. Returns false if the story doesn't get there.</summary>
    public bool ReachesTheEnd()
    {
        // The walk reads and writes the current slot, so slot 0 has to be the current one.
        Persistence.DeleteSlotData(0);
        for (var steps = 0; steps < MaxSteps && !ZVUtils.Passed(Level.HelpingHands); steps++)
            Step();
        // The loop ends with HelpingHands, and the other two levels must have been passed on the
        // way there.
        return ZVUtils.Passed(Level.HelpingHands) && ZVUtils.Passed(Level.Montage2) && ZVUtils.Passed(Level.CareLess);
    }

    private void Step()
    {
        if (entities.Count == 0)
            Open();
        // About one step in thirty leaves the ward and enters it again, so the story also has to
        // survive an interruption.
        if (random.Next(30) == 0)
        {
            Open();
            return;
        }
        shift = random.Next(3) == 0 ? Difficulty.Hard : Difficulty.Normal;
        // Only what is in the same group and enabled in this shift can be reached. If there is
        // nothing, the next step draws the shift again.
        var choices = entities.Where(e => e.group == at.group && e.IsEnabled(shift)).ToList();
        if (choices.Count == 0)
            return;
        at = choices[random.Next(choices.Count)];
        if (at is SelectableCharacter patient)
            Play(patient);
        else
            Use((SelectableObject)at);
    }

    private void Open()
    {
        voidItems = 0;
        Persistence.EndScene();
        WardUnlocks.Repair();
        // The fixed date keeps the calendar from changing the walk from day to day.
        entities = new WardUnlocks(new WardCalendar(new DateTime(2026, 6, 1))).Load();
        var last = LevelSelector.LevelFromString(Persistence.GetLastPlayedLevel());
        // Starts beside the patient who holds the level played last, or at the first entity if
        // there is none. That entity may be no character, and the patient is then null.
        at = entities.OfType<SelectableCharacter>().FirstOrDefault(p => last != Level.None && p.Holds(last)) ?? entities[0];
        var patient = at as SelectableCharacter;
        var opening = WardStory.Next(patient, last);
        if (opening == WardOpening.LevelJustPassed)
            WardStory.OpenAfterPass(patient!, last, patient!.levels[Difficulty.Hard] == last ? Difficulty.Hard : Difficulty.Normal);
        else if (opening != WardOpening.None)
        {
            // A result means that a scene has been played, so the ward is opened again from the
            // start. This repeats until no such opening is due.
            if (WardStory.Begin(opening) is not null)
            {
                Open();
                return;
            }
        }
        WardUnlocks.MoveVuzuzToVendingMachine(entities);
        WardUnlocks.UnlockNightShiftLevel(patient, last);
        // What the openings unlocked is enabled by the next visit at the latest.
        entities = new WardUnlocks(new WardCalendar(new DateTime(2026, 6, 1))).Load();
        WardUnlocks.MoveVuzuzToVendingMachine(entities);
        // The list has just been replaced, so the same id is looked up in the new one. The old
        // object would show outdated enabled states.
        at = entities.Find(e => e.id == at.id)!;
    }

    private void Play(SelectableCharacter patient)
    {
        var level = patient.levels[shift];
        if (level == Level.None || ZVUtils.Locked(level))
            return;
        // Level, flag and rank are all stored before Open, which works out from them what has just
        // been passed. A failed rank, one case in five, opens the ward again too.
        Persistence.SetPlayedPassedLevelCutscene(value: false);
        Persistence.SetLastPlayedLevel(level);
        if (level == Level.PaigesReckoning)
            Persistence.SetVuzuzEnding(random.Next(2) == 0);
        Persistence.SetLevelRank(level, new[] { Rank.F, Rank.C, Rank.B, Rank.A, Rank.S }[random.Next(5)]);
        Open();
    }

    private void Use(SelectableObject thing)
    {
        if (thing.id.StartsWith("VoidItem", StringComparison.Ordinal))
        {
            // The last character is the number, so "VoidItem3" gives 3. Once Montage is unlocked,
            // the items do nothing more.
            var number = thing.id[^1] - '0';
            if (number <= voidItems || !ZVUtils.Locked(Level.Montage))
                return;
            voidItems = number;
            // A number above 0 names the item to enable next. Any other result ends the row and
            // enables 7-X instead.
            if (WardStory.ExamineVoidItem(number) is > 0 and var next)
                entities.Find(e => e.id == "VoidItem" + next)!.normalEnabled = true;
            else
                entities.Find(static e => e.id == "7-X")!.normalEnabled = true;
            return;
        }
        var isMachine = thing.id == "VendingMachineVuzuz";
        if (!isMachine && !thing.action.StartsWith(SelectableObject.TransitionKey, StringComparison.Ordinal))
            return;
        // The vending machine's action is the target itself, while other objects have
        // TransitionKey in front of it, which is cut off.
        var target = thing.action[(isMachine ? 0 : SelectableObject.TransitionKey.Length)..];
        if (thing.id == "MainElevator" && ZVUtils.Passed(Level.Bitterness) && random.Next(2) == 0)
            target = "ExitVoid";
        var due = WardStory.Due(thing.id, target);
        if (due.HasFlag(DoorEvents.Act5Blockade))
        {
            // The blockade sends the player to 2-1, and nothing else that is due at this door
            // happens.
            at = entities.Find(static e => e.id == "2-1")!;
            return;
        }
        var cutscene = WardStory.Arrive(due);
        // A target that isn't among the entities leaves the player in place.
        at = entities.Find(e => e.id == target) ?? at;
        if (due.HasFlag(DoorEvents.VododiDuetIntroduction))
            Persistence.SetPlayedVododiDuetIntroduction(value: true);
        if (cutscene is not null)
            Open();
    }
}
