using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>Reads the messages of Windows to the game's windows before SDL does, because SDL keeps some of them to itself.</summary>
internal static unsafe partial class WindowProcedure
{
    private const string Library = "user32.dll";
    private const int IndexOfProcedure = -4;

    // Messages of Windows
    private const uint EndSession = 0x16;
    private const uint FrameLeftDown = 0xA1;
    private const uint FrameLeftDoubleClick = 0xA3;
    private const uint FrameRightDown = 0xA4;
    private const uint Timer = 0x113;
    private const uint EnterMenu = 0x211;
    private const uint ExitMenu = 0x212;
    private const uint EnterMove = 0x231;
    private const uint ExitMove = 0x232;

    /// <summary>Any number that SDL doesn't use for its own timers.</summary>
    private const nuint TimerOfHold = 0x5A6F;
    private const uint MillisecondsBetweenFrames = 10;

    /// <summary>SDL's procedure, which all windows share.</summary>
    private static nint next;

    /// <summary>
    /// Raised while the player holds the title bar, a button, the frame or the menu of a window: once at the beginning, and then as often as
    /// Windows allows it. Until he lets go, SDL doesn't return from reading events.
    /// </summary>
    public static event Action? Held;

    /// <summary>Raised when the player logs off or shuts the computer down. After that, Windows may end the game at once.</summary>
    public static event Action? SessionEnded;

    public static void Watch(SDL_Window* window)
    {
        if (SDL_GetCurrentVideoDriver() != "windows")
            return;
        var handle = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        delegate* unmanaged[Stdcall]<nint, uint, nuint, nint, nint> procedure = &Read;
        next = SetWindowLongPtrW(handle, IndexOfProcedure, (nint)procedure);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint Read(nint window, uint message, nuint wParam, nint lParam)
    {
        if (message == Timer && wParam == TimerOfHold)
        {
            Tell(Held);
            return 0;
        }
        switch (message)
        {
            case EndSession when wParam != 0:
                Tell(SessionEnded);
                break;
            case FrameLeftDown or FrameLeftDoubleClick or FrameRightDown:
                Tell(Held);
                break;
            case EnterMenu or EnterMove:
                Tell(Held);
                SetTimer(window, TimerOfHold, MillisecondsBetweenFrames, 0);
                break;
            case ExitMenu or ExitMove:
                KillTimer(window, TimerOfHold);
                break;
        }
        return CallWindowProcW(next, window, message, wParam, lParam);
    }

    /// <summary>No exception may reach Windows.</summary>
    private static void Tell(Action? listeners)
    {
        try
        {
            listeners?.Invoke();
        }
        catch (Exception e)
        {
            Log.Exception(e, nameof(WindowProcedure));
        }
    }

    [LibraryImport(Library)]
    private static partial nint SetWindowLongPtrW(nint window, int index, nint value);

    [LibraryImport(Library)]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nuint wParam, nint lParam);

    [LibraryImport(Library)]
    private static partial nuint SetTimer(nint window, nuint id, uint milliseconds, nint procedure);

    [LibraryImport(Library)]
    private static partial int KillTimer(nint window, nuint id);
}
