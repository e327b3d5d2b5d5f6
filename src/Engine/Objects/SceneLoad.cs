namespace Zomvara.Engine;

/// <summary>A request to load or unload a scene.</summary>
public sealed class SceneLoad
{
    public bool isDone { get; internal set; }

    /// <summary>The scene, once it is loaded. Null if there is none of this name.</summary>
    public Scene? scene { get; private set; }

    internal void Finish(Scene result)
    {
        scene = result;
        isDone = true;
    }
}
