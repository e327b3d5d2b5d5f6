/*
 * Plays levels up to a chosen bar and checks there what can be seen, heard or counted. Most tests
 * begin a Play, let DebugSettings.Auto do the pressing, run the clock on with Until or RunTo and
 * then read the scene. Auto can be switched in the middle of a song, which is how a single stretch
 * gets its missed presses.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class Act2Tests
{
    /// <summary>Four cups are thrown in this bar, one on every beat.</summary>
    private const int BarOfStack = 5;

    [Fact]
    public void A_missed_press_brings_the_stack_of_cups_down()
    {
        using var play = new Play(nameof(Level.Smokin)).Begin();
        DebugSettings.instance.Auto = true;
        // Stops while three of the four cups stand, and Auto is switched off only after they are
        // counted. The three must have been up before they can come down.
        Assert.True(play.Until(() => play.Clock.barNumberUpdateOnBar == BarOfStack && play.Clock.currentBeat > 2.9f, 30));
        Assert.Equal(3, CupsOnCounter());
        DebugSettings.instance.Auto = false;
        Assert.True(play.Until(() => play.Clock.barNumberUpdateOnBar == BarOfStack + 1 && play.Clock.currentBeat > 2, 30));
        Assert.Equal(0, CupsOnCounter());
    }

    [Fact]
    public void Presses_sound_the_note_that_the_running_line_has_reached()
    {
        using var play = new Play(nameof(Level.SongOfTheSea)).Begin();
        DebugSettings.instance.Auto = true;
        // The run ends two bars after the melody's first, when just two presses have sounded. The
        // check below keeps the sounds whose file name is a whole number, so other sounds don't
        // disturb the list.
        Assert.True(play.Until(() => play.Clock.barNumberUpdateOnBar == SeaMelody.FirstBar + 2, 60));
        // The first two presses are on the third beats of their bars.
        Assert.Equal(
            ["69", "74"],
            Audio.Notes.Select(static note => Path.GetFileName(note.Name)).Where(static n => int.TryParse(n, out _))
        );
    }

    [Fact]
    public void Files_that_fly_through_Zadis_room_stay_there_when_their_pictures_change()
    {
        using var play = new Play(nameof(Level.CareLess)).Begin();
        play.RunTo(0.1);
        var files = GameObject.FindComponents<scrCareLessParticles>()[0];
        files.ToggleSwarm(true);
        play.RunTo(7);
        // A swarm that was started anew would fall far below this count. One file more or less is
        // allowed.
        var flying = files.upperSystem.count;
        files.ReplaceSwarmSprite(0);
        Assert.InRange(files.upperSystem.count, flying - 1, flying + 1);
    }

    [Fact]
    public void The_hand_that_presses_glows_with_the_ministers_row()
    {
        using var play = new Play(nameof(Level.Unreachable)).Begin();
        Assert.True(play.Until(() => play.Clock.barNumber == 2, 30));
        Assert.NotEqual(0, play.Scene.handControllerOnTop.rightArm.hand.shaderData.additiveColor.a);
        // The player has asked for fewer flashes in a pause.
        play.Scene.reducedFlash = true;
        // The glow is worked out anew in a frame, so the setting shows only after one has run.
        play.Frame();
        Assert.Equal(0, play.Scene.handControllerOnTop.rightArm.hand.shaderData.additiveColor.a);
    }

    [Fact]
    public void The_boss_has_no_health_left_after_a_fight_without_a_mistake()
    {
        using var play = new Play(nameof(Level.Boss2)).Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(static () => ZVBase.conductor.barNumber == 100));
        Assert.False(Level_Boss2.passedCheckpoint, "after a defeat, the next try begins with cracked hearts");
        Assert.True(play.Until(static () => SpeedrunValues.currentGameState == GameState.RankShown));
        Assert.Equal(0, play.Scene.hpController.bossHP.Health);
    }

    [Fact]
    public void The_bean_in_the_alley_never_hops_twice_within_half_a_beat()
    {
        using var play = new Play(nameof(Level.Boss2Hard)).Begin();
        DebugSettings.instance.Auto = true;
        var presses = new HashSet<Beat>();
        // The condition also collects: it runs again and again during the song and adds the beats
        // that the scene holds at that moment. The set keeps a beat that is seen repeatedly from
        // counting twice.
        play.Until(() =>
        {
            presses.UnionWith(play.Scene.beats);
            return SpeedrunValues.currentGameState == GameState.RankShown;
        });
        var times = presses.Select(static beat => beat.inputTime).Order().ToArray();
        // Pairs each time with the next, so that 1, 2, 4 gives (1, 2) and (2, 4). The factor is
        // slightly below a half, which leaves room for rounding when two presses are exactly half
        // a beat apart.
        Assert.All(times.Zip(times.Skip(1)), next => Assert.True(next.Second - next.First > 0.49 * play.Clock.crotchet));
    }

    /// <summary>
    /// Cups that are switched off, or whose parent is, don't count, so a stack that was cleared
    /// away gives 0.
    /// </summary>
    private static int CupsOnCounter() =>
        GameObject.FindComponents<ZVCoffeeShop>().Sum(static cafe => cafe.cups_4.Count(static cup => cup.gameObject.activeInHierarchy));
}
