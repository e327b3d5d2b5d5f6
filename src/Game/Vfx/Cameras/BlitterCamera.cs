namespace Zomvara;

/// <summary>
/// While windows dance, the camera over all rooms draws a picture of its own, twice as wide and high as the usual one. When it is finished,
/// each window gets a part of it, or the picture of one room.
/// </summary>
public sealed class BlitterCamera : ZVBase
{
    private Camera camera = null!;
    private RenderTexture? picture;

    /// <summary>What lies behind all rooms on the screen.</summary>
    private Color background;

    /// <summary>The same in windows. They let the desktop shine through until the level chooses a colour.</summary>
    private Color backgroundInWindows;

    protected override void OnCreate()
    {
        base.OnCreate();
        camera = GetComponent<Camera>()!;
        camera.Finished += ShareOut;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (game is not { shownWindows: { } choreographer })
        {
            if (picture is not null && camera.target == picture)
                Draw(null, background, lights: 1u << ZVLayer.WindowEdges);
            return;
        }
        var pixels = choreographer.pixelsPerUnit * TopCamera.SizeWhileWindowsDance;
        picture ??= scrVfxControl.CreateRenderTexture(pixels, "TopCamera", 16);
        picture.Resize(pixels * scrVfxControl.CanvasWidth, pixels * scrVfxControl.CanvasHeight);
        if (camera.target != picture)
        {
            background = camera.backgroundColor;
            backgroundInWindows = background == Color.black ? Color.clear : background;
        }
        else if (camera.backgroundColor != backgroundInWindows)
            background = backgroundInWindows = camera.backgroundColor;
        // Each window has spotlights at its own edges.
        Draw(picture, backgroundInWindows, lights: 0);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        picture?.Release();
    }

    private void Draw(RenderTexture? target, Color background, uint lights)
    {
        camera.target = target;
        camera.backgroundColor = background;
        camera.layerMask = 1u << GC.GameHUDLayer | lights;
    }

    private void ShareOut()
    {
        if (game is not { shownWindows: { } choreographer } scene || camera.target != picture)
            return;
        foreach (var dancer in choreographer.dancers)
        {
            if (!dancer.visible)
                continue;
            if (scene.rooms.ElementAtOrDefault(dancer.roomIndex) is { camera.target: { } room })
                dancer.window.Compose(room, dancer.windowScale, 1, choreographer.pixelsPerUnit);
            else
                dancer.window.Compose(picture!, dancer.windowScale, 1f / TopCamera.SizeWhileWindowsDance, choreographer.pixelsPerUnit);
            scene.windowCamera.RenderManually(dancer.window);
        }
    }
}
