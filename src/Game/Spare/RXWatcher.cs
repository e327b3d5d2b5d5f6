namespace Zomvara;

/// <summary>A developer's tool that is switched off.</summary>
public static class RXWatcher
{
    public static void Watch(object? target, bool showNonPublic = false, string name = "") { }
}

/// <summary>Marks an object for <see cref="RXWatcher"/>.</summary>
public sealed class RXWatcherLink : Component;
