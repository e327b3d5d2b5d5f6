using System.Reflection;
using Xunit;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>What level files call by name.</summary>
public class LevelCallsTests
{
    private static Play Open() =>
        new(
            LevelTexts.Write(
                67,
                rows: "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }"
            )
        );

    [Theory]
    [InlineData("i0 = 3", "i0", "3")]
    [InlineData("level.f1=2 + 3", "f1", "5")]
    [InlineData("b2 = i0 < 1", "b2", "True")]
    [InlineData("i0++", "i0", "1")]
    [InlineData("f3--", "f3", "-1")]
    [InlineData("customGameoverHeader = str:gone", "customGameoverHeader", "gone")]
    [InlineData("SetRankMargin(str:a, 7 + i0)", "f9", "0")]
    [InlineData("TweenFloat(3, 2, 0, \"Linear\")", "f3", "2")]
    [InlineData("TweenFloat(10, 2, 0, \"Linear\")", "f9", "0")]
    [InlineData("room2.wavyRowsAmplitude = 4.5", "f9", "0")]
    [InlineData("room[0].SetVignetteAlpha(0.5)", "f9", "0")]
    [InlineData("vfx.ShakeCam(3, 4, 0)", "f9", "0")]
    [InlineData("IgnoreInput(untrue)", "numPerfectHits", "0")]
    public void A_line_changes_or_calls_what_it_names(string line, string variable, string expected)
    {
        using var play = Open();
        new LevelCall(line, play.Scene.currentLevel).Run();
        Assert.Equal(expected, $"{play.Scene.currentLevel.GetVariable(variable)}");
        Assert.Empty(play.Complaints);
    }

    [Theory]
    [InlineData("nothingLikeThis(1)", "Method nothingLikeThis(1) doesn't exist")]
    [InlineData("room5.SetVignette(true)", "doesn't exist")]
    // Inherited from the engine, or public for others.
    [InlineData("game.Destroy()", "doesn't exist")]
    [InlineData("GetType()", "doesn't exist")]
    [InlineData("data = str:x", "doesn't exist")]
    [InlineData("vfx.SetFullscreen(true)", "SetFullscreen is refused")]
    [InlineData("room1.index = 3", "index is refused")]
    [InlineData("room1.SetWardSeamless(true)", "SetWardSeamless has no effect yet")]
    [InlineData("SetRowLength(0)", "SetRowLength takes 2 values, not 1")]
    [InlineData("SetRowLength(0, str:x)", "SetRowLength cannot take x")]
    [InlineData("room1.SetRowContainerX(99999999999999999999999999999999999999999.5)", "SetRowContainerX needs a finite number")]
    [InlineData("TweenFloat(1, 2, 3, str:linear)", "ERROR decoding")]
    [InlineData("i0 = 1 +", "ERROR decoding 1 +")]
    [InlineData("GoToLevel(str:../secret.zvlevel)", "There is no level")]
    public void The_log_tells_why_a_line_did_nothing(string line, string complaint)
    {
        using var play = Open();
        var call = new LevelCall(line, play.Scene.currentLevel);
        call.Run();
        call.Run();
        Assert.Contains(complaint, play.Complaints.First());
    }

    /// <summary>A method whose values differ from those of the format would be taken for one that is still to come.</summary>
    [Theory]
    [InlineData(typeof(LevelBase))]
    [InlineData(typeof(scrVfxControl))]
    [InlineData(typeof(ZVRoom))]
    public void What_the_game_has_it_has_with_the_values_of_the_format(Type owner)
    {
        var differing = LevelCalls
            .AllOf(owner)
            .Where(m =>
                !m.refused
                && !m.hasEffect
                && (
                    owner.GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static).Any(o => o.Name == m.name)
                    || owner.GetField(m.name) is not null
                )
            );
        Assert.Empty(differing.Select(static m => m.name));
    }
}
