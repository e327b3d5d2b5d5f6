using Zomvara.Published.Tests;

namespace Zomvara.Bench;

/// <summary>
/// Runs the measurements whose names contain the filter: "dotnet run -c Release --project bench -- FILTER". With "--write" in its place, all
/// run, and their figures become docs/performance.md.
/// </summary>
public static class Program
{
    private const string WriteTable = "--write";

    private static readonly List<(string Name, Action Run)> all =
    [
        ("engine tweens", EngineTweens.Run),
        ("engine routines", EngineTweens.RunRoutines),
        ("graphics sprites", GraphicsSprites.Run),
        ("graphics start", GraphicsStart.Run),
        ("Level documents", LevelDocuments.Run),
        ("Editor steps", EditorSteps.Run),
        ("Editor random edits", EditorSteps.RunRandom),
        ("Inspector panels", InspectorPanels.Run),
        ("Editor play-testing", PlayTesting.Run),
        ("editor frames", EditorFrames.Run),
        ("editor random input", EditorFrames.RunRandom),
        ("Level damage", LevelDamage.Run),
        ("Foundation start-up", Foundation.RunStartup),
        ("Foundation input", Foundation.RunInput),
        ("sound mixer", SoundMixer.Run),
        ("sound clock", SoundClock.Run),
        ("interface scrolling", InterfaceScrolling.Run),
        ("rhythm rows", RhythmRows.Run),
        ("rhythm presses", RhythmPresses.Run),
        ("play pictures", LevelPlay.RunPictures),
        ("play headless", LevelPlay.RunFast),
        ("play loading", LevelPlay.RunLoading),
        ("story loading", StoryLoading.Run),
        ("story curve", StoryCurve.Run),
        ("story levels", StoryLevels.Run),
        ("play bars", LevelBars.Run),
        ("rooms frames", RoomFrames.Run),
        ("rooms themes", RoomFrames.RunThemes),
        ("rooms effects", RoomFrames.RunEffects),
        ("library list", LevelLibrary.RunList),
        ("library packages", LevelLibrary.RunPackages),
        ("rooms windows", RoomFrames.RunWindows),
        ("play random", LevelRandom.Run),
        ("play budgets", LevelBudgets.Run),
        ("play near limits", LevelNearLimits.Run),
        ("menus frames", MenuScenes.Run),
        ("menus random input", MenuScenes.RunRandom),
        ("menus memory", MenuScenes.RunMemory),
        ("ward story", MenuScenes.RunStory),
        ("desktop games", DesktopGames.Run),
        ("desktop random input", DesktopGames.RunRandom),
        ("dialogue", Dialogues.Run),
        ("text layout", TextLayouts.Run),
        ("content songs", ContentSongs.Run),
        ("content edit", ContentSongs.RunEdit),
        ("content first run", FreshCheckout.Run),
        ("songs", SongChecks.Run),
        ("ink stories", InkStories.Run),
        ("ink damage", InkStories.RunDamage),
        ("weightlifting", Weightlifting.Run),
        ("weightlifting random input", Weightlifting.RunRandom),
        ("long play", LongPlay.Run),
        ("killed play", KilledPlay.Run),
    ];

    public static int Main(string[] args)
    {
        if (
            args.Length == 1
            && (
                GraphicsSprites.RunChild(args[0])
                || LevelNearLimits.RunChild(args[0])
                || StoryCurve.RunChild(args[0])
                || StoryLevels.RunChild(args[0])
                || KilledPlay.RunChild(args[0])
            )
        )
            return 0;
        var writes = args is [WriteTable];
        var filter = args.Length > 0 && !writes ? args[0] : "";
        foreach (var (name, run) in all)
            if (name.Contains(filter, StringComparison.OrdinalIgnoreCase))
                run();
        if (writes)
            WritePage();
        return Figure.Short == 0 ? 0 : 1;
    }

    private static void WritePage() =>
        File.WriteAllText(
            Path.Combine(Publishing.Top, "docs", "performance.md"),
            $"""
            # Performance

            Measured on {DateTime.UtcNow:yyyy-MM-dd} with {Environment.ProcessorCount} processors and no graphics card, by
            `dotnet run -c Release --project bench -- {WriteTable}`.

            | what | measured | asked | |
            |---|---|---|---|
            {Figure.Table}
            """
        );
}
