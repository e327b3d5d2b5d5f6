/*
 * Checks what happens around the start of the game: the order of its steps, the window, the
 * clearing of leftover folders, and how errors and bad input are reported. folder.Play() runs the
 * whole start, so leftovers have to be laid out before it, and its result is read from game.Lines,
 * the disk or static state. Folders are deleted in the background, which is why tests wait for
 * that with a time limit instead of looking once.
 */
using Xunit;

namespace Zomvara.Game.Tests.Core;

public sealed class StartupTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void EveryStepIsAnnouncedInItsOrder()
    {
        using var game = folder.Play();
        string[] steps =
        [
            "SetDebugMode",
            "DeterminePlatform",
            "DetermineAppLocation",
            "SetBuildDateAndCommit",
            "Loading Steam SDK",
            "Creating runtime managers",
            "Persistence.Load",
            "LoadNarration",
            "LoadLevelMetadata",
            "LoadPlatformHelpers",
            "SetupApplicationSettings",
            "SetupSystems",
            "LoadSavedVolumes",
            "GetSteamBranch",
            "DeleteTempUnzippingFolder",
            "LoadRichPresence",
            "SetupFileURLHandler",
            "InitResolution",
            "LoadRowMarkers",
            "PopulateExpressionGroupDictionary",
            "LoadLevelEditorProperties",
            "LoadCharacters",
            "<color=green>ZVStartup done!</color>",
        ];
        // Cuts off the prefix and drops lines that aren't in the list, so further messages may
        // come between. A step that is lacking, repeated or out of order still fails.
        Assert.Equal(steps, game.Lines.Where(l => l.StartsWith("Startup: ")).Select(l => l["Startup: ".Length..]).Where(steps.Contains));
        Assert.DoesNotContain(game.Lines, l => l.Contains("Startup Error") || l.StartsWith("Exception"));
        var lines = game.Lines.Count;
        ZVStartup.Setup();
        // A second Setup must do nothing, which shows in the log not growing by a single line.
        Assert.Equal(lines, game.Lines.Count);

        Assert.True(GC.levelCount > 40);
        Assert.Equal("1-1", GC.levelMetadata[Level.OrientalTechno].id);
        Assert.NotNull(scrChar.baseCharacterAnimations[Character.Samurai].mainTexture);
        Assert.True(Narration.instance.Exists() && ZVStartup.InputManagerAlive);
    }

    /// <summary>
    /// The width decides and the height follows at 16:9, whatever height was asked for: 1000 gives
    /// 562.5 and so 562, 3000 gives 1687.5 and so 1688. A width of 600 is too small and becomes 704
    /// by 396.
    /// </summary>
    [Theory]
    [InlineData(1000, 1000, 1000, 562)]
    [InlineData(3000, 800, 3000, 1688)]
    [InlineData(600, 300, 704, 396)]
    [InlineData(1366, 768, 1366, 768)]
    public void TheWindowFitsTheGame(int width, int height, int fitWidth, int fitHeight)
    {
        using var game = folder.Play();
        Assert.Equal((fitWidth, fitHeight), WindowFit.Fit((width, height)));
    }

    [Fact]
    public void AWindowThatCannotBeSeenIsNoticed()
    {
        // The arguments are position, window size and screen size. At -2000 the window ends 720
        // pixels left of the screen, and at -1100 it shows 180 pixels. At 1850 just 70 pixels are
        // left on the right, too few to count as visible.
        Assert.False(WindowFit.IsVisible((-2000, 0), (1280, 720), (1920, 1080)));
        Assert.True(WindowFit.IsVisible((-1100, 0), (1280, 720), (1920, 1080)));
        Assert.False(WindowFit.IsVisible((1850, 0), (1280, 720), (1920, 1080)));
        Assert.True(ZVStartup.IsInStoreLibrary("/games/steamapps/common/Zomvara"));
        Assert.False(ZVStartup.IsInStoreLibrary("/games/common/Zomvara"));
    }

    [Fact]
    public void OldPackagesAreClearedAwayWithoutTheNewOnes()
    {
        var old = Directory.CreateDirectory(Path.Combine(folder.Path, "Temp", "old"));
        // So many files take a while to delete, which lets the new package be made while the old
        // ones may still be going.
        for (var i = 0; i < 3000; i++)
            File.WriteAllBytes(Path.Combine(old.FullName, $"{i}.txt"), []);
        using var game = folder.Play();
        var package = Path.Combine(LevelValidation.TempLevelsFolder, "new", "main.zvlevel");
        Directory.CreateDirectory(Path.GetDirectoryName(package)!);
        File.WriteAllText(package, "{}");
        // Gone from its place as soon as the game has started: the old folder is moved to a name
        // with Temp_old, and its deletion may take longer.
        Assert.False(Directory.Exists(old.FullName));
        Assert.True(SpinWait.SpinUntil(() => Directory.GetDirectories(folder.Path, "Temp_old*").Length == 0, TimeSpan.FromSeconds(30)));
        Assert.True(File.Exists(package));
    }

    [Fact]
    public void ALevelThatWasOnlyPartlyInstalledIsDeleted()
    {
        string levels;
        string ofOtherRun;
        using (folder.Play())
        {
            levels = LevelValidation.CustomLevelsPath;
            // The prefix of the name marks an installation that didn't finish. Whole has none and
            // has to survive.
            Directory.CreateDirectory(Path.Combine(levels, ".unfinished-Half", "more"));
            Directory.CreateDirectory(Path.Combine(levels, "Whole"));
            // A lock beside that of this run, under a number the next start doesn't need, so it
            // can stand for another running copy.
            ofOtherRun = Path.Combine(Path.GetDirectoryName(TempFolders.ofThisRun)!, "7.lock");
        }
        // Windows deletes no folder with an open file.
        Assert.False(FileLock.IsTaken(Path.Combine(Path.GetDirectoryName(ofOtherRun)!, "1.lock")));
        // Another copy of the game may be installing it.
        using (FileLock.Take(ofOtherRun))
        using (folder.Play())
            Assert.Equal(2, Directory.GetDirectories(levels).Length);
        // With no other copy running, the unfinished folder has no owner and is deleted in the
        // background.
        using var game = folder.Play();
        Assert.True(SpinWait.SpinUntil(() => Directory.GetDirectories(levels).Length == 1, TimeSpan.FromSeconds(30)));
        Assert.True(Directory.Exists(Path.Combine(levels, "Whole")));
    }

    [Fact]
    public void FailingPadsAreReportedOnce()
    {
        using var game = folder.Play();
        Log.Error(ZVStartup.InputManagerFailureMessages[0]);
        Log.Error(ZVStartup.InputManagerFailureMessages[0]);
        // The first message is enough to turn the input off, and the repeated one must not be
        // reported again.
        Assert.False(ZVStartup.InputManagerUsable);
        Assert.Single(game.Lines, l => l.Contains("suppressing further input reads"));
    }

    [Fact]
    public void DesignersChangeConstantsMemberByMember()
    {
        using var game = folder.Play();
        var constants = new ZVConstants();
        var before = constants.ink_smallPause;
        constants.Read(
            """
            { "player1StripColor": "#0080FF", "ink_bigPause": 3.5, "shadowsNumber": 2, "windowEase": "OutBack", "pulseCam": [[0, 0], [0.5, 1], [1, 0]],
              "ink_smallPause": "long", "noSuchThing": 1 }
            """
        );
        Assert.Equal(
            ("0080FF", 3.5f, 2, Ease.OutBack),
            (constants.player1StripColor.ToHex(), constants.ink_bigPause, constants.shadowsNumber, constants.windowEase)
        );
        // The curve rises from 0 to 1 between 0 and 0.5, so at 0.25 it is 0.5. "long" is no
        // number, so that constant keeps its earlier value while the others are still read.
        Assert.Equal((0.5f, before), (constants.pulseCam.Evaluate(0.25f), constants.ink_smallPause));
        // The two bad entries, the text for a number and the unknown name, make up these two
        // lines.
        Assert.Equal(2, game.Lines.Count(l => l.Contains("[ZVConstants]")));
    }

    [Fact]
    public void AnErrorLeavesAReport()
    {
        using var game = folder.Play();
        ZVStartup.LogMessageReceived(LogKind.Warning, "only this", "");
        // A warning is no reason for a report, so nothing has been built yet.
        Assert.Null(ZVStartup.errorCanvas);
        // Has to exist before the exception arrives, because the report takes a copy of the log
        // into the Errors folder.
        folder.Write(GameStart.LogFileName, "what happened");
        ZVStartup.LogMessageReceived(LogKind.Exception, "It broke", "at a place");
        game.Frames(3);
        Assert.True(ZVStartup.errorCanvas!.containerImage.activeInHierarchy);
        // Kind, message and place are joined in this order, each on a line of its own.
        Assert.Equal("Exception:\nIt broke\nat a place", ZVStartup.errorCanvas.errorText.text);
        Assert.Equal("what happened", folder.Read("Errors/errorOutput.log"));
    }
}
