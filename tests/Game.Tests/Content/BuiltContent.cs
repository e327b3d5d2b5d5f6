namespace Zomvara.Game.Tests;

/// <summary>What the build left for the game to load.</summary>
public static class BuiltContent
{
    public static string Folder { get; } = Path.Combine(Top(), "build", "resources");

    /// <summary>The sources of it.</summary>
    public static string Sources { get; } = Path.Combine(Top(), "content");

    private static string Top()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Zomvara.slnx")))
            folder = folder.Parent!;
        return folder.FullName;
    }
}
