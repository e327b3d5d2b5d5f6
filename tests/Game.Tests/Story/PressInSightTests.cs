/*
 * Lets levels play by themselves and looks at the picture at the moment of a press. EachPress
 * steps the frames with Auto on, notes the time of each new beat and calls back once that time is
 * a frame old, so that a test can check an effect or a sprite just then. The two tests that use it
 * also compare the number of calls, because assertions inside a callback prove nothing if it never
 * comes.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

/// <summary>Pictures may play with the row, but whoever plays by eye must always find the press.</summary>
public class PressInSightTests
{
    private const double FrameSeconds = 1 / 60.0;

    [Theory]
    [InlineData(Level.InsomniacHard, 50, 65)]
    [InlineData(Level.OpeningCreds, 33, 40)]
    public void The_endless_zoom_rests_while_the_player_presses(Level level, int first, int last)
    {
        var sizes = new HashSet<float>();
        var presses = 0;
        using var play = new Play(level.ToString()).Begin();
        EachPress(
            play,
            last,
            () =>
            {
                if (play.Clock.barNumberUpdateOnBar < first)
                    return;
                presses++;
                Assert.Equal(0, ZVBase.Vfx.beatLegion!.time);
            },
            () => sizes.Add(ZVBase.Vfx.beatLegion?.time ?? 0)
        );
        // Both ends count: bars 50 to 65 make 16 presses, bars 33 to 40 make 8. Presses before the
        // first bar have been left out above.
        Assert.Equal(last - first + 1, presses);
        // In between it rushes.
        Assert.True(sizes.Count > 100);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void In_the_tunnels_a_candle_moves_with_each_press(int twoPlayers)
    {
        var presses = 0;
        using var play = new Play(nameof(Level.Invisible), settings: ["switcherTwoPlayer=" + twoPlayers]).Begin();
        var candles = play.Scene.currentLevel.sprites["candles"];
        var pulse = play.Scene.currentLevel.sprites["pulse"];
        EachPress(
            play,
            20,
            () =>
            {
                if (!candles.gameObject.activeSelf)
                    return;
                presses++;
                Assert.Equal("pulse7", pulse.customAnimation.currentClip?.name);
            }
        );
        // Presses count while the candles are shown: 21 for one player, 42 for two.
        Assert.Equal(21 * (twoPlayers + 1), presses);
    }

    [Fact]
    public void Two_beds_of_one_lesson_have_blankets_that_differ_from_each_other_and_from_the_green_room()
    {
        using var play = new Play(nameof(Level.Classy), settings: ["switcherTwoPlayer=0", "switcherLoadTutorial=1"]).Begin();
        Assert.True(play.Until(() => play.Clock.barNumberUpdateOnBar == 5));
        // The Farmer's colour and those of the first two rows make three, so three distinct ones
        // mean that no two are equal.
        Color[] blankets = [RowTones.Patient(Character.Farmer).Light, .. play.Scene.rows.Take(2).Select(static r => r.ent!.tones.Light)];
        Assert.Equal(3, blankets.Distinct().Count());
    }

    /// <summary>Lets the game play by itself up to the end of a bar.</summary>
    private static void EachPress(Play play, int lastBar, Action pressed, Action? everyFrame = null)
    {
        DebugSettings.instance.Auto = true;
        // Add returns true the first time a beat is met, so it serves as the filter that queues a
        // beat once, although the list is read again in each frame.
        var seen = new HashSet<Beat>();
        var coming = new Queue<double>();
        play.Until(() =>
        {
            if (Play.IsAsked)
                play.Tap(Play.P1);
            everyFrame?.Invoke();
            // A beat is gone as soon as it is hit, so its time is noted before.
            foreach (var beat in play.Scene.beats.Where(seen.Add).OrderBy(static b => b.inputTime))
                coming.Enqueue(beat.inputTime);
            // A frame later, everything that happens on the beat has happened.
            while (coming.TryPeek(out var time) && play.Clock.audioPos > time + FrameSeconds)
            {
                coming.Dequeue();
                pressed();
            }
            return play.Clock.barNumberUpdateOnBar > lastBar;
        });
    }
}
