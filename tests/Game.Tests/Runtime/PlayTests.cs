using Xunit;
using Zomvara.Engine;

namespace Zomvara.Game.Tests.Runtime;

public class PlayTests
{
    private static string LevelFile(string name) => Path.Combine(BuiltContent.Folder, "InternalLevels", name, name + ".zvlevel");

    [Theory]
    [InlineData(0.5f)]
    [InlineData(1)]
    [InlineData(1.5f)]
    public void A_level_plays_itself_to_the_best_rank_at_every_speed(float speed)
    {
        using var play = new Play(LevelFile("BeatClassic"), settings: $"switcherGameSpeed={speed}");
        DebugSettings.instance.Auto = true;
        play.Begin();
        // Eight patterns in bars 2 to 9, and the result from bar 10 on.
        play.RunTo(11 * 8 * 60 / 88.0 / speed);
        Assert.Equal((8, 0, "S+"), (play.Hits.Count, play.Mistakes, play.Rank.ToString()));
        for (var press = 0; press < 3; press++) play.Tap(Key.Space);
        Assert.True(play.Until(() => play.Scene is null, 10), string.Join("\n", play.Lines.TakeLast(40)));
        Assert.Equal("S+", Persistence.GetCustomLevelRank(ZVUtils.GetHash("BeatClassic"), speed).ToString());
    }
}
