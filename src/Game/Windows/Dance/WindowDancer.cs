using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Moves and resizes one window in every frame. The events of a level change its dance, and each change is eased.</summary>
public sealed class WindowDancer : ZVClass
{
    /// <summary>Events never make a window larger.</summary>
    public const float MaxWindowScale = 2;

    /// <summary>The place of an edge that holds on is found by a division by the scale.</summary>
    private const float LeastScale = 0.001f;

    /// <summary>Commands of a level may ask for anything.</summary>
    private const float LargestScale = 8;

    private const float FollowsNoEdge = 1e-10f;
    private const float LeastPeriod = 0.001f;
    private const int Percent = 100;

    // The axes of a vector
    private const int X = 0;
    private const int Y = 1;

    private static readonly Vector2 middle = new(0.5f);

    public readonly Window window;
    public readonly WindowChoreographer choreographer;
    private readonly double createdAt = Time.time;

    /// <summary>The room that the window shows; -1 for the picture of all rooms.</summary>
    public int roomIndex = scrVfxControl.AllRooms;

    // The dance

    public WindowDancePresetInfo currentPresetInfo = WindowDancePresetInfo.Default();

    /// <summary>Seconds of this dance before its last change.</summary>
    public float timeSpentOnCurrentPreset;
    public float timeOfLastReset;

    /// <summary>The last change began a new dance.</summary>
    public bool presetChanged = true;

    /// <summary>From 0 to 1 while the window leaves its old place for a new dance.</summary>
    public float transitionV;
    public float timeShift;

    /// <summary>A window that leaves the stage sideways doesn't come back.</summary>
    public bool forceNoXWrap;
    public bool forceNoYWrap;

    // Eased values; places are shares of the stage

    public Vector2 position;
    public Vector2 amplitude;
    public float angle;

    /// <summary>The point of the window that lies on the calculated place, as shares of the window.</summary>
    public Vector2 pivot = middle;

    /// <summary>1 where the pivot moves with the window, so that a place of 0 or 1 puts its edge against the stage's.</summary>
    public Vector2 pivotEdgeV;
    public Vector2 cachedPivot = middle;
    private Vector2 _windowScale = Vector2.One;

    // Shaking

    public float lastShakeTime;
    public Vector2 lastShakeOffset;
    public Vector2 currentShakeTarget;

    // What was set last, in pixels

    public Vector2 screenResolution;
    public Int2 viewSize;
    public Int2 currentWindowCenterPos;
    public Int2 cachedWindowCenterPos;

    public bool enabled = true;
    public bool paused;
    public bool visible;

    private Tween? xPosTween;
    private Tween? yPosTween;
    private Tween? angleTween;
    private Tween? ampXTween;
    private Tween? ampYTween;
    private Tween? transitionTween;
    private readonly Tween?[] pivotTweens = new Tween?[2];
    private readonly Tween?[] scaleTweens = new Tween?[2];
    private Tween? xCamTween;
    private Tween? yCamTween;
    private Tween? zoomCamTween;
    private Tween? angleCamTween;
    private Tween? timeShiftTween;

    public WindowDancer(Window window, WindowChoreographer choreographer)
    {
        this.window = window;
        this.choreographer = choreographer;
    }

    public WindowDancePreset preset => currentPresetInfo.preset;
    public Vector2 xyScreenCoords => position * screenResolution;
    public bool pivotIsInCenterMode => pivotEdgeV.LengthSquared() < FollowsNoEdge;
    public float timeSinceLastReset => levelTime - timeOfLastReset;

    /// <summary>The window's size; 1 is the usual one.</summary>
    public Vector2 windowScale => _windowScale;

    private float levelTime => (float)(Time.time - createdAt);

    /// <summary>Moves the window to where it should be now.</summary>
    public void Step()
    {
        if (paused || !enabled)
            return;
        var (center, size) = UpdatePreset();
        SetWindow(center, size);
    }

    /// <summary>Calculates where the window's centre is now, and how large it is.</summary>
    public (Int2 center, Int2 viewSize) UpdatePreset()
    {
        CheckDefaultValues(setup: false);
        FollowStage();
        var size = (Vector2)GetBaseViewSize() * _windowScale;
        var place = Place(size, timeSinceLastReset + timeSpentOnCurrentPreset + timeShift);
        if (presetChanged && preset != WindowDancePreset.Move)
            place = Vector2.Lerp(cachedWindowCenterPos, place, transitionV);
        cachedPivot = pivot + (place / screenResolution - pivot) * pivotEdgeV;
        return (Int2.Round(place + size * (middle - cachedPivot)), Int2.Round(size));
    }

    public void SetWindow(Int2 centerPosition, Int2 newViewSize)
    {
        newViewSize = Int2.Max(newViewSize, WindowChoreographer.MinimumViewSize);
        currentWindowCenterPos = centerPosition;
        window.SetFrame(centerPosition - (window.GetBorderSize() + newViewSize) / 2, newViewSize);
        viewSize = newViewSize;
    }

    /// <summary>Puts the window in the middle, the first time or when its place isn't known.</summary>
    public void CheckDefaultValues(bool setup)
    {
        if (!setup && screenResolution is { X: not 0, Y: not 0 } && viewSize != default)
            return;
        if (setup)
            window.Reset(choreographer);
        screenResolution = choreographer.WindowDanceResolution;
        currentWindowCenterPos = cachedWindowCenterPos = window.GetDefaultCenter(choreographer);
        viewSize = window.GetViewSize();
        position = (Vector2)currentWindowCenterPos / screenResolution;
        pivot = middle;
        _windowScale = Vector2.One;
        pivotEdgeV = Vector2.Zero;
    }

    /// <summary>Starts a dance, or changes the one that the window dances. Only the values that are used are eased.</summary>
    public void ChangePreset(WindowDancePresetInfo presetInfo, bool usingX, bool usingY, bool usingAngle, bool usingAmpX, bool usingAmpY)
    {
        // While the song jumps, the window itself doesn't follow.
        var (center, size) = UpdatePreset();
        var old = currentPresetInfo;
        var oldStage = screenResolution;
        currentWindowCenterPos = center;
        cachedWindowCenterPos = center + Int2.Round((cachedPivot - middle) * size);
        viewSize = window.GetViewSize();
        currentPresetInfo = presetInfo;
        presetChanged = presetInfo.preset != old.preset || presetInfo.samePresetBehavior == SamePresetBehavior.Reset;
        if (presetChanged)
            Begin((Vector2)cachedWindowCenterPos / oldStage, usingX, usingY);
        else
            GoOn(old);
        timeOfLastReset = levelTime;

        var options = new TweenOptions { ease = presetInfo.ease, target = this };
        var seconds = presetInfo.easeDur;
        if (presetChanged)
        {
            foreach (var tween in (ReadOnlySpan<Tween?>)[xPosTween, yPosTween, angleTween, ampXTween, ampYTween])
                tween?.Kill();
            transitionV = 0;
            Tween.Replace(ref transitionTween, Tween.To(() => transitionV, v => transitionV = v, 1, seconds, options));
        }
        if (usingX)
            Tween.Replace(ref xPosTween, Tween.To(() => position.X, v => position.X = v, presetInfo.pos.X, seconds, options));
        if (usingY)
            Tween.Replace(ref yPosTween, Tween.To(() => position.Y, v => position.Y = v, presetInfo.pos.Y, seconds, options));
        if (usingAngle)
            Tween.Replace(ref angleTween, Tween.To(() => angle, v => angle = v, presetInfo.angle, seconds, options));
        if (usingAmpX)
            Tween.Replace(ref ampXTween, Tween.To(() => amplitude.X, v => amplitude.X = v, presetInfo.amplitude.X, seconds, options));
        if (usingAmpY)
            Tween.Replace(ref ampYTween, Tween.To(() => amplitude.Y, v => amplitude.Y = v, presetInfo.amplitude.Y, seconds, options));
    }

    /// <summary>Changes the window's size. With an anchor, that edge stays where it is.</summary>
    public void SetScale(Float2 scale, float easeDur, Ease ease, PivotAnchorType anchorType)
    {
        if (scale.xUsed)
            SetScale(X, scale.x, AnchorOf(anchorType, PivotAnchorType.LeftEdge, PivotAnchorType.RightEdge), easeDur, ease);
        if (scale.yUsed)
            SetScale(Y, scale.y, AnchorOf(anchorType, PivotAnchorType.BottomEdge, PivotAnchorType.TopEdge), easeDur, ease);
    }

    /// <summary>Chooses the point of the window that lies on its place, or lets the place count from edge to edge.</summary>
    public void SetPivot(Float2 piv, ReferenceType refX, ReferenceType refY, float easeDur, Ease ease)
    {
        if (piv.xUsed)
            SetPivot(X, piv.x, refX, easeDur, ease);
        if (piv.yUsed)
            SetPivot(Y, piv.y, refY, easeDur, ease);
    }

    /// <summary>Moves the picture inside of the window, in percent of it.</summary>
    public void SetCamPosition(Float2 place, float easeDur, Ease ease)
    {
        if (place.xUsed)
            EasePicture(ref xCamTween, "_PosX", place.x / Percent - 0.5f, easeDur, ease);
        if (place.yUsed)
            EasePicture(ref yCamTween, "_PosY", place.y / Percent - 0.5f, easeDur, ease);
    }

    public void SetCamAngle(float degrees, float easeDur, Ease ease) =>
        EasePicture(ref angleCamTween, "_Angle", degrees * MathF.PI / 180, easeDur, ease);

    public void SetCamZoom(float percent, float easeDur, Ease ease) =>
        EasePicture(ref zoomCamTween, "_Scale", percent / Percent, easeDur, ease);

    /// <summary>The window dances as it would so many seconds later.</summary>
    public void SetTimeShift(float shift, float easeDur, Ease ease) =>
        Tween.Replace(ref timeShiftTween, Tween.To(() => timeShift, v => timeShift = v, shift, easeDur, Options(ease)));

    public void SetVisible(bool nowVisible)
    {
        visible = nowVisible;
        window.Show(visible && choreographer.showsWindows);
    }

    public void OnPauseChanged(bool nowPaused)
    {
        paused = nowPaused;
        window.Show(visible && choreographer.showsWindows);
    }

    /// <summary>The window stops for good, in the middle.</summary>
    public void Cancel()
    {
        enabled = false;
        window.Reset(choreographer);
    }

    public Int2 GetBaseViewSize() => window.GetDefaultSize(choreographer);

    private void SetScale(int axis, float scale, float? anchor, float seconds, Ease ease)
    {
        if (anchor is not null)
        {
            pivotTweens[axis]?.Kill();
            // A window that lies against an edge of the stage must not jump.
            if (pivotEdgeV[axis] != 0)
            {
                UpdatePreset();
                pivot[axis] = cachedPivot[axis];
            }
            pivotEdgeV[axis] = 0;
        }
        var (startScale, startPivot) = (_windowScale[axis], pivot[axis]);
        Tween.Replace(ref scaleTweens[axis], Tween.To(() => _windowScale[axis], Set, scale, seconds, Options(ease)));

        void Set(float value)
        {
            _windowScale[axis] = WithinLimits(value);
            if (anchor is { } edge)
                pivot[axis] = PivotAt(edge, startPivot, startScale, _windowScale[axis]);
        }
    }

    private void SetPivot(int axis, float place, ReferenceType reference, float seconds, Ease ease)
    {
        pivotTweens[axis]?.Kill();
        if (reference == ReferenceType.Edge)
            pivotTweens[axis] = Tween.To(() => pivotEdgeV[axis], v => pivotEdgeV[axis] = v, 1, seconds, Options(ease));
        else
        {
            pivotEdgeV[axis] = 0;
            pivot[axis] = cachedPivot[axis];
            pivotTweens[axis] = Tween.To(() => pivot[axis], v => pivot[axis] = v, place, seconds, Options(ease));
        }
    }

    private Vector2 Place(Vector2 size, float time)
    {
        var (from, reach, direction) = presetChanged
            ? (currentPresetInfo.pos, currentPresetInfo.amplitude, currentPresetInfo.angle)
            : (position, amplitude, angle);
        from *= screenResolution;
        return preset switch
        {
            WindowDancePreset.Sway => DancePaths.Sway(currentPresetInfo, from, direction, reach.X, screenResolution, time),
            WindowDancePreset.Wrap => DancePaths.Wrap(
                currentPresetInfo,
                from,
                direction,
                reach.X,
                screenResolution,
                size,
                time,
                !forceNoXWrap,
                !forceNoYWrap
            ),
            WindowDancePreset.Ellipse => DancePaths.Ellipse(currentPresetInfo, from, direction, reach, screenResolution, time),
            WindowDancePreset.ShakePer => from + Shake(time) * reach * screenResolution,
            _ => xyScreenCoords,
        };
    }

    private Vector2 Shake(float time)
    {
        if ((time - lastShakeTime) * currentPresetInfo.frequency >= 1)
        {
            lastShakeOffset = currentShakeTarget;
            currentShakeTarget = RandomPoint();
            lastShakeTime = time;
        }
        var k = Math.Clamp((time - lastShakeTime) / MathF.Max(currentPresetInfo.period, LeastPeriod), 0, 1);
        return Vector2.Lerp(lastShakeOffset, currentShakeTarget, Eases.Evaluate(currentPresetInfo.subEase, k));
    }

    /// <summary>The player changed the size of the screen: the window keeps its place on it.</summary>
    private void FollowStage()
    {
        Vector2 stage = choreographer.WindowDanceResolution;
        if (stage == screenResolution || stage is { X: 0 } or { Y: 0 })
            return;
        cachedWindowCenterPos = Int2.Round((Vector2)cachedWindowCenterPos / screenResolution * stage);
        screenResolution = stage;
    }

    /// <summary>A new dance: where the level gives no place, it begins where the window is.</summary>
    private void Begin(Vector2 place, bool usingX, bool usingY)
    {
        timeSpentOnCurrentPreset = 0;
        if (!usingX)
            currentPresetInfo.pos.X = place.X;
        if (!usingY)
            currentPresetInfo.pos.Y = place.Y;
        if (preset == WindowDancePreset.Move)
            position = place;
        if (preset != WindowDancePreset.ShakePer)
            return;
        lastShakeTime = 0;
        lastShakeOffset = Vector2.Zero;
        currentShakeTarget = RandomPoint();
    }

    /// <summary>Another speed would make the window jump, and an event that keeps the dance doesn't name its eases.</summary>
    private void GoOn(in WindowDancePresetInfo old)
    {
        currentPresetInfo.speed = old.speed;
        currentPresetInfo.frequency = old.frequency;
        currentPresetInfo.period = old.period;
        currentPresetInfo.easeType = old.easeType;
        currentPresetInfo.subEase = old.subEase;
        if (preset == WindowDancePreset.Wrap)
            currentPresetInfo.angle = old.angle;
        timeSpentOnCurrentPreset += timeSinceLastReset;
    }

    private void EasePicture(ref Tween? running, string property, float value, float seconds, Ease ease) =>
        Tween.Replace(ref running, window.material.TweenFloat(property, value, seconds, Options(ease)));

    private TweenOptions Options(Ease ease) => new() { ease = ease, target = this };

    /// <summary>What is no number counts as the least size.</summary>
    private static float WithinLimits(float scale) => scale >= LeastScale ? MathF.Min(scale, LargestScale) : LeastScale;

    /// <summary>0 or 1 for the lower or the higher edge of an axis, null for none of them.</summary>
    private static float? AnchorOf(PivotAnchorType anchor, PivotAnchorType low, PivotAnchorType high)
    {
        if (anchor == low)
            return 0;
        return anchor == high ? 1 : null;
    }

    /// <summary>The pivot with which the edge of a growing window stays in its place.</summary>
    private static float PivotAt(float edge, float startPivot, float startScale, float scale) =>
        startPivot + (edge - startPivot) * (scale - startScale) / scale;

    private static Vector2 RandomPoint()
    {
        var turn = Random.Shared.NextSingle() * 2 * MathF.PI;
        return new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * MathF.Sqrt(Random.Shared.NextSingle());
    }
}
