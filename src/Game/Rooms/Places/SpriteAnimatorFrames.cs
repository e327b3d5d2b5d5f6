namespace Zomvara;

public static class SpriteAnimatorFrames
{
    /// <summary>Stops the animation and shows a picture of its sheet. Nothing happens if there is no such picture.</summary>
    public static void StandOn(this SpriteAnimator animator, int frame)
    {
        if (animator.sheet is not { } sheet || (uint)frame >= (uint)sheet.frames.Count)
            return;
        animator.Stop();
        animator.GetComponent<SpriteRenderer>()!.sprite = sheet.frames[frame];
    }
}
