using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>The windows of the game, their events, and the loop that runs the frames on a real desktop.</summary>
internal static unsafe class Desktop
{
    private static readonly List<GameWindow> windows = [];
    private static SDL_GLContextState* context;
    private static float shape;
    private static Func<bool> wantsCalmPicture = static () => false;
    private static readonly Stopwatch clock = new();
    private static TimeSpan frameBegan;

    /// <summary>SDL reads events, so no frame is running.</summary>
    private static bool isReading;

    /// <summary>Where the game's picture lies in the main window, between the bars.</summary>
    private static (int X, int Y, int Width, int Height) pictureArea;

    /// <summary>The size that the player chose for the picture in full screen, in desktop units; (0, 0) for the monitor's own.</summary>
    public static (int Width, int Height) FullScreenPicture { get; set; }

    /// <summary>A terminal that closes, or a session that ends, sends several signals at once. Within this time, they count as one.</summary>
    private const int MillisecondsOfOneSignal = 1000;
    private static readonly Lock signalGate = new();
    private static volatile bool quitRequested;
    private static volatile int quitSignals;
    private static long lastQuitSignal;

    static Desktop()
    {
        WindowProcedure.Held += PlayWhileHeld;
        WindowProcedure.SessionEnded += SaveForEnd;
    }

    /// <summary>
    /// Opens the main window with its OpenGL context, or returns what is missing. With <paramref name="offscreen"/>, no display is needed.
    /// </summary>
    public static StartProblem? Start(AppOptions options, bool offscreen = false)
    {
        // X11 lets a program place its windows, which the game's moving windows need.
        var usual = RuntimeInformation.IsOSPlatform(OSPlatform.Linux) ? "x11,wayland" : null;
        var driver = offscreen ? "offscreen" : Environment.GetEnvironmentVariable("SDL_VIDEODRIVER") ?? usual;
        if (driver is not null)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, driver);
        if (options.seeThroughWindows && usual is not null)
            SDL_SetHint(SDL_HINT_VIDEO_FORCE_EGL, "1");
        // Our own text fields show the text that an input method is composing.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition");
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
        // Otherwise closing the last window would ask the game twice, and whoever is warned once would have no time to read it.
        SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
        // Task bars and sound mixers show these names.
        SDL_SetAppMetadata(options.title, null, options.folderName);
        CLetters.UseUtf8();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            Log.Error($"No window: {SDL_GetError()}");
            return StartProblem.NoDisplay;
        }
        X11Times.Start();
        WindowsTimes.Start();
        if (SDL_GetCurrentVideoDriver() == "x11")
            LostDisplay.Watch();
        if (!offscreen && !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD))
            Log.Warning($"Game pads cannot be used: {SDL_GetError()}");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        // Further windows may let the desktop shine through.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 8);
        var handle = LastWindow.Open(options);
        context = handle == null ? null : SDL_GL_CreateContext(handle);
        if (context == null)
        {
            Log.Error($"No OpenGL 3.3: {SDL_GetError()}");
            SDL_Quit();
            return StartProblem.NoGraphics;
        }
        var window = new GameWindow(handle, options.title);
        windows.Add(window);
        App.window = window;
        WindowProcedure.Watch(handle);
        // Without a display, pictures have the size that was asked for.
        if (driver != "offscreen")
            window.KeepOnScreen();
        shape = options.shape;
        wantsCalmPicture = options.wantsCalmPicture;
        App.preferredLanguages = Languages();
        MeasureScreen();
        GraphicsDevice.Start(name => SDL_GL_GetProcAddress(name));
        GameLoop.Pictures = true;
        ApplyVsync();
        App.pace.refreshRate = window.refreshRate;
        if (options.icon is { } icon && Resources.FindSprite(icon) is { } picture)
            window.SetIcon(picture);
        return null;
    }

    /// <summary>Whoever starts the game from the desktop sees no terminal, so a box tells him why there is no game.</summary>
    public static void ShowProblem(AppOptions options, StartProblem problem)
    {
        App.preferredLanguages = Languages();
        var text = options.explain(problem);
        Console.Error.WriteLine(text);
        ShowBox(options.title, text);
    }

    /// <summary>Shows a message in a box of the system, and waits until the player closes it.</summary>
    public static void ShowBox(string title, string text)
    {
        try
        {
            if (!SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null))
                Log.Warning($"No message box: {SDL_GetError()}");
        }
        catch (DllNotFoundException e)
        {
            Log.Warning($"No message box: {e.Message}");
        }
    }

    public static void Loop()
    {
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, AskToEnd);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, AskToEnd);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, AskToEnd);
        clock.Restart();
        frameBegan = default;
        while (!App.isQuitting)
        {
            SdlSound.ReadEvents(PumpEvents);
            if (quitRequested)
            {
                quitRequested = false;
                App.Quit(bySystem: true);
                if (quitSignals > 1)
                    App.QuitAnyway();
                // The game may have a question first, which nobody sees while it stands still.
                if (!App.isQuitting)
                    PendingContent.GiveUp();
            }
            if (GameLoop.Waits())
            {
                if (GameLoop.DrawWaitSign())
                    ShowWindows();
                SDL_Delay(20);
                frameBegan = clock.Elapsed;
                continue;
            }
            PlayFrame();
            LimitFrameRate();
        }
        App.RememberWindow();
    }

    private static void PlayFrame()
    {
        var now = clock.Elapsed;
        GameLoop.Frame((now - frameBegan).TotalSeconds);
        frameBegan = now;
        ShowWindows();
        GameLoop.FinishFrame();
    }

    /// <summary>
    /// Plays a frame while the player holds a window and SDL doesn't return from reading events. For the game, the keyboard is lost until then.
    /// </summary>
    private static void PlayWhileHeld()
    {
        // Inside a frame, the game itself may let SDL read the events.
        if (!isReading || App.isQuitting)
            return;
        isReading = false;
        try
        {
            if (!App.isHeld)
                GameLoop.TellFocus(false, held: true);
            MeasureScreen();
            if (!GameLoop.Waits())
                PlayFrame();
        }
        finally
        {
            isReading = true;
        }
    }

    /// <summary>The player logs off, and the system doesn't wait until he has answered a question.</summary>
    private static void SaveForEnd()
    {
        App.RememberWindow();
        GameLoop.SaveForSuddenEnd("The session of Windows ends, and the game with it");
    }

    /// <summary>
    /// Handles a signal to end the game. After the first one, the game may still have a question. The second one doesn't wait for the answer, and
    /// the third one kills a game that doesn't react.
    /// </summary>
    private static void AskToEnd(PosixSignalContext signal)
    {
        lock (signalGate)
        {
            var now = Environment.TickCount64;
            if (quitSignals == 0 || now - lastQuitSignal >= MillisecondsOfOneSignal)
            {
                quitSignals++;
                lastQuitSignal = now;
            }
            signal.Cancel = quitSignals <= 2;
            quitRequested = true;
        }
    }

    public static void Stop()
    {
        StickyKeys.AllowShortcut(true);
        foreach (var window in windows.ToArray())
            window.Dispose();
        DesktopInput.Stop();
        if (context != null)
            SDL_GL_DestroyContext(context);
        context = null;
        if (!SdlSound.isStuck)
            SDL_Quit();
    }

    /// <summary>Under X11, a window can be seen through only with EGL: otherwise the main window's OpenGL context doesn't fit it.</summary>
    private static bool CanSeeThrough => SDL_GetCurrentVideoDriver() != "x11" || SDL_GetHintBoolean(SDL_HINT_VIDEO_FORCE_EGL, false);

    public static GameWindow? OpenWindow(string title, int width, int height, bool bordered, bool visible)
    {
        if (context == null)
            return null;
        // Further windows never take the focus from the main one: a held key would count as released and pressed again.
        var flags =
            SDL_WindowFlags.SDL_WINDOW_OPENGL
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
            | SDL_WindowFlags.SDL_WINDOW_NOT_FOCUSABLE
            | (CanSeeThrough ? SDL_WindowFlags.SDL_WINDOW_TRANSPARENT : 0)
            | (visible ? 0 : SDL_WindowFlags.SDL_WINDOW_HIDDEN)
            | (bordered ? 0 : SDL_WindowFlags.SDL_WINDOW_BORDERLESS);
        var handle = SDL_CreateWindow(title, width, height, flags);
        if (handle == null)
        {
            Log.Warning($"The window \"{title}\" cannot be opened: {SDL_GetError()}");
            return null;
        }
        WindowProcedure.Watch(handle);
        var window = new GameWindow(handle, title);
        windows.Add(window);
        return window;
    }

    public static void Forget(GameWindow window) => windows.Remove(window);

    /// <summary>
    /// Converts a point of the main window (desktop units from its top left) to pixels of the game's picture, from its lower left.
    /// </summary>
    public static Vector2 OnPicture(float x, float y)
    {
        var scale = App.window!.sizeInPixels.height / Math.Max(1, App.window.size.Y);
        return new Vector2(x * scale - pictureArea.X, pictureArea.Height - (y * scale - pictureArea.Y)) / Stretch;
    }

    /// <summary>Converts a point of any window of the game.</summary>
    public static Vector2 OnPicture(SDL_WindowID id, float x, float y)
    {
        // A pointer over another window lies outside of the main one, and must not hit anything there.
        if (Find(id) is { } window && window != App.window)
        {
            var way = window.position - App.window!.position;
            x += way.X;
            y += way.Y;
        }
        return OnPicture(x, y);
    }

    /// <summary>Converts a point of the game's picture back to the main window.</summary>
    public static Vector2 InWindow(Vector2 place)
    {
        var units = App.window!.size.Y / Math.Max(1, App.window.sizeInPixels.height);
        place *= Stretch;
        return new Vector2(place.X + pictureArea.X, pictureArea.Height - place.Y + pictureArea.Y) * units;
    }

    /// <summary>Pixels of the window for each pixel of the picture.</summary>
    private static float Stretch => (float)pictureArea.Height / Screen.height;

    /// <summary>Opens an address with the program that the desktop uses for it.</summary>
    public static bool Open(string address)
    {
        if (SDL_OpenURL(address))
            return true;
        Log.Warning($"\"{address}\" cannot be opened: {SDL_GetError()}");
        return false;
    }

    public static void PumpEvents()
    {
        SDL_Event e;
        var focusMoved = false;
        DesktopInput.BeginReading();
        while (Read(&e))
        {
            focusMoved |= e.Type is SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST;
            try
            {
                Handle(e);
            }
            catch (Exception problem)
            {
                Log.Exception(problem, "Window");
            }
        }
        if (!focusMoved && !App.isHeld)
            return;
        App.isHeld = false;
        StickyKeys.AllowShortcut(!App.window!.isFocused);
        // The focus may have left the window and come back within these events.
        if (App.window.isFocused != App.isFocused)
            GameLoop.TellFocus(!App.isFocused);
    }

    /// <summary>Takes the next event, if there is one.</summary>
    private static bool Read(SDL_Event* e)
    {
        isReading = true;
        var isThere = SDL_PollEvent(e);
        isReading = false;
        return isThere;
    }

    /// <summary>Shows all windows. The main one comes last, because only it waits for the display.</summary>
    public static void ShowWindows()
    {
        var main = App.window!;
        var calmly = wantsCalmPicture();
        for (var i = 0; i < windows.Count; i++)
        {
            var window = windows[i];
            if (window == main || window.picture is null || !window.visible)
                continue;
            SDL_GL_MakeCurrent(window.Handle, context);
            SDL_GL_SetSwapInterval(0);
            var (w, h) = window.sizeInPixels;
            GraphicsDevice.PresentSeeThrough(w, h, window.Show(window.picture, calmly));
            SDL_GL_SwapWindow(window.Handle);
        }
        if (windows.Count > 1)
        {
            SDL_GL_MakeCurrent(main.Handle, context);
            ApplyVsync();
        }
        GraphicsDevice.Present(pictureArea, main.Show(GraphicsDevice.Finished, calmly));
        SDL_GL_SwapWindow(main.Handle);
    }

    /// <summary>The main window must be the current one.</summary>
    public static void ApplyVsync() => App.pace.vsyncIsRefused = !SDL_GL_SetSwapInterval(App.vsync ? 1 : 0) && App.vsync;

    private static void LimitFrameRate()
    {
        var left = App.pace.SecondsLeft((clock.Elapsed - frameBegan).TotalSeconds);
        if (left > 0)
            SDL_DelayPrecise((ulong)(left * 1e9));
    }

    private static void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                App.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                Find(e.window.windowID)?.TellCloseRequested();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED
            or SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN
            or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                var resized = Find(e.window.windowID);
                if (resized == App.window && e.Type == SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN)
                    LastWindow.LeaveFullScreen(resized!);
                if (resized == App.window)
                    MeasureScreen();
                resized?.TellResized();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED or SDL_EventType.SDL_EVENT_DISPLAY_CURRENT_MODE_CHANGED:
                App.pace.refreshRate = App.window!.refreshRate;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Find(e.window.windowID)?.TellFocus(e.Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                break;
            // Pressed while the player held a window
            case var type when App.isHeld && DesktopInput.IsPress(type):
                break;
            default:
                DesktopInput.Handle(e);
                break;
        }
    }

    private static GameWindow? Find(SDL_WindowID id) => windows.Find(w => w.Id == (uint)id);

    public static void MeasureScreen()
    {
        var (width, height) = App.window!.sizeInPixels;
        if (width <= 0 || height <= 0)
            return;
        pictureArea = Screen.Fit(width, height, shape);
        Screen.density = height / MathF.Max(1, App.window.size.Y);
        var chosen = (
            Width: (int)MathF.Round(FullScreenPicture.Width * Screen.density),
            Height: (int)MathF.Round(FullScreenPicture.Height * Screen.density)
        );
        var isSmaller = App.window.fullScreen && chosen is { Width: > 0, Height: > 0 } && chosen.Width < pictureArea.Width;
        Screen.width = isSmaller ? chosen.Width : pictureArea.Width;
        Screen.height = isSmaller ? chosen.Height : pictureArea.Height;
    }

    private static string[] Languages()
    {
        if (OperatingSystem.IsLinux())
            return SystemLanguages.Read(Environment.GetEnvironmentVariable);
        using var locales = SDL_GetPreferredLocales();
        var all = new List<string>();
        for (var i = 0; locales is not null && i < locales.Count; i++)
        {
            var language = Marshal.PtrToStringUTF8((nint)locales[i].language);
            var country = Marshal.PtrToStringUTF8((nint)locales[i].country);
            if (language is not null)
                all.Add(country is null ? language : $"{language}-{country}");
        }
        return [.. all];
    }
}
