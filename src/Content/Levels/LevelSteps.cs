namespace Zomvara.Content;

/// <summary>
/// The game's own levels. "NAME.txt" is the chart of a level; other charts of it are "NAME.night.txt", "NAME.tutorial.txt" and
/// "NAME.tutorial.night.txt". A chart with lines for two players has a second file, "NAME.2p". The folder "NAME" has the pictures of its
/// sprites.
/// </summary>
public static class LevelSteps
{
    public const string Folder = "levels/";

    private const string Output = "InternalLevels/";

    public static IEnumerable<Step> List(Source source)
    {
        foreach (var path in source.In(Folder, ".txt"))
            yield return new Step(path, [path], typeof(LevelText), output => Make(source, path, output));
        foreach (var path in (string[])[.. source.In(Folder, ".png"), .. source.In(Folder, ".json")])
            yield return new Step(
                path,
                [path],
                typeof(LevelSteps),
                output => output.Write(Output + path[Folder.Length..], source.Bytes(path))
            );
    }

    private static void Make(Source source, string path, StepOutput output)
    {
        // Levels in a folder, like the cutscenes, stay together.
        var level =
            path.LastIndexOf('/') is var end && end > Folder.Length ? path[Folder.Length..end] : Path.GetFileName(path).Split('.')[0];
        foreach (var (file, text) in LevelText.Versions(source, path))
            output.Write($"{Output}{level}/{file}", text);
    }
}
