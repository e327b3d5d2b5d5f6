namespace Zomvara;

public static class Timer
{
    private static readonly List<Tween> delays = [];

    /// <summary>
    /// Runs the action once, after the delay in seconds. The start of a scene cancels it, like every tween. While a level is paused, delays that
    /// had begun before wait.
    /// </summary>
    public static void Add(Action action, float delay, bool ignoreTimeScale = true)
    {
        Tween? delayed = null;
        delayed = Tween.Call(delay, action, new() { unscaled = ignoreTimeScale, onKill = () => delays.Remove(delayed!) });
        delays.Add(delayed);
    }

    internal static void ResetStatics() => delays.Clear();

    /// <summary>The level is paused. What begins from now on belongs to the menu.</summary>
    internal static void Pause() => delays.ForEach(static d => d.Pause());

    internal static void Resume() => delays.ForEach(static d => d.Play());
}
