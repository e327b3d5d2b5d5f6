/*
 * Checks that SongBar turns beats into times and back, also before the bar begins.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public sealed class SongBarTests
{
    [Theory]
    [InlineData(-1, -0.5)]
    [InlineData(0, 0)]
    [InlineData(2, 1)]
    [InlineData(5, 2.25)]
    [InlineData(7, 3.5)]
    public void Beats_and_times_agree_in_a_bar_whose_tempo_changes(float beat, double seconds)
    {
        var bar = new SongBar { start = 10, bpm = 120 };
        // Added out of order on purpose: beat 7 is 4 × 0.5 + 2 × 0.25 + 1 = 3.5 s.
        bar.Change(6, 60);
        bar.Change(4, 240);
        Assert.Equal(10 + seconds, bar.TimeOf(beat), 1e-5);
        Assert.Equal(beat, bar.BeatAt(10 + seconds), 1e-5f);
    }
}
