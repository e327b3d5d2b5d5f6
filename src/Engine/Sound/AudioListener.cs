using System.Numerics;

namespace Zomvara.Engine;

/// <summary>The position from which sounds with a position are heard. The newest active listener counts.</summary>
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
        var listener = all.Count > 0 ? all[^1].transform.position : Vector3.Zero;
        foreach (var source in sources)
            source.Place(listener);
    }

    internal static void Reset() => all.Clear();
}
