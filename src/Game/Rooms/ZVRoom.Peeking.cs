using System.Numerics;

namespace Zomvara;

// A room behind a dancing window, like a street behind a peephole: the camera moves as the window does.
public sealed partial class ZVRoom
{
    /// <summary>The number of the window that the camera follows.</summary>
    [LevelCall]
    public int windowPeekIndex;

    [LevelCall]
    public bool _peekWindowMode;

    /// <summary>How far the camera moves, compared with the window.</summary>
    [LevelCall]
    public float customPeekScale = 1;

    /// <summary>The window's centre and the camera's place that belong together are known.</summary>
    private bool peekWindow_setup;

    /// <summary>The level has set them itself.</summary>
    private bool manually_setup;
    private Int2 peekWindow_initialWindowCenter;
    private Vector2 peekWindow_initialCameraPosition;

    public bool peekWindowMode
    {
        get => _peekWindowMode;
        set
        {
            if (value && !manually_setup)
                peekWindow_setup = false;
            else if (peekWindow_setup)
                MoveCameraTo(peekWindow_initialCameraPosition);
            _peekWindowMode = value;
        }
    }

    /// <summary>Moves the camera to where its window is now. Runs once a frame, after the windows have moved.</summary>
    [LevelCall]
    public void PeekWindowModeUpdate()
    {
        if (!_peekWindowMode || game.windowChoreographer is not { } choreographer)
            return;
        if (choreographer.dancers.ElementAtOrDefault(windowPeekIndex) is not { window: var window })
            return;
        var center = window.GetCenter();
        if (!peekWindow_setup)
            TakeReference(center);
        var way = (Vector2)(center - peekWindow_initialWindowCenter) / choreographer.GetWindowScaleForDancing();
        MoveCameraTo(peekWindow_initialCameraPosition + customPeekScale * way);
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
        peekWindow_initialCameraPosition = new Vector2(camera.transform.position.X, camera.transform.position.Y);
        peekWindow_setup = true;
    }

    private void MoveCameraTo(Vector2 place) => camera.transform.position = new Vector3(place, camera.transform.position.Z);
}
