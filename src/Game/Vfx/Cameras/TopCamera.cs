namespace Zomvara;

/// <summary>The camera over all rooms: it draws what belongs to the whole screen, and the flashing border around it.</summary>
public sealed class TopCamera : ZVCamera
{
    /// <summary>Windows that dance look at parts of a larger picture.</summary>
    public const int SizeWhileWindowsDance = 2;

    private readonly ImageBorder border = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        camera.AddEffect(border);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (game is not { } scene)
            return;
        // Each window has a border of its own.
        border.color = scene.shownWindows is null ? scene.flashBorderColor : Color.clear;
    }

    public override void UpdateCameraSize(int windowIndex = -1)
    {
        base.UpdateCameraSize(windowIndex);
        if (game is { shownWindows: not null })
            camera.orthographicSize *= SizeWhileWindowsDance;
        camera.aspect = DefaultAspect;
    }
}
