/*
 * Checks two levels at set places in their songs: where a town hangs in the picture, and how a
 * race goes on after a pause, a defeat or mistakes of two players. The tests run a Play to a bar
 * or a time of the song, interfere there and then read rooms, rank screen or clock.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class Act3Tests
{
    private const float UpsideDown = 180;

    [Fact]
    public void A_second_town_hangs_from_the_sky()
    {
        using var play = new Play(nameof(Level.DistantDuetH)).Begin();
        play.RunTo(1);
        // The day's town is a room of its own.
        var day = play.Scene.rooms[1];
        Assert.Equal(ZVTheme.Skyline, day.currentTheme);
        Assert.Equal(UpsideDown, day.moveRoomAngle);

        // Charts can also hang the same town there again.
        ((Level_DistantDuet)play.Scene.currentLevel).ToggleSecondSky(true);
        Background[] town = [.. ZVBase.Vfx.backgrounds.Where(static layer => layer.transform.angle == UpsideDown)];
        Assert.Equal(2, town.Length);
        foreach (var layer in town)
        {
            // Its picture reaches from here to the left and upwards.
            var corner = layer.transform.position;
            Assert.True(layer.visible);
            // Turned by 180 degrees, the picture extends to the left of its position. The position
            // must lie at or beyond the right edge, but no further than the picture is wide, or a
            // gap would open on the left.
            Assert.InRange(corner.X, scrVfxControl.ZVWidth, layer.tiledSprite.size.X);
            Assert.InRange(corner.Y, scrVfxControl.ZVHeight * 2 / 3, scrVfxControl.ZVHeight - 1);
        }
    }

    [Fact]
    public void The_Minister_finishes_his_sentence_and_his_press_when_the_game_was_paused()
    {
        const double beforeLastPress = 180;
        const double speaks = 189;
        const double reaches = 223.35;
        using var play = new Play(nameof(Level.Diduza)).Begin();
        DebugSettings.instance.Auto = true;
        // Auto plays up to here and is then switched off, so the last press is left out.
        Assert.True(play.Until(() => play.Clock.songFileTimeVisual > beforeLastPress));
        DebugSettings.instance.Auto = false;

        PauseAt(speaks);
        Assert.NotEqual(0, play.Scene.rooms[3].quad.finalHeight);
        PauseAt(reaches);
        Assert.Equal(32, play.Clock.barNumber);
        // The pause may not hold the song back: the bar has to change within a second of play.
        Assert.True(play.Until(() => play.Clock.barNumber == 33, 1));

        // Runs to the given time, stays paused for 240 frames and resumes. No frame runs after
        // that, so the caller sees the scene just as the pause left it.
        void PauseAt(double time)
        {
            Assert.True(play.Until(() => play.Clock.songFileTimeVisual > time));
            play.Scene.TogglePauseGame();
            for (var i = 0; i < 240; i++)
                play.Frame();
            play.Scene.TogglePauseGame();
        }
    }

    [Fact]
    public void Whoever_loses_the_race_can_read_for_as_long_as_he_likes_how_to_try_again()
    {
        using var play = new Play(nameof(Level.Diduza)).Begin();
        // Nobody presses and Auto is off, so the race is lost.
        Assert.True(play.Until(() => play.Scene.rankscreen.asksForAnotherTry, 200));
        for (var frame = 0; frame < 600; frame++)
            play.Frame();
        Assert.True(play.Scene.rankscreen.asksForAnotherTry);
    }

    [Fact]
    public void Whoever_presses_well_wins_the_race_beside_somebody_who_would_have_lost_it_alone()
    {
        const int lastBar = 31;
        const float limit = 8;
        using var play = new Play(nameof(Level.Diduza), settings: "switcherTwoPlayer=1").Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(() => play.Clock.barNumber == lastBar, 300));
        // With a limit of 8, P1 has 4 mistakes more and P2 has 9. P2 would lose alone, and so
        // would both if the sum counted.
        play.Scene.mistakesManager.AddMistake(ZVPlayer.P1, 0, limit / 2);
        play.Scene.mistakesManager.AddMistake(ZVPlayer.P2, 0, limit + 1);
        Assert.True(play.Until(() => play.Clock.barNumber > lastBar + 1, 60));
        Assert.Equal(lastBar + 2, play.Clock.barNumber);
    }
}
