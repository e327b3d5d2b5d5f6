using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The whole story on its rules alone, without scenes: whatever the order of play, both endings are reached.</summary>
public sealed class WardStoryTests : IDisposable
{
    private const int MaxSteps = 20_000;
    private const int Orders = 5;
    private const string FirstDoor = "1-1";

    // The story saves thousands of times, so its files lie in memory where the system has such a folder.
    private readonly string folder = Directory.Exists("/dev/shm")
        ? Path.Combine("/dev/shm", Path.GetRandomFileName())
        : Directory.CreateTempSubdirectory("ward").FullName;

    private readonly Headless game;

    public WardStoryTests() =>
        game = new(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
                dataFolder = Directory.CreateDirectory(folder).FullName,
            },
            false,
            AudioMode.NotesOnly,
            []
        );

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Any_order_of_play_reaches_the_end_of_the_story()
    {
        for (var seed = 0; seed < Orders; seed++)
        {
            Persistence.DeleteSlotData(0);
            var walk = new Walk(new Random(seed));
            var steps = 0;
            while (!ZVUtils.Passed(Level.HelpingHands) && steps++ < MaxSteps)
                walk.Step();
            Assert.True(ZVUtils.Passed(Level.HelpingHands), $"Seed {seed} ends at {walk} after {steps} steps");
            Assert.True(ZVUtils.Passed(Level.Montage2) && ZVUtils.Passed(Level.CareLess));
        }
    }

    [Fact]
    public void A_new_player_finds_one_patient()
    {
        WardUnlocks.Repair();
        var entities = new WardUnlocks(new WardCalendar(new DateTime(2026, 6, 1))).Load();
        Assert.Equal(
            [FirstDoor],
            entities
                .OfType<SelectableCharacter>()
                .Where(static p => p.normalEnabled && !ZVUtils.Locked(p.levels[Difficulty.Normal]))
                .Select(static p => p.id)
        );
        Assert.All(entities.OfType<SelectableCharacter>(), static p => Assert.Equal(3, p.levels.Count));
    }

    [Theory]
    [InlineData("2026-02-17 00:00", false)]
    [InlineData("2026-02-17 00:01", true)]
    [InlineData("2026-03-03 23:59", true)]
    [InlineData("2026-03-04 00:00", false)]
    public void New_Year_lasts_fifteen_days(string now, bool isNewYear) =>
        Assert.Equal(isNewYear, new WardCalendar(DateTime.Parse(now)).isNewYear);

    /// <summary>A player who tries things at random, and leaves the game now and then.</summary>
    private sealed class Walk(Random random)
    {
        private List<SelectableEntity> entities = [];
        private SelectableEntity at = null!;
        private Difficulty shift = Difficulty.Normal;
        private int voidItems;

        public override string ToString() =>
            $"{at.id}, {shift}; open: {string.Join(' ', Enum.GetValues<Level>().Where(static l => !ZVUtils.Locked(l) && !ZVUtils.Passed(l)))}";

        public void Step()
        {
            if (entities.Count == 0)
                Open();
            if (random.Next(30) == 0)
            {
                Open();
                return;
            }
            shift = random.Next(3) == 0 ? Difficulty.Hard : Difficulty.Normal;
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
            WardUnlocks.Repair();
            entities = new WardUnlocks(new WardCalendar(new DateTime(2026, 6, 1))).Load();
            var last = LevelSelector.LevelFromString(Persistence.GetLastPlayedLevel());
            at = entities.OfType<SelectableCharacter>().FirstOrDefault(p => last != Level.None && p.Holds(last)) ?? entities[0];
            var patient = at as SelectableCharacter;
            var opening = WardStory.Next(patient, last);
            if (opening == WardOpening.LevelJustPassed)
                WardStory.OpenAfterPass(patient!, last, patient!.levels[Difficulty.Hard] == last ? Difficulty.Hard : Difficulty.Normal);
            else if (opening != WardOpening.None)
            {
                WardStory.Begin(opening);
                WardStory.End(opening);
                if (opening == WardOpening.Airport)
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
            at = entities.Find(e => e.id == at.id)!;
        }

        private void Play(SelectableCharacter patient)
        {
            var level = patient.levels[shift];
            if (level == Level.None || ZVUtils.Locked(level))
                return;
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
                var number = thing.id[^1] - '0';
                if (number <= voidItems || !ZVUtils.Locked(Level.Montage))
                    return;
                voidItems = number;
                if (WardStory.ExamineVoidItem(number) is > 0 and var next)
                    entities.Find(e => e.id == "VoidItem" + next)!.normalEnabled = true;
                else
                    entities.Find(static e => e.id == "7-X")!.normalEnabled = true;
                return;
            }
            var isMachine = thing.id == "VendingMachineVuzuz";
            if (!isMachine && !thing.action.StartsWith(SelectableObject.TransitionKey, StringComparison.Ordinal))
                return;
            var target = thing.action[(isMachine ? 0 : SelectableObject.TransitionKey.Length)..];
            if (thing.id == "MainElevator" && ZVUtils.Passed(Level.Bitterness) && random.Next(2) == 0)
                target = "ExitVoid";
            var due = WardStory.Due(thing.id, target);
            if (due.HasFlag(DoorEvents.Act5Blockade))
            {
                at = entities.Find(static e => e.id == "2-1")!;
                return;
            }
            var cutscene = WardStory.Arrive(due);
            at = entities.Find(e => e.id == target) ?? at;
            if (due.HasFlag(DoorEvents.VododiDuetIntroduction))
                Persistence.SetPlayedVododiDuetIntroduction(value: true);
            if (cutscene is not null)
                Open();
        }
    }
}
