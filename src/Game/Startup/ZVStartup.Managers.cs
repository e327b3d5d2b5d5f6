using System.Globalization;

namespace Zomvara;

// Makes the two objects that live as long as the game: the end of the input hub's frame, and narration.
public static partial class ZVStartup
{
    /// <summary>If a message in the log contains one of these texts, the pads have failed for good.</summary>
    public static readonly string[] InputManagerFailureMessages =
    [
        "The gamepad service is not initialized",
        "created by a previous session",
    ];

    private const int MaxQuoteLength = 60;

    public static GameObject? InputManagerInstance;

    /// <summary>False after the pads have failed. Nothing reads them then.</summary>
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
        // All numbers in files and texts are read and written in this format.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");
    }

    /// <summary>Switches the pads off at the first of these errors. Otherwise they would report it in every frame.</summary>
    private static void WatchForInputManagerFailure(LogKind kind, string text, string stack)
    {
        if (!InputManagerUsable || !InputManagerFailureMessages.Any(m => text.Contains(m, StringComparison.Ordinal)))
            return;
        InputManagerUsable = false;
        Log.Written -= WatchForInputManagerFailure;
        StartupLogError(
            $"The gamepad service is unusable ({text.Truncate(MaxQuoteLength)}); "
                + "suppressing further input reads to stop the error flood. PC gamepad/keyboard input is unavailable."
        );
    }
}
