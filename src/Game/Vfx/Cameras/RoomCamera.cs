namespace Zomvara;

/// <summary>The camera of a room. Drawing into the room's own picture it takes the shape that the room has on the screen.</summary>
public sealed class RoomCamera : ZVCamera
{
    private const float HalfWidth = scrVfxControl.CanvasWidth / 2f;
    private const float HalfHeight = scrVfxControl.CanvasHeight / 2f;
    private const float Nearly = 0.01f;

    public ZVRoom room = null!;

    /// <summary>It sees past the edges of the room's picture: it shakes, turns or stands far away.</summary>
    public bool looksBeyond
    {
        get
        {
            var at = transform.position - room.transform.position;
            var free = 1 - 1 / (zoom + pulseAmount);
            return transform.angle != 0
                || MathF.Abs(at.X - HalfWidth) > free * HalfWidth + Nearly
                || MathF.Abs(at.Y - HalfHeight) > free * HalfHeight + Nearly;
        }
    }

    public override void UpdateCameraSize(int windowIndex = -1)
    {
        base.UpdateCameraSize(windowIndex);
        if (camera.target is null)
            return;
        camera.orthographicSize *= customScale.Y;
        camera.aspect = customScale.Y == 0 ? DefaultAspect : customScale.X * DefaultAspect / customScale.Y;
    }
}
