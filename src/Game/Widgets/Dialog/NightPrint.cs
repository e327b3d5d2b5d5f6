namespace Zomvara;

/// <summary>Shows everything that cameras have drawn so far in four dark tones, as the ground for something in front of it.</summary>
public sealed class NightPrint : ZVBase
{
    private Filter filter = null!;

    /// <param name="depth">The picture of cameras with a lower depth gets dark.</param>
    public static NightPrint Make(Transform parent, float depth)
    {
        var camera = new GameObject("NightPrint", parent).AddComponent<Camera>();
        camera.depth = depth;
        camera.layerMask = 0;
        camera.clear = CameraClear.Nothing;
        var print = camera.gameObject.AddComponent<NightPrint>();
        camera.AddEffect(print.filter = new Filter("NightPrint"));
        return print;
    }

    /// <summary>Changes the strength, from 0 to 1, in real time.</summary>
    public void Fade(float strength, float seconds)
    {
        Tweens.Kill(filter.material);
        filter.Tween("_Strength", strength, seconds, new() { unscaled = true });
    }
}
