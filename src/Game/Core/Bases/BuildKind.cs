namespace Zomvara;

/// <summary>The kind of this build.</summary>
public static class BuildKind
{
    /// <summary>Always false: this game doesn't run inside a game engine's editor, and code behind this switch never runs.</summary>
    public static readonly bool IsEditor = false;

    /// <summary>A word on the command line that makes this a build for a show.</summary>
    public const string ShowFloor = "--show-floor";

    /// <summary>Visitors of a show play this one. It has a data folder of its own and starts with the menu of the show floor.</summary>
    public static bool IsShowFloor => App.arguments.Contains(ShowFloor);

    /// <summary>True for a debug build on a developer's computer.</summary>
#if DEBUG
    public static readonly bool IsDevelopment = true;
#else
    public static readonly bool IsDevelopment = false;
#endif
}
