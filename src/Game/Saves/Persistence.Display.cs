namespace Zomvara;

// The picture and the window. The keys of the window itself live in the preference store.
public static partial class Persistence
{
    public static bool GetVSync() => generalPrefs.GetBool("VSync", defaultValue: false);

    public static void SetVSync(bool value) => generalPrefs.Set("VSync", value);

    public static int GetResolutionScale() => generalPrefs.GetInt("resolution_scale", 2);

    public static void SetResolutionScale(int value) => SetAndSave("resolution_scale", value);

    public static int GetRenderTextureScale() => generalPrefs.GetInt("render_texture_scale", 4);

    public static void SetRenderTextureScale(int value) => generalPrefs.Set("render_texture_scale", value);

    public static bool GetDefaultResolution() => generalPrefs.GetBool("default_resolution", defaultValue: false);

    public static void SetDefaultResolution(bool value) => SetAndSave("default_resolution", value);

    public static bool GetShowStartupWarnings() => generalPrefs.GetBool("show_startup_warnings", defaultValue: true);

    public static void SetShowStartupWarnings(bool value) => generalPrefs.Set("show_startup_warnings", value);

    public static bool GetForceFirstTimeSetup() => generalPrefs.GetBool("force_first_time_setup", defaultValue: false);

    public static void SetForceFirstTimeSetup(bool value) => SetAndSave("force_first_time_setup", value);

    public static bool GetForceDesktopFeatureSet() => generalPrefs.GetBool("force_non_steam_deck_mode", defaultValue: false);

    public static void SetForceDesktopFeatureSet(bool value) => generalPrefs.Set("force_non_steam_deck_mode", value);

    public static bool GetFrameOffsets() => generalPrefs.GetBool("frame_offsets", defaultValue: false);

    public static void SetFrameOffsets(bool value) => generalPrefs.Set("frame_offsets", value);

    public static bool GetErrorMargins() => generalPrefs.GetBool("error_margins", defaultValue: false);

    public static void SetErrorMargins(bool value) => generalPrefs.Set("error_margins", value);

    public static bool GetHasWindowDanceChangedResolution() => generalPrefs.GetBool("windowdance_changed_resolution", defaultValue: false);

    public static void SetHasWindowDanceChangedResolution(bool value) => generalPrefs.Set("windowdance_changed_resolution", value);

    public static bool GetIsFullscreen() => generalPrefs.GetBool("is_fullscreen", defaultValue: false);

    public static void SetIsFullscreen(bool value) => generalPrefs.Set("is_fullscreen", value);

    public static int GetWindowXPosition() => generalPrefs.GetInt("window_x", 0);

    public static void SetWindowXPosition(int value) => generalPrefs.Set("window_x", value);

    public static int GetWindowYPosition() => generalPrefs.GetInt("window_y", 0);

    public static void SetWindowYPosition(int value) => generalPrefs.Set("window_y", value);

    public static int GetResolutionWidth() => generalPrefs.GetInt("resolution_width", 704);

    public static void SetResolutionWidth(int value) => generalPrefs.Set("resolution_width", value);

    public static int GetResolutionHeight() => generalPrefs.GetInt("resolution_height", 396);

    public static void SetResolutionHeight(int value) => generalPrefs.Set("resolution_height", value);

    public static WindowMovement GetWindowMovement() => OffIsSimulate(generalPrefs.GetEnum("window_movement", WindowMovement.Full));

    public static void SetWindowMovement(WindowMovement value) => generalPrefs.Set("window_movement", value);

    /// <summary>Stores the window's position and size for the next start.</summary>
    public static void SaveWindowState()
    {
        SetHasWindowDanceChangedResolution(true);
        var (width, height) = (Screen.width, Screen.height);
        var window = App.window;
        SetResolutionWidth(width);
        SetResolutionHeight(height);
        SetIsFullscreen(window?.fullScreen == true);
        if (window is null || window.fullScreen)
            SetWindowPosition(0, 0);
        else
        {
            SetWindowPosition((int)window.position.X, (int)window.position.Y);
            Log.Info($"SaveWindowState() -> Window Position ({GetWindowXPosition()}, {GetWindowYPosition()})");
        }
        Log.Info($"SaveWindowState() ({width} x {height})");
    }

    private static void SetWindowPosition(int x, int y)
    {
        SetWindowXPosition(x);
        SetWindowYPosition(y);
    }

    /// <summary>Old files may hold "Off", which is no longer offered.</summary>
    private static WindowMovement OffIsSimulate(WindowMovement stored) => stored == WindowMovement.Off ? WindowMovement.Simulate : stored;
}
