namespace Zomvara;

/// <summary>The song clock.</summary>
public class scrConductor : ZVBase
{
    public static scrConductor? instance;

    /// <summary>Plays a sound at once. Null: nothing plays.</summary>
    public static object? PlayImmediately(string sound, float gain = 1, string? group = null, float pitch = 1, float pan = 0,
        bool isBeatSound = false, bool ignoreListenerPause = false, bool dontActuallyPlayIt = false) => null;
}
