/*
 * Builds five copies of a hall side by side and slides their shared container, so that the picture
 * seems to go on without end. Furnish lays out day and night versions under separate parents once,
 * when the template is built. From then on each frame moves the container and wraps its position
 * by one hall's length, and SetNightMode only switches which parent shows.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A roller disco that scrolls without end.</summary>
public sealed class ZVRollerDisco : ZVBase
{
    public const float length = 1000;

    /// <summary>Where the hall stands before anything has moved: the skates are then where the beats are.</summary>
    public const float hardcodedOffset = 489;

    /// <summary>Enough halls side by side for every place to which they can scroll.</summary>
    private const int HallsOnEachSide = 2;

    /// <summary>
    /// Runs on without wrapping; only the container's position is wrapped.
    /// </summary>
    public float realX;

    /// <summary>In units a second, to the left.</summary>
    public float scrollSpeed;
    /// <summary>
    /// Shifts the halls to the left at once and, unlike the speed, doesn't add up over frames.
    /// </summary>
    public float xOffset;
    public Transform bgContainer = null!;
    public GameObject dayContainer = null!;
    public GameObject nightContainer = null!;

    /// <summary>
    /// Each call scrolls by a whole frame's time, so a second call in the same frame doubles the
    /// step.
    /// </summary>
    public void UpdatePosition()
    {
        realX -= scrollSpeed * Time.deltaTime;
        // The remainder keeps the sign of the sum, so x stays between -1000 and 1000: a realX of
        // -1600 without xOffset gives -1111, and so -111. Halls are needed on both sides for this.
        bgContainer.x = (realX + hardcodedOffset - xOffset) % length;
    }

    public void SetNightMode(bool night)
    {
        dayContainer.SetActive(!night);
        nightContainer.SetActive(night);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdatePosition();
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVRollerDisco>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVRollerDisco>(disco => disco.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        bgContainer = place.Group("Halls");
        bgContainer.x = hardcodedOffset;
        dayContainer = place.Group("Day", bgContainer).gameObject;
        nightContainer = place.Group("Night", bgContainer).gameObject;
        var back = place.order;
        for (var i = -HallsOnEachSide; i <= HallsOnEachSide; i++)
        {
            // Every hall starts from the same order, so that neighbours are layered alike.
            place.order = back;
            var day = Hall(place, dayContainer.transform, i);
            place.Layer("RollerDisco_Day_Hall", day);
            place.Layer("RollerDisco_Day_Things", day);
            var night = Hall(place, nightContainer.transform, i);
            place.Layer("RollerDisco_Night_Hall", night);
            place.Nodding("RollerDisco_Night_Flecks", night, perBeat: 1);
            place.Layer("RollerDisco_Night_Things", night);
            place.Layer("RollerDisco_Night_Neon", night);
            // Hangs beside the day and night parents, so SetNightMode leaves these parts showing.
            var both = Hall(place, bgContainer, i);
            place.Clip("RollerDisco_Turntable", both, "RollerDisco_Turntable");
            place.Clip("RollerDisco_MirrorBall", both, "RollerDisco_MirrorBall");
            place.Nodding("RollerDisco_Cast", both);
        }
        SetNightMode(false);
    }

    private static Transform Hall(PlaceBuilder place, Transform parent, int number)
    {
        var hall = place.Group("Hall", parent);
        hall.localPosition = new Vector3(number * length, 0, 0);
        return hall;
    }
}
