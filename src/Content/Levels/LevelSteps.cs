namespace Zomvara.Content;

/// <summary>The game's own levels; some have a second file for two players.</summary>
public static class LevelSteps
{
    private const string Folder = "levels/",
        Output = "InternalLevels/";

    private static readonly string[] code = ["Levels", "Sounds"];

    public static IEnumerable<Step> List(Source source) =>
        source.In(Folder, ".txt").Select(path => new Step(path, [path], code, output => Make(source, path, output)));

    private static void Make(Source source, string path, StepOutput output)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        // "Garden.night" and "Garden.tutorial" lie beside "Garden".
        var folder = Output + name.Split('.')[0];
        var lines = SoundSource.Lines(path, source.Lines(path)).ToArray();
        output.Write($"{folder}/{name}.zvlevel", LevelText.Compile(lines));
        if (LevelText.TwoPlayerFile(lines, name) is { } second)
            output.Write($"{folder}/{second}", LevelText.Compile(lines, players: 2));
    }
}
