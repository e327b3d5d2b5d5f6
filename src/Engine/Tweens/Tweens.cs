namespace Zomvara.Engine;

/// <summary>All running tweens. Runs their steps, and finds and stops them.</summary>
public static class Tweens
{
    /// <summary>The id of the engine's own delayed calls, which can't be killed by other code.</summary>
    internal const string EngineId = "engine";

    private static readonly List<Tween> all = [];
    private static float scale = 1;

    /// <summary>True if a tween has ended and must be removed from the list.</summary>
    internal static bool HasEnded;

    /// <summary>The speed of all tweens, multiplied by the game's time scale.</summary>
    public static float timeScale
    {
        get => scale;
        set => Time.TakeScale(ref scale, value);
    }

    /// <summary>The serial number of the newest tween. Those with a higher number were started later.</summary>
    public static long LastSerial { get; private set; }

    /// <summary>The tweens that are playing, oldest first.</summary>
    public static List<Tween> Playing() => all.FindAll(static t => t.isPlaying);

    public static List<Tween> Of(object target) => all.FindAll(t => t.isActive && Equals(t.target, target));

    /// <summary>Kills all tweens of a target, and returns their number.</summary>
    public static int Kill(object target, bool complete = false) => Each(t => Equals(t.target, target), t => t.Kill(complete));

    public static int Complete(object target, bool withCallbacks = true) =>
        Each(t => Equals(t.target, target), t => t.Complete(withCallbacks));

    /// <summary>Kills all tweens except for those with one of these ids.</summary>
    public static void KillAllExcept(params string[] ids) => Each(t => t.id is null || Array.IndexOf(ids, t.id) < 0, static t => t.Kill());

    /// <summary>Kills the tweens and delayed calls that a scene has started without a target or an id.</summary>
    internal static void EndWith(Scene scene) => Each(t => t.Home == scene && t.target is null && t.id is null, static t => t.Kill());

    internal static void Add(Tween tween)
    {
        tween.serial = ++LastSerial;
        all.Add(tween);
    }

    internal static void Run()
    {
        var scaled = Time.deltaTime * timeScale;
        var unscaled = Time.unscaledDeltaTime * timeScale;
        // Tweens that start during the loop have their first step in the next frame.
        var count = all.Count;
        for (var i = 0; i < count; i++)
            try
            {
                for (; i < count; i++)
                {
                    var t = all[i];
                    if (!t.isActive)
                        continue;
                    if (t.target is { } target && IsGone(target))
                    {
                        t.End();
                        continue;
                    }
                    if (Scenes.Current != t.Home)
                        Scenes.Current = t.Home;
                    var seconds = t.unscaled ? unscaled : scaled;
                    if (!t.TryFastStep(seconds))
                        t.Advance(seconds);
                }
            }
            catch (Exception e)
            {
                all[i].Fail(e);
            }
        if (!HasEnded)
            return;
        HasEnded = false;
        all.RemoveAll(static t => !t.isActive);
    }

    internal static void Reset()
    {
        all.Clear();
        LastSerial = 0;
        HasEnded = false;
        scale = 1;
        Shakes.Reset();
    }

    internal static bool IsGone(object? target) => target is Component { Destroyed: true } or GameObject { Destroyed: true };

    private static int Each(Predicate<Tween> which, Action<Tween> action)
    {
        var found = 0;
        // Oldest first, as in each frame, so that of two tweens for one value the newer one decides.
        var count = all.Count;
        for (var i = 0; i < count && i < all.Count; i++)
        {
            if (!all[i].isActive || all[i].id == EngineId || !which(all[i]))
                continue;
            found++;
            action(all[i]);
        }
        return found;
    }
}
