/*
 * Picks the image's sprite from the fraction of game time, not from the song: at 3.8 seconds the
 * fraction 0.8 selects onBeatSprite, and at 3.5 the original shows.
 */
namespace Zomvara;

/// <summary>Shows another sprite in the last quarter of each second.</summary>
public sealed class SpriteChangeOnBeat : ZVBase
{
    private const double BeatShare = 0.75;

    public Image spriteRenderer = null!;
    public Sprite? onBeatSprite;
    private Sprite? originalSprite;

    protected override void OnCreate()
    {
        base.OnCreate();
        originalSprite = spriteRenderer.sprite;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        spriteRenderer.sprite = Time.time % 1 > BeatShare ? onBeatSprite : originalSprite;
    }
}
