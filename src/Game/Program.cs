namespace Zomvara;

public static class Program
{
    public static int Main(string[] args) => App.Run(GameStart.Options, args);
}
