/*
 * Plays the story by its rules and checks that it can't get stuck. A game without a scene supplies
 * the content and an empty save, the tests write ranks and cutscene marks through Persistence, and
 * then they ask WardStory, WardUnlocks or a StoryWalk what comes next. Two tests guard data
 * instead: the road, the unlocks of the patients and the steps of the debug screen must agree in
 * their order. xUnit builds the class anew for each test, so no progress passes from one to
 * another.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The whole story on its rules alone, without scenes: whatever the order of play, both endings are reached.</summary>
public sealed class WardStoryTests : IDisposable
{
    /// <summary>The benchmark "ward story" tries a thousand.</summary>
    private const int Orders = 5;
    /// <summary>
    /// The id of the one patient a new player can treat.
    /// </summary>
    private const string FirstDoor = "1-1";

    // The story saves thousands of times, so its files lie in memory where the system has such a folder.
    private readonly string folder = Directory.Exists("/dev/shm")
        ? Path.Combine("/dev/shm", Path.GetRandomFileName())
        : Directory.CreateTempSubdirectory("ward").FullName;

    /// <summary>
    /// Must live as long as the test, since Persistence and the content need a running game.
    /// </summary>
    private readonly Headless game;

    /// <summary>
    /// CreateDirectory is needed for the path in memory, which is only a name until now. The other
    /// folder already exists, and then the call changes nothing.
    /// </summary>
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
        // The game ends first, so that it doesn't use its files any more when the folder goes.
        game.Dispose();
        Headless.DeleteFolder(folder);
    }

    [Fact]
    public void Any_order_of_play_reaches_the_end_of_the_story()
    {
        for (var seed = 0; seed < Orders; seed++)
        {
            // The seed fixes the order of play, so the number in the message is enough to repeat a
            // failure.
            var walk = new StoryWalk(new Random(seed));
            Assert.True(walk.ReachesTheEnd(), $"Seed {seed} ends at {walk}");
        }
    }

    /// <summary>The order of the story stands in three places. Whoever adds a patient learns here which line is missing.</summary>
    [Fact]
    public void The_story_leads_along_the_beds_that_cures_open()
    {
        var patients = LevelSequence.Load().OfType<SelectableCharacter>().ToList();
        // Pairs each level of the road with the one before it.
        foreach (var (before, level) in WardStory.road.Zip(WardStory.road.Skip(1)))
        {
            // Collects the day levels of the patients whose cure opens this level. The level
            // before it on the road must be one of them.
            var cures = patients.FindAll(patient => patient.unlocks.Contains(level)).ConvertAll(static p => p.levels[Difficulty.Normal]);
            // Some levels are opened by a scene.
            Assert.True(
                cures.Count == 0 || cures.Contains(before),
                $"{cures.FirstOrDefault()} belongs into WardStory.road, behind {before}"
            );
        }
        // Starts below the first index, so a step at 0 counts as later.
        var last = -1;
        foreach (var level in WardStory.road)
        {
            // Gives -1 for a step that is missing, which is never greater than the last index. So
            // the check below finds missing steps as well as wrong places.
            var step = Array.FindIndex(StoryStep.storySteps, step => step.name == StoryStep.NameOf(level));
            // The message is built even if the check passes, so Math.Max keeps the first round
            // from reading index -1.
            Assert.True(step > last, $"{level} belongs into StoryStep.storySteps, behind {StoryStep.storySteps[Math.Max(0, last)].name}");
            last = step;
        }
    }

    [Fact]
    public void A_new_player_finds_one_patient()
    {
        WardUnlocks.Repair();
        // A fixed day keeps seasonal rules out, so the result doesn't depend on when the test
        // runs.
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

    [Fact]
    public void Opening_the_ward_takes_no_rank_away()
    {
        // The second half of a boss was played without the first one, as a debug screen or another copy of the game allows.
        Persistence.SetLevelRank(Level.Montage2, Rank.S);
        // Only the loading matters, and its result is thrown away. It goes through the unlocks and
        // must leave the S as it is.
        _ = new WardUnlocks(new WardCalendar(new DateTime(2026, 6, 1))).Load();
        Assert.Equal(Rank.S, (int)Persistence.GetLevelRank(Level.Montage2));
    }

    [Fact]
    public void Vuzuz_who_has_flown_comes_back_for_the_finale_only()
    {
        Assert.False(WardStory.vuzuzIsAwayFromHospital);
        // The marks build on each other: passing this level sends her away, the rooftop scene
        // brings her back, and the end of the last fight sends her away again.
        Persistence.SetLevelRank(Level.PaigesReckoning, Rank.A);
        Assert.True(WardStory.vuzuzIsAwayFromHospital);
        Persistence.SetPlayedRooftopCutscene(value: true);
        Assert.False(WardStory.vuzuzIsAwayFromHospital);
        Persistence.SetLevelRank(Level.Montage2, Rank.A);
        Assert.True(WardStory.vuzuzIsAwayFromHospital);
    }

    [Fact]
    public void Who_comes_back_before_the_top_floor_is_led_to_the_lift_again()
    {
        Persistence.SetLevelRank(Level.PaigesReckoning, Rank.A);
        Persistence.SetLevelRank(Level.Blurred, Rank.A);
        Persistence.SetLevelRank(Level.Bitterness, Rank.A);
        Persistence.SetPlayedRooftopCutscene(value: true);
        Persistence.SetPlayedPassedLevelCutscene(value: true);
        // The same progress gives two answers. Coming out of a level starts nothing, while coming
        // from the title leads to the finale.
        Assert.Equal(WardOpening.None, WardStory.Next(null, Level.Bitterness));
        Assert.Equal(WardOpening.FinaleIntro, WardStory.Next(null, Level.Bitterness, isFromTitle: true));
        // Once the finale has been opened, even without being finished, nobody has to be led there
        // again.
        Persistence.SetLevelRank(Level.Montage, Rank.NotFinished);
        Assert.Equal(WardOpening.None, WardStory.Next(null, Level.Bitterness, isFromTitle: true));
    }

    [Theory]
    [InlineData("2026-02-17 00:00", false)]
    [InlineData("2026-02-17 00:01", true)]
    [InlineData("2026-03-03 23:59", true)]
    [InlineData("2026-03-04 00:00", false)]
    public void New_Year_lasts_fifteen_days(string now, bool isNewYear) =>
        Assert.Equal(isNewYear, new WardCalendar(DateTime.Parse(now)).isNewYear);
}
