using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class StoryLevelTests
{
    private const double LongestLevelSeconds = 300;

    [Theory]
    [InlineData(Level.OrientalTechno)]
    public void Whoever_presses_on_every_beat_heals_the_patient(Level level)
    {
        foreach (var players in (string[])["switcherTwoPlayer=0", "switcherTwoPlayer=1"])
        {
            using var play = new Play(level.ToString(), settings: players).Begin();
            DebugSettings.instance.Auto = true;
            Assert.True(
                play.Until(static () => SpeedrunValues.currentGameState == GameState.RankShown, LongestLevelSeconds),
                "the level doesn't end"
            );
            Assert.Equal("Level_" + level, play.Scene.currentLevel.GetType().Name);
            Assert.NotEmpty(play.Hits);
            Assert.True(play.Rank.ToNormal() == Rank.S, "the rank is " + play.Rank);
            Assert.Empty(play.Complaints);
        }
    }
}
