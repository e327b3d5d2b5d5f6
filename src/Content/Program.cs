using System.Diagnostics;
using System.Globalization;

namespace Zomvara.Content;

/// <summary>Turns the sources in content/ into the files that the game loads, and answers the questions of those who write them.</summary>
public static class Program
{
    private sealed record Command(string Usage, int Fewest, int Most, Func<string[], int> Run);

    /// <summary>What the first argument can ask for. Without one of these names, everything is built.</summary>
    private static readonly Dictionary<string, Command> commands = new()
    {
        ["song"] = new("song SONG.txt OUT.wav", 2, 2, args => SongCommand.Run(args[0], args[1])),
        ["ink"] = new("ink STORY [KNOT]", 1, 2, args => InkPlayer.Run(args[0], args.ElementAtOrDefault(1))),
        ["resources"] = new(
            "resources ICON.ico NAME VERSION OUT.res",
            4,
            4,
            args => ProgramResources.Run(args[0], args[1], args[2], args[3])
        ),
        ["licences"] = new("licences FILES.txt TEXTS OUT.txt", 3, 3, args => Licences.Run(args[0], args[1], args[2])),
    };

    public static int Main(string[] args)
    {
        if (
            args.Length > 0
            && commands.TryGetValue(args[0], out var command)
            && args.Length - 1 >= command.Fewest
            && args.Length - 1 <= command.Most
        )
            return command.Run(args[1..]);
        if (args.Length is 2 or 3 && !commands.ContainsKey(args[0]))
        {
            if (args.Length == 3)
                EndWith(int.Parse(args[2], CultureInfo.InvariantCulture));
            return new Builder(args[0], args[1], StepCache.UserFolder).Run(AllSteps);
        }
        foreach (var usage in (string[])["CONTENT_DIR OUTPUT_DIR [PROCESS]", .. commands.Values.Select(c => c.Usage)])
            Console.Error.WriteLine("usage: Zomvara.Content " + usage);
        return 2;
    }

    public static IEnumerable<Step> AllSteps(Source source) =>
        [
            .. SongSteps.List(source),
            .. EffectSteps.List(source),
            .. SoundTables.List(source),
            .. PackageSteps.List(source),
            .. PictureSteps.List(source),
            .. LevelSteps.List(source),
            .. TextSteps.List(source),
            .. DialogueSteps.List(source),
        ];

    /// <summary>Whoever breaks off the build, or closes the game that runs beside it, doesn't want to wait for the songs either.</summary>
    private static void EndWith(int processNumber)
    {
        // Some shells on Windows count their processes otherwise. The builder then goes on to its end.
        if (Process.GetProcesses().FirstOrDefault(p => p.Id == processNumber) is not { } owner)
            return;
        new Thread(() =>
        {
            owner.WaitForExit();
            Environment.Exit(1);
        })
        {
            IsBackground = true,
        }.Start();
    }
}
