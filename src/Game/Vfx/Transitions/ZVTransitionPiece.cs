/*
 * Steps a sprite through the frames of a sheet. SetSpriteSheet has to come first, since OnFrame
 * does nothing without a sheet; AnimateLineal then starts a run, and OnFrame picks the frame from
 * unscaled time until the last step is reached.
 */
namespace Zomvara;

/// <summary>One tile of a wipe. It plays the frames of its sheet forwards or backwards, in real time.</summary>
public sealed class ZVTransitionPiece : ZVBase
{
    public SheetSprite sprite = null!;
    public int sheetStartPos;
    public int sheetEndPos;

    private SpriteSheet? sheet;
    private float seconds;
    private float playedSeconds;
    private bool isReversed;
    private bool isPlaying;

    public void SetSpriteSheet(string spriteSourceName)
    {
        sheet = Resources.LoadSheet(spriteSourceName);
        sheetStartPos = 0;
        sheetEndPos = sheet.frames.Count - 1;
        sprite.sprite = sheet.frames[0];
    }

    public void AnimateLineal(float duration, float startDelay, bool reverse)
    {
        seconds = duration;
        // A negative start makes the delay part of the same clock.
        playedSeconds = -startDelay;
        isReversed = reverse;
        isPlaying = true;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isPlaying || sheet is null)
            return;
        playedSeconds += Time.unscaledDeltaTime;
        if (playedSeconds < 0)
            return;
        var steps = sheetEndPos - sheetStartPos;
        // With 9 frames there are 8 steps, so half of the time gives step 4. A duration of zero
        // jumps to the end.
        var step = seconds > 0 ? Math.Min((int)(playedSeconds / seconds * steps), steps) : steps;
        sprite.sprite = sheet.frames[isReversed ? sheetEndPos - step : sheetStartPos + step];
        isPlaying = step < steps;
    }
}
