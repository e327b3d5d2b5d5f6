using System.Numerics;

namespace Zomvara;

/// <summary>
/// Films a scene with depth that lies behind a room's rows. It draws into the same picture as the room's camera, but before it, and only
/// while that one draws.
/// </summary>
public sealed class BackdropCamera : ZVBase
{
    /// <summary>Things further away can't be seen.</summary>
    public const float Far = 900;

    // Rooms stand beside each other. No camera looks this far down.
    private const float Below = -6000;

    public Camera camera = null!;

    /// <summary>How many cameras draw between this one and the room's.</summary>
    public int behind;

    /// <summary>Another scene lies behind this one.</summary>
    public Func<bool>? coversAnother;

    /// <summary>The room in whose picture the scene is drawn. Its camera must leave it there.</summary>
    public ZVRoom shownIn = null!;

    public static BackdropCamera Add(GameObject root)
    {
        var lens = new GameObject("Camera", root.transform).AddComponent<Camera>();
        lens.perspective = true;
        lens.farPlane = Far + 100;
        lens.enabled = false;
        return root.AddComponent<BackdropCamera>(b => b.camera = lens);
    }

    /// <summary>A picture behind everything in the scene. One of 352 x 198 fills what the camera sees.</summary>
    public static SpriteRenderer AddGround(Transform scene, string sheet)
    {
        const float size = 5.25f;
        var ground = new GameObject(sheet, scene).AddComponent<SpriteRenderer>();
        ground.sprite = Resources.LoadSprite(PlaceBuilder.Folder + sheet);
        ground.sortingLayer = SortingLayer.Background;
        ground.transform.localPosition = new Vector3(0, 0, Far);
        ground.transform.localScale = new Vector3(size, size, 1);
        return ground;
    }

    public void LookFor(ZVRoom room)
    {
        shownIn = room;
        transform.localPosition = new Vector3(room.index * ZVRoom.RoomsXOffset, Below, 0);
        camera.layerMask = room.camera.layerMask;
        Follow();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        Follow();
    }

    private void Follow()
    {
        camera.target = shownIn.camera.target;
        camera.depth = shownIn.camera.depth - 1 - behind;
        camera.enabled = shownIn.camera.enabled;
        camera.seenPart = shownIn.camera.seenPart;
        camera.backgroundColor = shownIn.camera.backgroundColor;
        camera.clear = coversAnother?.Invoke() == true ? CameraClear.DepthOnly : CameraClear.Color;
    }
}
