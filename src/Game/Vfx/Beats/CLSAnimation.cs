namespace Zomvara;

/// <summary>An animation of a menu that can be started and stopped.</summary>
public abstract class CLSAnimation : ZVBase
{
    public virtual void Play() { }

    public virtual void Stop() { }
}
