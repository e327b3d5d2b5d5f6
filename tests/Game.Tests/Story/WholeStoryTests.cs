/*
 * Plays the story from the first start to the credits, one visit after another, and checks which
 * scenes each visit leads through. The table holds the way up to the choice in 6-X, and
 * FromTheTicket adds the rest, which differs between the endings. The first game runs to its end,
 * while the second starts from a copy of the save files taken just before 6-X, so the common part
 * is played once. Newcomer does the playing and returns the scenes as one string with spaces
 * between them.
 */
using Xunit;

namespace Zomvara.Game.Tests.StoryLevels;

public class WholeStoryTests
{
    /// <summary>
    /// What a new player passes before the first choice, in the order of play.
    /// </summary>
    private const string FirstScenes = "Intro OrientalTechno OrientalTechno_passed OpeningCreds";

    /// <summary>Whom or what the newcomer chooses in the ward, and the lessons, levels and cutscenes that follow. An N is the night shift.</summary>
    private static readonly (string Whom, string Scenes)[] toTheTicket =
    [
        ("1-1N", "OrientalDubstep"),
        ("1-2", "IntimateTutorial Tutorial_2 Intimate Intimate_passed"),
        ("1-X", "OrientalInsomniac"),
        ("GoToSVTWard", ""),
        ("2-1", "LofiTutorial Tutorial_OneshotIntro Lofi"),
        ("2-2", "SVTTutorial Tutorial_Oneshot SVT"),
        ("2-3", "Smokin"),
        ("2-4", "SongOfTheSea"),
        ("2-X", "Boss2"),
        ("ExitSVTWard", "act3_cutsceneA"),
        ("3-1", "Garden"),
        ("3-2", "ClassyTutorial Classy"),
        ("3-3", "DistantDuetTutorial Tutorial_DistantDuet DistantDuet"),
        ("3-X", "Diduza"),
        ("VendingMachineVuzuz", "act4_cutsceneA"),
        ("4-1", "HeldbeatsTutorial Heldbeats"),
        ("4-2", "Invisible"),
        ("4-3", "SteinwayTutorial Steinway"),
        ("4-4", "KnowYouTutorial KnowYou"),
        ("ExitTrain", ""),
        ("1-XN", "InsomniacHard"),
        // Somebody sits on the stairs, and sends him to Zadi.
        ("GoToAthleteWard", ""),
        ("2-1N", "CareLessTutorial CareLess"),
        ("ExitSVTWard", ""),
        ("GoToAthleteWard", ""),
        ("5-1", "LuckyBreak"),
        ("5-2", "FreezeshotTutorial Freezeshot"),
        ("5-3", "AthleteTherapy"),
        ("5-X", "AthleteFinale"),
        ("ExitAthleteWard", "RivarPerformance/RivarPerformance"),
        ("MainElevator", ""),
        ("6-1", "VododiDuet"),
        ("6-2", "RivarRaveTutorial RivarRave"),
    ];

    [Fact]
    public void Keys_alone_lead_from_the_first_start_to_the_credits_of_both_endings()
    {
        using var first = new TestFolder();
        // Each ending needs a data folder of its own, since the first game plays on in its folder
        // after the copy is taken.
        using var second = new TestFolder();
        using (var game = Start(first))
        {
            var newcomer = new Newcomer(game);
            Assert.Equal(FirstScenes, newcomer.PlayOn());
            Walk(newcomer, toTheTicket);
            // The game that still runs keeps other files to itself.
            foreach (var save in Directory.GetFiles(first.Path, "*.zvsave"))
                File.Copy(save, Path.Combine(second.Path, Path.GetFileName(save)));
            Walk(newcomer, FromTheTicket("PaigesReckoning_passed", "cutscene_rooftop_vuzuz"));
        }
        // What the slot held before her question is enough to answer it differently.
        using (var game = Start(second))
        {
            var newcomer = new Newcomer(game, letsVuzuzGo: true);
            // Nothing is expected here, as the copied save is already past the first scenes.
            Assert.Equal("", newcomer.PlayOn());
            Walk(newcomer, FromTheTicket("cutscene_airport", "cutscene_rooftop"));
        }
    }

    /// <summary>
    /// Both endings share this list except for two places: herWay follows PaigesReckoning in 6-X,
    /// and roof is what leaving the ward after 2-XN leads to. With "cutscene_airport" the first
    /// entry becomes "PaigesReckoning cutscene_airport".
    /// </summary>
    private static (string Whom, string Scenes)[] FromTheTicket(string herWay, string roof) =>
        [
            ("6-X", "PaigesReckoning " + herWay),
            ("MainElevator", ""),
            ("7-1", "Blurred"),
            ("ExitRecordsRoom", ""),
            ("2-XN", "Bitterness"),
            ("ExitSVTWard", roof),
            ("MainElevator", ""),
            ("VoidItem1", ""),
            ("VoidItem2", ""),
            ("VoidItem3", ""),
            ("7-X", "Montage Montage2 cutscene_rivar HelpingHands"),
        ];

    /// <summary>
    /// The caller owns the game and has to dispose it before the folder goes.
    /// </summary>
    private static Headless Start(TestFolder folder)
    {
        var options = GameStart.Options with { resourceFolder = BuiltContent.Folder, dataFolder = folder.Path };
        var game = new Headless(options, arguments: ["--scene", GC.SceneSplash]);
        // Players have none of the developers' help.
        DebugSettings.instance.Debug = false;
        return game;
    }

    /// <summary>
    /// The order of the entries matters: each visit starts from the state that the one before has
    /// left, and the first mismatch ends the walk.
    /// </summary>
    private static void Walk(Newcomer newcomer, (string Whom, string Scenes)[] way)
    {
        foreach (var (whom, scenes) in way)
        {
            // The place stands in both tuples only to appear in the message of a failure. What can
            // differ is the scenes.
            Assert.Equal((whom, scenes), (whom, newcomer.Visit(whom)));
            StoryLevelTests.AssertNoComplaints(newcomer.Complaints);
        }
    }
}
