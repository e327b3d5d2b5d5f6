using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>The main window opens again as the player left it: in its size, maximized or over the whole screen.</summary>
internal static unsafe class LastWindow
{
    private const string Width = "window_width";
    private const string Height = "window_height";
    private const string Spread = "window_spread";
    private const SDL_WindowFlags Spreads = SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;

    public static SDL_Window* Open(AppOptions options)
    {
        var (width, height) = (Preferences.GetInt(Width), Preferences.GetInt(Height));
        if (width < 1 || height < 1)
        {
            width = options.width;
            height = options.height;
        }
        var spread = (SDL_WindowFlags)Preferences.GetInt(Spread) & Spreads;
        return SDL_CreateWindow(
            options.title,
            width,
            height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | spread
        );
    }

    public static void Remember(GameWindow window)
    {
        if (!window.isOpen)
            return;
        var spread = SDL_GetWindowFlags(window.Handle) & Spreads;
        Preferences.SetInt(Spread, (int)spread);
        if (spread != 0)
            return;
        // What it will shrink to again is still the size from before.
        Preferences.SetInt(Width, (int)window.size.X);
        Preferences.SetInt(Height, (int)window.size.Y);
    }
}
