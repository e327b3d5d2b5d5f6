/*
 * Runs a headless game from the splash scene and has a Newcomer, who acts through keys alone, play
 * on until the first boss level, OrientalInsomniac, counts as passed.
 */
using Xunit;

namespace Zomvara.Game.Tests.StoryLevels;

public class FirstDayTests
{
    [Fact]
    public void Keys_alone_lead_from_the_first_start_to_the_rank_of_the_first_boss()
    {
        using var game = new Headless(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
            },
            arguments: ["--scene", GC.SceneSplash]
        );
        var newcomer = new Newcomer(game);
        Assert.True(newcomer.Until(static () => ZVUtils.Passed(Level.OrientalInsomniac), 1800));
    }
}
