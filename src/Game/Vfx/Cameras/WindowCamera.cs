/*
 * Lays out and draws the spotlights for one window at a time, with the view stretched by that
 * window's scale.
 */
namespace Zomvara;

/// <summary>Draws into each dancing window what stands at its edges: the spotlights that count in.</summary>
public sealed class WindowCamera : ZVCamera
{
    public void RenderManually(Window window)
    {
        if (!Vfx.oneshotSpotlights.isShown)
            return;
        // Set before UpdateCameraSize, which can take the aspect from the target.
        camera.target = window.renderTexture;
        UpdateCameraSize(window.index);
        Vfx.oneshotSpotlights.Layout(window.index);
        camera.Render();
    }

    public override void UpdateCameraSize(int windowIndex = -1)
    {
        base.UpdateCameraSize(windowIndex);
        if (windowIndex == -1 || game?.windowChoreographer?.dancers.ElementAtOrDefault(windowIndex) is not { windowScale: var scale })
            return;
        // A scale of 2 by 1 keeps the height and doubles the aspect.
        camera.orthographicSize *= scale.Y;
        camera.aspect = DefaultAspect * scale.X / scale.Y;
    }
}
