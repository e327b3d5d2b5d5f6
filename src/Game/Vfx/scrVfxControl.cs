using System.Numerics;

namespace Zomvara;

/// <summary>
/// The facade of all screen effects, one in each scene that shows the game's picture. Effects name a room by its number; -1 is the layer
/// over all rooms.
/// </summary>
public sealed partial class scrVfxControl : ZVBase
{
    public const int TopCameraIndex = -1;
    public const int AllRooms = -1;
    public const int CanvasWidth = 352;
    public const int CanvasHeight = 198;

    /// <summary>The logical picture in units.</summary>
    public const float ZVWidth = CanvasWidth;
    public const float ZVHeight = CanvasHeight;
    public const float DefaultAspectRatio = 16f / 9;

    /// <summary>In place of pixels a unit: as many as the screen has.</summary>
    public const int FullResolutionRenderTexture = 0;
    private const int PixelsOnSlowMachines = 2;
    private const int PixelsForSmoothLetters = 3;
    private const int OverlayOrder = 201;
    private const float CoarsestPixels = 8;

    private static scrVfxControl? current;

    /// <summary>The look that all rows have which have none of their own.</summary>
    public ZVShaderProperties globalShaderData = new();

    /// <summary>Everything drawn over the whole screen; it stands where the HUD camera rests.</summary>
    public Transform topObjects = null!;
    public scrQuad hudCameraOverlay = null!;
    public OneshotSpotlights oneshotSpotlights = null!;
    public Disturbances disturbances = null!;

    /// <summary>Noise over the whole screen.</summary>
    public Background fxNoise => disturbances.LayerOf(ZVThemeFX.Noise);

    /// <summary>A glitch over the whole screen.</summary>
    public Background fxGlitch => disturbances.LayerOf(ZVThemeFX.GlitchObstruction);

    /// <summary>How many puffs of smoke are in the scene.</summary>
    public int smokes;

    /// <summary>
    /// How bright flashes are: 1 is full. Levels may calm them, but never exceed what the player allows. It counts only where accessibility
    /// settings apply.
    /// </summary>
    [LevelCall]
    public float flashIntensity = 1;

    /// <summary>How bright backgrounds are, in the same way.</summary>
    [LevelCall]
    public float backgroundDimming = 1;

    /// <summary>Some levels set this, so that backgrounds fit the picture. They always do.</summary>
    [LevelCall]
    public bool ScaleBackgroundsAndRows;

    [LevelCall]
    public bool hiResVideoBloom = true;

    [LevelCall]
    public bool hiResShockwaves = true;

    [LevelCall]
    public float scrollXMultiplier = 1;

    [LevelCall]
    public float scrollYMultiplier = 1;

    public static scrVfxControl instance
    {
        get => current.Exists() ? current : current = GameObject.FindComponent<scrVfxControl>()!;
        set => current = value;
    }

    public int ZVWidthInt => CanvasWidth;
    public int ZVHeightInt => CanvasHeight;
    public Camera hudCamera => gm.hudCamera!;
    public ZVCamera hudZVCamera => gm.hudRDCamera!;

    /// <summary>None in menus.</summary>
    public ZVRoom[] rooms => game is { } scene ? scene.rooms : [];

    internal static void ResetStatics()
    {
        current = null;
        textureCache.Clear();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        current = Vfx = this;
        topObjects = CreateIfNotFound("TopObjects").transform;
        topObjects.localPosition = new Vector3(CanvasWidth / 2f, CanvasHeight / 2f, -200);
        hudCameraOverlay = TopQuad("FullscreenOverlay", Color.black, OverlayOrder);
        flashIntensity = Persistence.GetFlashIntensity() / 100f;
        backgroundDimming = 1 - Persistence.GetBackgroundDimming() / 100f;
        oneshotSpotlights = CountInLights.Make(topObjects, ZVLayer.WindowEdges, isRoomSpotlight: false);
        disturbances = new Disturbances(TopCameraIndex);
        MakeLetterbox();
        MakeSpotlight();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The scene beside which this one was loaded goes on with its own.
        if (Vfx == this && GameObject.FindComponent<scrVfxControl>() is { } other)
            Vfx = other;
    }

    /// <summary>A room's camera, or that over all rooms.</summary>
    [LevelCall]
    public ZVCamera GetCamera(int room) => room == TopCameraIndex ? hudZVCamera : FindRoom(room)?.zvCamera ?? unseenCamera;

    /// <summary>What lies over everything in a room, or over the whole screen.</summary>
    [LevelCall]
    public scrQuad GetRoomOverlay(int roomIndex) =>
        Shown(roomIndex == TopCameraIndex ? hudCameraOverlay : FindRoom(roomIndex)?.overlay ?? unseenQuad);

    /// <summary>What lies over a room's place and under its rows.</summary>
    [LevelCall]
    public scrQuad GetRoomBackgroundOverlay(int roomIndex) => Shown(FindRoom(roomIndex)?.backgroundOverlay ?? unseenQuad);

    /// <summary>A picture with so many pixels a unit; 0 is the largest of the right shape that fits the screen.</summary>
    public static RenderTexture CreateRenderTexture(int scale, string name, int depth)
    {
        var (width, height) =
            scale == FullResolutionRenderTexture ? fullResolutionRenderTextureSize : (scale * CanvasWidth, scale * CanvasHeight);
        return new RenderTexture(width, height, depth) { name = name };
    }

    public static RenderTexture CreateRenderTexture((int width, int height) size, string name, int depth) =>
        new(size.width, size.height, depth) { name = name };

    /// <summary>Two pixels for a unit draw most of our pixels whole, and are enough for a machine that is slow to draw.</summary>
    public static int? mostPixelsAUnit => GraphicsDevice.isSlow ? PixelsOnSlowMachines : null;

    /// <summary>
    /// Draws the whole screen with no more pixels than a slow machine has time for. Smooth letters, as Japanese has them, need one more for a
    /// unit to be read well. Called in every frame.
    /// </summary>
    /// <param name="isReadClosely">Small letters need all the pixels of the window.</param>
    public static void FitScreen(bool isReadClosely = false)
    {
        var pixels = ZVString.currentFontPack.usePixelFont ? PixelsOnSlowMachines : PixelsForSmoothLetters;
        GraphicsDevice.mostRows = isReadClosely || !GraphicsDevice.isSlow ? 0 : pixels * CanvasHeight;
    }

    public static (int Width, int Height) fullResolutionRenderTextureSize => WindowSizes.LargestOn((Screen.width, Screen.height));

    public void BeatboxPulsed(Vector3 position, int number, string customText, float duration, int room) =>
        FindRoom(room)?.hits.BeatboxPulsed(position, number, customText, duration);

    /// <summary>A short word over the press of a row, for so many beats. It may light up the row's room.</summary>
    [LevelCall]
    public void FlashText(string text, float durationInCrotchets, float size, bool flash, int row)
    {
        if (!game.currentLevel.flashTextEnabled || game.rows[row] is not { ent: { } drawn, room: var room })
            return;
        if (flash)
            Flash(room, 0.25f, 0.5f);
        CreateIfNotFound("FlashText" + room)
            .GetOrAddComponent<CountText>()
            .Say(text, drawn.hitstripCenter.position + new Vector3(0, RoomHits.CountHeight, 0), durationInCrotchets * conductor!.crotchet);
    }

    [LevelCall]
    public void SetHorizontalStripsVisible(bool visible)
    {
        foreach (var room in rooms)
            room.SetHorizontalStripsVisible(visible);
    }

    [LevelCall]
    public void SetVignette(bool enabled, int roomIndex) => FindRoom(roomIndex)?.SetVignette(enabled);

    [LevelCall]
    public void SetVignetteAlpha(float alpha, int roomIndex) => FindRoom(roomIndex)?.SetVignetteAlpha(alpha);

    /// <summary>Rows look as they are drawn, as at the beginning of a level.</summary>
    [LevelCall]
    public void ResetEffects() => globalShaderData = new();

    /// <summary>The last life: everything turns red.</summary>
    public void ShowLowHealth(bool show)
    {
        game.frontOfAllOverlay.color = Color.red.WithAlpha(0.2f);
        game.frontOfAllOverlay.gameObject.SetActive(show);
    }

    public void SetHudClear(bool opaque)
    {
        if (gm?.hudCamera is { } hud)
            hud.clear = opaque ? CameraClear.Color : CameraClear.DepthOnly;
    }

    /// <summary>The picture falls into larger and larger pixels, also while the game stands still.</summary>
    public void PixelateAway(float seconds)
    {
        var effect = hudCamera.gameObject.GetOrAddComponent<ZVImageEffectPixelate>();
        effect.enabled = true;
        Tween.To(
            () => effect.time,
            v => effect.time = v,
            CoarsestPixels,
            seconds,
            new()
            {
                ease = Ease.Linear,
                unscaled = true,
                target = effect,
            }
        );
    }

    /// <summary>Some levels ask for whole pixels, which pictures always have.</summary>
    [LevelCall]
    public void TurnOnPixelPerfect() { }

    /// <summary>Moves something to the middle of the picture.</summary>
    public static void CenterThis(Transform thing) => thing.position = thing.position with { X = CanvasWidth / 2f, Y = CanvasHeight / 2f };

    /// <summary>Gives a canvas the size of the picture, and puts the camera on its middle.</summary>
    public static void MatchCanvasToCamera(Canvas canvas, Camera camera)
    {
        canvas.rectTransform.SetSize(CanvasWidth, CanvasHeight);
        canvas.rectTransform.anchoredPosition = new Vector2(CanvasWidth, CanvasHeight) / 2;
        camera.transform.y = CanvasHeight / 2f;
    }

    /// <summary>Some levels call this. Effects are made when they are first wanted.</summary>
    [LevelCall]
    public void LoadGameEffects() { }

    /// <summary>Null for a number that no room has. That is logged, and the effect does nothing.</summary>
    private ZVRoom? FindRoom(int index)
    {
        if (index >= 0 && index < rooms.Length)
            return rooms[index];
        Log.Error($"[scrVfxControl] There is no room {index}");
        return null;
    }

    /// <summary>Takes effects that were meant for a room that doesn't exist.</summary>
    private ZVCamera unseenCamera =>
        field ??= GameObject.Assemble(() =>
        {
            var nowhere = new GameObject("Nowhere", topObjects);
            nowhere.AddComponent<Camera>().enabled = false;
            return nowhere.AddComponent<ZVCamera>();
        });

    private scrQuad unseenQuad
    {
        get
        {
            if (field is not null)
                return field;
            field = scrQuad.Make("Nowhere", topObjects);
            field.transform.localScale = default;
            return field;
        }
    }

    private static scrQuad Shown(scrQuad quad)
    {
        quad.gameObject.SetActive(true);
        return quad;
    }

    /// <summary>Over the whole screen and a little more.</summary>
    private scrQuad TopQuad(string name, Color color, int order)
    {
        var quad = scrQuad.Make(name, topObjects);
        quad.gameObject.layer = GC.GameHUDLayer;
        quad.SetSquare(-CanvasWidth - 1, -CanvasHeight - 1, CanvasWidth + 1, CanvasHeight + 1, order);
        quad.transform.z = 5;
        quad.sprite.sortingLayer = SortingLayer.Foreground;
        quad.SetColor(color);
        return quad;
    }
}
