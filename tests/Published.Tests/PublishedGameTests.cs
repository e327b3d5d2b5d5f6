using Xunit;

namespace Zomvara.Published.Tests;

public class PublishedGameTests(PublishedGame game) : IClassFixture<PublishedGame>
{
    [Fact]
    public async Task A_new_player_comes_from_the_first_questions_into_the_first_level() => await Visit(nameof(Level_Intro));

    [Theory]
    [InlineData(nameof(scnLevelSelect))]
    [InlineData(nameof(scnCLS))]
    [InlineData(nameof(scnEditor))]
    public async Task A_scene_opens_without_a_complaint(string scene) => await Visit(scene, "--scene", scene);

    private async Task Visit(string goal, params string[] arguments)
    {
        var (lines, exitCode) = await game.Visit(goal, arguments);
        Assert.DoesNotContain(lines, static line => line.StartsWith("Error: ") || line.StartsWith("Exception: "));
        Assert.Contains(Visitor.Arrived, lines);
        Assert.Equal(0, exitCode);
    }
}
