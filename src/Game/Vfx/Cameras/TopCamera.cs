namespace Zomvara;

/// <summary>The camera over all rooms: it draws what belongs to the whole screen, and the flashing border around it.</summary>
public sealed class TopCamera : ZVCamera
{
    /// <summary>Windows that dance look at parts of a larger picture.</summary>
    public const int SizeWhileWindowsDance = 2;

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
        if (game is not { } scene)
            return;
        border.material.SetColor("_BorderColor", scene.flashBorderColor);
        // Each window has a border of its own.
        border.enabled = scene.shownWindows is null;
    }

    public override void UpdateCameraSize(int windowIndex = -1)
    {
        base.UpdateCameraSize(windowIndex);
        if (game is { shownWindows: not null })
            camera.orthographicSize *= SizeWhileWindowsDance;
        camera.aspect = DefaultAspect;
    }
}
