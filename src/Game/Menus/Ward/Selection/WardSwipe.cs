/*
 * Moves the ward's camera with a finger, or with the mouse where no single touch is found.
 * TouchUpdate has to run each frame: Begin stores where finger and camera started, Drag moves the
 * camera and previews the nearest entity, and End either settles on that entity or goes one step
 * on after a flick. The samples collected by Store serve only to measure the speed at the end.
 * Positions are in units of MenuStage, not in pixels.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>On touch screens the player pulls the ward along with a finger. A quick flick goes one step further.</summary>
public sealed class WardSwipe(scnLevelSelect scene) : ZVClass
{
    public const int MaxTouches = 30;
    public const float MinDistanceToConsiderAsDragging = 2;
    /// <summary>
    /// Fewer samples than this say too little about the speed.
    /// </summary>
    private const int LeastTouches = 4;
    private const float TopBand = 40;
    /// <summary>
    /// The camera covers 70 units when the finger covers 100.
    /// </summary>
    private const float DragShare = 0.7f;
    private const float Resistance = 0.55f;

    /// <summary>A faster finger flicks: seconds for each unit.</summary>
    private const float FlickSlope = 0.01f;

    private readonly float[] touchPositions = new float[MaxTouches];
    private readonly float[] touchTimes = new float[MaxTouches];
    private int touchesStored;
    private float touchStartX;
    private float camStartX;
    private int newSelectedIndex = -1;
    private bool validTouchDown;

    public void TouchUpdate()
    {
        // && binds tighter than ||: locked controls stop everything, and otherwise one of the two
        // platforms is enough.
        if (scene.controlsAreLocked || !scnBase.isMobile && !scnBase.isSwitch)
            return;
        var (phase, at) = Pointer();
        // Start minus current, so a finger going left moves the camera right. Before Begin has
        // run, the value is stale, but the branches that use it need validTouchDown.
        var dragged = (touchStartX - at.X) * DragShare;
        var isTap = MathF.Abs(dragged) < MinDistanceToConsiderAsDragging;
        if (phase == TouchPhase.Began)
            Begin(at);
        else if (validTouchDown && !isTap && phase == TouchPhase.Moved)
            Drag(at.X, dragged);
        else if (validTouchDown && !isTap && phase == TouchPhase.Ended && newSelectedIndex >= 0)
            End();
    }

    /// <summary>The least-squares slope of time on position, in seconds for each unit; -1 when there are too few or too many samples.</summary>
    public static float LinearRegressionForSwipeCalc(ReadOnlySpan<float> positions, ReadOnlySpan<float> times)
    {
        var n = positions.Length;
        // Also refuses exactly MaxTouches, because Store drops samples once the arrays are full
        // and the end of the movement would be missing.
        if (n is < LeastTouches or MaxTouches)
            return -1;
        var (p, q, pq, pp) = (0f, 0f, 0f, 0f);
        for (var i = 0; i < n; i++)
        {
            p += positions[i];
            q += times[i];
            pq += positions[i] * times[i];
            pp += positions[i] * positions[i];
        }
        // Positions 0, 10, 20, 30 at 0, 0.05, 0.1, 0.15 seconds give (4 * 7 - 0.3 * 60) / (4 *
        // 1400 - 60 * 60) = 10 / 2000 = 0.005.
        return (n * pq - q * p) / (n * pp - p * p);
    }

    private static (TouchPhase, Vector2) Pointer()
    {
        var touches = Input.touches;
        var (phase, at) = (TouchPhase.Stationary, Input.mousePosition);
        if (touches.Count == 1)
        {
            phase = touches[0].phase;
            at = touches[0].position;
        }
        else if (Input.GetMouseButtonDown(0))
            phase = TouchPhase.Began;
        else if (Input.GetMouseButtonUp(0))
            phase = TouchPhase.Ended;
        else if (Input.GetMouseButton(0))
            phase = TouchPhase.Moved;
        return (phase, new(at.X / Screen.width * MenuStage.Width, at.Y / Screen.height * MenuStage.Height));
    }

    private void Begin(Vector2 at)
    {
        // The signs are at the top.
        validTouchDown = at.Y <= MenuStage.Height - TopBand;
        if (!validTouchDown)
            return;
        // Old samples would distort the slope of the new swipe.
        touchesStored = 0;
        Store(at.X);
        touchStartX = at.X;
        camStartX = scene.cameraObject.transform.x;
    }

    private void Drag(float x, float dragged)
    {
        Store(x);
        // The camera may move freely between the outermost entities that can be selected; locked
        // ones at the ends don't widen the range.
        var (first, last) = (float.MaxValue, float.MinValue);
        foreach (var entity in scene.selectableEntities)
            if (scene.IsEntitySelectable(entity))
            {
                first = MathF.Min(first, scnLevelSelect.CameraXFor(entity));
                last = MathF.Max(last, scnLevelSelect.CameraXFor(entity));
            }
        var target = camStartX + dragged;
        if (target < first)
            target = first - Resist(first - target);
        else if (target > last)
            target = last + Resist(target - last);
        // A tween still running from an earlier step would pull the camera away from the finger.
        Tweens.Kill(scene.cameraObject.transform);
        scene.cameraObject.transform.x = target;
        // The camera's x is the left edge of the view, so half a width leads to its middle.
        ShowNearest(target + MenuStage.Width / 2);
    }

    /// <summary>Beyond the ends of the ward the finger pulls harder and harder.</summary>
    private static float Resist(float beyond) => MenuStage.Width * (1 - 1 / (beyond * Resistance / MenuStage.Width + 1));

    private void ShowNearest(float middle)
    {
        var (nearest, distance) = (-1, float.MaxValue);
        for (var i = 0; i < scene.selectableEntities.Count; i++)
        {
            var entity = scene.selectableEntities[i];
            var away = MathF.Abs(entity.gamePosition.X - middle);
            if (scene.IsEntitySelectable(entity) && away < distance)
            {
                nearest = i;
                distance = away;
            }
        }
        // The same entity needs no new preview in each frame of the drag.
        if (nearest < 0 || nearest == newSelectedIndex)
            return;
        newSelectedIndex = nearest;
        // Only a preview: camera and index are left alone, since the finger holds the camera and
        // End makes the choice.
        scene.MoveCamera(nearest, force: true, moveCamera: false, changeIndex: false);
        scene.ShowRanksText(nearest);
    }

    private void End()
    {
        var slope = LinearRegressionForSwipeCalc(touchPositions.AsSpan(0, touchesStored), touchTimes.AsSpan(0, touchesStored));
        // The slope is time per distance, so small means fast: below 0.01 is more than 100 units a
        // second. The -1 for unusable samples fails this test and settles on the nearest entity. A
        // positive slope is a finger going right, which leads to the previous one.
        if (MathF.Abs(slope) < FlickSlope)
        {
            scene.ChangeSelectedEntity(slope > 0 ? scnLevelSelect.Direction.Previous : scnLevelSelect.Direction.Next);
            return;
        }
        scene.MoveCamera(newSelectedIndex, force: true);
        scene.UpdateUI();
    }

    private void Store(float x)
    {
        // Further samples are dropped. A drag that fills the arrays therefore ends without a
        // flick.
        if (touchesStored == MaxTouches)
            return;
        touchPositions[touchesStored] = x;
        touchTimes[touchesStored++] = (float)Time.unscaledTime;
    }
}
