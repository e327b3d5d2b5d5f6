using Zomvara.Engine;

namespace Zomvara;

/// <summary>The facade of all screen effects.</summary>
public class scrVfxControl : ZVBase
{
    public static scrVfxControl? instance;

    /// <summary>The logical picture in units.</summary>
    public static float ZVWidth = 352;
    public const float ZVHeight = 198;

    private static void ResetStatics() => (instance, ZVWidth) = (null, 352);

    /// <summary>The look that all rows have which have none of their own.</summary>
    public ZVShaderProperties globalShaderData = new();

    /// <summary>Shakes the camera of a room; -1 is the picture's.</summary>
    public virtual void ShakeCam(int jitterCount, int jitterAmount, int room)
    {
        if (!conductor.isScrubbing && game?.rooms.ElementAtOrDefault(room) is { } shaken) ZVUtils.Shake(shaken.camera, jitterCount, jitterAmount);
    }

    /// <summary>Changes the size of the game's window, or fills the screen.</summary>
    public static void SetResolution(int width, int height, bool fullScreen)
    {
        Log.Info($"Changing resolution from: {Screen.width}, {Screen.height} to: {width} x {height}, {(fullScreen ? "full screen" : "window")}");
        if (App.window is not { } window) return;
        window.fullScreen = fullScreen;
        if (!fullScreen) window.size = new(width, height);
    }
}
