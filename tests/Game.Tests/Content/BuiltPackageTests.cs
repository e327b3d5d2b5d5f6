/*
 * Unpacks built level packages into a temporary folder, loads main.zvlevel and checks the files it
 * names and its number of finish events. The healthy flag turns both expectations round, so the
 * unhealthy package must lack each file it names.
 */
using System.IO.Compression;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

public class BuiltPackageTests
{
    [Theory]
    [InlineData("Morning Round", true)]
    [InlineData("Two Hearts", true)]
    [InlineData("Second Opinion", false)]
    public void Packages_hold_what_their_levels_ask_for(string name, bool healthy)
    {
        var folder = Directory.CreateTempSubdirectory("package").FullName;
        try
        {
            ZipFile.ExtractToDirectory(Path.Combine(BuiltContent.Folder, "Packages", name + ".zvzip"), folder);
            var level = new ZVLevelData(
                JsonValue.Parse(File.ReadAllText(Path.Combine(folder, "main.zvlevel"))),
                onlyActiveEvents: true,
                onlySettings: false,
                forceLatestVersion: false
            );
            var settings = level.settings;
            // An empty name asks for no file and is skipped. A null is not: Path.Combine would
            // throw and fail the test.
            foreach (
                var file in (string?[])
                    [
                        level.GetFirstSongFileName(),
                        settings.previewImageName,
                        settings.syringeIconName,
                        settings.previewSongName,
                        settings.separate2PLevelFilename,
                    ]
            )
                if (file != "")
                    Assert.Equal(healthy, File.Exists(Path.Combine(folder, file!)));
            // Three finish events or more for a healthy package, fewer than three for the other.
            Assert.Equal(healthy, level.levelEvents.OfType<LevelEvent_FinishLevel>().Count() >= 3);
        }
        finally
        {
            Headless.DeleteFolder(folder);
        }
    }
}
