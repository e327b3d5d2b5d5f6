using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The ground that interface elements stand on, and one item in the drawing order; its elements lie over each other in tree order.
/// Its object needs a <see cref="RectTransform"/>. Size and scale follow the screen unless it stands in the world.
/// </summary>
public sealed class Canvas : BatchRenderer
{
    private static readonly List<Canvas> shown = [];

    private readonly CanvasPainter painter = new();
    private CanvasMode mode_;
    private Camera? camera_;
    private Vector2 referenceSize_;
    private float scaleFactor_ = 1;
    private bool dirty = true;
    private int atlasVersion;

    /// <summary>All canvases in use, in no order.</summary>
    public static IReadOnlyList<Canvas> All => shown;

    public CanvasMode mode
    {
        get => mode_;
        set
        {
            mode_ = value;
            FitScreen();
        }
    }

    /// <summary>Draws it in the mode "Camera"; in the world it tells where the pointer is.</summary>
    public Camera? camera
    {
        get => camera_;
        set
        {
            camera_ = value;
            FitScreen();
        }
    }

    /// <summary>Units in front of its camera.</summary>
    public float planeDistance { get; set; } = 100;

    /// <summary>Screen pixels a unit. Whole numbers keep pictures sharp. Worked out from <see cref="referenceSize"/> where that is set.</summary>
    public float scaleFactor
    {
        get => scaleFactor_;
        set
        {
            value = float.IsFinite(value) ? MathF.Max(value, .01f) : 1;
            if (scaleFactor_ == value)
                return;
            scaleFactor_ = value;
            FitScreen();
            dirty = true;
        }
    }

    /// <summary>At least this many units are seen, whatever the screen's size; the rest goes to the longer side. Zero switches it off.</summary>
    public Vector2 referenceSize
    {
        get => referenceSize_;
        set
        {
            referenceSize_ = value;
            FitScreen();
        }
    }

    /// <summary>Keeps the corners of elements on whole screen pixels.</summary>
    public bool pixelPerfect { get; set; } = true;

    /// <summary>Pixels a unit for which outlines are drawn; 0 takes what the screen or the camera shows.</summary>
    public float dynamicPixelsPerUnit { get; set; }

    public float pixelsPerUnit { get; private set; } = 1;

    /// <summary>Pixels of the target that a unit covers.</summary>
    internal float PixelsSeen { get; private set; } = 1;
    public override bool liesOverScreen => mode == CanvasMode.Screen;
    public override Camera? onlyCamera => mode == CanvasMode.Camera ? camera : null;
    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>A canvas of its own over the screen.</summary>
    public static Canvas Make(string name, Transform? parent = null, int order = 0, float scale = 1) =>
        RectTransform
            .Make(name, parent)
            .gameObject.AddComponent<Canvas>(c =>
            {
                c.sortingOrder = order;
                c.scaleFactor_ = scale;
                // Who builds on it reads its size before it wakes.
                c.FitScreen();
            });

    protected override void OnCreate()
    {
        base.OnCreate();
        EventSystem.EnsureRunning();
        FitScreen();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        RectTransform.TreeStamp++;
        shown.Add(this);
        dirty = true;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        RectTransform.TreeStamp++;
        shown.Remove(this);
    }

    internal static void ResetStatics() => shown.Clear();

    /// <summary>Something of it looks different now.</summary>
    public void MarkDirty() => dirty = true;

    public override void Refresh()
    {
        FitScreen();
        UILayout.Update();
        if (atlasVersion != GlyphAtlas.Shared.Version)
            dirty = true;
        // New letters may move old ones while the list is made.
        for (var attempt = 0; dirty && attempt < 3; attempt++)
        {
            dirty = false;
            atlasVersion = GlyphAtlas.Shared.Version;
            painter.Paint(this);
            MarkDrawn();
            if (atlasVersion != GlyphAtlas.Shared.Version)
                dirty = true;
        }
    }

    /// <summary>All elements under a point of the screen that catch the pointer, topmost first.</summary>
    internal void CollectHits(Vector2 screen, List<PointerHit> into)
    {
        Refresh();
        // A camera that is switched off shows nothing to point at.
        if (
            !visible
            || mode_ != CanvasMode.Screen && camera_ is { isActiveAndEnabled: false }
            || !Matrix4x4.Invert(rectTransform.worldMatrix, out var back)
        )
            return;
        var local = Vector3.Transform(ScreenToWorld(screen), back);
        painter.CollectHits(this, new Vector2(local.X, local.Y), into);
    }

    public Vector3 ScreenToWorld(Vector2 screen) =>
        mode switch
        {
            CanvasMode.Screen => rectTransform.TransformPoint(new Vector3((screen - ScreenSize / 2) / scaleFactor_, 0)),
            _ when camera is not null => camera.ScreenToWorld(screen),
            _ => new Vector3(screen, 0),
        };

    public Vector2 WorldToScreen(Vector3 point)
    {
        if (mode != CanvasMode.Screen)
            return camera?.WorldToScreen(point) ?? new Vector2(point.X, point.Y);
        var local = rectTransform.InverseTransformPoint(point);
        return new Vector2(local.X, local.Y) * scaleFactor_ + ScreenSize / 2;
    }

    protected override Matrix4x4 Place =>
        mode != CanvasMode.Screen
            ? transform.worldMatrix
            : Matrix4x4.CreateScale(scaleFactor_, scaleFactor_, 1) * Matrix4x4.CreateTranslation(Screen.width / 2f, Screen.height / 2f, 0);

    private static Vector2 ScreenSize => new(Screen.width, Screen.height);

    private void FitScreen()
    {
        if (mode != CanvasMode.World)
            FitSize();
        PixelsSeen =
            mode == CanvasMode.Screen ? scaleFactor_ : (camera?.target?.height ?? Screen.height) / ((camera?.orthographicSize ?? 99) * 2);
        // Whole steps only before a camera: one that pulses must not have all letters drawn anew in each frame.
        pixelsPerUnit =
            dynamicPixelsPerUnit > 0 ? dynamicPixelsPerUnit
            : mode == CanvasMode.Screen ? PixelsSeen
            : MathF.Max(1, MathF.Round(PixelsSeen));
    }

    private void FitSize()
    {
        var screen = ScreenSize;
        if (mode == CanvasMode.Camera && camera.Exists())
        {
            var height = camera.orthographicSize * 2;
            screen = new Vector2(height * camera.TargetAspect, height);
            rectTransform.position = camera.transform.TransformPoint(new Vector3(0, 0, planeDistance));
            if (rectTransform.rotation != camera.transform.rotation)
                rectTransform.rotation = camera.transform.rotation;
            rectTransform.SetSize(screen.X, screen.Y);
            return;
        }
        if (referenceSize.X > 0 && referenceSize.Y > 0)
        {
            var scale = MathF.Max(MathF.Min(screen.X / referenceSize.X, screen.Y / referenceSize.Y), .01f);
            dirty |= scale != scaleFactor_;
            scaleFactor_ = scale;
        }
        rectTransform.SetSize(screen.X / scaleFactor_, screen.Y / scaleFactor_);
    }
}
