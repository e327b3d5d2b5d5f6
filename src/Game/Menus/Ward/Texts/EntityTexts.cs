/*
 * Builds two versions of what the ward says: rows with colour tags for the sign, and a message
 * without added tags for reading aloud. Patients are split into locked and open ones, objects by
 * their id and whether they are doors. Programs and Floors make the lists from which OfProgram and
 * OfFloors describe the chosen entry. Nothing is cached: texts, ranks and progress are looked up
 * at each call, so a result has to be built again after any of them changes.
 */
using static Zomvara.ZVUtils;

namespace Zomvara;

/// <summary>What the sign under the selected entity says, and what is read aloud about it.</summary>
/// <param name="Rows">The rows of the sign, with colour tags.</param>
public readonly record struct EntityText(string[] Rows, string Message);

/// <summary>Puts together what the ward says about patients, doors and machines.</summary>
public static class EntityTexts
{
    private const string NumberColor = "#CCFF22";
    private const string NameColor = "#6AF2F0";
    private const string KindColor = "#F652A0";
    private const string PerfectColor = "#FFD300";
    private const string PassedColor = "white";
    private const string FailedColor = "#CCCCCC";
    private const string OtherFloorColor = "#6c802a";

    /// <summary>
    /// Doors that lead to a new act or the extras get its title as a row above the place. A door
    /// without an entry has the place alone.
    /// </summary>
    private static readonly Dictionary<string, string> actsBehindDoors = new()
    {
        ["GoToSVTWard"] = "levelSelect.act2",
        ["GoToTrain"] = "levelSelect.act4",
        ["GoToAthleteWard"] = "levelSelect.act5",
        ["GoToBasement"] = "levelSelect.extras",
    };

    public static EntityText OfPatient(SelectableCharacter patient, Difficulty shift)
    {
        // The same patient can have another level on each shift, so lock, rank and text all follow
        // the shift passed in.
        var level = patient.levels[shift];
        var rank = Persistence.GetLevelRank(level);
        return Locked(level) ? OfLocked(patient, level, shift) : OfOpen(patient, level, rank);
    }

    /// <summary>What stands behind a door, or what somebody or something is called.</summary>
    public static EntityText OfObject(SelectableObject thing, Difficulty shift)
    {
        // Compares only the beginning, so janitor ids with different endings share one name.
        if (thing.id.StartsWith(scnLevelSelect.talkToJanitorName, StringComparison.Ordinal))
            return Named(ZVString.Get("levelSelect.TalkToJanitor"), "narration.special");
        if (!thing.isDoor)
        {
            // The sign looks the same either way; only the spoken sentence tells that the story
            // goes on here.
            var isStory = thing.id == scnLevelSelect.vendingMachineVuzuzName;
            return Named(ZVString.Get("levelSelect." + thing.id), isStory ? "narration.storyEvent" : "narration.special");
        }
        // Any shift other than Normal counts as night.
        var place = ZVString.Get($"levelSelect.{thing.id}." + (shift == Difficulty.Normal ? "day" : "night"));
        if (!actsBehindDoors.TryGetValue(thing.id, out var key))
            return new([place], SpokenDoor(place));
        var act = ZVString.Get(key);
        return new([Colored(act, NumberColor), place], SpokenDoor(act + Narration.ShortPause + place));
    }

    /// <summary>The programs of the old computer.</summary>
    public static LevelSelectDestination[] Programs()
    {
        // Chooses the ending of the details key: "details.1" before the login is stored,
        // "details.2" after it.
        var login = Persistence.GetZirDesktopLogin() ? 2 : 1;
        return
        [
            new(scnLevelSelect.SleevePaint, ZVString.Get("levelSelect.SleevePaint"), ZVString.Get("levelSelect.SleevePaint.details")),
            new(scnLevelSelect.ZirDesktop, ZVString.Get("levelSelect.ZirDesktop"), ZVString.Get("levelSelect.ZirDesktop.details." + login)),
        ];
    }

    /// <summary>The floors to which the lift goes.</summary>
    public static LevelSelectDestination[] Floors()
    {
        // The order matters: the records room is index 0 and the void index 1, which is also the
        // index WardDoors selects for a player leaving through ExitVoid. Both use the day text, as
        // WardDoors turns the shift to day on arrival there.
        var records = new LevelSelectDestination(
            "ExitRecordsRoom",
            // The first patient of the next act lies there too.
            ZVString.Get(Locked(Level.Blurred) ? "levelSelect.act6" : "levelSelect.acts6And7"),
            ZVString.Get("levelSelect.GoToRecordsRoom.day")
        );
        return Passed(Level.Bitterness)
            ? [records, new("ExitVoid", ZVString.Get("levelSelect.finale"), ZVString.Get("levelSelect.GoToVoid.day"))]
            : [records];
    }

    public static EntityText OfProgram(LevelSelectDestination program)
    {
        var message = ZVString.Get("narration.special").Replace("[name]", program.title) + Narration.ShortPause + program.subtitle;
        // Only the spoken message says that this program is unavailable; the rows are built as for
        // the other one.
        if (program.targetObjectId == scnLevelSelect.SleevePaint)
            message += Narration.ShortPause + ZVString.Get("narration.unavailable");
        return new([program.title, Colored(program.subtitle, NameColor)], message);
    }

    /// <param name="story">The floor on which the story goes on, or -1.</param>
    public static EntityText OfFloors(IReadOnlyList<LevelSelectDestination> floors, int chosen, int story)
    {
        var separator = Colored(ZVString.Get("levelSelect.floorSeparatorString"), NumberColor);
        // The mark stands only before a story floor that isn't chosen. With chosen 0 and story 1,
        // the first title is bright, and the second is dim with "! " before it.
        var titles = floors.Select(
            (floor, i) =>
                (i == story && i != chosen ? Colored("! ", KindColor) : "")
                + Colored(floor.title, i == chosen ? NumberColor : OtherFloorColor)
        );
        var (_, title, place) = floors[chosen];
        var message = SpokenDoor(title + Narration.ShortPause + place);
        // If the story is on the chosen floor, the whole message becomes a story announcement. If
        // it is elsewhere, that floor's title is announced after a long pause. With -1 neither
        // happens.
        if (story == chosen)
            message = OfStory(message);
        else if (story >= 0)
            message += Narration.LongPause + OfStory(floors[story].title);
        return new([string.Join(separator, titles), place], message);
    }

    /// <summary>What is said of somebody or something with whom the story goes on.</summary>
    public static string OfStory(string name) => ZVString.Get("narration.storyEvent").Replace("[name]", name);

    /// <summary>A level's number for the ear: "3 dash 1".</summary>
    public static string Spelled(string number) =>
        string.Join(' ', number.Select(static c => c.ToString())).Replace("-", ZVString.Get("narration.level.dash"));

    private static string SpokenDoor(string place) => ZVString.Get("narration.location").Replace("[name]", place);

    private static EntityText Named(string text, string messageKey) => new([text], ZVString.Get(messageKey).Replace("[name]", text));

    private static EntityText OfLocked(SelectableCharacter patient, Level level, Difficulty shift)
    {
        var locked = ZVString.Get("levelSelect.locked");
        var message = ZVString.Get("narration.lockedLevel");
        var title = locked;
        // Bonus and collab patients show their kind even while locked, on the sign and in the
        // message. Bonus wins if both apply.
        if (patient.isBonus || patient.isCollab)
        {
            var kind = patient.isBonus ? "levelSelect.bonus" : "levelSelect.collab.long";
            title = Kind(kind) + "  " + locked;
            message = WithoutTier(kind) + Narration.ShortPause + message;
        }
        // A condition written for this very level comes first, then the general one of the night
        // shift, then the previous level on the road. A level at index 3 of the road names the one
        // at index 2. The first level and those not on the road have no predecessor, so their sign
        // keeps a single row. The condition is shown but not added to the message.
        var condition = ZVString.GetWithCheck("levelSelect.condition." + level, out var hasCondition);
        if (!hasCondition && shift == Difficulty.Hard)
            condition = ZVString.Get("levelSelect.nightShiftCondition");
        else if (!hasCondition && Array.IndexOf(WardStory.road, level) is > 0 and var step)
            condition = ZVString.Get("levelSelect.dayShiftCondition").Replace("[level]", GC.levelMetadata[WardStory.road[step - 1]].id);
        else if (!hasCondition)
            return new([title], message);
        return new([title, Colored(condition, NameColor)], message);
    }

    private static EntityText OfOpen(SelectableCharacter patient, Level level, Rank rank)
    {
        // Names may contain line breaks, which would split the title over several rows.
        var name = ZVString.Get("levelSelect." + level).Replace('\n', ' ');
        var number = GC.levelMetadata.GetValueOrDefault(level)?.id ?? "";
        // The first match decides, so a bonus patient is never labelled as a boss. RizodovozsTango
        // skips the intermission case and takes whichever later one fits.
        var (label, messageKey) = patient switch
        {
            { isBonus: true } => (Kind("levelSelect.bonus"), "narration.bonus"),
            { isIntermission: true } when level != Level.RizodovozsTango => (Kind("levelSelect.intermission"), "narration.intermission"),
            { isCollab: true } => (Kind("levelSelect.collab.long"), "narration.collab"),
            { isBossLevel: true } => (Kind("levelSelect.boss"), "narration.boss"),
            _ => ("", "narration.level"),
        };
        // Only the ear gets the spelled number, digit by digit: "10-2" is read as "1 0 dash 2",
        // while the sign keeps "10-2".
        var message = ZVString.Get(messageKey).Replace("[levelId]", Spelled(number)).Replace("[levelName]", name);
        var title = Colored(number, NumberColor) + " " + Colored(name, NameColor);
        var rows = new List<string> { label == "" ? title : label + "  " + title };
        rows.Add(RankRow(patient, rank));
        // The hint is for a normal rank that hasn't passed. Bosses and bonus patients go without
        // it.
        if (rank.isNormalRank && !rank.passed && !patient.isBonus && !patient.isBossLevel)
            rows.Add(Colored(ZVString.Get("levelSelect.passCondition"), KindColor));
        return new([.. rows], message);
    }

    private static string RankRow(SelectableCharacter patient, Rank rank)
    {
        // Asked first, because everything below treats the rank as the result of a finished level.
        if (rank == Rank.NotFinished)
            return ZVString.Get("levelSelect." + (patient.isBossLevel || patient.isBonus ? "incomplete" : "unplayed"));
        if (!patient.isBossLevel)
            return ZVString.Get("levelSelect.rank").Replace("[rank]", Colored(rank.ToString(), RankColor(rank)));
        // Bosses show how they were completed instead of a rank. Perfect outranks a run without
        // checkpoints, so only one of the two is told.
        if (rank.perfected)
            return Colored(ZVString.Get("levelSelect.perfect"), PerfectColor);
        return ZVString.Get(rank.noCheckpoints ? "levelSelect.completedNoCheckpoints" : "levelSelect.completed");
    }

    private static string RankColor(Rank rank)
    {
        // Tested before passed, or a perfect rank that also counts as passed would be white.
        if (rank.perfected)
            return PerfectColor;
        return rank.passed ? PassedColor : FailedColor;
    }

    private static string Kind(string key) => Colored(WithoutTier(key), KindColor);

    /// <summary>
    /// Removes the placeholder and then the space it may leave at either end. OfLocked also uses
    /// this uncoloured form for its message.
    /// </summary>
    private static string WithoutTier(string key) => ZVString.Get(key).Replace("[tier]", "").Trim();

    private static string Colored(string text, string color) => $"<color={color}>{text}</color>";
}
