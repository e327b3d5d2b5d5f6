using System.Numerics;

namespace Zomvara;

/// <summary>Keeps a camera at the logical picture of 352 by 198 units, whatever the window's size; zooms, turns and pulses it.</summary>
public class ZVCamera : ZVBase
{
    protected const float DefaultAspect = scrVfxControl.DefaultAspectRatio;

    private readonly Dictionary<string, Filter> filters = [];
    private VideoBloom? _bloom;

    public CameraSizeCalculation useDynamicRatio;

    /// <summary>Stays where it is when it is made.</summary>
    public bool dontMove;

    /// <summary>What a room asks of its camera so that its picture keeps its proportions.</summary>
    public Vector2 customScale = Vector2.One;
    public Tween? quad_MoveXTween;
    public Tween? quad_MoveYTween;
    public Tween? quad_ZoomTween;
    public Tween? quad_AngleTween;
    public Tween? moveXTween;
    public Tween? moveYTween;
    public Tween? smoothShake;
    public Tween? rotateShake;
    public Tween? zoomTween;
    public Tween? pulseTween;
    public float angle;

    /// <summary>Comes on top of the zoom while a pulse runs.</summary>
    public float pulseAmount;

    private Tween? rotation;

    public Camera camera { get; private set; } = null!;
    public float zoom { get; set; } = 1;

    /// <summary>Lets bright parts of the picture glow. It is switched off until somebody wants it.</summary>
    public VideoBloom bloom
    {
        get
        {
            if (_bloom is not null)
                return _bloom;
            _bloom = new VideoBloom
            {
                enabled = false,
                Threshold = 4,
                MasterAmount = 0,
            };
            camera.AddEffect(_bloom);
            return _bloom;
        }
    }

    /// <summary>What the picture lacks until it is shown.</summary>
    public Material? stillToDo => _bloom?.stillToDo;

    /// <summary>The theme effects over this camera's picture.</summary>
    public CameraEffects effects { get; }

    public ZVCamera() => effects = new CameraEffects(this);

    protected override void OnCreate()
    {
        base.OnCreate();
        camera = GetComponent<Camera>()!;
        UpdateCameraSize();
        if (!dontMove)
            y = camera.orthographicSize;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        UpdateCameraSize();
    }

    /// <param name="windowIndex">The dancing window that is drawn for; -1 for none.</param>
    public virtual void UpdateCameraSize(int windowIndex = -1)
    {
        var aspect = DefaultAspect;
        if (useDynamicRatio != CameraSizeCalculation.Default)
        {
            aspect = camera.target is { } target ? (float)target.width / target.height : (float)Screen.width / Screen.height;
            if (useDynamicRatio == CameraSizeCalculation.DefaultOrLess)
                aspect = MathF.Min(aspect, DefaultAspect);
        }
        camera.orthographicSize = scrVfxControl.CanvasWidth / aspect / (zoom + pulseAmount) * 0.5f;
    }

    /// <summary>None for a change that is done at once.</summary>
    public Tween? Zoom(float finalZoom, float duration, Ease ease)
    {
        zoomTween?.Kill();
        if (duration != 0)
            return zoomTween = Tween.To(() => zoom, v => zoom = v, finalZoom, duration, new() { ease = ease, target = this });
        zoom = finalZoom;
        UpdateCameraSize();
        return zoomTween = null;
    }

    public void Rotate(float finalAngle, float duration, Ease ease)
    {
        rotation?.Kill();
        rotation = Tween.To(() => angle, v => transform.angle = angle = v, finalAngle, duration, new() { ease = ease, target = this });
    }

    /// <summary>Nearer and back again, once.</summary>
    public void PulseCamera(float zoomValue, float pulseTime)
    {
        pulseTween?.Kill();
        pulseAmount = 0;
        pulseTween = Tween.To(() => pulseAmount, v => pulseAmount = v, zoomValue, pulseTime, new() { curve = gc.pulseCam, target = this });
    }

    public void StopGlowing()
    {
        if (_bloom is not null)
            _bloom.enabled = false;
    }

    public void ClearSmoothShake() => smoothShake?.Complete();

    public void ClearRotateShake() => rotateShake?.Complete();

    /// <summary>A filter of this camera's own. It is made on first use, switched off, and stays. Users that must not disturb each other name their own.</summary>
    public Filter GetFilter(string kind, string user = "")
    {
        if (filters.TryGetValue(kind + user, out var filter))
            return filter;
        filters[kind + user] = filter = new Filter(kind) { enabled = false };
        camera.AddEffect(filter);
        return filter;
    }

    /// <summary>
    /// Leaves the glow to the material that shows the picture where that is cheaper, unless a later effect needs the whole picture.
    /// </summary>
    public void LetGlowBeAddedBy(Material quad, bool isAlone, bool isCheaper)
    {
        if (_bloom is null)
            return;
        quad.SetInt(VideoBloom.ShownGlow, 0);
        // Without the glow, its hue would only make the quad need another shader.
        quad.SetVector("_Hue", default);
        ImageEffect? last = null;
        for (var i = 0; i < camera.Effects.Count; i++)
            if (camera.Effects[i] is { enabled: true, changesNothing: false } runs)
                last = runs;
        _bloom.isLast = isAlone && last == _bloom;
        _bloom.shownBy = _bloom.isLast && isCheaper ? quad : null;
    }
}
