using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>The mouse pointer of the system.</summary>
public static class Pointer
{
    private static bool shown = true;

    public static bool visible
    {
        get => shown;
        set
        {
            shown = value;
            if (App.window is null)
                return;
            if (value)
                SDL_ShowCursor();
            else
                SDL_HideCursor();
        }
    }
}
