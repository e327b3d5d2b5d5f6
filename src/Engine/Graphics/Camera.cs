using System.Numerics;

namespace Zomvara.Engine;

public enum CameraClear
{
    Color,
    DepthOnly,
    Nothing,
}

/// <summary>Clears its target, draws what it sees into it, and then runs its effects, which read the target and write it back.</summary>
public sealed class Camera : Component
{
    private readonly List<ImageEffect> effects = [];
    private RenderTexture? ownTarget;

    /// <summary>Half the visible height in units.</summary>
    public float orthographicSize { get; set; } = 99;

    /// <summary>The aspect ratio (width divided by height). 0 takes the target's.</summary>
    public float aspect { get; set; }

    public bool perspective { get; set; }
    public float fieldOfView { get; set; } = 60;
    public float nearPlane { get; set; } = .1f;
    public float farPlane { get; set; } = 1000;
    public CameraClear clear { get; set; } = CameraClear.Color;
    public Color backgroundColor { get; set; } = Color.black;

    /// <summary>Cameras draw in this order, lower first.</summary>
    public float depth { get; set; }

    /// <summary>
    /// While the screen has fewer pixels than the window, this camera and those after it still draw with all of them, for small letters.
    /// </summary>
    public bool needsAllPixels { get; set; }

    /// <summary>One bit for each layer that the camera draws.</summary>
    public uint layerMask { get; set; } = uint.MaxValue;

    /// <summary>The texture that the camera draws into: its own, or else that of its scene. Null is the screen.</summary>
    public RenderTexture? target
    {
        get => ownTarget ?? gameObject.scene.picture;
        set => ownTarget = value;
    }

    /// <summary>
    /// The part of the target that can be seen, as shares of it from the lower left. The rest is empty, or keeps old content. A camera that
    /// doesn't clear its target needs all of it.
    /// </summary>
    public Rect seenPart { get; set; } = new(0, 0, 1, 1);

    /// <summary>The effects in the order in which they run, which depends on their kinds and not on when they were added.</summary>
    public IReadOnlyList<ImageEffect> Effects => effects;

    /// <summary>Raised in each frame when the picture is finished, with all effects. Textures can then be drawn from it.</summary>
    public event Action? Finished;

    internal bool HasListeners => Finished is not null;

    internal void TellFinished() => Finished?.Invoke();

    public void AddEffect(ImageEffect effect)
    {
        if (effects.Contains(effect))
            return;
        // Effects of equal order and rank keep the order in which they were added.
        var place = effects.FindIndex(e => (e.order, e.rank).CompareTo((effect.order, effect.rank)) > 0);
        effects.Insert(place < 0 ? effects.Count : place, effect);
    }

    public void RemoveEffect(ImageEffect effect) => effects.Remove(effect);

    /// <summary>How many pixels of its picture a unit has.</summary>
    public float PixelsPerUnit => (target ?? GraphicsDevice.ScreenOf(this)).height / (orthographicSize * 2);

    public float TargetAspect
    {
        get
        {
            if (aspect > 0)
                return aspect;
            return target is { } t ? (float)t.width / t.height : (float)Screen.width / Screen.height;
        }
    }

    public Matrix4x4 ViewProjection()
    {
        Matrix4x4.Invert(transform.worldMatrix, out var view);
        // In the world, z grows away from the camera. The projection expects the opposite.
        view *= Matrix4x4.CreateScale(1, 1, -1);
        var projection = perspective
            ? Perspective()
            : Matrix4x4.CreateOrthographic(orthographicSize * 2 * TargetAspect, orthographicSize * 2, nearPlane, farPlane);
        return view * projection;
    }

    private Matrix4x4 Perspective()
    {
        // Tweens may set values for which there is no valid projection.
        var angle = fieldOfView >= 1 ? MathF.Min(fieldOfView, 179) : 1;
        var near = nearPlane >= .001f ? nearPlane : .001f;
        return Matrix4x4.CreatePerspectiveFieldOfView(angle * (MathF.PI / 180), TargetAspect, near, farPlane > near ? farPlane : near + 1);
    }

    /// <summary>True when the distance from this camera differs from an object's z.</summary>
    internal bool NeedsOwnDepthOrder =>
        perspective || transform.worldMatrix.M33 <= 0 || transform.worldMatrix.M31 != 0 || transform.worldMatrix.M32 != 0;

    /// <summary>The visible part of the world, or an unlimited one if the camera is in perspective or turned.</summary>
    internal Rect View()
    {
        if (NeedsOwnDepthOrder)
            return Rect.MinMax(float.MinValue / 4, float.MinValue / 4, float.MaxValue / 4, float.MaxValue / 4);
        ref readonly var m = ref transform.worldMatrix;
        var (halfWidth, halfHeight) = (orthographicSize * TargetAspect, orthographicSize);
        var x = Math.Abs(m.M11) * halfWidth + Math.Abs(m.M21) * halfHeight;
        var y = Math.Abs(m.M12) * halfWidth + Math.Abs(m.M22) * halfHeight;
        return new Rect(m.M41 - x, m.M42 - y, x * 2, y * 2);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        GraphicsDevice.Cameras.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        GraphicsDevice.Cameras.Remove(this);
    }

    /// <summary>Draws at once, with all effects, even if the camera is disabled.</summary>
    public void Render() => GraphicsDevice.Render(this);

    /// <summary>Converts screen pixels (from the lower left) to a point in the camera's own plane.</summary>
    public Vector3 ScreenToWorld(Vector2 pixels)
    {
        var half = new Vector2(orthographicSize * TargetAspect, orthographicSize);
        var at = new Vector2(pixels.X / Screen.width * 2 - 1, pixels.Y / Screen.height * 2 - 1) * half;
        return transform.TransformPoint(new Vector3(at, 0));
    }

    public Vector2 WorldToScreen(Vector3 point)
    {
        var p = Vector4.Transform(new Vector4(point, 1), ViewProjection());
        return new Vector2((p.X / p.W + 1) / 2 * Screen.width, (p.Y / p.W + 1) / 2 * Screen.height);
    }
}
