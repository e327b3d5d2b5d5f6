namespace Zomvara.Bench;

/// <summary>Measures how long the game's start-up takes, and how much memory a frame of the input hub needs.</summary>
public static class Foundation
{
    private const int Rounds = 7;

    /// <summary>
    /// Measures the time between the log lines of the first and the last start-up step. The best of several starts of the published game
    /// counts.
    /// </summary>
    public static void RunStartup()
    {
        var home = Directory.CreateTempSubdirectory("zomvara").FullName;
        FillSaves(Path.Combine(home, GameStart.Options.folderName));
        var best = double.MaxValue;
        for (var round = 0; round < Rounds; round++)
        {
            var began = 0.0;
            PublishedGame.Watch(
                home,
                (line, seconds) =>
                {
                    if (line == "Startup: SetDebugMode")
                        began = seconds;
                    if (!line.Contains("ZVStartup done!"))
                        return true;
                    best = Math.Min(best, seconds - began);
                    return false;
                }
            );
        }
        Directory.Delete(home, recursive: true);
        Figure.AtMost("start-up steps with full save files", best * 1000, 150, "ms");
    }

    /// <summary>Fills all save slots as far as players can, and adds the ranks of two thousand custom levels.</summary>
    private static void FillSaves(string folder)
    {
        using var game = new Headless(GameStart.Options with { dataFolder = folder });
        for (Persistence.currentSlotIndex = 0; Persistence.currentSlotIndex < Persistence.SlotCount; Persistence.currentSlotIndex++)
            Persistence.ToggleLevelsState(true);
        for (var i = 0; i < 2000; i++)
            Persistence.generalPrefs.Set(Persistence.GetCustomLevelKey(ZVUtils.GetHash(i.ToString()), 1), "A");
        Persistence.SaveAll();
    }

    public static void RunInput()
    {
        const int Frames = 1000;
        // In this scene nothing else reads the input hub.
        using var game = new Headless(
            GameStart.Options with
            {
                start = () =>
                {
                    Conventions.ResetAll();
                    ZVStartup.Setup();
                    Scenes.Register("Empty", () => { });
                    Scenes.LoadNow("Empty");
                },
            }
        );
        var pads = Enumerable.Range(0, 4).Select(i => InputFeed.ConnectPad($"Pad {i}")).ToArray();
        var bytes = 0L;
        for (var frame = 0; frame < Frames + 100; frame++)
        {
            var pad = pads[frame % 4];
            if (frame % 8 < 4)
                InputFeed.PadDown(pad, PadButton.South);
            else
                InputFeed.PadUp(pad, PadButton.South);
            InputFeed.MoveAxis(pad, PadAxis.LeftX, frame % 3 - 1);
            game.Frame();
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            ZVInput.Update();
            ZVInput.FrameEnd();
            if (frame >= 100)
                bytes += System.GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Figure.AtMost("a frame of the input hub with four pads", bytes / (double)Frames, 0, "bytes");
    }
}
