namespace Zomvara;

/// <summary>A place for breakpoints: it walks over all sound sources in each frame and changes nothing.</summary>
public sealed class AudioObserver : Component
{
    protected override void OnFrame()
    {
        base.OnFrame();
        foreach (var source in GameObject.FindComponents<AudioSource>())
            _ = source.gameObject;
    }
}
