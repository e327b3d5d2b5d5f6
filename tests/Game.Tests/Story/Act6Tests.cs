/*
 * Checks moves, clocks and talks in story levels, partly by calling the level's own methods as a
 * chart would and partly by playing up to a bar. Calls with a duration of 0 take effect at once,
 * so they serve to set a starting point or to be read without another frame.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class Act6Tests
{
    [Fact]
    public void A_new_move_of_an_arm_begins_where_the_last_one_was_stopped()
    {
        using var play = new Play(nameof(Level.PaigesReckoning)).Begin();
        var level = (Level_PaigesReckoning)play.Scene.currentLevel;
        var arm = level.GetArm(0, leftArm: true);
        level.MoveArmY(0, leftArm: true, 10, 0, "Linear");
        level.MoveArmY(0, leftArm: true, 110, 1, "Linear");
        play.RunTo(play.Now + 0.5);
        // After half of the way from 10 to 110 the arm is at about 60, and the new move has to
        // start there. Finishing the old move first would give 110, and going back to its start
        // 10. The ease is also accepted in lower case.
        level.MoveArmY(0, leftArm: true, 0, 1, "linear");
        Assert.InRange(arm.transform.y, 50, 70);
        level.MoveArmY(0, leftArm: true, 110, 0, "Linear");
        Assert.Equal(110, arm.transform.y);

        // Sideways, the move before is finished first.
        level.MoveArmX(0, leftArm: true, 200, 5, "Linear");
        // The first move sideways still had five seconds to go. The arm is at its target of 200 at
        // once, and the new move starts from there.
        level.MoveArmX(0, leftArm: true, 100, 2, "Linear");
        Assert.Equal(200, arm.transform.x);
    }

    [Theory]
    [InlineData(0.5f, 6)]
    [InlineData(-4, 6)]
    public void While_she_waits_the_ward_clocks_race(float hoursASecond, float seconds)
    {
        const float noon = 12.666f;
        using var play = new Play(nameof(Level.MyLevel));
        scnBase.GoToCutscene("cutscene_airport");
        Assert.True(
            play.Game.Until(static () => scnGame.instance is { startTheGameCalled: true, currentLevel: Level_Cutscene_Airport }, 30)
        );
        var level = (Level_Cutscene_Airport)play.Scene.currentLevel;
        // The clock must be set by the level before its speed is changed, otherwise the hours
        // would not count from noon.
        Assert.True(play.Game.Until(() => play.Clock.barNumber >= 1 && play.Scene.rooms[1].hospitalWard!.clocks[0].settingManually, 10));
        level.DoTimescale(hoursASecond, 0, "Linear");
        play.RunTo(play.Now + seconds);
        var clock = play.Scene.rooms[1].hospitalWard!.clocks[0];
        var hour = Array.IndexOf(clock.hourSprites, clock.hourRenderer.sprite);
        // With 0.5 hours for 6 seconds, 12.666 becomes 15.666 and the hand shows 3. With -4 it
        // goes back a whole day to 12.666 and shows 0. Adding 24 keeps the remainder from being
        // negative.
        Assert.Equal((int)((noon + hoursASecond * seconds + 24) % 12), hour);
    }

    /// <summary>Holding from the first word on is enough, although a talk can only be left after its first bar.</summary>
    [Theory]
    [InlineData(Level.AthleteFinale, 71)]
    [InlineData(Level.RivarRave, 20)]
    [InlineData(Level.PaigesReckoning, 2)]
    [InlineData(Level.PaigesReckoning, 33)]
    [InlineData(Level.Blurred, 1)]
    [InlineData(Level.Blurred, 26)]
    public void Whoever_has_passed_a_level_can_skip_its_talks(Level level, int talk)
    {
        const double secondsToSkip = 5;
        using var play = new Play(level.ToString());
        // The rank has to be there before the level begins, since only a level that was passed
        // lets its talks be skipped.
        Persistence.SetLevelRank(level, Rank.A);
        play.Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(() => play.Clock.barNumber >= talk && play.Scene.gameState == GameState.CutsceneSkippable));
        // The press starts as soon as skipping is possible and is held for five seconds. The end
        // of the talk must be reached within that time, and the player must have the hand back a
        // second later.
        play.PressAt(play.Now, secondsToSkip);
        var (_, end) = play.Scene.currentLevel.cutsceneBarsDesc.First(c => c.start <= talk);
        Assert.True(play.Until(() => play.Clock.barNumber >= end, secondsToSkip));
        Assert.True(play.Until(() => play.Scene.gameState == GameState.Handmode, 1));
    }

    [Fact]
    public void Whoever_serves_the_coffee_keeps_her_colours_when_the_players_change()
    {
        using var play = new Play(nameof(Level.VododiDuet)).Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(() => play.Clock.barNumber == 12));
        // The row of whoever serves must not have been blackened when bar 12 is reached.
        Assert.Equal(0, play.Scene.rows[12].ent!.shaderData.black);
    }
}
