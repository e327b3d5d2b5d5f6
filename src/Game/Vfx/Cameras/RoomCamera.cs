namespace Zomvara;

/// <summary>The camera of a room. Drawing into the room's own picture it takes the shape that the room has on the screen.</summary>
public sealed class RoomCamera : ZVCamera
{
    public ZVRoom room = null!;

    public override void UpdateCameraSize(int windowIndex = -1)
    {
        base.UpdateCameraSize(windowIndex);
        if (camera.target is null) return;
        camera.orthographicSize *= customScale.Y;
        camera.aspect = customScale.Y == 0 ? DefaultAspect : customScale.X * DefaultAspect / customScale.Y;
    }
}
