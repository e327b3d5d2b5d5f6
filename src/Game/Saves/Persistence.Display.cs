/*
 * Holds what the game remembers about rendering, the window, the questions at startup and the
 * displays for timing errors. Most members are static settings with pass-through getters and
 * setters; the window movement is the exception, because its getter translates a value that is no
 * longer offered. SaveWindowState gathers the state of the screen and the window and writes it
 * through the same setters, so the next start can read it back with the getters. It reads the live
 * window, so it has to run while that still exists.
 */
namespace Zomvara;

// The picture and the window. The keys of the window itself live in the preference store.
public static partial class Persistence
{
    /// <summary>
    /// The key is written with capitals, unlike its neighbours, and has to stay so for stored
    /// values to be found.
    /// </summary>
    public static readonly Setting<bool> vsync = Setting.Switch("VSync", false);

    public static bool GetVSync() => vsync.value;

    public static void SetVSync(bool value) => vsync.value = value;

    /// <summary>
    /// Not the same as renderTextureScale below: each has its own key and start, 2 here and 4
    /// there, and only this one is saved at once.
    /// </summary>
    public static readonly Setting<int> resolutionScale = Setting.Number("resolution_scale", 2, savesAtOnce: true);

    public static int GetResolutionScale() => resolutionScale.value;

    public static void SetResolutionScale(int value) => resolutionScale.value = value;

    public static readonly Setting<int> renderTextureScale = Setting.Number("render_texture_scale", 4);

    public static int GetRenderTextureScale() => renderTextureScale.value;

    public static void SetRenderTextureScale(int value) => renderTextureScale.value = value;

    public static readonly Setting<bool> defaultResolution = Setting.Switch("default_resolution", false, savesAtOnce: true);

    public static bool GetDefaultResolution() => defaultResolution.value;

    public static void SetDefaultResolution(bool value) => defaultResolution.value = value;

    public static readonly Setting<bool> showStartupWarnings = Setting.Switch("show_startup_warnings", true);

    public static bool GetShowStartupWarnings() => showStartupWarnings.value;

    public static void SetShowStartupWarnings(bool value) => showStartupWarnings.value = value;

    /// <summary>
    /// Separate from didFirstTimeSetup: setting one does not change the other, so code that decides
    /// whether to ask the questions has to look at both.
    /// </summary>
    public static readonly Setting<bool> forceFirstTimeSetup = Setting.Switch("force_first_time_setup", false, savesAtOnce: true);

    /// <summary>The questions of the first start have been answered.</summary>
    public static readonly Setting<bool> didFirstTimeSetup = Setting.Switch("did_first_time_setup", false, savesAtOnce: true);

    public static bool GetForceFirstTimeSetup() => forceFirstTimeSetup.value;

    public static void SetForceFirstTimeSetup(bool value) => forceFirstTimeSetup.value = value;

    /// <summary>
    /// The key says "non_steam_deck" where the field says desktop; both mean the same when true, so
    /// nothing has to be inverted.
    /// </summary>
    public static readonly Setting<bool> forceDesktopFeatureSet = Setting.Switch("force_non_steam_deck_mode", false);

    public static bool GetForceDesktopFeatureSet() => forceDesktopFeatureSet.value;

    public static void SetForceDesktopFeatureSet(bool value) => forceDesktopFeatureSet.value = value;

    public static readonly Setting<bool> frameOffsets = Setting.Switch("frame_offsets", false);

    public static bool GetFrameOffsets() => frameOffsets.value;

    public static void SetFrameOffsets(bool value) => frameOffsets.value = value;

    public static readonly Setting<bool> errorMargins = Setting.Switch("error_margins", false);

    public static bool GetErrorMargins() => errorMargins.value;

    public static void SetErrorMargins(bool value) => errorMargins.value = value;

    /// <summary>
    /// SaveWindowState sets this to true on every call, and no code in this group sets it back.
    /// </summary>
    public static readonly Setting<bool> hasWindowDanceChangedResolution = Setting.Switch("windowdance_changed_resolution", false);

    public static bool GetHasWindowDanceChangedResolution() => hasWindowDanceChangedResolution.value;

    public static void SetHasWindowDanceChangedResolution(bool value) => hasWindowDanceChangedResolution.value = value;

    public static readonly Setting<bool> isFullscreen = Setting.Switch("is_fullscreen", false);

    public static bool GetIsFullscreen() => isFullscreen.value;

    public static void SetIsFullscreen(bool value) => isFullscreen.value = value;

    public static readonly Setting<int> windowXPosition = Setting.Number("window_x", 0);

    public static int GetWindowXPosition() => windowXPosition.value;

    public static void SetWindowXPosition(int value) => windowXPosition.value = value;

    public static readonly Setting<int> windowYPosition = Setting.Number("window_y", 0);

    public static int GetWindowYPosition() => windowYPosition.value;

    public static void SetWindowYPosition(int value) => windowYPosition.value = value;

    /// <summary>
    /// Together with the height below this starts as 704 x 396, which is 16:9. SaveWindowState
    /// overwrites both.
    /// </summary>
    public static readonly Setting<int> resolutionWidth = Setting.Number("resolution_width", 704);

    public static int GetResolutionWidth() => resolutionWidth.value;

    public static void SetResolutionWidth(int value) => resolutionWidth.value = value;

    public static readonly Setting<int> resolutionHeight = Setting.Number("resolution_height", 396);

    public static int GetResolutionHeight() => resolutionHeight.value;

    public static void SetResolutionHeight(int value) => resolutionHeight.value = value;

    /// <summary>
    /// Reading the value of this field directly skips the translation of Off, so use
    /// GetWindowMovement.
    /// </summary>
    public static readonly Setting<WindowMovement> windowMovement = Setting.Choice("window_movement", WindowMovement.Full);

    /// <summary>
    /// A stored Off comes back as Simulate; any other value comes back as it is. The file is not
    /// rewritten by reading.
    /// </summary>
    public static WindowMovement GetWindowMovement() => OffIsSimulate(windowMovement.value);

    public static void SetWindowMovement(WindowMovement value) => windowMovement.value = value;

    /// <summary>Stores the window's position and size for the next start.</summary>
    public static void SaveWindowState()
    {
        // Set without any condition, even if the window is missing or fills the screen.
        SetHasWindowDanceChangedResolution(true);
        // The stored size is that of the desktop, not of the window: on a desktop of 1920 x 1080 a
        // small window still stores 1920 and 1080.
        var (width, height) = Screen.desktopSize;
        var window = App.window;
        SetResolutionWidth(width);
        SetResolutionHeight(height);
        // Comparing with true turns a missing window into false, so it is stored as not
        // fullscreen.
        SetIsFullscreen(window?.fullScreen == true);
        // A missing or fullscreen window has no position worth keeping; 0, 0 replaces whatever an
        // earlier call stored.
        if (window is null || window.fullScreen)
            SetWindowPosition(0, 0);
        else
        {
            // The casts cut off fractions towards zero: 100.7 is stored as 100 and -8.5 as -8. The
            // log line then reads the position back through the getters, so it shows what was
            // stored and not what the window reported.
            SetWindowPosition((int)window.position.X, (int)window.position.Y);
            Log.Info($"SaveWindowState() -> Window Position ({GetWindowXPosition()}, {GetWindowYPosition()})");
        }
        Log.Info($"SaveWindowState() ({width} x {height})");
    }

    /// <summary>
    /// Keeps both coordinates in step, so that a new x is never stored with an old y.
    /// </summary>
    private static void SetWindowPosition(int x, int y)
    {
        SetWindowXPosition(x);
        SetWindowYPosition(y);
    }

    /// <summary>Old files may hold "Off", which is no longer offered.</summary>
    private static WindowMovement OffIsSimulate(WindowMovement stored) => stored == WindowMovement.Off ? WindowMovement.Simulate : stored;
}
