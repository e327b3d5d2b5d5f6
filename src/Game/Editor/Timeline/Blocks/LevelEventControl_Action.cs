/*
 * Draws the blocks of action events and comments, choosing by event type between tinted icons,
 * plain shapes and the drawing of the base class. An event that advances a floating text leans on
 * that text, which the document finds by id: it decides whether the advance is shown, its colour
 * and, if the advance has no fade of its own, its duration. Draw reads the element's size, so the
 * element must be placed first, as BlockLayer does with the result of Measure.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event of the Actions tab, or a comment on any tab.</summary>
public sealed class LevelEventControl_Action(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    /// <summary>
    /// Both the number of columns in the arrow and half the height of its first column.
    /// </summary>
    private const int TextMarkWidth = 3;

    /// <summary>How long the lines of writing on a comment are.</summary>
    private static readonly int[] noteLines = [7, 5, 4];

    /// <summary>Events that advance a text can be hidden with it.</summary>
    internal override bool isShown =>
        levelEvent is not LevelEvent_AdvanceText next || document.TextOf(next.id) is null or { showChildren: true };

    /// <summary>A line without a duration of its own stays as long as the first one.</summary>
    protected override float duration =>
        levelEvent is LevelEvent_AdvanceText { fadeOutDuration: null } next
            ? document.TextOf(next.id)?.fadeOutDuration ?? 0
            : base.duration;

    public override BlockPlace Measure(TimelineGrid grid)
    {
        // An advance takes half a cell, so 10 for a cell of 20, before the cap at IconCell.
        var cell = levelEvent is LevelEvent_AdvanceText ? grid.cellWidth / 2f : grid.cellWidth;
        return At(grid, tab == Tab.Sprites ? SpriteLine : levelEvent.y, Math.Min(cell, IconCell));
    }

    /// <summary>Selects a floating text with all events that advance it.</summary>
    public override void OnDoubleClick(EditorModel editor)
    {
        // Only floating texts and their advances have an id, so a double click on another event
        // ends here.
        if (IdOf(levelEvent) is not { } id)
            return;
        editor.Play("sndEditorEventSelectMultiple");
        // The sound was played once for the whole group, so each block is added silently.
        foreach (var other in document.eventControls_actions)
            if (!other.selected && IdOf(other.levelEvent) == id)
                editor.selection.AddEventControlToSelection(other, sound: false);
    }

    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        switch (levelEvent)
        {
            case LevelEvent_SetBackgroundColor background:
                // A background of type Image that names no image gets no strip. Other types get
                // one either way.
                DrawColored(on, background.image.Length > 0 || background.backgroundType != BackgroundType.Image, background.color);
                break;
            case LevelEvent_SetForeground foreground:
                DrawColored(on, foreground.image.Length > 0, foreground.color);
                break;
            case LevelEvent_CustomFlash flash:
                // Later icons lie over earlier ones: first the untinted outline, then the start
                // colour, then the end colour.
                on.AddIcon(Icon("_Outline"));
                on.AddIcon(Icon(tryGetPrimary: true), Faded(flash.startColor, flash.startOpacity));
                on.AddIcon(Icon("_Secondary"), Faded(flash.endColor, flash.endOpacity));
                break;
            case LevelEvent_TintRows tint:
                DrawTinted(on, tint.tint == true ? ColorOf(tint.tintColor) : null, tint.border, tint.borderColor);
                break;
            case LevelEvent_PaintHands tint:
                DrawTinted(on, tint.tint == true ? ColorOf(tint.tintColor) : null, tint.border, tint.borderColor);
                break;
            case LevelEvent_FloatingText text:
                on.AddIcon(Icon("_Secondary"), ColorOf(text.outlineColor));
                on.AddIcon(Icon(tryGetPrimary: true), ColorOf(text.color));
                break;
            case LevelEvent_AdvanceText next:
                DrawAdvance(on, document.TextOf(next.id)?.color);
                break;
            case LevelEvent_Comment comment:
                DrawNote(on, comment);
                break;
            case LevelEvent_FlipScreen flip:
                on.AddIcon(
                    Icon(
                        (flip.flipX, flip.flipY) switch
                        {
                            (true, true) => "Diagonal",
                            (false, true) => "Vertical",
                            (true, false) => "Horizontal",
                            _ => "None",
                        }
                    )
                );
                break;
            default:
                base.Draw(on, grid);
                break;
        }
    }

    private static int? IdOf(LevelEvent_Base levelEvent) =>
        levelEvent switch
        {
            LevelEvent_FloatingText text => text.id,
            LevelEvent_AdvanceText next => next.id,
            _ => null,
        };

    private Color ColorOf(ColorOrPalette color) => color.ToColor(document.colorPalette);

    /// <summary>
    /// The opacity is in percent, so 50 gives an alpha of 0.5. Without an opacity the alpha is 0
    /// and the part can't be seen; without a colour it is white.
    /// </summary>
    private Color Faded(ColorOrPalette? color, int? opacity) =>
        (color is { } own ? ColorOf(own) : Color.white).WithAlpha((opacity ?? 0) / 100f);

    /// <summary>A sheet in the colour of the comment, with some lines of writing.</summary>
    private static void DrawNote(BlockElement on, LevelEvent_Comment comment)
    {
        var (ink, paper, _) = comment.GetCommentColors(editing: false);
        var (width, height) = (on.rectTransform.width, on.rectTransform.height);
        on.drawing.Add(1, 1, width - 2, height - 2, comment.active ? paper : Color.gray);
        // A smaller sheet has no room for the lines and stays blank.
        if (Math.Min(width, height) < IconCell)
            return;
        // The first line is the longest and sets the left edge for all. On a block of 14 by 14,
        // they start at x 3, with y 4, 6 and 8.
        for (var line = 0; line < noteLines.Length; line++)
            on.drawing.Add(MathF.Floor((width - noteLines[0]) / 2), MathF.Floor(height / 2) - 3 + 2 * line, noteLines[line], 1, ink);
    }

    /// <summary>The icon over a strip in the colour that the event sets.</summary>
    private void DrawColored(BlockElement on, bool hasColor, ColorOrPalette color)
    {
        on.AddIcon(Icon());
        // Lies under the icon although it is added later, because the element keeps its drawing
        // below its pictures.
        if (hasColor && levelEvent.active)
            on.drawing.Add(1, 1, on.rectTransform.width - 2, on.rectTransform.height - 2, ColorOf(color));
    }

    /// <summary>These blocks are too narrow for an icon: they have an arrow in the colour of their text.</summary>
    private void DrawAdvance(BlockElement on, ColorOrPalette? text)
    {
        var color = text is { } own ? ColorOf(own) : Theme.Paper;
        var x = MathF.Floor((on.rectTransform.width - TextMarkWidth) / 2);
        var middle = MathF.Floor(on.rectTransform.height / 2);
        // Each column is one unit wide, two units shorter than the one before and centred on the
        // middle. At width 10 and height 14, the columns stand at x 3, 4 and 5, begin at y 4, 5
        // and 6 and are 6, 4 and 2 high, so the arrow points right.
        for (var i = 0; i < TextMarkWidth; i++)
            on.drawing.Add(x + i, middle - TextMarkWidth + i, 1, 2 * (TextMarkWidth - i), color);
    }
}
