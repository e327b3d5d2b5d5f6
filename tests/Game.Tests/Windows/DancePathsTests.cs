/*
 * Checks the path functions of DancePaths, without a running game, against numbers that can be
 * worked out by hand on one stage.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Windows;

public class DancePathsTests
{
    private static readonly Vector2 stage = new(1000, 500);

    /// <summary>
    /// The pair of edges that is met first ends the line: at 45 degrees, 500 / sin 45° = 707.1 is
    /// shorter than 1000 / cos 45° = 1414.
    /// </summary>
    [Theory]
    [InlineData(0, 1000)]
    [InlineData(90, 500)]
    [InlineData(180, 1000)]
    [InlineData(-90, 500)]
    [InlineData(45, 707.1)]
    public void The_line_through_the_middle_ends_at_the_edges(float degrees, float length) =>
        Assert.Equal(length, DancePaths.Diagonal(degrees * MathF.PI / 180, stage), 0.1f);

    /// <summary>A swing out takes a second. Repeated, it eases out in both directions; mirrored, it runs back as it came.</summary>
    [Theory]
    [InlineData(EasingType.Repeat, 0.5f, 25)]
    [InlineData(EasingType.Mirror, 0.5f, 25)]
    [InlineData(EasingType.Repeat, 1.5f, 75)]
    [InlineData(EasingType.Mirror, 1.5f, 25)]
    public void A_window_sways_out_and_back(EasingType easeType, float time, float expected)
    {
        var dance = new WindowDancePresetInfo
        {
            frequency = 1,
            easeType = easeType,
            subEase = Ease.InQuad,
        };
        // The full swing is 100. InQuad turns half the time into 0.25, so 25; on the way back
        // Repeat gives 100 - 25 = 75.
        Assert.Equal(expected, DancePaths.Sway(dance, Vector2.Zero, 0, 0.1f, stage, time).X, 0.1f);
    }

    /// <summary>It crosses the stage and its own width in a second.</summary>
    [Theory]
    [InlineData(0.25f, true, 775)]
    [InlineData(0.75f, true, 225)]
    [InlineData(0.75f, false, 1325)]
    public void A_window_that_has_left_comes_back_at_the_other_side(float time, bool wraps, float expected)
    {
        var dance = new WindowDancePresetInfo { speed = 1 };
        // In 0.75 seconds the window goes 0.75 * (1000 + 100) = 825, from 500 to 1325; wrapping
        // takes off 1100 and leaves 225.
        var place = DancePaths.Wrap(dance, new Vector2(500, 250), 0, 0, stage, new Vector2(100, 50), time, wraps, wrapsY: true);
        Assert.Equal(expected, place.X, 0.1f);
    }
}
