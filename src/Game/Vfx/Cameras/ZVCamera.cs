using System.Numerics;

namespace Zomvara;

/// <summary>Keeps a camera at the logical picture of 352 by 198 units, whatever the window's size; zooms, turns and pulses it.</summary>
public class ZVCamera : ZVBase
{
    protected const float DefaultAspect = scrVfxControl.DefaultAspectRatio;

    /// <summary>By how many degrees the direction of each swing of a shake may differ from the opposite of the last one.</summary>
    private const float Randomness = 90;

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

    // What the shakes add. They can run together, and while the camera moves: each takes back only what it has added.
    private Vector3 jolt;
    private Vector3 swing;
    private float tilt;
    private Vector3 steadyPlace;
    private float steadyAngle;

    public Camera camera { get; private set; } = null!;
    public float zoom { get; set; } = 1;

    /// <summary>Where the camera stands without its shakes.</summary>
    public Vector3 place
    {
        get => jolt == default && swing == default ? transform.localPosition : steadyPlace;
        set
        {
            steadyPlace = value;
            transform.localPosition = value + jolt + swing;
        }
    }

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
        effects.DimLightning();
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

    public void MoveX(float x, float duration, Ease ease) =>
        Move(ref moveXTween, () => place.X, v => place = place with { X = v }, x, duration, ease);

    public void MoveY(float y, float duration, Ease ease) =>
        Move(ref moveYTween, () => place.Y, v => place = place with { Y = v }, y, duration, ease);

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
        rotation = Tween.To(() => angle, v => Turn(angle = v, tilt), finalAngle, duration, new() { ease = ease, target = this });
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

    /// <summary>Moves the camera by so much out of its place, until the next jolt.</summary>
    public void Jolt(float x, float y) => Shift(ref jolt, new Vector3(x, y, 0));

    public void ShakeSmoothly(float seconds, float strength, int vibrato, bool fadeOut)
    {
        ClearSmoothShake();
        smoothShake = Shake(offset => Shift(ref swing, offset), seconds, new Vector3(strength, strength, 0), vibrato, fadeOut);
    }

    public void ShakeRotation(float seconds, float strength, int vibrato, bool fadeOut)
    {
        ClearRotateShake();
        rotateShake = Shake(
            offset => Turn(tilt == 0 ? transform.angle : steadyAngle, offset.Z),
            seconds,
            new Vector3(0, 0, strength),
            vibrato,
            fadeOut
        );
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

    private void Move(ref Tween? move, Func<float> get, Action<float> set, float to, float duration, Ease ease) =>
        Tween.Replace(ref move, Tween.To(get, set, to, duration, new() { ease = ease, target = transform }));

    private Tween Shake(Action<Vector3> set, float seconds, Vector3 strength, int vibrato, bool fadeOut) =>
        Shakes.Shake(
            static () => default,
            offset => set(Calmed(offset)),
            seconds,
            strength,
            vibrato,
            Randomness,
            fadeOut,
            new() { target = this }
        );

    /// <summary>With reduced flashing, the picture only trembles.</summary>
    private static Vector3 Calmed(Vector3 offset) =>
        game is { reducedFlash: true }
            ? Vector3.Clamp(offset, new Vector3(-scrThingShake.CalmAmount), new Vector3(scrThingShake.CalmAmount))
            : offset;

    private void Shift(ref Vector3 part, Vector3 offset)
    {
        var steady = place;
        part = offset;
        place = steady;
    }

    private void Turn(float steady, float offset)
    {
        steadyAngle = steady;
        tilt = offset;
        transform.angle = steady + offset;
    }
}
