namespace Zomvara.Engine;

/// <summary>A set of objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    private readonly List<GameObject> roots = [];

    public string name { get; } = name;
    public bool isLoaded { get; internal set; } = true;
    public IReadOnlyList<GameObject> Roots => roots;

    /// <summary>What the scene's cameras draw into, unless they have a target of their own. Null is the screen.</summary>
    public RenderTexture? picture { get; init; }

    /// <summary>Game seconds since the scene was loaded.</summary>
    public double timeSinceLoad => Time.time - loadedAt;

    internal double loadedAt = Time.time;

    internal void Add(GameObject root)
    {
        if (root.IsRoot)
            return;
        root.IsRoot = true;
        roots.Add(root);
    }

    internal void Remove(GameObject root)
    {
        if (!root.IsRoot)
            return;
        root.IsRoot = false;
        // The newest objects are usually removed first.
        roots.RemoveAt(roots.LastIndexOf(root));
    }
}
