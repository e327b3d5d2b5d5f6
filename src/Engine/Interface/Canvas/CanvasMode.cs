namespace Zomvara.Engine;

public enum CanvasMode
{
    /// <summary>Over the whole screen, above everything that cameras draw.</summary>
    Screen,

    /// <summary>As large as the visible area of its camera, which draws it in the sorting order.</summary>
    Camera,

    /// <summary>An object in the world, with a size of its own.</summary>
    World,
}
