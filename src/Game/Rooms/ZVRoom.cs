using System.Numerics;

namespace Zomvara;

/// <summary>
/// A stage of the picture: its own camera draws its rows, decorations and place. A level of several rooms shows each one's picture on a
/// quad before the HUD camera. Rooms stand so far apart that none sees another.
/// </summary>
public sealed partial class ZVRoom : ZVBase
{
    public const float RoomsXOffset = 3000;
    private const string RoomPrefix = "Room ";
    private const int StripOrder = -10;

    /// <summary>The layers of a theme stay below this.</summary>
    internal const int BackgroundOverlayOrder = 50;
    private const int OverlayOrder = 201;
    private const int LevelsRenamed = 3;

    /// <summary>One of these is made for each room of a level.</summary>
    public static readonly Template Template = new("Room", Build);

    /// <summary>What stands in front of all rooms has cameras of its own, also where it shares its place with a room.</summary>
    internal static uint shownLayers =>
        ~(1u << GC.GameHUDLayer | 1u << GC.InfiniteZoomLayer | 1u << ZVLayer.WindowEdges | 1u << ZVLayer.HandsOnTop);

    // Set by the template
    public Camera camera = null!;
    public RoomCamera zvCamera = null!;
    public Transform cameraContainer = null!;
    public Transform rowContainer = null!;

    /// <summary>Places move this one, so that a train doesn't undo the height that a level gives the rows.</summary>
    private Transform rowCarrier = null!;
    public Transform spriteContainer = null!;

    /// <summary>For backgrounds that stay where they are in the room.</summary>
    public Transform backgroundContainerWorldspace = null!;

    /// <summary>For backgrounds that follow the camera.</summary>
    public Transform backgroundContainerCamera = null!;

    /// <summary>A flat colour over everything that the room's camera draws.</summary>
    public scrQuad overlay = null!;

    /// <summary>A flat colour between the room's place and its rows.</summary>
    public scrQuad backgroundOverlay = null!;
    public OneshotSpotlights oneshotSpotlights = null!;
    public scrPasteToRenderTex renderTexPaster = null!;
    public scrStutter stutter = null!;

    public int index;
    public SheetSprite vignette = null!;

    /// <summary>The words of a song that belong to this room.</summary>
    public LyricsGame? lyrics;

    /// <summary>Some levels set this. It changes nothing.</summary>
    [LevelCall]
    public bool donutFlash;

    /// <summary>The place in the world for something in a room's picture. Both percentages count from the lower left corner.</summary>
    public static Vector3 PlaceAt(float xPercent, float yPercent, int room = 0, float z = 0) =>
        new(room * RoomsXOffset + xPercent / 100 * scrVfxControl.ZVWidth, yPercent / 100 * scrVfxControl.ZVHeight, z);

    /// <summary>The room in which a point lies. Levels can load things before the rooms are there.</summary>
    public static ZVRoom? RoomAt(Vector3 point) => game?.rooms.ElementAtOrDefault((int)(point.X / RoomsXOffset));

    /// <summary>How far something stands from the left edge of its room's picture.</summary>
    public static float XInPicture(Transform thing, int room) => thing.position.X - room * RoomsXOffset;

    private static void Build(GameObject root)
    {
        var room = root.AddComponent<ZVRoom>();
        room.cameraContainer = Child("CameraContainer", root.transform);
        room.rowCarrier = Child("RowCarrier", root.transform);
        room.rowContainer = Child("Rows", room.rowCarrier);
        room.spriteContainer = Child("Sprites", root.transform);
        room.backgroundContainerWorldspace = Child("Backgrounds", root.transform);
        var eye = Child("Camera", room.cameraContainer);
        room.camera = eye.gameObject.AddComponent<Camera>();
        room.camera.layerMask = shownLayers;
        room.zvCamera = eye.gameObject.AddComponent<RoomCamera>();
        room.renderTexPaster = eye.gameObject.AddComponent<scrPasteToRenderTex>();
        room.stutter = eye.gameObject.AddComponent<scrStutter>(static s => s.enabled = false);
        eye.gameObject.AddComponent<scrThingShake>();
        room.backgroundContainerCamera = Child("CameraBackgrounds", eye);
        room.overlay = scrQuad.Make("Overlay", eye);
        room.backgroundOverlay = scrQuad.Make("BackgroundOverlay", eye);

        static Transform Child(string name, Transform parent) => new GameObject(name, parent).transform;
    }

    /// <summary>Puts the room in its place, once. With several rooms each draws into a texture that a quad shows.</summary>
    public void Setup(int index, bool useRenderTextures)
    {
        this.index = index;
        name = RoomPrefix + index;
        Rename(transform, LevelsRenamed);
        transform.localPosition = new Vector3(index * RoomsXOffset, 0, 0);
        camera.transform.localPosition = gm.hudCamera.CameraCenterWithZ(-200);
        camera.backgroundColor = Color.black;
        zvCamera.room = this;
        game.rooms[index] = this;
        if (useRenderTextures)
            quad.Make();
        MakeStrips();
        Cover(overlay, OverlayOrder, SortingLayer.Foreground);
        Cover(backgroundOverlay, BackgroundOverlayOrder, SortingLayer.Background);
        vignette = Vfx.InitializeVignette(camera);
        oneshotSpotlights = CountInLights.Make(backgroundContainerCamera, ZVLayer.Default, isRoomSpotlight: true);
        hits.MakeShockwavePool();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (debugSettings.Debug && Engine.Input.GetKeyDown(Key.Digit1))
            peekWindowMode = !peekWindowMode;
        if (wavyRows)
            WaveRows();
        if (quadMaterial is null)
            return;
        quadMaterial.SetColor("_BackgroundColor", camera.backgroundColor);
        UpdateVertices();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        PlaceStrips();
        if (quadMaterial is not null)
        {
            ShowMask();
            quad.FitPicture();
        }
        if (vignette.gameObject.activeSelf)
            vignette.transform.localScale = new Vector3(1 / zvCamera.zoom, 1 / zvCamera.zoom, 1);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        renderTexture?.Release();
    }

    /// <summary>The entity of the room's first row that is shown.</summary>
    public RowEntity? firstRow
    {
        get
        {
            foreach (var row in game.rows)
                if (row.room == index && row.ent is { } drawn && drawn.Exists() && drawn.gameObject.activeInHierarchy)
                    return drawn;
            return null;
        }
    }

    /// <summary>A bar begins: no picture of the last one waits to be taken.</summary>
    public void ClearPictureCaches()
    {
        stutter.ClearStutterCache();
        renderTexPaster.Reset();
    }

    /// <summary>The level failed.</summary>
    public void StopEffects()
    {
        stutter.EndCurrentStutter();
        stutter.enabled = false;
        renderTexPaster.Reset();
        renderTexPaster.enabled = false;
        wavyRows = false;
    }

    /// <summary>Shows the dark edges as strong as they were last.</summary>
    [LevelCall]
    public void SetVignette(bool enabled)
    {
        SetVignetteAlpha(vignette.color.a);
        vignette.gameObject.SetActive(enabled);
    }

    [LevelCall, ListedMethod]
    public void SetVignetteAlpha(float alpha)
    {
        vignette.transform.SetParent(camera.transform, keepWorldPlace: false);
        vignette.transform.localPosition = new Vector3(0, 0, 1.5f);
        vignette.gameObject.layer = ZVLayer.Default;
        vignette.color = vignette.color.WithAlpha(alpha);
    }

    private void Rename(Transform parent, int levels)
    {
        for (var i = 0; levels > 0 && i < parent.childCount; i++)
        {
            var child = parent.GetChild(i);
            child.gameObject.name += " " + index;
            Rename(child, levels - 1);
        }
    }

    /// <summary>Covers the camera's view and a margin, for cameras that shake.</summary>
    private static void Cover(scrQuad quad, int order, SortingLayer layer)
    {
        const int halfWidth = scrVfxControl.CanvasWidth + 1,
            halfHeight = scrVfxControl.CanvasHeight + 1;
        quad.SetSquare(-halfWidth, -halfHeight, halfWidth, halfHeight, order);
        quad.transform.z = 5;
        quad.sprite.sortingLayer = layer;
        quad.SetColor(Color.clear);
    }
}
