using System.Numerics;

namespace Zomvara;

/// <summary>Lets a room lie behind a dancing window like a street behind a peephole: its camera moves as the window does.</summary>
public sealed class RoomPeek(ZVRoom room) : ZVClass
{
    /// <summary>The window's centre and the camera's place that belong together are known.</summary>
    private bool peekWindow_setup;

    /// <summary>The level has set them itself.</summary>
    private bool manually_setup;
    private Int2 peekWindow_initialWindowCenter;
    private Vector2 peekWindow_initialCameraPosition;

    public bool peekWindowMode
    {
        get => room._peekWindowMode;
        set
        {
            if (value && !manually_setup)
                peekWindow_setup = false;
            else if (peekWindow_setup)
                MoveCameraTo(peekWindow_initialCameraPosition);
            room._peekWindowMode = value;
        }
    }

    /// <summary>Moves the camera to where its window is now. Runs once a frame, after the windows have moved.</summary>
    public void PeekWindowModeUpdate()
    {
        if (!room._peekWindowMode || game.windowChoreographer is not { } choreographer)
            return;
        if (choreographer.dancers.ElementAtOrDefault(room.windowPeekIndex) is not { window: var window })
            return;
        var center = window.GetCenter();
        if (!peekWindow_setup)
            TakeReference(center);
        var way = (Vector2)(center - peekWindow_initialWindowCenter) / choreographer.GetWindowScaleForDancing();
        MoveCameraTo(peekWindow_initialCameraPosition + room.customPeekScale * way);
    }

    /// <summary>While the window's centre is here, the camera stands where it stands now.</summary>
    public void ManualCalibratePeek(Int2 targetWindowPos)
    {
        if (game.windowChoreographer is null)
            return;
        TakeReference(targetWindowPos);
        manually_setup = true;
    }

    private void TakeReference(Int2 windowCenter)
    {
        peekWindow_initialWindowCenter = windowCenter;
        peekWindow_initialCameraPosition = new Vector2(room.camera.transform.position.X, room.camera.transform.position.Y);
        peekWindow_setup = true;
    }

    private void MoveCameraTo(Vector2 place) => room.camera.transform.position = new Vector3(place, room.camera.transform.position.Z);
}
