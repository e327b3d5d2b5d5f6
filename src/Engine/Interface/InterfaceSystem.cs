namespace Zomvara.Engine;

/// <summary>Stands here until the interface lands.</summary>
public static class InterfaceSystem
{
    internal static void Layout() { }
    internal static void Reset() { }
}
