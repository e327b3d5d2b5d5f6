namespace Zomvara.Content;

/// <summary>The game's own levels. A text that speaks of "2p" gives a second file for two players.</summary>
public static class LevelSteps
{
    private const string Folder = "levels/", Output = "InternalLevels/";

    private static readonly string[] code = ["Levels", "Sounds"];

    public static IEnumerable<Step> List(Source source) =>
        source.In(Folder, ".txt").Select(path => new Step(path, [path], code, output => Make(source, path, output)));

    private static void Make(Source source, string path, StepOutput output)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        var lines = SoundSource.Lines(path, source.Lines(path)).ToArray();
        output.Write($"{Output}{name}/{name}.zvlevel", LevelText.Compile(lines));
        if (lines.Any(l => l.Text.StartsWith("2p ", StringComparison.Ordinal)))
            output.Write($"{Output}{name}/{name}.2p.zvlevel", LevelText.Compile(lines, players: 2));
    }
}
