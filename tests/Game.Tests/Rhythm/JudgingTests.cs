using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class JudgingTests
{
    [Theory]
    [InlineData(0, OffsetType.Perfect)]
    [InlineData(0.07, OffsetType.Perfect)]
    [InlineData(-0.07, OffsetType.Perfect)]
    [InlineData(0.1, OffsetType.SlightlyLate)]
    [InlineData(-0.1, OffsetType.SlightlyEarly)]
    [InlineData(0.25, OffsetType.VeryLate)]
    [InlineData(-0.25, OffsetType.VeryEarly)]
    [InlineData(0.5, OffsetType.Missed)]
    public void A_press_is_classed_by_its_distance_from_the_seventh_beat(double offset, OffsetType expected)
    {
        using var played = new PlayedRows();
        played.Game.PreBar = bar => { if (bar == 1) played.Game.AddBeat(0, 0); };
        played.Start();
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit + offset);
        played.RunTo(hit + 1);
        Assert.Equal([expected], played.Game.rowsHitOffsets[0].Select(h => h.offsetType));
        Assert.Equal(expected == OffsetType.Perfect ? 0 : 1, played.Game.mistakesManager.mistakes);
        Assert.Empty(played.Game.beats);
    }
}
