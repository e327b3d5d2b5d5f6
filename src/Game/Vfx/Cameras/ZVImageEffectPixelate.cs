namespace Zomvara;

/// <summary>Breaks up the picture of its camera, and what lies below it, into larger pixels.</summary>
public sealed class ZVImageEffectPixelate : ZVBase
{
    private const float Margin = 0.001f;

    /// <summary>From 0, which changes nothing, to 8.</summary>
    public float time;

    /// <summary>Nothing happens in windows in which the game's pixels can't all have the same size.</summary>
    public bool disableIfNonPixelPerfectResolution;

    private Filter filter = null!;

    private static bool isPixelPerfect
    {
        get
        {
            var scale = (float)Screen.height / scrVfxControl.CanvasHeight;
            return MathF.Abs(scale - MathF.Round(scale)) <= Margin;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        filter = new Filter("Pixelate") { enabled = false };
        GetComponent<Camera>()!.AddEffect(filter);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        filter.enabled = false;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        filter.enabled = !disableIfNonPixelPerfectResolution || isPixelPerfect;
        filter["_Offset"] = time;
    }
}
