namespace Zomvara;

public static class Program
{
    public static int Main(string[] args) =>
        App.Run(GameStart.Options with { seeThroughWindows = args.Contains(ZVStartup.RealWindows) }, args);
}
