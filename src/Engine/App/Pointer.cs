using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>The mouse pointer of the system.</summary>
public static class Pointer
{
    private static bool shown = true;
    private static bool resting;

    public static bool visible
    {
        get => shown;
        set
        {
            shown = value;
            Show();
        }
    }

    /// <summary>Somebody uses a pad. Until the mouse moves, its pointer would only lie over the picture.</summary>
    internal static bool isResting
    {
        set
        {
            if (resting == value)
                return;
            resting = value;
            Show();
        }
    }

    private static void Show()
    {
        if (App.window is null)
            return;
        if (shown && !resting)
            SDL_ShowCursor();
        else
            SDL_HideCursor();
    }
}
