/*
 * Converts beats to seconds and back with BarTempo, before the bar, on its tempo changes and
 * between them.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public sealed class BarTempoTests
{
    [Theory]
    [InlineData(-1, -0.5)]
    [InlineData(0, 0)]
    [InlineData(2, 1)]
    [InlineData(5, 2.25)]
    [InlineData(7, 3.5)]
    public void Beats_and_times_agree_in_a_bar_whose_tempo_changes(float beat, double time)
    {
        // A beat lasts 0.5 s, from beat 4 on 0.25 s and from beat 6 on 1 s. Beat 7 thus comes at 4
        // * 0.5 + 2 * 0.25 + 1 = 3.5 s, and beat -1 is counted back at the first tempo.
        var tempo = new BarTempo(0.5f, [new BPMChange(4, 240), new BPMChange(6, 60)]);
        Assert.Equal(time, tempo.BeatToTime(beat), 1e-5);
        Assert.Equal(beat, tempo.TimeToBeat(time), 1e-5f);
    }
}
