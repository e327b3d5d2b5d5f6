using System.Diagnostics;
using Zomvara.Content;
using Zomvara.Game.Tests;

namespace Zomvara.Bench;

/// <summary>What a song costs to render, and what the build renders after an edit.</summary>
public static class ContentSongs
{
    private const string Edited = "songs/sndSeventhBeat.txt";

    /// <summary>A fresh build waits for its songs: played and encoded.</summary>
    public static void Run()
    {
        var source = new Source(BuiltContent.Sources);
        var minutes = (double)SongPlayer.LengthOf(SongSteps.Read(source, Edited)) / StereoSound.Rate / 60;

        // Processor time: a busy machine doesn't make a song dearer.
        var before = Process.GetCurrentProcess().TotalProcessorTime;
        SongSteps.Render(source, Edited);
        var seconds = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalSeconds;
        Figure.AtMost("content: a song of three minutes", seconds * 3 / minutes, 10, "s");
    }

    /// <summary>Builds a copy of the sources, edits one song, builds again and counts the sounds that are new.</summary>
    public static void RunEdit()
    {
        var folder = Directory.CreateTempSubdirectory("edit").FullName;
        var sources = Path.Combine(folder, "content");
        foreach (var path in new Source(BuiltContent.Sources).Paths)
        {
            var copy = Path.Combine(sources, path);
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(Path.Combine(BuiltContent.Sources, path), copy);
        }
        var output = Path.Combine(folder, "resources");
        Build();
        var before = DateTime.UtcNow;
        File.WriteAllText(Path.Combine(sources, Edited), File.ReadAllText(Path.Combine(sources, Edited)).Replace("tempo 120", "tempo 121"));
        Build();
        var rendered = Directory
            .GetFiles(output, "*", SearchOption.AllDirectories)
            .Where(f => Path.GetExtension(f) is ".ogg" or ".wav" or ".zvzip" && File.GetLastWriteTimeUtc(f) > before)
            .Select(Path.GetFileNameWithoutExtension)
            .ToArray();
        Figure.AtMost("content: sounds rendered after an edit of a song", rendered.Length, 1, "");
        Figure.AtLeast("content: the edited song is among them", rendered.Count(Edited.Contains!), 1, "");
        Directory.Delete(folder, recursive: true);

        void Build() => new Builder(sources, output, StepCache.UserFolder).Run(Content.Program.AllSteps);
    }
}
