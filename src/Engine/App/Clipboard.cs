using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>The system's clipboard. Without a window it is a text of our own.</summary>
public static class Clipboard
{
    private static string own = "";

    public static string text
    {
        get => App.window is null ? own : SDL_GetClipboardText() ?? "";
        set
        {
            own = value;
            if (App.window is not null)
                SDL_SetClipboardText(value);
        }
    }
}
