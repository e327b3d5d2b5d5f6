using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>Measures the memory of frames in which a line of a dialogue is typed.</summary>
public static class Dialogues
{
    private const int Frames = 200;

    /// <summary>The lists of the engine grow at the beginning, and compiled code takes memory once.</summary>
    private const int FirstFrames = 100;

    public static void Run()
    {
        using var play = new Play(Path.Combine(BuiltContent.Folder, "InternalLevels/BeatClassic/BeatClassic.zvlevel"), pictures: true);
        play.Begin();
        ZVInk.mainDialogue!.RunFromText("Zir: " + string.Join(' ', Enumerable.Repeat("metres", 20)), PanelSide.Bottom, PortraitSide.Left);
        var quiet = 0;
        for (var i = 0; i < Frames; i++)
        {
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            play.Frame();
            if (i >= FirstFrames && System.GC.GetAllocatedBytesForCurrentThread() == before)
                quiet++;
        }
        Figure.AtLeast("dialogue: frames of typing that take no memory", 100.0 * quiet / (Frames - FirstFrames), 90, "%");
    }
}
