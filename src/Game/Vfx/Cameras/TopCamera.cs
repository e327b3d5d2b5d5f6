namespace Zomvara;

/// <summary>The camera over all rooms: it draws what belongs to the whole screen, and the flashing border around it.</summary>
public sealed class TopCamera : ZVCamera
{
    private const float SizeWhileWindowsDance = 2;

    private Filter border = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        border = GetFilter("Border");
        border.enabled = true;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (game is { } scene)
            border.material.SetColor("_BorderColor", scene.flashBorderColor);
    }

    public override void UpdateCameraSize(int windowIndex = -1)
    {
        base.UpdateCameraSize(windowIndex);
        // Windows that dance look at parts of a larger picture.
        if (game is { windowDancing: true })
            camera.orthographicSize *= SizeWhileWindowsDance;
        camera.aspect = DefaultAspect;
    }
}
