namespace Zomvara;

/// <summary>Draws what lies over all rooms: over the screen, or, while windows dance, into the main one of them.</summary>
public sealed class UICamera : ZVCamera
{
    /// <summary>What the camera draws, unless no window shows it.</summary>
    private uint layers;

    protected override void OnCreate()
    {
        layers = GetComponent<Camera>()!.layerMask;
        base.OnCreate();
    }

    public override void UpdateCameraSize(int windowIndex = -1)
    {
        base.UpdateCameraSize(windowIndex);
        camera.aspect = DefaultAspect;
        var dancer = game?.shownWindows?.mainDancer;
        camera.layerMask = dancer is null && game?.shownWindows is not null ? 0 : layers;
        camera.target = dancer?.window.renderTexture;
        if (dancer is null)
            return;
        camera.orthographicSize *= dancer.windowScale.Y;
        camera.aspect *= dancer.windowScale.X / dancer.windowScale.Y;
    }
}
