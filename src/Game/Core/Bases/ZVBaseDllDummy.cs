namespace Zomvara;

/// <summary>Silent print helpers: components call them freely and nothing comes of it.</summary>
public abstract class ZVBaseDllDummy : Component
{
    public void printe(object? value) { }

    public static void printes(object? value) { }

    public void printw(object? value) { }

    public static void printesw(object? value) { }

    public void printe_frame(object? value) { }

    public void printef(string format, params object?[] arguments) { }

    public static void printem(object? value) { }
}
