namespace Zomvara;

/// <summary>Four rows need the room of the wall behind them: the place slides up, and its floor goes on below.</summary>
public sealed class SlidingWall : ZVBase
{
    private const int RoomForFourRows = 34;

    /// <summary>What slides, and what lies on the floor where there is room for it.</summary>
    public Transform wall = null!;
    public GameObject floorThings = null!;
    private float home;
    private Tween? slide;

    protected override void OnCreate()
    {
        base.OnCreate();
        home = wall.y;
    }

    /// <param name="rows">The number of rows around the middle of the picture. Lower rows need no room, but lie on the floor.</param>
    public void MakeRoomFor(int rows, bool rowsAreLower, bool instant)
    {
        var up = rows > 3 && !rowsAreLower ? RoomForFourRows : 0;
        floorThings.SetActive(up == 0 && !rowsAreLower);
        slide?.Kill();
        if (wall.y != home + up)
            slide = wall.TweenLocalY(home + up, instant ? 0 : ZVCalibration.latency, new() { snap = true });
    }
}
