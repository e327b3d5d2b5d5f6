namespace Zomvara;

/// <summary>A number on an object that nothing reads.</summary>
public sealed class TimeScale : Component
{
    public float m_timeScale = 1;
}
