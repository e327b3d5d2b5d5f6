namespace Zomvara.RozezoZideruzedori;

/// <summary>The clock on which clicks are scheduled, and the volume of all sounds of this game that lie on it.</summary>
public abstract class RWSoundController
{
    /// <summary>Seconds.</summary>
    public abstract double Clock { get; }

    /// <summary>From 0 to 1.</summary>
    public abstract float Volume { set; }

    public abstract void Setup();
}
