/*
 * Provokes real errors of the file system and checks the German sentence that FileErrors makes of
 * each.
 */
using Xunit;

namespace Zomvara.Game.Tests.Core;

public class FileErrorsTests
{
    [Fact]
    public void What_the_system_says_is_told_in_the_players_language()
    {
        using var game = new Headless(GameStart.Options with { resourceFolder = BuiltContent.Folder });
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        // /dev/full exists on Linux and refuses each write as if the disk were full.
        if (OperatingSystem.IsLinux())
            Assert.Equal("Der Datenträger ist voll", Told(static () => File.WriteAllText("/dev/full", "x")));
        Assert.Equal("Die Datei ist beschädigt", Told(static () => new System.IO.Compression.ZipArchive(new MemoryStream([1, 2, 3]))));
        var file = Path.GetTempFileName();
        // The first handle shares nothing, so the second open must fail. It is closed before the
        // file is deleted.
        using (var held = File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Equal("Ein anderes Programm benutzt es gerade", Told(() => File.Open(file, FileMode.Open).Dispose()));
        File.Delete(file);
    }

    private static string Told(Action step) => FileErrors.Describe(Record.Exception(step)!);
}
