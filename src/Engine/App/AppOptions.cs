namespace Zomvara.Engine;

/// <summary>What the engine must know of a game to start it.</summary>
public sealed record AppOptions
{
    public required string title { get; init; }

    /// <summary>The name of the folder for the player's files.</summary>
    public required string folderName { get; init; }

    /// <summary>A folder for the player's files, in place of the usual one.</summary>
    public string? dataFolder { get; init; }

    /// <summary>The folder of the built content, in place of the usual one.</summary>
    public string? resourceFolder { get; init; }

    public int width { get; init; } = 1056;
    public int height { get; init; } = 594;

    /// <summary>
    /// The window's size on this monitor when a player who has never chosen one ends full screen, and when a maximized window's own size is from
    /// a larger monitor. Null: the usual size.
    /// </summary>
    public Func<Monitor, (int width, int height)>? sizeAfterFullScreen { get; init; }

    /// <summary>On the very first start the window fills the screen. Later it opens as the player left it.</summary>
    public bool beginsInFullScreen { get; init; }

    /// <summary>The aspect ratio (width divided by height) that the picture keeps in any window. 0 fills the window.</summary>
    public float shape { get; init; }

    /// <summary>The resource path of the window's icon.</summary>
    public string? icon { get; init; }

    /// <summary>Further windows can be seen through under X11 too, where the game then draws through another interface of the system.</summary>
    public bool seeThroughWindows { get; init; }

    /// <summary>The name of the log file among the player's files; null: none.</summary>
    public string? logFile { get; init; }

    /// <summary>What a player reads when the game can't start.</summary>
    public Func<StartProblem, string> explain { get; init; } = static problem => problem.ToString();

    /// <summary>
    /// Shows (true) and takes away (false) a sign for players who wait for a file that is still being made. No other step of the game runs
    /// meanwhile.
    /// </summary>
    public Action<bool> showWaiting { get; init; } = static _ => { };

    /// <summary>True while the player wants no flicker. What flickers fast is then softened in all windows.</summary>
    public Func<bool> wantsCalmPicture { get; init; } = static () => false;

    /// <summary>Registers scenes and templates, does the start-up steps and loads the first scene.</summary>
    public required Action start { get; init; }
}
