namespace Zomvara.Engine;

/// <summary>
/// Scenes by name, each made by a builder function. A request to load or unload is carried out at the end of the frame. Statics and objects
/// that are marked to survive stay; all other objects of the old scene are destroyed.
/// </summary>
public static class Scenes
{
    private static readonly Dictionary<string, Action> builders = [];
    private static readonly List<Scene> loaded = [];
    private static readonly List<(Action Run, SceneLoad Load)> requests = [];

    internal static Scene Surviving = new("Surviving");

    /// <summary>The scene of the code that is running. New objects belong to it.</summary>
    internal static Scene Current = Surviving;

    /// <summary>The current scene, or the active one if the current one is no longer loaded.</summary>
    internal static Scene OfMaker => Current == Surviving || loaded.Contains(Current) ? Current : Active;

    public static Scene Active { get; private set; } = Surviving;
    public static IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Raised after a scene was loaded and all its objects were created.</summary>
    public static event Action<Scene>? SceneLoaded;

    public static void Register(string name, Action build) => builders[name] = build;

    public static bool IsRegistered(string name) => builders.ContainsKey(name);

    /// <summary>Replaces all scenes at the end of this frame. Of several requests in one frame, the last one counts.</summary>
    public static SceneLoad Load(string name)
    {
        if (IsRegistered(name))
        {
            foreach (var (_, replaced) in requests)
                replaced.isDone = true;
            requests.Clear();
        }
        return Request(name, LoadNow);
    }

    /// <summary>Loads a scene beside the loaded ones.</summary>
    /// <param name="name">The name under which the scene was registered.</param>
    /// <param name="picture">The scene's cameras draw into this texture and not onto the screen.</param>
    public static SceneLoad LoadBeside(string name, RenderTexture? picture = null) => Request(name, scene => Build(scene, picture));

    /// <summary>Unloads a scene with its tweens and delayed calls. For null, the request is done at once.</summary>
    public static SceneLoad Unload(Scene? scene)
    {
        var load = new SceneLoad { isDone = scene is null };
        if (scene is null)
            return load;
        requests.Add(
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

    /// <summary>Replaces all scenes at once, for the start of the game and for tests.</summary>
    public static Scene LoadNow(string name)
    {
        foreach (var scene in loaded.ToArray())
            Empty(scene);
        return Active = Build(name, picture: null);
    }

    internal static IEnumerable<GameObject> Roots()
    {
        foreach (var scene in loaded.ToArray())
        foreach (var root in scene.Roots.ToArray())
            yield return root;
        foreach (var root in Surviving.Roots.ToArray())
            yield return root;
    }

    /// <summary>
    /// Searches the scene of the running code and what survives scenes. Code that belongs to no loaded scene searches all.
    /// </summary>
    internal static GameObject? FindObject(Predicate<GameObject> test)
    {
        if (loaded.Count > 1 && Current.isLoaded && Current != Surviving)
            return FindIn(Current, test) ?? FindIn(Surviving, test);
        for (var s = 0; s <= loaded.Count; s++)
            if (FindIn(s < loaded.Count ? loaded[s] : Surviving, test) is { } found)
                return found;
        return null;
    }

    internal static void RunRequests()
    {
        if (requests.Count == 0)
            return;
        var now = requests.ToArray();
        requests.Clear();
        foreach (var (run, _) in now)
            run();
    }

    internal static void Reset()
    {
        foreach (var scene in loaded.ToArray())
            Empty(scene);
        Empty(Surviving);
        Surviving = new Scene("Surviving");
        Current = Active = Surviving;
        builders.Clear();
        requests.Clear();
        SceneLoaded = null;
    }

    private static SceneLoad Request(string name, Func<string, Scene> build)
    {
        var load = new SceneLoad();
        if (IsRegistered(name))
        {
            requests.Add((() => load.Finish(build(name)), load));
            return load;
        }
        Log.Error($"There is no scene \"{name}\"");
        load.isDone = true;
        return load;
    }

    private static Scene Build(string name, RenderTexture? picture)
    {
        var scene = new Scene(name) { picture = picture };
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
            // Outside of a frame's steps, objects that tests and tools make belong to the newest scene.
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
        // Objects that hooks make meanwhile are destroyed too. The rounds are limited, because each could make new ones.
        for (var round = 0; round < 100 && scene.Roots.Count > 0; round++)
            foreach (var root in scene.Roots.Reverse().ToArray())
                root.Destroy();
        loaded.Remove(scene);
        // New objects must not get into a scene that is no longer loaded.
        var left = loaded.Count > 0 ? loaded[^1] : Surviving;
        if (Active == scene)
            Active = left;
        if (Current == scene)
            Current = left;
        return scene;
    }

    private static GameObject? FindIn(Scene scene, Predicate<GameObject> test)
    {
        for (var i = 0; i < scene.Roots.Count; i++)
            if (FindBelow(scene.Roots[i], test) is { } found)
                return found;
        return null;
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
