using System.Diagnostics;
using Zomvara.Content;

namespace Zomvara.Bench;

/// <summary>Measures how long the builder needs to render and encode a song. A fresh build waits for the longest one.</summary>
public static class ContentSongs
{
    private const string Longest = "songs/sndSeventhBeat.txt";

    public static void Run()
    {
        var top = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(top.FullName, "content")))
            top = top.Parent!;
        var source = new Source(Path.Combine(top.FullName, "content"));
        var minutes = (double)SongPlayer.LengthOf(SongSteps.Read(source, Longest)) / StereoSound.Rate / 60;

        // Processor time, because it doesn't depend on what else the computer does.
        var before = Process.GetCurrentProcess().TotalProcessorTime;
        SongSteps.Render(source, Longest);
        var seconds = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalSeconds;
        Figure.AtMost("content: a song of three minutes", seconds * 3 / minutes, 10, "s");
    }
}
