namespace Zomvara;

public static class Program
{
    public static int Main(string[] args) => App.Run(GameStart.OptionsFor(args), args);
}
