using Xunit;

namespace Zomvara.Game.Tests.Runtime;

public class BuiltLevelsTests
{
    /// <summary>All levels that have both their beats and their end in the chart.</summary>
    public static TheoryData<string> Levels => [.. AllLevels.Where(static file => HasBeats(file) && HasEnd(file))];

    /// <summary>
    /// Charts that the class of their story level ends. Until it is written, they play as plain levels. Charts without beats of their own are
    /// nothing without the class, or lead to another level at once.
    /// </summary>
    public static TheoryData<string> ChartsWithoutEnd => [.. AllLevels.Where(static file => HasBeats(file) && !HasEnd(file))];

    /// <summary>One for each kind of beat, and the first full level.</summary>
    public static TheoryData<string> SmallLevels =>
        [
            .. Directory
                .GetFiles(Path.Combine(BuiltContent.Folder, "InternalLevels"), "*.zvlevel", SearchOption.AllDirectories)
                .Where(static f =>
                    Path.GetFileName(f) is var name
                    && (name.StartsWith("Beat", StringComparison.Ordinal) || name.StartsWith("Sample", StringComparison.Ordinal))
                )
                .Select(static f => Path.GetRelativePath(BuiltContent.Folder, f))
                .Order(),
        ];

    /// <summary>All but the one that is faulty on purpose.</summary>
    private static IEnumerable<string> AllLevels =>
        Directory
            .GetFiles(BuiltContent.Folder, "*.zv*", SearchOption.AllDirectories)
            .Where(static f => !f.Contains("Second Opinion", StringComparison.Ordinal))
            .Select(static f => Path.GetRelativePath(BuiltContent.Folder, f))
            .Order();

    private static bool HasBeats(string file) => HasEvent(file, "Add");

    private static bool HasEnd(string file) => HasEvent(file, "FinishLevel\"");

    /// <summary>Packages are always whole levels.</summary>
    private static bool HasEvent(string file, string type) =>
        file.EndsWith(".zvzip", StringComparison.Ordinal)
        || File.ReadAllText(Path.Combine(BuiltContent.Folder, file)).Contains("\"type\": \"" + type, StringComparison.Ordinal);

    [Theory, MemberData(nameof(Levels))]
    public void Every_level_plays_itself_to_its_end_without_a_mistake_or_a_complaint(string file)
    {
        using var play = Open(file);
        DebugSettings.instance.Auto = true;
        PlayToTheEnd(play, static () => { });
    }

    [Theory, MemberData(nameof(ChartsWithoutEnd))]
    public void A_chart_without_an_end_plays_itself_to_its_last_bar_without_a_mistake(string file)
    {
        using var play = Open(file);
        DebugSettings.instance.Auto = true;
        var last = play.Scene.currentLevel.levelEvents.Max(static e => e.bar);
        play.Begin();
        var scene = play.Scene;
        IReadOnlyList<OffsetType> hits = [];
        var mistakes = 0f;
        Assert.True(play.Until(IsOver), "it did not reach its last bar");
        Assert.Equal(0, mistakes);
        Assert.NotEmpty(hits);
        Assert.All(hits, static hit => Assert.Equal(OffsetType.Perfect, hit));

        // A lesson leads to its level, which counts anew.
        bool IsOver()
        {
            if (play.Scene != scene)
                return true;
            (hits, mistakes) = (play.Hits, play.Mistakes);
            return play.Clock.barNumberUpdateOnBar > last + 1;
        }
    }

    [Theory, MemberData(nameof(Levels))]
    public void Whoever_presses_on_every_beat_makes_no_mistake(string file)
    {
        using var play = Open(file);
        var seen = new HashSet<Beat>();
        var pressed = new HashSet<(ZVPlayer, double)>();
        PlayToTheEnd(
            play,
            () =>
            {
                foreach (var beat in play.Scene.beats)
                {
                    // A row can change hands until shortly before its beat.
                    if (
                        beat.player == ZVPlayer.CPU
                        || beat.unhittable
                        || play.Since(beat.inputTime) - play.Now > 0.1
                        || !seen.Add(beat)
                        || !pressed.Add((beat.player, Math.Round(beat.inputTime, 3)))
                    )
                        continue;
                    var held = beat.isHeldClap ? beat.releaseTime - beat.inputTime : 0.05;
                    play.PressAt(play.Since(beat.inputTime), held, beat.player == ZVPlayer.P2 ? Play.P2 : Play.P1);
                }
            }
        );
    }

    [Theory, MemberData(nameof(Levels))]
    public void Whoever_never_presses_heals_nobody(string file)
    {
        // On the way out, the player is the patient.
        if (file.Contains("HelpingHands", StringComparison.Ordinal))
            return;
        using var play = Open(file);
        var level = play.Scene.currentLevel;
        // The mistakes of two players are added up, so the presses of each count.
        var presses = GC.twoPlayerMode ? PressesOf(ZVPlayer.P1) + PressesOf(ZVPlayer.P2) : level.CountHits();
        Assert.True(level.rankLowerBounds[Rank.D] < 0.6f * presses, "too many mistakes are allowed for so few presses");

        int PressesOf(ZVPlayer player) =>
            level.CountHits([.. level.levelEvents.Where(e => play.Scene.rows.ElementAtOrDefault(e.row)?.multiplayer == player)]);
    }

    /// <summary>Composers see how the presses of a chart fall on their song. That is reckoned without the game, so it must agree with it.</summary>
    [Theory, MemberData(nameof(SmallLevels))]
    public void The_presses_that_composers_see_are_those_of_the_game(string file)
    {
        using var play = Open(file);
        DebugSettings.instance.Auto = true;
        var asked = new HashSet<(string Player, double Time)>();
        PlayToTheEnd(
            play,
            () =>
            {
                // A row can change hands until its beat is due.
                foreach (var beat in play.Scene.beats.Where(static b => b.player != ZVPlayer.CPU && !b.unhittable))
                    if (play.Since(beat.inputTime) is var time && time - play.Now < 0.05)
                        asked.Add((beat.player.ToString(), Math.Round(time, 2)));
            }
        );
        var level = Zomvara.Content.LevelPresses.Read(File.ReadAllText(Path.Combine(BuiltContent.Folder, file)));
        Assert.Equal(asked.Order(), level.Presses.Select(static p => (p.Player, Math.Round(p.Seconds, 2))).Order());
    }

    [Fact]
    public void A_small_level_has_words_for_the_rank_in_the_players_language()
    {
        using var play = new Play("BeatClassic");
        Assert.Equal("They will pull through.", play.Scene.currentLevel.rankDescriptions[Rank.C]);
        Assert.Empty(play.Complaints);
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        play.Scene.Localize();
        Assert.Equal(ZVString.Get("editor.LevelSettings.defaultC"), play.Scene.currentLevel.rankDescriptions[Rank.C]);
        Assert.NotEqual("They will pull through.", play.Scene.currentLevel.rankDescriptions[Rank.C]);
    }

    private static Play Open(string file) =>
        new(
            Path.Combine(BuiltContent.Folder, file),
            settings: file.Contains(".2p.", StringComparison.Ordinal) ? ["switcherTwoPlayer=1"] : []
        );

    private static void PlayToTheEnd(Play play, Action inEveryFrame)
    {
        play.Begin();
        var ended = play.Until(() =>
        {
            inEveryFrame();
            var isAsked = ZVInk.mainDialogue is { isPlaying: true, type: ZVInkType.Active };
            if (isAsked && Time.frameCount % 60 == 0)
                play.Tap(Play.P1);
            return SpeedrunValues.currentGameState == GameState.RankShown;
        });
        // A chart may be written before the class that stages it.
        Assert.DoesNotContain(play.Complaints, static line => !line.Contains("[LevelBase] The level class", StringComparison.Ordinal));
        Assert.True(ended, "it did not end");
        Assert.Equal(0, play.Mistakes);
        Assert.NotEmpty(play.Hits);
        Assert.All(play.Hits, static hit => Assert.Equal(OffsetType.Perfect, hit));
    }
}
