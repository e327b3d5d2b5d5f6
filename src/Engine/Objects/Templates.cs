namespace Zomvara.Engine;

/// <summary>The registered templates, by name.</summary>
public static class Templates
{
    private static readonly Dictionary<string, Template> all = [];

    public static Template Register(string name, Action<GameObject> build) => all[name] = new Template(name, build);

    public static Template? Find(string name) => all.GetValueOrDefault(name);

    /// <summary>Makes a copy. If there is no such template, it logs an error and makes an empty object.</summary>
    public static GameObject Make(string name, Transform? parent = null)
    {
        if (all.TryGetValue(name, out var template))
            return template.Make(parent);
        Log.Error($"There is no template \"{name}\"");
        return new GameObject(name + Template.CopySuffix, parent);
    }

    internal static void Reset() => all.Clear();
}
