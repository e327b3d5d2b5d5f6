namespace Zomvara.Game.Tests;

/// <summary>What the build left for the game to load.</summary>
public static class BuiltContent
{
    public static string Folder { get; } = Path.Combine(Top(), "build", "resources");

    /// <summary>The sources of it.</summary>
    public static string Sources { get; } = Path.Combine(Top(), "content");

    /// <summary>Finds a built file. Songs may still be rendered while some of the tests run, so this waits for them.</summary>
    public static string FileOf(string path)
    {
        var file = Path.Combine(Folder, path);
        while (!File.Exists(file) && PendingContent.IsBeingBuilt(Folder))
            Thread.Sleep(100);
        return file;
    }

    private static string Top()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Zomvara.slnx")))
            folder = folder.Parent!;
        return folder.FullName;
    }
}
