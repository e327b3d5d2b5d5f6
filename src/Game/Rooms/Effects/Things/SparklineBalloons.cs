/*
 * Spawns balloons below the picture at a steady pace and moves each one up with a tween of its
 * own. The list holds those that still rise: a balloon leaves it when its tween completes, when it
 * is popped or on Clear. For a stutter in the music, SetStutterPoint comes first, then Stutter at
 * each repeat, then Resume; they work by moving the tweens of the listed balloons in time.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Balloons that keep rising through a room; those further away are darker, towards violet, and slower.</summary>
public sealed class SparklineBalloons : ZVBase
{
    private const float LineWidth = 320;
    private const float Below = -40;
    private const float Rise = 330;

    /// <summary>A balloon that goes on after a stutter still has to arrive.</summary>
    private const float BeforeTheEnd = 0.01f;

    private static readonly string[] kinds = ["BalloonRound", "BalloonHeart", "BalloonPill", "BalloonGlove"];

    private static readonly Color furthest = Color.Rgb(0xd8b0e0);

    private sealed record Balloon(SpriteAnimator animator, Tween move);

    /// <summary>Seconds that the nearest and the furthest take.</summary>
    public Vector2 minMaxDuration = new(5, 9);

    /// <summary>Seconds from one to the next.</summary>
    public float spawnDelay = 0.25f;

    private readonly List<Balloon> balloons = [];
    private SortingLayer layer = SortingLayer.Background;
    private int order = ZVRoom.BackgroundOverlayOrder - 1;
    private float sinceLast;
    private double stutterPoint;
    private double lastStutter;

    /// <summary>Of all that are still to come.</summary>
    public void SetSortingOrder(int layer, int order)
    {
        this.layer = ((ZVSortingLayer)layer).ToSortingLayer();
        this.order = order;
    }

    public void SetSpawnDelay(float delay) => spawnDelay = delay;

    /// <summary>1 pops all, 0.5 every second one.</summary>
    public void PopBalloons(float percentage)
    {
        // The loop counts in indices from before any removal, so i - popped finds the balloon in
        // the shortened list. With five balloons and 0.5, next runs 0, 2, 4: the balloons at 0, 2
        // and 4 pop, and those at 1 and 3 stay.
        var (popped, next) = (0, 0f);
        for (var i = 0; i < balloons.Count + popped; i++)
        {
            if (i != next)
                continue;
            Pop(balloons[i - popped]);
            balloons.RemoveAt(i - popped);
            next = MathF.Truncate(++popped / percentage);
        }
    }

    public void Clear()
    {
        foreach (var balloon in balloons)
            balloon.animator.gameObject.Destroy();
        balloons.Clear();
    }

    /// <summary>From here on, each stutter shows the same stretch of the way again.</summary>
    public void SetStutterPoint() => stutterPoint = lastStutter = Time.time;

    public void Stutter()
    {
        // Goes back by the time since the last stutter. With the point set at 10 and stutters at
        // 10.5 and 11, each takes half a second off.
        foreach (var balloon in balloons)
            balloon.move.Goto(balloon.move.elapsed - (Time.time - lastStutter));
        lastStutter = Time.time;
    }

    /// <summary>
    /// Right after a stutter the balloons stand where they were at the stutter point. Adding the
    /// time since then puts them where they would be without any stutter.
    /// </summary>
    public void Resume()
    {
        foreach (var balloon in balloons)
            balloon.move.Goto(Math.Min(balloon.move.elapsed + Time.time - stutterPoint, balloon.move.duration - BeforeTheEnd));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        sinceLast += Time.deltaTime;
        if (sinceLast < spawnDelay)
            return;
        // What is left over is dropped, so a long frame brings one balloon and not several.
        sinceLast = 0;
        Spawn();
    }

    private void Spawn()
    {
        var kind = kinds[Random.Shared.Next(kinds.Length)];
        // 0 is nearest, 1 furthest. It sets depth, tint and duration together: 0.5 gives about 29%
        // of the tint, as InSine starts slowly, and 7 seconds with the default durations.
        var away = Random.Shared.NextSingle();
        var from = new Vector3((Random.Shared.NextSingle() - 0.5f) * LineWidth, Below - scrVfxControl.ZVHeight / 2, -away);
        var drawn = new GameObject(kind, transform) { transform = { localPosition = from } }.AddComponent<SpriteRenderer>();
        drawn.sortingLayer = layer;
        drawn.sortingOrder = order;
        drawn.color = Color.Lerp(Color.white, furthest, Eases.Evaluate(Ease.InSine, away));
        var animator = drawn.gameObject.AddComponent<SpriteAnimator>(a => a.sheet = Resources.LoadSheet(PlaceBuilder.Folder + kind));
        // Picks one of the first two frames and holds it; the clip is there for its picture only.
        animator.Play(kind, fromFrame: Random.Shared.Next(2));
        animator.Pause();
        // Declared before it is built because the tween's callback needs the record that holds the
        // tween.
        Balloon balloon = null!;
        balloon = new Balloon(
            animator,
            drawn.transform.TweenLocalMove(
                from + new Vector3(0, Rise, 0),
                minMaxDuration.X + (minMaxDuration.Y - minMaxDuration.X) * away,
                new() { ease = Ease.OutCubic, onComplete = () => Leave(balloon) }
            )
        );
        balloons.Add(balloon);
    }

    private void Leave(Balloon balloon)
    {
        balloons.Remove(balloon);
        balloon.animator.gameObject.Destroy();
    }

    /// <summary>
    /// The caller takes the balloon off the list. The object lives on until the pop clip ends, and
    /// the name of the clip it shows tells which sheet to load.
    /// </summary>
    private static void Pop(Balloon balloon)
    {
        var animator = balloon.animator;
        var popped = animator.clip!.name + "_pop";
        animator.sheet = Resources.LoadSheet(PlaceBuilder.Folder + popped);
        animator.onClipEnd = _ => animator.gameObject.Destroy();
        animator.Play(popped);
    }
}
