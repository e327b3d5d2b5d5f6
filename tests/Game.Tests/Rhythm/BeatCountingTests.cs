/*
 * Checks two counters that follow the music: the beats on which an entity moves, and the mistakes
 * of each player.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class BeatCountingTests
{
    [Theory]
    [InlineData(1, new[] { 0, 1, 2, 3, 4, 5 })]
    [InlineData(2, new[] { 0, 2, 4 })]
    [InlineData(0, new[] { 0 })]
    public void Whatever_moves_with_the_music_can_do_so_on_every_so_many_beats(int multiplier, int[] expected)
    {
        using var played = new PlayedRows();
        var dancer = new GameObject("dancer").AddComponent<Dancer>();
        dancer.customBeatMultiplier = multiplier;
        played.Start();
        var start = played.Clock.startOfNextBar;
        // Beats last half a second, so 2.9 s hold the beats 0 to 5. A multiplier of 2 leaves 0, 2
        // and 4, and one of 0 leaves just the first.
        played.RunTo(start + 2.9);
        Assert.Equal(expected, dancer.Moved.Select(t => (int)Math.Round((t - start) / 0.5)));
    }

    [Theory]
    [InlineData(ZVPlayer.P1, 2, 0)]
    [InlineData(ZVPlayer.P2, 0, 2)]
    [InlineData(ZVPlayer.BOTH, 1, 1)]
    public void A_mistake_counts_for_whoever_made_it(ZVPlayer player, float first, float second)
    {
        using var played = new PlayedRows();
        GC.twoPlayerMode = true;
        var mistakes = played.Game.mistakesManager;
        // A mistake of both players is shared: its weight of 2 gives each of them 1, and the sum
        // stays 2.
        mistakes.AddMistake(player, 0.1f, 2);
        Assert.Equal((first, second, 2f), (mistakes.mistakesP1, mistakes.mistakesP2, mistakes.mistakes));
        // Taking away more than there is ends at zero and not below it.
        mistakes.RemoveMistake(player, -5);
        Assert.Equal(0, mistakes.mistakes);
    }

    private sealed class Dancer : InvisibleEntity
    {
        public List<double> Moved = [];

        public override void OnBeat()
        {
            // The audio time is noted, not the frame's, and the test rounds it to the nearest
            // beat.
            base.OnBeat();
            Moved.Add(Audio.Time);
        }
    }
}
