using System.Numerics;

namespace Zomvara;

// The label that tells how to skip a cutscene. When there is nothing to skip, it waits outside of the picture.
public partial class Rankscreen
{
    private const float SkippableLabelMargin = 0.1f;
    private const float SlideSeconds = 2;
    private const float EdgeSpace = 5;

    // Wide enough for one line in all languages
    private static readonly Vector2 labelSize = new(240, 24);

    public Text SkippableLabel = null!;

    /// <summary>The room that the label belongs to; below 0 for the whole picture.</summary>
    public int skippableTextRoom = -1;

    private Vector2 labelAnchor;
    private bool previousFrameWasSkippable;

    public void SetSkippableLabelAnchor(TextAnchor anchor, float offsetX, float offsetY)
    {
        labelAnchor = RectTransform.Point(anchor);
        SkippableLabel.alignment = anchor;
        var rect = SkippableLabel.rectTransform;
        rect.anchorMin = rect.anchorMax = labelAnchor + new Vector2(offsetX, offsetY);
        rect.pivot = GetSkippableLabelPivot();
        rect.anchoredPosition = (Vector2.One - 2 * labelAnchor) * EdgeSpace;
        rect.sizeDelta = labelSize;
    }

    public Vector2 GetSkippableLabelPivot() =>
        game.gameState == GameState.CutsceneSkippable
            ? labelAnchor
            : labelAnchor with
            {
                X = 1 + SkippableLabelMargin - labelAnchor.X * (1 + 2 * SkippableLabelMargin),
            };

    private void FollowSkippable()
    {
        if (game.gameState == GameState.CutsceneSkippable != previousFrameWasSkippable)
            SlideLabel();
        if (SkippableLabel.gameObject.activeSelf)
            SkippableLabel.rectTransform.anchoredY = RoomHeight() + (1 - 2 * labelAnchor.Y) * EdgeSpace;
    }

    private void SlideLabel()
    {
        previousFrameWasSkippable = !previousFrameWasSkippable;
        SkippableLabel.gameObject.SetActive(true);
        var rect = SkippableLabel.rectTransform;
        Tweens.Kill(rect);
        Tween.To(
            () => rect.pivot,
            v => rect.pivot = v,
            GetSkippableLabelPivot(),
            SlideSeconds,
            new()
            {
                unscaled = true,
                target = rect,
                // Where it doesn't stand at an edge, it would stay in the picture.
                onComplete = () => SkippableLabel.gameObject.SetActive(previousFrameWasSkippable),
            }
        );
        if (previousFrameWasSkippable)
            LEDSign.status = "";
    }

    /// <summary>How far the label has to move up to have the same place in the picture of its room.</summary>
    private float RoomHeight()
    {
        if (
            skippableTextRoom < 0
            || skippableTextRoom >= game.rooms.Length
            || game.rooms[skippableTextRoom].quad.renderQuadPivot is not { } quad
        )
            return 0;
        var (middle, half) = (quad.position.Y, quad.lossyScale.Y * scrVfxControl.CanvasHeight / 2);
        var (low, high) = (middle - half, middle + half - scrVfxControl.CanvasHeight);
        return low + (high - low) * Math.Clamp(labelAnchor.Y, 0, 1);
    }
}
