/*
 * Keeps a grid of 20 by 20 eyes and the state that EyesRenderer draws from: where each eye is
 * shown, its blink frame, the shared target and the colours. Make builds the grid hidden, and
 * levels then change it through the Set, Eyes and Stare methods, most of which start tweens.
 * OnFrame moves the scroll offset, the stare and the drift; OnFrameEnd then turns them into places
 * in the picture. Between calls each eye is in exactly one of eyesOpen and eyesClosed, and every
 * method that blinks eyes has to keep it so.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Four hundred eyes fill a room's picture. They scroll without end, drift, blink, and all look at one place.</summary>
public sealed class ZVManyEyes : ZVBase
{
    public const int maxEyes = 400;

    private const int Columns = 20;
    private const float StareSeconds = 0.25f;
    private const float BlinkSeconds = 0.25f;

    /// <summary>Before the layers of a theme, and behind the balloons.</summary>
    private const int Order = ZVRoom.BackgroundOverlayOrder - 2;

    public bool isSmall;

    /// <summary>What all look at, from the middle of the picture.</summary>
    public Vector2 eyesTarget;
    public Vector2 offset;

    /// <summary>Units a second.</summary>
    public float scrollSpeed;

    /// <summary>Degrees; 0 is to the right, 90 up.</summary>
    public float scrollAngle;

    /// <summary>Neighbouring columns drift against each other.</summary>
    public float verticalShiftSpeed;
    public Vector2 verticalShiftDirection = new(30, 36);

    /// <summary>
    /// In grid order, row by row: index 21 is row 1, column 1. Setup and Drift both work out row
    /// and column from the index.
    /// </summary>
    public readonly RivarEye[] all = new RivarEye[maxEyes];
    public readonly List<RivarEye> eyesOpen = [];
    public readonly List<RivarEye> eyesClosed = [];

    // The same calls choose the same eyes in every play.
    private readonly Random RNG = new(0);
    /// <summary>
    /// Assigned by Make before Setup, which needs it.
    /// </summary>
    private EyesRenderer drawn = null!;
    private Vector2 spacing;
    private Vector2 stareFrom;
    private Vector2 stareOffset;
    private float stareLerp;
    private Transform? stareTarget;
    private Row? stareRow;
    private Tween? angleTween;
    private Tween? scrollTween;
    private Tween? eyesTargetTween;
    private Tween? stareTween;
    private Tween? pupilTween;
    private Tween? borderTween;
    private Tween? backgroundTween;

    /// <param name="parent">The middle of the picture.</param>
    public static ZVManyEyes Make(Transform parent, bool smallEyes) =>
        GameObject.Assemble(() =>
        {
            var eyes = new GameObject(smallEyes ? "EyesSmall" : "EyesBig", parent)
            {
                transform = { localPosition = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 10) },
            }.AddComponent<ZVManyEyes>();
            eyes.drawn = eyes.gameObject.AddComponent<EyesRenderer>(r =>
            {
                r.eyes = eyes;
                r.sortingLayer = SortingLayer.Background;
                r.sortingOrder = Order;
            });
            eyes.Setup(smallEyes);
            eyes.gameObject.SetActive(false);
            return eyes;
        });

    public void Setup(bool smallEyes)
    {
        isSmall = smallEyes;
        // Has to come before the eyes are made, since closedFrame is counted from the loaded lids.
        drawn.Load(smallEyes);
        // Even rows are shifted by half a column. Among big eyes, index 0 stands at (30, 0), index
        // 20 at (0, 36) and index 21 at (60, 36).
        spacing = smallEyes ? new(30, 18) : new(60, 36);
        for (var i = 0; i < maxEyes; i++)
        {
            var (row, column) = (i / Columns, i % Columns);
            eyesOpen.Add(
                all[i] = new RivarEye(drawn.closedFrame) { position = spacing * new Vector2(column + (row % 2 == 0 ? 0.5f : 0), row) }
            );
        }
    }

    public void SetScrollAngle(float angle, float duration, Ease ease) =>
        Move(ref angleTween, () => scrollAngle, v => scrollAngle = v, angle, duration, ease);

    public void SetScrollSpeed(float amount, float duration, Ease ease) =>
        Move(ref scrollTween, () => scrollSpeed, v => scrollSpeed = v, amount, duration, ease);

    /// <summary>
    /// The length of dir becomes the speed and its direction the angle: (0, 30) means 30 units a
    /// second upwards. Atan2 gives -180 to 180, and the angle is tweened as a plain number, so
    /// going from 170 to -170 passes through 0.
    /// </summary>
    public void SetEyeDirection(Vector2 dir, float duration, Ease ease)
    {
        SetScrollSpeed(dir.Length(), duration, ease);
        SetScrollAngle(MathF.Atan2(dir.Y, dir.X) * 180 / MathF.PI, duration, ease);
    }

    public void SetEyeColor(Color color, float duration, Ease ease)
    {
        SetEyePartColor(isPupil: true, color, duration, ease);
        SetEyePartColor(isPupil: false, color, duration, ease);
    }

    public void SetEyePartColor(bool isPupil, Color color, float duration, Ease ease)
    {
        if (isPupil)
            Tween.Replace(ref pupilTween, Tween.To(() => drawn.pupil, v => drawn.pupil = v, color, duration, Options(ease)));
        else
            Tween.Replace(ref borderTween, Tween.To(() => drawn.border, v => drawn.border = v, color, duration, Options(ease)));
    }

    public void SetEyeBackgroundColor(Color color, float duration, Ease ease) =>
        Tween.Replace(ref backgroundTween, Tween.To(() => drawn.background, v => drawn.background = v, color, duration, Options(ease)));

    public void SetVerticalShiftSpeed(float speed) => verticalShiftSpeed = speed;

    /// <summary>So many are shut, of one.</summary>
    public void EyesClose(float percent, bool instant = false)
    {
        // Only as many eyes change as are needed. At 0.25 the aim is 100 shut: with 40 shut the
        // first loop shuts 60 more, with 160 shut the second opens 60.
        while (maxEyes * percent > eyesClosed.Count && eyesOpen.Count > 0)
            Blink(Pick(eyesOpen), closed: true, eyesClosed, instant);
        while (maxEyes - maxEyes * percent > eyesOpen.Count && eyesClosed.Count > 0)
            Blink(Pick(eyesClosed), closed: false, eyesOpen, instant);
    }

    /// <summary>Open ones shut and shut ones open, whichever are chosen.</summary>
    public void EyesToggle(float percent)
    {
        // Pick takes eyes out of this copy, so none is switched twice in one call.
        List<RivarEye> left = [.. eyesOpen, .. eyesClosed];
        // One that only blinks counts as open.
        var shut = eyesClosed.ToHashSet();
        for (var k = 0; k < maxEyes * percent && left.Count > 0; k++)
        {
            var eye = Pick(left);
            var closes = !shut.Remove(eye);
            if (closes)
                shut.Add(eye);
            eye.DoBlink(closes, instant: false);
        }
        // Refilled in grid order and not from the set, whose order is not guaranteed. Pick chooses
        // by index, so the order of these lists decides which eyes the seeded numbers hit later.
        eyesOpen.Clear();
        eyesClosed.Clear();
        foreach (var eye in all)
            (shut.Contains(eye) ? eyesClosed : eyesOpen).Add(eye);
    }

    /// <summary>As many shut as open.</summary>
    public void EyesToggleEqually(float percent)
    {
        // The share is of all eyes, half of it for each direction: 0.5 means 100 shut and 100
        // open, or 30 of each if only 30 were shut. The size of both lists stays the same.
        var most = MathF.Min(MathF.Min(eyesOpen.Count, eyesClosed.Count), maxEyes * percent / 2);
        // Switched eyes wait here until the loop is over, or Pick could choose them again and
        // switch them back.
        var (shut, opened) = (new List<RivarEye>(), new List<RivarEye>());
        for (var k = 0; k < most; k++)
        {
            Blink(Pick(eyesOpen), closed: true, shut);
            Blink(Pick(eyesClosed), closed: false, opened);
        }
        eyesOpen.AddRange(opened);
        eyesClosed.AddRange(shut);
    }

    public void EyesBlink(float percent)
    {
        // Unlike in the other methods, the share is of the open eyes. The limit is fixed before
        // Pick shrinks the list.
        var (most, aside) = (eyesOpen.Count * percent, new List<RivarEye>());
        for (var k = 0; k < most && eyesOpen.Count > 0; k++)
            Blink(Pick(eyesOpen), closed: true, aside);
        // They count as open again at once, although they are only now shutting. EyesClose or
        // EyesToggle can therefore choose them before Open runs.
        eyesOpen.AddRange(aside);
        // The wait is as long as the shutting takes, so the lids start to open when they are fully
        // down.
        Tween.Call(
            BlinkSeconds,
            Open,
            new()
            {
                unscaled = true,
                target = this,
                id = GC.NoKillOnReloadGeneral,
            }
        );

        void Open()
        {
            // Some may have been shut for good meanwhile.
            foreach (var eye in aside.Except(eyesClosed))
                eye.DoBlink(closed: false, instant: false);
        }
    }

    /// <summary>
    /// Only notes where the eyes look now and starts the blend; Stare does the moving each frame,
    /// so a target that moves is followed.
    /// </summary>
    public void StareAtTransform(Transform target, Vector2 offset = default)
    {
        stareRow = null;
        stareFrom = eyesTarget;
        stareTarget = target;
        stareOffset = offset;
        stareLerp = 0;
        Move(ref stareTween, () => stareLerp, v => stareLerp = v, 1, StareSeconds, Ease.InOutSine);
    }

    /// <summary>
    /// A row that does not exist or has nothing drawn leaves the stare as it was.
    /// </summary>
    public void StareAtRow(int rowID)
    {
        if (game.rows.ElementAtOrDefault(rowID) is not { ent: { } drawnRow } row)
            return;
        StareAtTransform(drawnRow.transform);
        // Must come after the call above, which clears it.
        stareRow = row;
    }

    public void SetEyesTarget(float x, float y, float duration, Ease ease)
    {
        // Otherwise Stare would overwrite the tweened value in every frame.
        stareTarget = null;
        Tween.Replace(ref eyesTargetTween, Tween.To(() => eyesTarget, v => eyesTarget = v, new Vector2(x, y), duration, Options(ease)));
    }

    /// <summary>
    /// Without resetPosition the eyes keep looking at the last point but no longer follow anything.
    /// </summary>
    public void ResetStare(bool resetPosition = true)
    {
        stareTarget = null;
        stareRow = null;
        if (resetPosition)
            eyesTarget = default;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var (sin, cos) = MathF.SinCos(scrollAngle * MathF.PI / 180);
        offset += new Vector2(cos, sin) * scrollSpeed * Time.deltaTime;
        if (stareTarget.Exists())
            Stare();
        if (verticalShiftSpeed != 0)
            Drift();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // The size of the whole grid, 1200 by 720 for big eyes and 600 by 360 for small ones.
        // Columns serves for the height too because there are as many rows as columns.
        var wrap = spacing * Columns;
        foreach (var eye in all)
        {
            var at = eye.position + offset;
            // Floor also brings negative places back into the grid: an x of -30 among big eyes
            // becomes 1170, and 570 once measured from the middle.
            at -= new Vector2(MathF.Floor(at.X / wrap.X), MathF.Floor(at.Y / wrap.Y)) * wrap;
            // Pictures stand on whole pixels.
            eye.shownAt = new Vector2(MathF.Round(at.X), MathF.Round(at.Y)) - wrap / 2;
        }
    }

    private void Stare()
    {
        // Relative to the row's room, or to room 0 when the target is not a row. The next line
        // measures it from the middle of the picture, as shownAt is.
        var at = stareTarget!.position - game.rooms[stareRow?.room ?? 0].transform.position;
        var point = new Vector2(at.X - scrVfxControl.ZVWidth / 2, at.Y - scrVfxControl.ZVHeight / 2) + stareOffset;
        eyesTarget = Vector2.Lerp(stareFrom, point, Math.Clamp(stareLerp, 0, 1));
    }

    private void Drift()
    {
        // Small eyes stand half as far apart, so they drift half as far.
        var by = verticalShiftDirection * verticalShiftSpeed * Time.deltaTime * (isSmall ? 0.5f : 1);
        for (var i = 0; i < maxEyes; i++)
        {
            var (row, column) = (i / Columns, i % Columns);
            // The sum is always even, so its rest is 0 or 2 and neighbours in a row go opposite
            // ways. With the default direction a big eye heads for the next place on its diagonal:
            // index 0 goes from (30, 0) to (60, 36), where index 21 stood, which moves on the same
            // way. Whole diagonals slide past each other without eyes colliding.
            all[i].position += (2 * column + row + row % 2) % 4 == 0 ? by : -by;
        }
    }

    /// <summary>
    /// Removes what it returns, so the caller must put the eye into a list again. The list must not
    /// be empty.
    /// </summary>
    private RivarEye Pick(List<RivarEye> from)
    {
        var index = RNG.Next(from.Count);
        var eye = from[index];
        from.RemoveAt(index);
        return eye;
    }

    private static void Blink(RivarEye eye, bool closed, List<RivarEye> to, bool instant = false)
    {
        eye.DoBlink(closed, instant);
        to.Add(eye);
    }

    /// <summary>
    /// Each value has its own tween field, so a new change takes the place of the running one for
    /// that value and leaves the others alone.
    /// </summary>
    private void Move(ref Tween? running, Func<float> get, Action<float> set, float to, float seconds, Ease ease) =>
        Tween.Replace(ref running, Tween.To(get, set, to, seconds, Options(ease)));

    private TweenOptions Options(Ease ease) => new() { ease = ease, target = this };
}
