namespace Zomvara.Engine;

/// <summary>How much of the monitor the main window takes. Settings and saved files store the number.</summary>
public enum WindowMode
{
    /// <summary>Shown like <see cref="FullScreenWindow"/>: the monitor keeps its own resolution, which switches faster.</summary>
    ExclusiveFullScreen,
    FullScreenWindow,
    MaximizedWindow,
    Windowed,
}
