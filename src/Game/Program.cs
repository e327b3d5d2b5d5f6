/*
 * UrlProtocolHandler filters the arguments first, so GameStart and App get the same list.
 */
namespace Zomvara;

public static class Program
{
    public static int Main(string[] args)
    {
        args = UrlProtocolHandler.WithoutForeignOptions(args);
        return App.Run(GameStart.OptionsFor(args), args);
    }
}
