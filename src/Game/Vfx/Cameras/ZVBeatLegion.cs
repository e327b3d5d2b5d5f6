using System.Numerics;

namespace Zomvara;

/// <summary>
/// Zooms into the first room without end: its picture contains itself, smaller each time, and the next one always grows into the place of the
/// last.
/// </summary>
public sealed class ZVBeatLegion : InvisibleEntity
{
    private const int Levels = 7;
    private const float SmallestSize = 0.001f;

    /// <summary>Each picture in a picture has one, so many pixels wide at full size.</summary>
    private static readonly (float Width, uint Color)[] frame = [(14, 0x2a1240ff), (9, 0xfff3d9ff)];

    /// <summary>How much smaller each picture is than the one around it.</summary>
    public float factor = 4;

    /// <summary>How often the next picture takes the place of the last, in a second.</summary>
    public float speed = 1;

    /// <summary>1 lets all pictures stand on the lower edge, 0 in the middle.</summary>
    public float borderOffset = 1;

    /// <summary>How far the zoom is, from 0 to 1, while the next picture takes the place of the last.</summary>
    public AnimationCurve curve = Steady(4);

    /// <summary>Each beat begins the zoom anew.</summary>
    public bool beatSynced;

    /// <summary>
    /// Between these beats of a bar, counted from 0, the plain picture stands still, because the player presses there. They may reach into the
    /// next bar. In between, the zoom passes whole pictures.
    /// </summary>
    public (float From, float To)? rest;
    public float time;
    public Camera newFrontCam = null!;

    /// <summary>With reduced flashing only the plain picture is seen, with the row whole and in its place.</summary>
    private static bool standsStill => game is { reducedFlash: true };

    private readonly Transform[] mQuads = new Transform[Levels];
    private Transform pivot = null!;
    private Transform quadsContainer = null!;
    private RenderTexture mTexture = null!;

    /// <summary>Equal steps in time multiply the size by equal numbers, so the zoom has no visible beginning.</summary>
    public static AnimationCurve Steady(float factor)
    {
        return new(Key(0), Key(0.5f), Key(1));

        CurveKey Key(float time)
        {
            var size = MathF.Pow(factor, time);
            var slope = MathF.Log(factor) * size / (factor - 1);
            return new(time, (size - 1) / (factor - 1), slope, slope);
        }
    }

    public override void OnBeat()
    {
        base.OnBeat();
        if (beatSynced)
            time = 0;
    }

    public void EnableEffect(bool enabled)
    {
        var room = Vfx.rooms[0];
        newFrontCam.enabled = enabled;
        room.camera.target = enabled ? mTexture : room.renderTexture;
        if (room.quadRenderer is { } quad)
            quad.enabled = !enabled;
        // The camera over all rooms leaves what the zoom has drawn.
        Vfx.SetHudClear(opaque: !enabled && Vfx.rooms.Length > 1);
    }

    public void ZoomIn()
    {
        if (standsStill)
            return;
        time += Time.deltaTime * speed;
        if (rest is var (from, to))
            RestBetween(from, to);
    }

    /// <summary>The zoom stops at the plain picture.</summary>
    public void JustShowASimpleScreen()
    {
        for (var i = 1; i < Levels; i++)
            mQuads[i].gameObject.SetActive(false);
        time = 0;
        PositionObjects();
        enabled = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        mTexture = scrVfxControl.CreateRenderTexture(2, "BeatLegion", 16);
        transform.localPosition = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 10);
        pivot = new GameObject("Pivot", transform).transform;
        quadsContainer = new GameObject("Quads", pivot).transform;
        for (var i = 0; i < Levels; i++)
        {
            var quad = new GameObject($"Quad {i}", quadsContainer) { layer = GC.InfiniteZoomLayer }.AddComponent<MeshRenderer>();
            quad.mesh = Mesh.square;
            quad.texture = mTexture;
            quad.sortingOrder = (frame.Length + 1) * i;
            mQuads[i] = quad.transform;
            if (i > 0)
                Frame(quad);
        }
        newFrontCam = new GameObject("FrontCamera", transform)
        {
            transform = { localPosition = new Vector3(0, 0, -200) },
        }.AddComponent<Camera>();
        newFrontCam.layerMask = 1u << GC.InfiniteZoomLayer;
        newFrontCam.depth = Vfx.hudCamera.depth - 0.5f;
        newFrontCam.aspect = scrVfxControl.DefaultAspectRatio;
        PositionObjects();
    }

    private static void Frame(MeshRenderer picture)
    {
        for (var i = 0; i < frame.Length; i++)
        {
            var (width, color) = frame[i];
            var line = new GameObject("Frame", picture.transform)
            {
                layer = GC.InfiniteZoomLayer,
                transform = { localScale = new Vector3(1 + 2 * width / scrVfxControl.ZVWidth, 1 + 2 * width / scrVfxControl.ZVHeight, 1) },
            }.AddComponent<MeshRenderer>();
            line.mesh = Mesh.square;
            line.color = ZVUtils.RGBAToColor(color);
            line.sortingOrder = picture.sortingOrder - frame.Length + i;
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        mTexture.Release();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        PositionObjects();
        ZoomIn();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Windows that dance show parts of the top camera's picture, which is larger than the screen's.
        newFrontCam.target = Vfx.hudCamera.target;
        newFrontCam.orthographicSize =
            scrVfxControl.ZVHeight / 2 * (game is { shownWindows: not null } ? TopCamera.SizeWhileWindowsDance : 1);
    }

    private void RestBetween(float from, float to)
    {
        var bar = conductor.crotchetsPerBarOnBar;
        var beats = bar - (to - from);
        var passed = (conductor.currentBeat - to) % bar;
        if (passed < 0)
            passed += bar;
        if (passed >= beats)
            time = 0;
        else if (!beatSynced)
        {
            var pictures = MathF.Max(1, MathF.Round(beats * conductor.crotchet * speed));
            time = pictures * Eases.Evaluate(Ease.InOutSine, passed / beats);
        }
    }

    private void PositionObjects()
    {
        var below = 0f;
        for (var i = 0; i < Levels; i++)
        {
            var size = MathF.Pow(factor, -i);
            if (size < SmallestSize || standsStill && i > 0)
                size = 0;
            mQuads[i].localPosition = new Vector3(0, -below, -i);
            mQuads[i].localScale = new Vector3(size, size, 1);
            below += borderOffset * (1 - 1 / factor) * size / 2;
        }
        var zoom = 1 + curve.Evaluate(beatSynced ? time : time % 1) * (factor - 1);
        var edge = new Vector3(0, -borderOffset * scrVfxControl.ZVHeight / 2, 0);
        pivot.localScale = new Vector3(zoom, zoom, 1);
        pivot.localPosition = edge;
        quadsContainer.localPosition = -edge;
        quadsContainer.localScale = new Vector3(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight, 1);
    }
}
