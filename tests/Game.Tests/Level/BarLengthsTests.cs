/*
 * Checks that a bar and beat and the count of beats since the start convert into each other,
 * across changes of the bar length.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

public class BarLengthsTests
{
    /// <summary>
    /// Given out of order. Bars have 8 beats, then 4 from bar 3 and 3 from bar 5; the 0 changes
    /// nothing: 16 + 2 * 4 = 24.
    /// </summary>
    private static readonly BarLengths bars = new([Change(5, 3), Change(3, 4), Change(6, 0)]);

    private static LevelEvent_SetCrotchetsPerBar Change(int bar, int beats) =>
        new()
        {
            bar = bar,
            beat = 1,
            crotchetsPerBar = beats,
        };

    [Theory]
    [InlineData(1, 1, 0)]
    [InlineData(2, 8.5f, 15.5f)]
    [InlineData(3, 1, 16)]
    [InlineData(5, 1, 24)]
    [InlineData(1005, 2, 3025)]
    public void A_position_is_found_from_its_beats_since_the_start(int bar, float beat, float beats)
    {
        var position = new BarAndBeat(bar, beat);
        Assert.Equal(beats, LevelEvent_Base.BarAndBeatToAbsoluteBeat(position, bars));
        // Slightly too few beats must still give this bar, not the end of the one before.
        var found = LevelEvent_Base.AbsoluteBeatToBarAndBeat(beats - 0.0005f, bars);
        Assert.Equal(bar, found.bar);
        Assert.Equal(beat, found.beat, 0.001f);
    }
}
