using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>
/// Starts and ends SDL's sound system, which the player's device and the microphone share. Meanwhile nobody may read SDL's events, so this
/// has a lock for them.
/// </summary>
internal static class SdlSound
{
    /// <summary>A sound server that doesn't answer must not take the player's keys too.</summary>
    private const int MaxMillisecondsWithoutEvents = 250;

    /// <summary>Nothing changes, or a change has begun just now.</summary>
    private const long NoTime = long.MaxValue;

    private static readonly Lock changing = new();
    private static long changingSince = NoTime;

    /// <summary>
    /// The game ends while a thread still waits for a sound server that doesn't answer. SDL must stay until the process has ended, or that thread
    /// would use what is gone.
    /// </summary>
    public static bool isStuck { get; set; }

    /// <summary>Counts one more user of the sound system. Returns false and the reason if it can't start.</summary>
    public static bool TryBegin(out string reason)
    {
        var hasBegun = false;
        Change(() => hasBegun = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO));
        reason = hasBegun ? "" : SDL_GetError() ?? "";
        return hasBegun;
    }

    /// <summary>Counts one user less. With the last one, the system forgets its devices and the server that it found.</summary>
    public static void End() => Change(static () => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO));

    /// <summary>
    /// Runs what reads SDL's events, or leaves it out if the sound system is just starting or ending. The events keep their times.
    /// </summary>
    public static void ReadEvents(Action read)
    {
        var isFree = changing.TryEnter();
        if (!isFree && Environment.TickCount64 - Volatile.Read(ref changingSince) < MaxMillisecondsWithoutEvents)
            return;
        try
        {
            read();
        }
        finally
        {
            if (isFree)
                changing.Exit();
        }
    }

    private static void Change(Action step)
    {
        lock (changing)
        {
            Volatile.Write(ref changingSince, Environment.TickCount64);
            step();
            Volatile.Write(ref changingSince, NoTime);
        }
    }
}
