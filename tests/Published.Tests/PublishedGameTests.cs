/*
 * Plays the published game in a process of its own and checks the licences beside it. The class
 * fixture publishes once for all tests here. Visit names a goal, the Visitor inside the game
 * presses keys towards it, and the output and exit code tell how it went.
 */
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

    [Fact]
    public void Each_library_comes_with_its_licence()
    {
        var licences = File.ReadAllText(Path.Combine(game.Folder, "licences.txt"));
        var libraries = Directory
            .EnumerateFiles(game.Folder)
            .Select(f => Path.GetFileName(f))
            .Where(f =>
                Path.GetExtension(f) is ".dll" or ".so" or ".dylib" && !f.StartsWith("zomvara", StringComparison.OrdinalIgnoreCase)
            );
        Assert.All(libraries, f => Assert.Contains(f, licences));
        Assert.All(["Andrew Ward", "Mark Heath", "Sam Lantinga", "Steve Lillis", "Xamarin"], maker => Assert.Contains(maker, licences));
    }

    private async Task Visit(string goal, params string[] arguments)
    {
        var (lines, exitCode) = await game.Visit(goal, arguments);
        Assert.DoesNotContain(lines, static line => line.StartsWith("Error: ") || line.StartsWith("Exception: "));
        // The visitor also closes the window after giving up, so a clean exit alone would not
        // prove that the goal was reached.
        Assert.Contains(Visitor.Arrived, lines);
        Assert.Equal(0, exitCode);
    }
}
