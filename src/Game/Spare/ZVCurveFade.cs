namespace Zomvara;

/// <summary>Covers the whole screen along a curve that runs once in each bar.</summary>
public sealed class ZVCurveFade : ZVBase
{
    public ZVAnimationCurves curves = new();
    private AnimationCurve? currentCurve;

    /// <summary>The name of the curve. With an unknown one, the cover stays as it is.</summary>
    public string fadingCurve
    {
        set => currentCurve = curves.Get(value);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (currentCurve is null || scnBase.audioPaused)
            return;
        var seconds = conductor.visualPos - conductor.startOfNextBar + ZVCalibration.calibration_v + ZVCalibration.latency;
        Vfx.hudCameraOverlay.alpha = currentCurve.Evaluate((float)(seconds / (conductor.crotchet * conductor.crotchetsPerBar)));
    }
}
