/*
 * Shows one of three looping picture series, chosen through Play, and picks the frame anew on each
 * engine frame from the time since the series began.
 */
namespace Zomvara.RozezoZideruzedori;

/// <summary>The audience behind the lifter.</summary>
public sealed class CrowdAnimation : ZVBase
{
    public SpriteRenderer picture = null!;

    // Frames a second show the mood.
    public readonly (IReadOnlyList<Sprite> Frames, float Speed) neutral = (LiftingArt.Frames("crowd_neutral"), 2);
    public readonly (IReadOnlyList<Sprite> Frames, float Speed) win = (LiftingArt.Frames("crowd_win"), 8);
    public readonly (IReadOnlyList<Sprite> Frames, float Speed) lose = (LiftingArt.Frames("crowd_lose"), 3);

    private (IReadOnlyList<Sprite> Frames, float Speed) current;
    private float time;

    /// <summary>Begins the animation, unless it plays already.</summary>
    public void Play((IReadOnlyList<Sprite> Frames, float Speed) animation)
    {
        // Without this check, a caller that repeats its request would hold the series at its first
        // picture.
        if (current == animation)
            return;
        current = animation;
        time = 0;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Frames is null until the first Play.
        if (current.Frames is not { Count: > 0 } frames)
            return;
        time += Time.deltaTime;
        // At speed 8 with 3 pictures, 0.5 s gives 4 % 3, the second picture.
        picture.sprite = frames[(int)(time * current.Speed) % frames.Count];
    }
}
