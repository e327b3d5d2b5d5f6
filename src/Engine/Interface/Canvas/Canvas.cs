using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The root of interface elements. It is one item in the drawing order, and its elements are drawn in the order of the tree. Its object
/// needs a <see cref="RectTransform"/>. Unless its mode is "World", size and scale follow the screen.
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

    /// <summary>All active canvases, in no particular order.</summary>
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

    /// <summary>The camera that draws the canvas in the mode "Camera". In the mode "World", it converts the pointer's position.</summary>
    public Camera? camera
    {
        get => camera_;
        set
        {
            camera_ = value;
            FitScreen();
        }
    }

    /// <summary>
    /// For a canvas whose image is shown inside of another one: converts a point of the screen to the one where the canvas would have it
    /// on the whole screen. Null means that the point lies outside.
    /// </summary>
    public Func<Vector2, Vector2?>? pointerMap { get; set; }

    /// <summary>The distance in front of the camera, in units.</summary>
    public float planeDistance { get; set; } = 100;

    /// <summary>
    /// Screen pixels for each unit. Whole numbers keep pixel art sharp. If <see cref="referenceSize"/> is set, it decides this value.
    /// </summary>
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

    /// <summary>
    /// The minimum size in units, whatever the screen's size. Where the screen is longer, there is more space. Zero switches it off.
    /// </summary>
    public Vector2 referenceSize
    {
        get => referenceSize_;
        set
        {
            referenceSize_ = value;
            FitScreen();
        }
    }

    /// <summary>When true, the corners of elements are moved to whole screen pixels.</summary>
    public bool pixelPerfect { get; set; } = true;

    /// <summary>True for menus that lie over a level: their letters are there at once, however many the level's texts have.</summary>
    public bool lettersFirst { get; set; }

    /// <summary>Pixels for each unit when text is rasterised. 0 takes the scale at which the canvas is shown.</summary>
    public float dynamicPixelsPerUnit { get; set; }

    public float pixelsPerUnit { get; private set; } = 1;

    /// <summary>Pixels of the target for each unit.</summary>
    internal float TargetPixelsPerUnit { get; private set; } = 1;
    public override bool liesOverScreen => mode == CanvasMode.Screen;
    public override Camera? onlyCamera => mode == CanvasMode.Camera ? camera : null;
    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Makes a canvas over the screen.</summary>
    public static Canvas Make(string name, Transform? parent = null, int order = 0, float scale = 1) =>
        RectTransform
            .Make(name, parent)
            .gameObject.AddComponent<Canvas>(c =>
            {
                c.sortingOrder = order;
                c.scaleFactor_ = scale;
                // Builders need the size before OnCreate runs.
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

    /// <summary>Has the canvas painted again before the next draw.</summary>
    public void MarkDirty() => dirty = true;

    public override void Refresh()
    {
        FitScreen();
        UILayout.Update();
        if (atlasVersion != GlyphAtlas.Shared.Version)
            dirty = true;
        GlyphAtlas.Shared.isUrgent = lettersFirst;
        // A new letter can move others in their texture while the triangles are built.
        for (var attempt = 0; dirty && attempt < 3; attempt++)
        {
            dirty = false;
            atlasVersion = GlyphAtlas.Shared.Version;
            painter.Paint(this);
            MarkDrawn();
            if (atlasVersion != GlyphAtlas.Shared.Version)
                dirty = true;
        }
        GlyphAtlas.Shared.isUrgent = false;
    }

    /// <summary>Adds all elements at a point of the screen that catch the pointer, topmost first.</summary>
    internal void CollectHits(Vector2 screen, List<PointerHit> into)
    {
        Refresh();
        // Nothing can be hit on a canvas whose camera is disabled.
        if (
            !visible
            || mode_ != CanvasMode.Screen && camera_ is { isActiveAndEnabled: false }
            || pointerMap is not null && pointerMap(screen) is null
            || !Matrix4x4.Invert(rectTransform.worldMatrix, out var back)
        )
            return;
        var local = Vector3.Transform(ScreenToWorld(screen), back);
        painter.CollectHits(this, new Vector2(local.X, local.Y), into);
    }

    public Vector3 ScreenToWorld(Vector2 screen)
    {
        screen = pointerMap?.Invoke(screen) ?? screen;
        return mode switch
        {
            CanvasMode.Screen => rectTransform.TransformPoint(new Vector3((screen - ScreenSize / 2) / scaleFactor_, 0)),
            _ when camera is not null => camera.ScreenToWorld(screen),
            _ => new Vector3(screen, 0),
        };
    }

    public Vector2 WorldToScreen(Vector3 point)
    {
        if (mode != CanvasMode.Screen)
            return camera?.WorldToScreen(point) ?? new Vector2(point.X, point.Y);
        var local = rectTransform.InverseTransformPoint(point);
        return new Vector2(local.X, local.Y) * scaleFactor_ + ScreenSize / 2;
    }

    // The elements lie whole pixels away from the centre. If that were half a pixel on a screen of odd size, letters would lose lines.
    protected override Matrix4x4 Place =>
        mode != CanvasMode.Screen
            ? transform.worldMatrix
            : Matrix4x4.CreateScale(scaleFactor_, scaleFactor_, 1) * Matrix4x4.CreateTranslation(Screen.width / 2, Screen.height / 2, 0);

    private static Vector2 ScreenSize => new(Screen.width, Screen.height);

    private void FitScreen()
    {
        if (mode != CanvasMode.World)
            FitSize();
        TargetPixelsPerUnit =
            mode == CanvasMode.Screen ? scaleFactor_ : camera?.PixelsPerUnit ?? GraphicsDevice.Screen.height / GraphicsDevice.UnitsHigh;
        // Before a camera, the scale changes in whole steps, or a pulsing camera would have all letters rasterised again in each frame.
        pixelsPerUnit = mode == CanvasMode.Screen ? TargetPixelsPerUnit : MathF.Max(1, MathF.Round(TargetPixelsPerUnit));
        if (dynamicPixelsPerUnit > 0)
            pixelsPerUnit = dynamicPixelsPerUnit;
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
