using System.Globalization;

namespace Zomvara;

/// <summary>The two objects that live as long as the game: the end of the input hub's frame, and narration.</summary>
public static partial class ZVStartup
{
    /// <summary>Parts of the lines with which the pads say that they have failed for good.</summary>
    public static readonly string[] InputManagerFailureMessages =
    [
        "The gamepad service is not initialized",
        "created by a previous session",
    ];

    private const int LongestQuote = 60;

    public static GameObject? InputManagerInstance;

    /// <summary>False once the pads have failed: nobody asks them any more.</summary>
    public static bool InputManagerUsable = true;

    public static bool InputManagerAlive => InputManagerInstance.Exists();

    public static void EnsureRuntimeManagers()
    {
        var constants = ZVC.data;
        if (!InputManagerAlive && constants.inputManager is { } input)
        {
            InputManagerInstance = input.Make();
            Log.Info("The input manager was created");
        }
        if (InputManagerAlive)
            InputManagerInstance!.SurviveSceneLoads();
        if (GameObject.FindComponent<Narration>(includeInactive: true) is null)
            constants.narration?.Make().SurviveSceneLoads();
    }

    private static void CreateRuntimeManagers()
    {
        Log.Written += WatchForInputManagerFailure;
        EnsureRuntimeManagers();
        // Numbers in files and texts are written and read in this form.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");
    }

    /// <summary>Ends a flood of errors at its first line.</summary>
    private static void WatchForInputManagerFailure(LogKind kind, string text, string stack)
    {
        if (!InputManagerUsable || !InputManagerFailureMessages.Any(m => text.Contains(m, StringComparison.Ordinal)))
            return;
        InputManagerUsable = false;
        Log.Written -= WatchForInputManagerFailure;
        StartupLogError(
            $"The gamepad service is unusable ({text.Truncate(LongestQuote)}); "
                + "suppressing further input reads to stop the error flood. PC gamepad/keyboard input is unavailable."
        );
    }
}
