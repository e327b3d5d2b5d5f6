namespace Zomvara;

public static class Timer
{
    /// <summary>Runs the action once, after so many seconds. Like every tween it dies when a scene starts.</summary>
    public static void Add(Action action, float delay, bool ignoreTimeScale = true) =>
        Tween.Call(delay, action, new() { unscaled = ignoreTimeScale });
}
