namespace Zomvara.Engine;

/// <summary>A kind of object that can be made again and again: a name and the function that puts one together.</summary>
public sealed class Template(string name, Action<GameObject> build)
{
    /// <summary>What copies are named with, so that they are told from an object of that very name.</summary>
    public const string CopySuffix = "(Clone)";

    public string name { get; } = name;

    /// <summary>A new object under the parent. All its OnCreate and OnEnable have run when this returns.</summary>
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
