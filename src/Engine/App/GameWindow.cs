using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>
/// A window of the desktop. The main one shows the game; further ones show any texture. Positions are measured from the desktop's top left.
/// </summary>
public sealed unsafe class GameWindow : IDisposable
{
    private readonly SDL_Window* handle;
    private string titleText;
    private bool stopsTextInput;

    /// <summary>The texture that a further window shows. The main window always shows the screen.</summary>
    public Texture? picture { get; set; }

    /// <summary>What the window shows now: the game's picture, or a softened one.</summary>
    public Texture? shown { get; private set; }

    private CalmPicture? calm;

    public bool isOpen { get; private set; } = true;

    /// <summary>Raised when the player closes the window. Without a listener it closes by itself.</summary>
    public event Action? CloseRequested;

    public event Action? Resized;
    public event Action<bool>? FocusChanged;

    internal uint Id => (uint)SDL_GetWindowID(handle);
    internal SDL_Window* Handle => handle;

    internal GameWindow(SDL_Window* handle, string title)
    {
        this.handle = handle;
        titleText = title;
    }

    /// <summary>
    /// Opens another window of the game. Where the desktop allows it, it can be seen through its picture's clear parts. Returns null where no
    /// window can be opened.
    /// </summary>
    public static GameWindow? Open(string title, int width, int height, bool bordered = true, bool visible = true) =>
        Desktop.OpenWindow(title, width, height, bordered, visible);

    public string title
    {
        get => titleText;
        set
        {
            titleText = value;
            if (isOpen)
                SDL_SetWindowTitle(handle, value);
        }
    }

    public Vector2 position
    {
        get
        {
            int x = 0;
            int y = 0;
            if (isOpen)
                SDL_GetWindowPosition(handle, &x, &y);
            return new Vector2(x, y);
        }
        set
        {
            if (isOpen)
                SDL_SetWindowPosition(handle, (int)value.X, (int)value.Y);
        }
    }

    public Vector2 size
    {
        get
        {
            int w = 0;
            int h = 0;
            if (isOpen)
                SDL_GetWindowSize(handle, &w, &h);
            return new Vector2(w, h);
        }
        set
        {
            if (isOpen && value is { X: >= 1, Y: >= 1 })
                SDL_SetWindowSize(handle, (int)value.X, (int)value.Y);
        }
    }

    public (int width, int height) sizeInPixels
    {
        get
        {
            int w = 0;
            int h = 0;
            if (isOpen)
                SDL_GetWindowSizeInPixels(handle, &w, &h);
            return (w, h);
        }
    }

    public bool fullScreen
    {
        get => isOpen && (SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set
        {
            if (!isOpen)
                return;
            SDL_SetWindowFullscreen(handle, value);
            if (!value && this == App.window)
                LastWindow.LeaveFullScreen(this);
        }
    }

    public WindowMode mode
    {
        get
        {
            if (fullScreen)
                return WindowMode.FullScreenWindow;
            return isOpen && (SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0
                ? WindowMode.MaximizedWindow
                : WindowMode.Windowed;
        }
    }

    /// <summary>
    /// Gives the main window this size. In full screen the window fills the monitor, and the game's picture gets this size and is stretched:
    /// a small picture is drawn faster.
    /// </summary>
    public void SetResolution(int width, int height, WindowMode newMode)
    {
        if (!isOpen)
            return;
        if (newMode is WindowMode.ExclusiveFullScreen or WindowMode.FullScreenWindow)
        {
            // The largest size is kept as the monitor's own: the next monitor may be larger.
            var isLargest = monitor is not { } m || width >= m.width || height >= m.height;
            Desktop.FullScreenPicture = isLargest ? (0, 0) : (width, height);
            fullScreen = true;
        }
        else
        {
            var chosen = new Vector2(width, height);
            LastWindow.Choose(chosen);
            fullScreen = false;
            if (mode == WindowMode.MaximizedWindow)
                SDL_RestoreWindow(handle);
            size = chosen;
            // The settings show the size that the desktop has given.
            KeepOnScreen();
        }
        Desktop.MeasureScreen();
    }

    /// <summary>
    /// Makes a window smaller, in its shape, if the monitor has no room for it and its title bar beside the desktop's own bars. Windows also
    /// lets a large window open with its title bar above the screen, where nobody can take it, and a growing one reach over the edges. Other
    /// desktops take care of this themselves. There, the window is moved only if it became smaller, or if the game has chosen its place.
    /// </summary>
    /// <param name="isPlaced">The game has just chosen the window's place.</param>
    internal void KeepOnScreen(bool isPlaced = false)
    {
        SDL_SyncWindow(handle);
        if (mode != WindowMode.Windowed || monitor is not { } screen)
            return;
        int top;
        int left;
        int bottom;
        int right;
        SDL_GetWindowBordersSize(handle, &top, &left, &bottom, &right);
        var room = RoomOn(screen) - new Vector2(left + right, top + bottom);
        var share = MathF.Min(room.X / size.X, room.Y / size.Y);
        if (share < 1)
        {
            size *= share;
            SDL_SyncWindow(handle);
        }
        else if (!isPlaced && !OperatingSystem.IsWindows())
            return;
        var first = new Vector2(screen.workX + left, screen.workY + top);
        position = Vector2.Max(first, Vector2.Min(position, first + room - size));
    }

    /// <summary>The monitor's size without the desktop's own bars.</summary>
    private static Vector2 RoomOn(Monitor screen)
    {
        if (!OperatingSystem.IsLinux())
            return new Vector2(screen.workWidth, screen.workHeight);
        // X11 knows one area for all monitors together. A bar below a small one ends it for a larger one too, which loses more than the bar.
        var all = Monitor.All();
        return new Vector2(screen.width - Bar(static m => m.width - m.workWidth), screen.height - Bar(static m => m.height - m.workHeight));

        int Bar(Func<Monitor, int> lost) => all.Min(m => lost(m) > 0 ? lost(m) : lost(screen));
    }

    public void Maximize()
    {
        if (isOpen)
            SDL_MaximizeWindow(handle);
    }

    /// <summary>Ends full screen, or makes a maximized window as small as before.</summary>
    public void Restore()
    {
        fullScreen = false;
        if (isOpen)
            SDL_RestoreWindow(handle);
    }

    public bool bordered
    {
        set
        {
            if (isOpen)
                SDL_SetWindowBordered(handle, value);
        }
    }

    public bool visible
    {
        get => isOpen && (SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_HIDDEN) == 0;
        set
        {
            if (!isOpen)
                return;
            if (value)
                SDL_ShowWindow(handle);
            else
                SDL_HideWindow(handle);
        }
    }

    /// <summary>From 0 to 1. Not every desktop can show it.</summary>
    public float opacity
    {
        set
        {
            if (isOpen)
                SDL_SetWindowOpacity(handle, value);
        }
    }

    public bool isFocused => isOpen && (SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;

    public Monitor? monitor => Monitor.All().Find(m => isOpen && m.Id == (uint)SDL_GetDisplayForWindow(handle));

    public void Raise()
    {
        if (isOpen)
            SDL_RaiseWindow(handle);
    }

    /// <summary>Puts the window over all others without the focus, for which some desktops don't let a window come forward.</summary>
    public void PutInFront()
    {
        if (!isOpen)
            return;
        SDL_SetWindowAlwaysOnTop(handle, true);
        SDL_SetWindowAlwaysOnTop(handle, false);
    }

    public void SetIcon(Sprite picture)
    {
        if (!isOpen || picture.texture is not Texture2D texture)
            return;
        fixed (byte* pixels = texture.Pixels)
        {
            var row = texture.width * 4;
            var first = (nint)pixels + picture.y * row + picture.x * 4;
            var surface = SDL_CreateSurfaceFrom(picture.width, picture.height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, first, row);
            SDL_SetWindowIcon(handle, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>
    /// Turns the system's input method on. It shows its suggestions beside the caret, given in pixels of the picture from the lower left.
    /// </summary>
    public void StartTextInput(Rect caret)
    {
        if (!isOpen)
            return;
        var (from, to) = (Desktop.InWindow(new(caret.x, caret.yMax)), Desktop.InWindow(new(caret.xMax, caret.y)));
        var area = new SDL_Rect
        {
            x = (int)from.X,
            y = (int)from.Y,
            w = (int)(to.X - from.X),
            h = (int)(to.Y - from.Y),
        };
        stopsTextInput = false;
        SDL_SetTextInputArea(handle, &area, 0);
        SDL_StartTextInput(handle);
    }

    /// <summary>
    /// Turns the input method off as soon as no key is down. On X11, an input method that missed the release of the last key would also miss
    /// the first letter of the next text.
    /// </summary>
    public void StopTextInput()
    {
        stopsTextInput = true;
        if (!DesktopInput.isKeyDown)
            KeysReleased();
    }

    /// <summary>Lets the input method forget what it is composing. It must be turned on again.</summary>
    internal void ForgetComposition()
    {
        if (isOpen)
            SDL_StopTextInput(handle);
    }

    internal void KeysReleased()
    {
        if (stopsTextInput && isOpen)
            SDL_StopTextInput(handle);
        stopsTextInput = false;
    }

    public void Dispose()
    {
        if (!isOpen)
            return;
        isOpen = false;
        Calm(false);
        Desktop.Forget(this);
        SDL_DestroyWindow(handle);
    }

    /// <summary>Pictures a second of the monitor with most of the window, or 0 if the system doesn't tell.</summary>
    internal float refreshRate
    {
        get
        {
            var mode = isOpen ? SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(handle)) : null;
            return mode == null ? 0 : mode->refresh_rate;
        }
    }

    /// <summary>Chooses what the window shows of the game's next picture.</summary>
    internal Texture Show(Texture next, bool calmly)
    {
        Calm(calmly);
        return shown = calm?.Soften(next, Time.unscaledDeltaTime) ?? next;
    }

    private void Calm(bool on)
    {
        if (on)
        {
            calm ??= new();
            return;
        }
        // With the graphics device, everything on the graphics card has gone.
        if (GraphicsDevice.isRunning)
            calm?.Release();
        calm = null;
    }

    internal void TellCloseRequested()
    {
        if (CloseRequested is { } asked)
            asked();
        else if (this == App.window)
            App.Quit();
        else
            Dispose();
    }

    internal void TellResized() => Resized?.Invoke();

    internal void TellFocus(bool focused) => FocusChanged?.Invoke(focused);
}
