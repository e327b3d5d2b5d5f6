using System.Numerics;

namespace Zomvara.Engine;

/// <summary>The ears of a scene, for sounds that have a place in it. The newest one that is switched on listens.</summary>
public sealed class AudioListener : Component
{
    private static readonly List<AudioListener> all = [];

    protected override void OnEnable()
    {
        base.OnEnable();
        all.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        all.Remove(this);
    }

    internal static void Place(List<AudioSource> sources)
    {
        var ears = all.Count > 0 ? all[^1].transform.position : Vector3.Zero;
        foreach (var source in sources)
            source.Place(ears);
    }

    internal static void Reset() => all.Clear();
}
