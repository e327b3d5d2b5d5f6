namespace Zomvara.Engine;

public enum CanvasMode
{
    /// <summary>Over the whole screen, above everything that cameras draw.</summary>
    Screen,

    /// <summary>As large as what its camera sees, and drawn by it in the sorting order.</summary>
    Camera,

    /// <summary>A thing in the world with a size of its own.</summary>
    World,
}
