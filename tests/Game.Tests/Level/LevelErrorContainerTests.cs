/*
 * Holds the list of level faults, LevelErrorContainer.Shared, against the LevelErrorName enum and
 * the texts of the game. Each test starts a game of its own in a temporary folder and reads the
 * list while that game runs.
 */
using Xunit;

namespace Zomvara.Game.Tests;

public sealed class LevelErrorContainerTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Every_fault_of_a_level_is_told_in_full()
    {
        using var game = folder.Play();
        var settings = LevelErrorContainer.Shared.showableErrors;
        var conditions = settings.SelectMany(static setting => setting.errors).ToArray();

        // A level may do without a sign on its bed.
        LevelErrorName[] noFaults = [LevelErrorName.None, LevelErrorName.SyringeIconNull];
        // Except yields each name once, while the conditions are taken as they come, so a fault
        // listed twice fails here just like a missing one.
        Assert.Equal(Enum.GetValues<LevelErrorName>().Except(noFaults).Order(), conditions.Select(static c => c.name).Order());
        foreach (
            var text in settings
                .Select(static s => ZVString.Get(s.settingNameToken))
                .Concat(conditions.Select(static c => c.GetLocalized("main.zvlevel")))
        )
        {
            // A bracket would be a placeholder that GetLocalized left unfilled.
            Assert.DoesNotContain("[", text);
            Assert.DoesNotContain("no key", text);
        }
        Assert.DoesNotContain(game.Lines, static line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    [Fact]
    public void Only_faults_of_required_settings_keep_a_level_from_being_played()
    {
        using var game = folder.Play();
        var errors = LevelErrorContainer.Shared.GetErrorsToCheck();

        Assert.Contains(LevelErrorName.PreviewImageNull, errors);
        // An icon that is too big is listed as a fault, but must not be among those checked before
        // playing.
        Assert.DoesNotContain(LevelErrorName.SyringeIconFileSize, errors);
    }
}
