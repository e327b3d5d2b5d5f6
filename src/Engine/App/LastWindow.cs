using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>Opens the main window as the player left it: with its size, maximized or in full screen.</summary>
internal static unsafe class LastWindow
{
    private const string Width = "window_width";
    private const string Height = "window_height";
    private const string State = "window_spread";
    private const string PictureWidth = "full_screen_picture_width";
    private const string PictureHeight = "full_screen_picture_height";
    private const SDL_WindowFlags Always =
        SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
    private const SDL_WindowFlags LargeStates = SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;

    /// <summary>The window was opened as large as the screen. When it first leaves full screen, it gets this size.</summary>
    private static Vector2? ownSize;

    public static SDL_Window* Open(AppOptions options)
    {
        var (width, height) = (Preferences.GetInt(Width), Preferences.GetInt(Height));
        var isChosen = width > 0 && height > 0;
        if (!isChosen)
            (width, height) = (options.width, options.height);
        Desktop.FullScreenPicture = (Preferences.GetInt(PictureWidth), Preferences.GetInt(PictureHeight));
        var state = (SDL_WindowFlags)Preferences.GetInt(State) & LargeStates;
        var fillsScreen = Preferences.HasKey(State) ? state.HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) : options.beginsInFullScreen;
        // The size that a maximized window goes back to may be from a larger monitor. Once the window is open, nothing tells this size.
        var isTooLarge = state != 0 && !Monitor.All().Exists(m => width <= m.width && height < m.height);
        var needsSize = fillsScreen ? !isChosen : isTooLarge;
        if (needsSize && options.sizeAfterFullScreen is { } choose && Monitor.All() is [var monitor, ..])
            (width, height) = choose(monitor);
        return fillsScreen ? OpenOverScreen(options.title, width, height) : SDL_CreateWindow(options.title, width, height, Always | state);
    }

    /// <summary>
    /// Some desktops show a window in its own size before they let it fill the screen. So it is as large as the screen, without a border,
    /// until then.
    /// </summary>
    private static SDL_Window* OpenOverScreen(string title, int width, int height)
    {
        SDL_Rect screen;
        if (!SDL_GetDisplayBounds(SDL_GetPrimaryDisplay(), &screen))
            screen = new() { w = width, h = height };
        var window = SDL_CreateWindow(title, screen.w, screen.h, Always | SDL_WindowFlags.SDL_WINDOW_BORDERLESS);
        if (window == null)
            return window;
        SDL_SyncWindow(window);
        SDL_SetWindowFullscreen(window, true);
        SDL_SyncWindow(window);
        SDL_SetWindowBordered(window, true);
        ownSize = new Vector2(width, height);
        return window;
    }

    /// <summary>Must be called before the game itself ends full screen with a size that the player has just chosen.</summary>
    public static void Choose(Vector2 size)
    {
        if (ownSize is not null)
            ownSize = size;
    }

    /// <summary>The game has ended full screen, or the desktop has: many have keys of their own for it.</summary>
    public static void LeaveFullScreen(GameWindow window)
    {
        if (ownSize is not { } size)
            return;
        ownSize = null;
        // Until the desktop has made it a window, it would ignore the size.
        SDL_SyncWindow(window.Handle);
        window.size = size;
        // It still lies in the corner of the screen.
        SDL_SetWindowPosition(window.Handle, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
        window.KeepOnScreen(isPlaced: true);
    }

    public static void Remember(GameWindow window)
    {
        if (!window.isOpen)
            return;
        var flags = SDL_GetWindowFlags(window.Handle);
        // A minimized window has the size of the maximized one that it was, but no longer tells that it was one.
        if ((flags & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            return;
        var state = flags & LargeStates;
        Preferences.SetInt(State, (int)state);
        Preferences.SetInt(PictureWidth, Desktop.FullScreenPicture.Width);
        Preferences.SetInt(PictureHeight, Desktop.FullScreenPicture.Height);
        if (state != 0)
            return;
        // The window's own size is stored only while it is neither maximized nor in full screen.
        Preferences.SetInt(Width, (int)window.size.X);
        Preferences.SetInt(Height, (int)window.size.Y);
    }
}
