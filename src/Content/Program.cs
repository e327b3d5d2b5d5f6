namespace Zomvara.Content;

/// <summary>Turns the sources in content/ into the files that the game loads: "Zomvara.Content CONTENT_DIR OUTPUT_DIR".</summary>
public static class Program
{
    public static int Main(string[] args)
    {
        if (args.Length != 2)
        {
            Console.Error.WriteLine("usage: Zomvara.Content CONTENT_DIR OUTPUT_DIR");
            return 2;
        }
        return new Builder(args[0], args[1]).Run(AllSteps);
    }

    /// <summary>What takes longest stands first, so that all cores end together.</summary>
    private static IEnumerable<Step> AllSteps(Source source) =>
        [
            .. SoundSteps.List(source),
            .. PackageSteps.List(source),
            .. PictureSteps.List(source),
            .. LevelSteps.List(source),
            .. TextSteps.List(source),
        ];
}
