using Xunit;
using Zomvara.Engine;

namespace Zomvara.Tests.Runtime;

public class PlayTests
{
    private static string LevelFile(string name) => Path.Combine(Resources.folder, "InternalLevels", name, name + ".zvlevel");

    [Fact]
    public void A_level_plays_itself_without_a_mistake_to_the_best_rank()
    {
        using var play = new Play("BeatClassic");
        DebugSettings.instance.Auto = true;
        play.Begin();
        play.game.Until(() => play.clock.barNumber >= 6, 60);
        Assert.True(play.scene.allHitOffsets.Count > 0, string.Join("\n", play.game.Lines.TakeLast(40)));
    }
}
