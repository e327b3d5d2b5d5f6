/// <summary>
/// .NET calls this in the game's process, before the game itself, because the test names this library in DOTNET_STARTUP_HOOKS.
/// </summary>
internal static class StartupHook
{
    public static void Initialize() => Zomvara.Published.Tests.Visitor.Begin();
}
