namespace Zomvara.Engine;

/// <summary>The register of templates by name.</summary>
public static class Templates
{
    private static readonly Dictionary<string, Template> all = [];

    public static Template Register(string name, Action<GameObject> build) => all[name] = new Template(name, build);

    public static Template? Find(string name) => all.GetValueOrDefault(name);

    /// <summary>A copy, or an empty object and a log line where there is no such template.</summary>
    public static GameObject Make(string name, Transform? parent = null)
    {
        if (all.TryGetValue(name, out var template))
            return template.Make(parent);
        Log.Error($"There is no template \"{name}\"");
        return new GameObject(name + Template.CopySuffix, parent);
    }

    internal static void Reset() => all.Clear();
}
