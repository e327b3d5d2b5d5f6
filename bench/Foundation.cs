using System.Diagnostics;
using Zomvara.Engine;

namespace Zomvara.Bench;

/// <summary>How long a player waits for the game's own start-up, and what a frame of the input hub costs.</summary>
public static class Foundation
{
    private const int Rounds = 7;

    public static void RunStartup()
    {
        var folder = Directory.CreateTempSubdirectory("zomvara").FullName;
        var first = 0.0;
        var best = double.MaxValue;
        for (var round = 0; round <= Rounds; round++)
        {
            var seconds = 0.0;
            using var game = new Headless(GameStart.Options with
            {
                dataFolder = folder,
                start = () =>
                {
                    Conventions.ResetAll();
                    Conventions.RegisterAll();
                    var watch = Stopwatch.StartNew();
                    ZVStartup.Setup();
                    seconds = watch.Elapsed.TotalSeconds;
                },
            });
            if (round == 0)
            {
                // Every slot as full as a player can make it.
                for (Persistence.currentSlotIndex = 0; Persistence.currentSlotIndex < Persistence.SlotCount; Persistence.currentSlotIndex++)
                    Persistence.ToggleLevelsState(true);
                for (var i = 0; i < 2000; i++) Persistence.generalPrefs.Set(Persistence.GetCustomLevelKey(ZVUtils.GetHash(i.ToString()), 1), "A");
                Persistence.SaveAll();
                first = seconds;
            }
            else best = Math.Min(best, seconds);
        }
        Directory.Delete(folder, true);
        Figure.AtMost("start-up steps, first time in this process", first * 1000, 150, "ms");
        Figure.AtMost("start-up steps with full save files", best * 1000, 150, "ms");
    }

    public static void RunInput()
    {
        const int Frames = 1000;
        // A scene that does not read the hub, so that each frame is read here and nowhere else.
        using var game = new Headless(GameStart.Options with
        {
            start = () =>
            {
                Conventions.ResetAll();
                ZVStartup.Setup();
                Scenes.Register("Empty", () => { });
                Scenes.LoadNow("Empty");
            },
        });
        var pads = Enumerable.Range(0, 4).Select(i => InputFeed.ConnectPad($"Pad {i}")).ToArray();
        var bytes = 0L;
        for (var frame = 0; frame < Frames + 100; frame++)
        {
            var pad = pads[frame % 4];
            if (frame % 8 < 4) InputFeed.PadDown(pad, PadButton.South);
            else InputFeed.PadUp(pad, PadButton.South);
            InputFeed.MoveAxis(pad, PadAxis.LeftX, frame % 3 - 1);
            game.Frame();
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            ZVInput.Update();
            ZVInput.FrameEnd();
            if (frame >= 100) bytes += System.GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Figure.AtMost("a frame of the input hub with four pads", bytes / (double)Frames, 0, "bytes");
    }
}
