using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

/// <summary>What lessons say to those who can't do it yet.</summary>
public class LessonTests
{
    private const double Late = 0.12;

    [Fact]
    public void In_the_cellar_whoever_presses_on_every_beat_is_told_to_leave_six_alone()
    {
        using var play = new Play(nameof(Level.Intro));
        var frames = 0;
        Assert.True(
            play.Until(
                () =>
                {
                    // Three presses a second
                    if (++frames % 20 == 0)
                        play.Tap(Play.P1);
                    return Says("EveryBeat");
                },
                120
            )
        );
    }

    [Fact]
    public void A_late_press_gets_help_once_and_the_lesson_goes_back_to_its_instruction()
    {
        using var play = new Play(nameof(Level.Tutorial_OneshotIntro));
        var isLate = true;
        var helped = 0;
        var bars = new List<int>();
        var seen = new HashSet<Beat>();
        var wasHelping = false;
        play.Until(
            () =>
            {
                DismissTalk(play);
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime) + (isLate ? Late : 0));
                var helps = Says("FirstMiss");
                if (helps && !wasHelping)
                    helped++;
                wasHelping = helps;
                // The second press is late as well.
                isLate = seen.Count < 2;
                if (bars.LastOrDefault() != play.Clock.barNumberUpdateOnBar)
                    bars.Add(play.Clock.barNumberUpdateOnBar);
                return Says("Interlude1");
            },
            120
        );
        Assert.Equal(1, helped);
        Assert.Equal([1, 2, 3, 4, 3, 4], bars.Where(static bar => bar > 0).Take(6));
        Assert.True(Says("Interlude1"));
    }

    [Fact]
    public void A_lesson_that_is_a_chart_leads_to_its_level()
    {
        using var play = new Play(nameof(Level.Intro));
        scnBase.GoToLevel(nameof(Level.KnowYou), loadGameScene: true, attemptToLoadTutorial: true);
        Assert.True(play.Game.Until(static () => IsIn("KnowYouTutorial", LevelType.Tutorial), 10));
        Assert.True(play.Game.Until(static () => IsIn(nameof(Level.KnowYou), LevelType.Regular), 90));

        static bool IsIn(string level, LevelType type) =>
            scnGame.instance is { currentLevel: { } current } scene && scene.levelIdentifier == level && current.levelType == type;
    }

    private static bool Says(string knot) => ZVInk.mainDialogue is { isPlaying: true } dialogue && dialogue.currentKnot == knot;

    /// <summary>Talks before the lesson wait for a press.</summary>
    private static void DismissTalk(Play play)
    {
        if (ZVInk.mainDialogue is { isPlaying: true, type: ZVInkType.Active } && Time.frameCount % 60 == 0)
            play.Tap(Play.P1);
    }
}
