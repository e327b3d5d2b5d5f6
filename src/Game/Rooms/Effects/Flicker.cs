namespace Zomvara;

/// <summary>Sets how fast a disturbance changes its pictures. Players may ask for reduced flashing while it shows.</summary>
public sealed class Flicker : ZVBase
{
    private const int FastFps = 60;

    /// <summary>Two pictures in turn make three flashes a second. More are held to be dangerous.</summary>
    private const int SlowFps = 6;

    public Action<float> setFps = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        SetFps();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        SetFps();
    }

    private void SetFps() => setFps(game is { reducedFlash: true } ? SlowFps : FastFps);
}
