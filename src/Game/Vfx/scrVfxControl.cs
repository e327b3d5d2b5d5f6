using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>The facade of all screen effects. Room -1 is the layer over all rooms.</summary>
public partial class scrVfxControl : ZVBase
{
    public const int TopCameraIndex = -1;
    public const int AllRooms = -1;
    public const int CanvasWidth = 352, CanvasHeight = 198;
    public const float ZVHeight = 198;

    private static scrVfxControl? current;

    /// <summary>The logical picture in units.</summary>
    public static float ZVWidth = 352;

    /// <summary>The look that all rows have which have none of their own.</summary>
    public ZVShaderProperties globalShaderData = new();

    /// <summary>Everything drawn over the whole screen; it stands where the HUD camera stands.</summary>
    public Transform topObjects = null!;

    private SpriteRenderer hudCameraOverlay = null!;

    public static scrVfxControl instance
    {
        get => current.Exists() ? current : current = GameObject.FindComponent<scrVfxControl>()!;
        set => current = value;
    }

    private static void ResetStatics() => (current, ZVWidth) = (null, 352);

    protected override void OnCreate()
    {
        base.OnCreate();
        current = Vfx = this;
        topObjects = CreateIfNotFound("TopObjects").transform;
        topObjects.localPosition = new Vector3(CanvasWidth / 2f, CanvasHeight / 2f, -200);
        hudCameraOverlay = MakeOverlay("FullscreenOverlay", topObjects, new Vector3(0, 0, 5));
        hudCameraOverlay.gameObject.layer = GC.GameHUDLayer;
        hudCameraOverlay.color = Color.black;
    }

    /// <summary>A flat colour over the whole logical picture and a little more.</summary>
    public static SpriteRenderer MakeOverlay(string name, Transform parent, Vector3 place)
    {
        var overlay = new GameObject(name, parent) { transform = { localPosition = place } }.AddComponent<SpriteRenderer>();
        overlay.sprite = Sprite.Of(white);
        (overlay.mode, overlay.size) = (SpriteMode.Tiled, new Vector2(2 * CanvasWidth + 2, 2 * CanvasHeight + 2));
        (overlay.sortingLayer, overlay.sortingOrder) = (SortingLayer.Foreground, 201);
        overlay.color = Color.clear;
        return overlay;
    }

    public SpriteRenderer GetRoomOverlay(int roomIndex) =>
        roomIndex == TopCameraIndex || game?.rooms.ElementAtOrDefault(roomIndex) is not { } room ? hudCameraOverlay : room.overlay;

    public void Flash(int roomIndex, float time, float alpha) => FadeOverlay(roomIndex, Color.white.WithAlpha(alpha), Color.white.WithAlpha(0), time);
    public void FadeIn(float duration, int roomIndex = AllRooms) => FadeOverlay(roomIndex, Color.black, Color.black.WithAlpha(0), duration);
    public void FadeOut(float duration, int roomIndex = AllRooms) => FadeOverlay(roomIndex, Color.black.WithAlpha(0), Color.black, duration);
    public void BlackScreenOn(int roomIndex = AllRooms) => FadeOverlay(roomIndex, Color.black, Color.black, 0);

    /// <summary>Shakes the camera of a room; -1 is the picture's.</summary>
    public virtual void ShakeCam(int jitterCount, int jitterAmount, int room)
    {
        if (!conductor.isScrubbing && game?.rooms.ElementAtOrDefault(room) is { } shaken) ZVUtils.Shake(shaken.camera, jitterCount, jitterAmount);
    }

    /// <summary>Changes the size of the game's window, or fills the screen.</summary>
    public static void SetResolution(int width, int height, bool fullScreen)
    {
        Log.Info($"Changing resolution from: {Screen.width}, {Screen.height} to: {width} x {height}, {(fullScreen ? "full screen" : "window")}");
        if (App.window is not { } window) return;
        window.fullScreen = fullScreen;
        if (!fullScreen) window.size = new(width, height);
    }

    // Smallest true forms of what the rest of the game calls already.
    public void CheckForWindowDanceChanges() { }
    public void FlushCustomLevelData() => AudioManager.Instance?.FlushData();
    public void ResetEffects() => globalShaderData = new();
    public void LoadGameEffects() { }
    public void SetHorizontalStripsVisible(bool visible) { }
    public void ShowLetterbox(bool show, float height) { }
    public void SpotlightFocusFromCenter(RowEntity row, float opacity) { }
    public void PixelateAway(float seconds) { }
    public void FlashText(string text, float durationInCrotchets, float size, bool flash, int row) { }
    public OneshotSpotlights? oneshotSpotlights;
    public void ShowLowHealth(bool show) { }

    /// <summary>Darkens or clears a layer at once.</summary>
    public void SetOverlayToAlpha(float alpha, int roomIndex)
    {
        var overlay = GetRoomOverlay(roomIndex);
        Tweens.Kill(overlay);
        overlay.color = overlay.color.WithAlpha(alpha);
    }

    public void SetHudClear(bool opaque)
    {
        if (gm?.hudCamera is not { } hud) return;
        (hud.clear, hud.backgroundColor) = (opaque ? CameraClear.Color : CameraClear.DepthOnly, Color.black);
    }

    private static readonly Texture2D white = MakeWhite();

    private static Texture2D MakeWhite()
    {
        var texture = new Texture2D(1, 1) { name = "white" };
        texture.SetPixel(0, 0, Color.white);
        return texture;
    }

    private void FadeOverlay(int roomIndex, Color from, Color to, float seconds)
    {
        var overlay = GetRoomOverlay(roomIndex);
        Tweens.Kill(overlay);
        overlay.color = from;
        overlay.TweenColor(to, seconds, new() { ease = Ease.Linear, unscaled = true });
    }
}
