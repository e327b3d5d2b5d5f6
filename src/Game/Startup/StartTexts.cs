namespace Zomvara;

/// <summary>What a player reads when the game can't start. The program carries these texts: the folder with all others may be missing.</summary>
public static class StartTexts
{
    private const string Place = "Start texts/";
    private const string FileMark = "[file]";

    public static string Explain(StartProblem problem)
    {
        var english = Find(SystemLanguage.English, problem)!;
        var own = Find(SystemLocale.Language, problem) ?? english;
        // The plain message box of some Linux desktops draws ASCII alone.
        var isSafe = own.All(char.IsAscii);
        return (isSafe ? own : $"{own}\n\n{english}").Replace(FileMark, Path.Combine(App.dataFolder, GameStart.LogFileName));
    }

    private static string? Find(SystemLanguage language, StartProblem problem)
    {
        // The English file lies above the others.
        var folder = language == SystemLanguage.English ? "" : language + "/";
        using var stream = typeof(StartTexts).Assembly.GetManifestResourceStream(Place + folder);
        if (stream is null)
            return null;
        using var reader = new StreamReader(stream);
        var start = $"start.{problem} = ";
        while (reader.ReadLine() is { } line)
            if (line.StartsWith(start, StringComparison.Ordinal))
                return line[start.Length..].Replace("\\n", "\n");
        return null;
    }
}
