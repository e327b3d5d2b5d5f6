namespace Zomvara.Engine;

/// <summary>
/// Scenes by name, each made by a builder function. A wish to load or unload is carried out at the end of the frame.
/// Statics and the objects marked to survive stay; everything else of the old scene goes.
/// </summary>
public static class Scenes
{
    private static readonly Dictionary<string, Action> builders = [];
    private static readonly List<Scene> loaded = [];
    private static readonly List<(Action Wish, SceneLoad Load)> wishes = [];

    internal static Scene Surviving = new("Surviving");

    /// <summary>The scene of whoever is at work now: what it makes belongs there too.</summary>
    internal static Scene Current = Surviving;

    /// <summary>The same, or the active one for a maker who has outlived the own scene.</summary>
    internal static Scene OfMaker => Current == Surviving || loaded.Contains(Current) ? Current : Active;

    public static Scene Active { get; private set; } = Surviving;
    public static IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>A scene was loaded and all its objects are created.</summary>
    public static event Action<Scene>? SceneLoaded;

    public static void Register(string name, Action build) => builders[name] = build;

    public static bool IsRegistered(string name) => builders.ContainsKey(name);

    /// <summary>Replaces everything at the end of this frame. The last wish of a frame holds.</summary>
    public static SceneLoad Load(string name)
    {
        if (IsRegistered(name))
        {
            foreach (var (_, overtaken) in wishes)
                overtaken.isDone = true;
            wishes.Clear();
        }
        return Want(name, LoadNow);
    }

    /// <summary>Loads a scene beside the ones that run.</summary>
    public static SceneLoad LoadBeside(string name) => Want(name, Build);

    /// <summary>The scene goes without a trace, its tweens and delayed calls included. Nothing (one that never came) is gone at once.</summary>
    public static SceneLoad Unload(Scene? scene)
    {
        var load = new SceneLoad { isDone = scene is null };
        if (scene is null)
            return load;
        wishes.Add(
            (
                () =>
                {
                    load.Finish(Empty(scene));
                    Tweens.EndWith(scene);
                },
                load
            )
        );
        return load;
    }

    /// <summary>Replaces everything now: for the start of the game and for tests.</summary>
    public static Scene LoadNow(string name)
    {
        foreach (var scene in loaded.ToArray())
            Empty(scene);
        return Active = Build(name);
    }

    internal static IEnumerable<GameObject> Roots()
    {
        foreach (var scene in loaded.ToArray())
        foreach (var root in scene.Roots.ToArray())
            yield return root;
        foreach (var root in Surviving.Roots.ToArray())
            yield return root;
    }

    internal static GameObject? FindObject(Predicate<GameObject> test)
    {
        for (var s = 0; s <= loaded.Count; s++)
        {
            var scene = s < loaded.Count ? loaded[s] : Surviving;
            for (var i = 0; i < scene.Roots.Count; i++)
                if (FindBelow(scene.Roots[i], test) is { } found)
                    return found;
        }
        return null;
    }

    internal static void CarryOutWishes()
    {
        if (wishes.Count == 0)
            return;
        var now = wishes.ToArray();
        wishes.Clear();
        foreach (var (wish, _) in now)
            wish();
    }

    internal static void Reset()
    {
        foreach (var scene in loaded.ToArray())
            Empty(scene);
        Empty(Surviving);
        Surviving = new Scene("Surviving");
        Current = Active = Surviving;
        builders.Clear();
        wishes.Clear();
        SceneLoaded = null;
    }

    private static SceneLoad Want(string name, Func<string, Scene> load)
    {
        var wish = new SceneLoad();
        if (IsRegistered(name))
        {
            wishes.Add((() => wish.Finish(load(name)), wish));
            return wish;
        }
        Log.Error($"There is no scene \"{name}\"");
        wish.isDone = true;
        return wish;
    }

    private static Scene Build(string name)
    {
        var scene = new Scene(name);
        loaded.Add(scene);
        var before = Current;
        Current = scene;
        // The scene is already the active one while its objects are created.
        if (loaded.Count == 1)
            Active = scene;
        try
        {
            GameObject.Assemble(() =>
            {
                builders[name]();
                return true;
            });
        }
        catch (Exception e)
        {
            Log.Exception(e, $"Scene {name}");
        }
        finally
        {
            // Outside of all steps, what tests and tools make belongs to the newest scene.
            Current = before.isLoaded && before != Surviving ? before : scene;
        }
        try
        {
            SceneLoaded?.Invoke(scene);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"Scene {name}");
        }
        return scene;
    }

    private static Scene Empty(Scene scene)
    {
        scene.isLoaded = false;
        // What hooks make on the way out goes too; at most a few rounds, for one may make the next for ever.
        for (var round = 0; round < 100 && scene.Roots.Count > 0; round++)
            foreach (var root in scene.Roots.Reverse().ToArray())
                root.Destroy();
        loaded.Remove(scene);
        // What is made from now on must not land in a scene that nobody can find or unload.
        var left = loaded.Count > 0 ? loaded[^1] : Surviving;
        if (Active == scene)
            Active = left;
        if (Current == scene)
            Current = left;
        return scene;
    }

    private static GameObject? FindBelow(GameObject o, Predicate<GameObject> test)
    {
        if (o.Destroyed)
            return null;
        if (test(o))
            return o;
        for (var i = 0; i < o.transform.childCount; i++)
            if (FindBelow(o.transform.GetChild(i).gameObject, test) is { } found)
                return found;
        return null;
    }
}
