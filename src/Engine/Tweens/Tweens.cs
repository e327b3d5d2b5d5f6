namespace Zomvara.Engine;

/// <summary>All running tweens: steps them, finds and stops them.</summary>
public static class Tweens
{
    /// <summary>The engine's own delayed work, which no "kill all" reaches.</summary>
    internal const string EngineId = "engine";

    private static readonly List<Tween> all = [];
    private static float scale = 1;

    /// <summary>Somebody ended since the list was last cleared of them.</summary>
    internal static bool HasEnded;

    /// <summary>Speed of every tween, on top of the game's time scale.</summary>
    public static float timeScale
    {
        get => scale;
        set => Time.TakeScale(ref scale, value);
    }

    /// <summary>The serial number of the newest one: tweens above it were started later.</summary>
    public static long LastSerial { get; private set; }

    /// <summary>Those that play now, oldest first.</summary>
    public static List<Tween> Playing() => all.FindAll(static t => t.isPlaying);

    public static List<Tween> Of(object target) => all.FindAll(t => t.isActive && Equals(t.target, target));

    /// <summary>Stops all tweens of a target and tells how many there were.</summary>
    public static int Kill(object target, bool complete = false) => Each(t => Equals(t.target, target), t => t.Kill(complete));

    public static int Complete(object target, bool withCallbacks = true) =>
        Each(t => Equals(t.target, target), t => t.Complete(withCallbacks));

    /// <summary>Stops all but those with one of these ids, without completing them.</summary>
    public static void KillAllExcept(params string[] ids) => Each(t => t.id is null || Array.IndexOf(ids, t.id) < 0, static t => t.Kill());

    /// <summary>What a scene set going for nobody in particular ends with it, delayed calls above all.</summary>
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
        // Those started during the pass have their first step in the next one.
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
                    if (!t.RunOn(seconds))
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
        // Oldest first, as they run: of two that move one value, the newer one has the last word here too.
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
