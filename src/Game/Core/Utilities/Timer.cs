namespace Zomvara;

public static class Timer
{
    /// <summary>Runs the action once, after the delay in seconds. The start of a scene cancels it, like every tween.</summary>
    public static void Add(Action action, float delay, bool ignoreTimeScale = true) =>
        Tween.Call(delay, action, new() { unscaled = ignoreTimeScale });
}
