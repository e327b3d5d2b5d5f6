namespace Zomvara.Content;

/// <summary>
/// The game's own levels. "NAME.txt" is the chart of a level; other charts of it are "NAME.night.txt", "NAME.tutorial.txt" and
/// "NAME.tutorial.night.txt". A chart with lines for two players has a second file, "NAME.2p".
/// </summary>
public static class LevelSteps
{
    public const string Folder = "levels/";

    private const string Output = "InternalLevels/";

    public static IEnumerable<Step> List(Source source) =>
        source.In(Folder, ".txt").Select(path => new Step(path, [path], typeof(LevelText), output => Make(source, path, output)));

    private static void Make(Source source, string path, StepOutput output)
    {
        // Levels in a folder, like the cutscenes, stay together.
        var level =
            path.LastIndexOf('/') is var end && end > Folder.Length ? path[Folder.Length..end] : Path.GetFileName(path).Split('.')[0];
        foreach (var (file, text) in LevelText.Versions(source, path))
            output.Write($"{Output}{level}/{file}", text);
    }
}
