namespace Zomvara;

/// <summary>Holds a time scale on an object. Nothing reads it.</summary>
public sealed class TimeScale : Component
{
    public float m_timeScale = 1;
}
