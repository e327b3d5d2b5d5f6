namespace Zomvara.Engine;

/// <summary>A template for objects: a name and the function that builds one.</summary>
public sealed class Template(string name, Action<GameObject> build)
{
    /// <summary>The suffix in the names of copies, which tells them from an object with the template's name.</summary>
    public const string CopySuffix = "(Clone)";

    public string name { get; } = name;

    /// <summary>Makes an object. All its OnCreate and OnEnable have run when this returns.</summary>
    public GameObject Make(Transform? parent = null, string? withName = null) =>
        GameObject.Assemble(() =>
        {
            var made = new GameObject(withName ?? name + CopySuffix, parent) { template = this };
            build(made);
            return made;
        });

    public T Make<T>(Transform? parent = null, string? withName = null)
        where T : Component =>
        Make(parent, withName).GetComponent<T>() ?? throw new InvalidOperationException($"The template \"{name}\" has no {typeof(T).Name}");
}
