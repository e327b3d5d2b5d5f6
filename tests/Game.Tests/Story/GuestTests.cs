/*
 * Checks what a player sees or hears in single levels: pictures of a comic, talks, crosses on
 * beatboxes, faces and a rank. Each test opens and begins its level in a Play of its own, which is
 * disposed at the end. Those that need a later moment run the game up to a bar or a state before
 * they look at the scene, with Auto switched on where the presses themselves aren't tested.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class GuestTests
{
    [Fact]
    public void A_press_hangs_the_next_picture_of_the_comic_and_a_miss_hangs_it_crooked()
    {
        using var play = new Play(nameof(Level.MeetAndTweet)).Begin();
        var comic = (Level_MeetAndTweet)play.Scene.currentLevel;
        comic.SetIndividualStory("moon");
        comic.ShowIndividualStory(leftSide: true);
        comic.AdvanceIndividualStory(leftSide: false);
        comic.MistakeIndividualStory(leftSide: false, 5, 12, 1, 4);
        Assert.Equal(0, comic.sprites["moonA1"].angle);
        // The tilt may go either way, so its size is compared with the 5 and 12 that were passed
        // in.
        Assert.InRange(Math.Abs(comic.sprites["moonB2"].angle), 5, 12);
        // The two calls for the right side end at moonB2 and leave no moonB1 on screen, while
        // moonA1 stays on the left.
        Assert.Equal(["moonA1", "moonB2"], Shown("moon"));

        // No picture has this number.
        comic.ShowStory("moon", StoryMode.Right, 9);
        comic.ClearCurrentStory();
        Assert.Empty(Shown("moon"));

        comic.SetCenterStory("own", 1);
        comic.SwapCurrentStory(reset: false);
        Assert.Equal(StoryMode.Left, comic.currentMode);

        // Reads the sprites anew whenever it is enumerated and gives the keys in the order of the
        // collection, which the comparison above depends on.
        IEnumerable<string> Shown(string story) =>
            comic
                .sprites.Where(s => s.Key.StartsWith(story, StringComparison.Ordinal) && s.Value.gameObject.activeSelf)
                .Select(static s => s.Key);
    }

    [Theory]
    [InlineData(Level.SparkLine)]
    [InlineData(Level.BrightStillness)]
    public void Whoever_skips_the_talk_hears_no_more_of_it(Level level)
    {
        const double secondsToEnd = 1.5;
        using var play = new Play(level.ToString()).Begin();
        play.RunTo(3);
        var (_, firstBeats) = play.Scene.currentLevel.cutsceneBarsDesc[0];
        play.Scene.StartRoutine(play.Clock.ScrubToBarNum(firstBeats));
        Assert.True(play.Until(() => play.Clock.barNumber >= firstBeats, 5));
        // This wait begins only once the bar is reached, so the talk gets 1.5 seconds from there
        // to fall silent.
        Assert.True(play.Until(static () => !ZVInk.mainDialogue!.isPlaying, secondsToEnd));
    }

    [Fact]
    public void In_the_old_gavotte_a_patient_who_comes_late_has_crosses_on_the_silent_boxes()
    {
        using var play = new Play("ClassyC").Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(() => play.Clock.barNumber == 25));
        var crossed = play.Scene.rows[3].beatboxes!.Where(static box => box.CheckXState() == scrBeatbox.XState.On);
        Assert.Equal([2, 5], crossed.Select(static box => box.index));
    }

    [Fact]
    public void From_bar_59_the_bell_has_the_face_of_the_clef()
    {
        using var play = new Play(nameof(Level.Undaunted)).Begin();
        DebugSettings.instance.Auto = true;
        play.Until(() => play.Clock.barNumber == 60);
        var clef = play.Scene.rows[3].ent!.character;
        clef.PlayExpression(GC.BarelyExpression);
        // The face set on row 3 gets two frames to reach row 4.
        play.Frame();
        play.Frame();
        Assert.True(play.Scene.rows[4].ent!.character.IsCurrentExpression(GC.BarelyExpression));
    }

    [Fact]
    public void The_rank_of_somebody_who_believes_in_Saturdays_is_a_leaf_of_a_calendar()
    {
        using var play = new Play(nameof(Level.BrightStillness)).Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(static () => SpeedrunValues.currentGameState == GameState.RankShown));
        Assert.True(play.Scene.rankscreen.brightStillnessRank.gameObject.activeInHierarchy);
        Assert.Equal(ZVString.Get("BrightStillness.V"), play.Scene.currentLevel.highestRankDescription);
    }
}
