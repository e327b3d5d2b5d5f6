using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>
/// Gives presses on Windows the time at which they happened. SDL adds an offset to the time of Windows' messages that can only shrink. But the
/// two clocks don't run equally fast, so after some hours presses would count too early.
/// </summary>
public static unsafe partial class WindowsTimes
{
    private const ulong NanosecondsAMillisecond = 1_000_000;

    internal static void Start()
    {
        if (SDL_GetCurrentVideoDriver() == "windows")
            SDL_SetEventFilter(&SetTime, 0);
    }

    /// <summary>SDL calls this with each of its own events, before the game gets it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool SetTime(nint data, SDL_Event* e)
    {
        if (DesktopInput.HasTime(e->Type))
            e->common.timestamp = TimeOf(DesktopInput.earliest, SDL_GetTicksNS(), (int)(GetTickCount() - (uint)GetMessageTime()));
        return true;
    }

    /// <param name="earliest">
    /// An earlier event would have been read before. The clock of the messages moves in steps of 16 ms, which can be longer than a frame. Besides,
    /// SDL makes up some releases long after the last message.
    /// </param>
    /// <param name="now">The time on SDL's clock.</param>
    /// <param name="age">Milliseconds since the last message, by the clock of the messages.</param>
    public static ulong TimeOf(ulong earliest, ulong now, int age) =>
        Math.Max(earliest, now - Math.Min(now, (ulong)Math.Max(0, age) * NanosecondsAMillisecond));

    // Environment.TickCount is not always the clock of the messages.
    [LibraryImport("kernel32.dll")]
    private static partial uint GetTickCount();

    [LibraryImport("user32.dll")]
    private static partial int GetMessageTime();
}
