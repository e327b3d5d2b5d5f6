using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>
/// Gives events of keyboard and mouse on X11 the time at which they happened. SDL gives them the time at which the game asks for them, which
/// can be a long frame later.
/// </summary>
internal static unsafe class X11Times
{
    // Types of X11's events
    private const int KeyPress = 2;
    private const int ButtonRelease = 5;
    private const int GenericEvent = 35;

    // Where X11's structures have these fields on systems with 64 bits
    private const int TimeOffset = 56;
    private const int GenericDataOffset = 48;
    private const int GenericTimeOffset = 40;

    private const ulong NanosecondsAMillisecond = 1_000_000;

    /// <summary>An event that seems older than this comes from a server with another clock.</summary>
    private const uint OldestMilliseconds = 5000;

    /// <summary>When the event happened that SDL is reading. 0: it has no time.</summary>
    private static ulong happened;

    public static void Start()
    {
        if (SDL_GetCurrentVideoDriver() != "x11" || sizeof(nint) != 8)
            return;
        SDL_SetX11EventHook(&NoteTime, 0);
        SDL_SetEventFilter(&SetTime, 0);
    }

    /// <summary>SDL calls this with each event of X11, before it makes its own events of it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool NoteTime(nint data, nint e)
    {
        var type = *(int*)e;
        if (type == GenericEvent)
        {
            var details = *(nint*)(e + GenericDataOffset);
            happened = details == 0 ? 0 : ToTicks((uint)*(ulong*)(details + GenericTimeOffset));
        }
        else
            happened = type is >= KeyPress and <= ButtonRelease ? ToTicks((uint)*(ulong*)(e + TimeOffset)) : 0;
        return true;
    }

    /// <summary>SDL calls this with each of its own events, before the game gets it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool SetTime(nint data, SDL_Event* e)
    {
        if (DesktopInput.HasTime(e->Type) && happened != 0)
            e->common.timestamp = happened;
        return true;
    }

    /// <summary>X11 counts the milliseconds since the computer's start, as .NET's stopwatch does on Linux.</summary>
    private static ulong ToTicks(uint milliseconds)
    {
        var age = (uint)(Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 1000)) - milliseconds;
        return age > OldestMilliseconds ? 0 : SDL_GetTicksNS() - age * NanosecondsAMillisecond;
    }
}
