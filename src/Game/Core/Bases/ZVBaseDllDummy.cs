namespace Zomvara;

/// <summary>Print helpers that do nothing, so that components can keep their calls.</summary>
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
