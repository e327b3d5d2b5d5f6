namespace Zomvara.RozezoZideruzedori;

/// <summary>Plays one sound, now or at a time of the controller's clock.</summary>
public abstract class RWSoundHandler(Component context)
{
    /// <summary>The component on which timed routines run.</summary>
    protected readonly Component context = context;

    public abstract float Volume { get; set; }

    /// <summary>From -1 (left) to 1 (right).</summary>
    public abstract float Pan { get; set; }

    public abstract void Setup(AudioClip? audioClip, float volume, float pan, Transform? soundsParent);

    public abstract void Play();

    /// <summary>Adds a start. Several of them can wait for their time.</summary>
    public abstract void Schedule(double time);

    /// <summary>Cancels all starts that are still to come.</summary>
    public abstract void Unschedule();

    /// <summary>Makes the object that holds the audio sources of a sound.</summary>
    protected static GameObject MakeObject(AudioClip? clip, Transform? parent, Action<GameObject> setUp) =>
        GameObject.Assemble(() =>
        {
            var holder = new GameObject("RWSound " + clip?.Name, parent);
            setUp(holder);
            return holder;
        });
}
