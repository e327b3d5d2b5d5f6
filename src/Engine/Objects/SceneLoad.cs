namespace Zomvara.Engine;

/// <summary>A scene on its way in or out.</summary>
public sealed class SceneLoad
{
    public bool isDone { get; internal set; }

    /// <summary>The scene, once it is there; nothing when there is none of that name.</summary>
    public Scene? scene { get; private set; }

    internal void Finish(Scene result)
    {
        scene = result;
        isDone = true;
    }
}
