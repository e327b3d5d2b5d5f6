/*
 * Flashes copied blocks and lets one label rise and fade above them. The label is made once,
 * hidden, and used again for each copy, so Show first has to undo what the last run left behind.
 * Blocks that have no element are skipped, and if none has one, no label appears.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows that events were copied: they light up, and a word rises from them.</summary>
internal sealed class CopiedLabel
{
    private const float FlashSeconds = 0.3f;
    private const int Width = 60;
    private const int Height = 13;

    private readonly Timeline timeline;
    private readonly Text label;

    public CopiedLabel(Timeline timeline, RectTransform parent)
    {
        this.timeline = timeline;
        label = Text.Make(parent, "Copied", "", TextAnchor.MiddleCenter, Theme.Paper);
        label.font = Fonts.Bold;
        label.catchesPointer = false;
        label.gameObject.SetActive(false);
    }

    public void Show(List<LevelEventControl_Base> copied)
    {
        // The bounds start reversed, so left stays greater than right exactly when no block had an
        // element.
        var (left, right, top) = (float.MaxValue, float.MinValue, float.MaxValue);
        foreach (var block in copied)
        {
            if (block.element is not { } element)
                continue;
            element.Flash(FlashSeconds);
            var place = block.Measure(ZVEditorBase.model.grid);
            var middle = place.x + place.width / 2;
            (left, right, top) = (Math.Min(left, middle), Math.Max(right, middle), Math.Min(top, place.y));
        }
        // All of them are out of view.
        if (left > right)
            return;
        var offset = timeline.scrollRect.Offset;
        // Centres the label between the outermost block middles. Middles at 100 and 200 with an
        // offset of 50 give 150 - 50 - 30 = 70. The inner Max keeps the upper bound from falling
        // below 0, on which Clamp would throw.
        var x = Math.Clamp((left + right) / 2 - offset.X - Width / 2, 0, Math.Max(0, timeline.scrollRect.viewport.width - Width));
        var gc = ZVConstants.data;
        // It begins on the edge of the events. Over the first line, it must stay in view.
        var y = MathF.Min(offset.Y - top + Height / 2, -gc.copiedLabel_animDistance);
        // Movement and fade run on different targets, so both are stopped. Otherwise an earlier
        // run could still move or hide the label.
        Tweens.Kill(label);
        Tweens.Kill(label.rectTransform);
        label.text = ZVString.Get("editor.copied");
        // The last fade may have left the label transparent.
        label.color = Theme.Paper;
        label.gameObject.SetActive(true);
        label.rectTransform.Put(TextAnchor.UpperLeft, MathF.Round(x), y, Width, Height);
        label.rectTransform.TweenAnchoredY(
            label.rectTransform.anchoredY + gc.copiedLabel_animDistance,
            gc.copiedLabel_animDuration,
            new()
            {
                ease = Ease.Linear,
                unscaled = true,
                id = GC.NoKillOnReload,
            }
        );
        label.TweenAlpha(
            0,
            gc.copiedLabel_animDuration,
            new()
            {
                ease = gc.copiedLabel_animEase,
                unscaled = true,
                id = GC.NoKillOnReload,
                onComplete = () => label.gameObject.SetActive(false),
            }
        );
    }
}
