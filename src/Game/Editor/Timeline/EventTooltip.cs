/*
 * Looks at the end of each frame for what is under the pointer: a block, a shortened name or a
 * tool with a hint. All three share one panel and one text, which are filled again only when the
 * target changes or a block asks for it. Fill runs first and hides the panel if there is no block
 * to describe; ShowName and ShowHint may then open it again. Arrange sets the panel's size from
 * its content, and the placing methods read that size, so they must come after it.
 */
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>
/// Tells what the event under the pointer does: its conditions above the block, and beside it its tag, its text and its rooms. It also tells
/// names for which a widget is too narrow, and what the tools are called.
/// </summary>
public sealed class EventTooltip : ZVEditorBase
{
    /// <summary>Texts that would be higher than the screen take more.</summary>
    private const int UsualWidth = 190;
    private const int WidthStep = 90;

    /// <summary>No screen has room for more letters.</summary>
    private const int MaxLength = 10000;
    private const int Margin = 4;
    private const int Gap = 2;

    /// <summary>The panel has a bar at its left edge.</summary>
    private const int LeftMargin = 6;

    private Image panel = null!;
    private Text words = null!;
    private EventRoomsTooltip eventRoomsTooltip = null!;
    /// <summary>
    /// What the panel was last filled for. OnFrameEnd compares these with what is pointed at now.
    /// </summary>
    private LevelEventControl_Base? shown;
    private Text? shownName;
    private ToolHint? shownHint;

    public static EventTooltip Make(RectTransform screen) =>
        GameObject.Assemble(() =>
        {
            // The component sits on the screen and not on the panel, so hiding the panel doesn't
            // switch off the component too.
            var panel = UI.Panel(screen, "EventTooltip", "tooltip");
            panel.catchesPointer = false;
            return screen.gameObject.AddComponent<EventTooltip>(tooltip =>
            {
                tooltip.panel = panel;
                tooltip.words = Text.Make(panel.transform, "Text", "", TextAnchor.UpperLeft, Theme.Paper);
                tooltip.eventRoomsTooltip = EventRoomsTooltip.Make(panel.transform);
                panel.gameObject.SetActive(false);
            });
        });

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Popups lie above the tooltip and would cover a part of it.
        var pointed = Input.GetMouseButton(0) || editor.popups.hasOpen ? null : EventSystem.pointed;
        // Blocks need the setting or Shift, while names and hints show without either.
        var element = editor.alwaysShowTooltips || Input.shift ? pointed?.GetComponentInParent<BlockElement>() : null;
        var block = element?.block;
        var name = pointed is null || element is not null ? null : ShortenedNameOn(pointed);
        var hint = element is null ? pointed?.GetComponent<ToolHint>() : null;
        if (block != shown || name != shownName || hint != shownHint || block is { shouldUpdateUI: true })
        {
            // Fill marks the tag with bold tags, so it needs rich text. A name follows its own
            // widget's setting, so that it reads here as it does there.
            words.richText = name is null or { richText: true };
            Fill(block);
            ShowName(name);
            ShowHint(hint);
        }
        // Names and hints were placed when they were shown. A block can move under a resting
        // pointer, for example when the timeline scrolls, so its tooltip is placed anew in each
        // frame.
        if (element is null)
            return;
        if (editor.conditionalsPreview.gameObject.activeSelf)
            editor.conditionalsPreview.Move(element.rectTransform);
        if (panel.gameObject.activeSelf)
            PlaceBeside(element.rectTransform);
    }

    /// <summary>
    /// Remembers the block even if there is nothing to tell about it, so that the panel isn't
    /// hidden again in each frame.
    /// </summary>
    private void Fill(LevelEventControl_Base? block)
    {
        shown = block;
        if (block is null or { isBase: true } or { element: null })
        {
            panel.gameObject.SetActive(false);
            // The pointer may have come to the conditions of the inspector already.
            if (editor.conditionalsPreview.isAbove)
                editor.conditionalsPreview.Hide();
            return;
        }
        var levelEvent = block.levelEvent;
        var tag = string.IsNullOrEmpty(levelEvent.tag) ? null : $"<b>{levelEvent.tag}</b>";
        words.text = TooltipText.Lines(tag, levelEvent.GetTooltipText()?.Truncate(MaxLength));
        eventRoomsTooltip.SetRooms(UsesRooms(levelEvent) ? levelEvent.rooms : null);
        panel.gameObject.SetActive(words.text != "" || eventRoomsTooltip.isOn);
        // Measures the text and the rooms, so both must be set before.
        Arrange();
        editor.conditionalsPreview.Show(levelEvent, block.element.rectTransform, above: true);
    }

    /// <summary>
    /// Tries the words of the enclosing control first, then texts directly below the widget. Deeper
    /// texts aren't searched.
    /// </summary>
    private static Text? ShortenedNameOn(GameObject widget)
    {
        if (widget.GetComponentInParent<Selectable>() is { words: Text { isShortened: true } words })
            return words;
        for (var i = 0; i < widget.transform.childCount; i++)
            if (widget.transform.GetChild(i).GetComponent<Text>() is { isShortened: true } name)
                return name;
        return null;
    }

    /// <summary>
    /// With null, the panel stays as Fill left it.
    /// </summary>
    private void ShowName(Text? name)
    {
        shownName = name;
        if (name is null)
            return;
        ShowText(name.text);
        PlaceBeside(name.rectTransform);
    }

    /// <summary>
    /// Runs after ShowName, so a hint replaces a name if the widget has both.
    /// </summary>
    private void ShowHint(ToolHint? hint)
    {
        shownHint = hint;
        if (hint is null)
            return;
        ShowText(hint.text);
        PlaceAbove((RectTransform)hint.transform);
    }

    private void ShowText(string text)
    {
        words.text = text;
        eventRoomsTooltip.SetRooms(null);
        panel.gameObject.SetActive(true);
        Arrange();
    }

    /// <summary>Rooms matter only in levels that show more than one.</summary>
    private static bool UsesRooms(LevelEvent_Base levelEvent)
    {
        var document = model.document;
        return levelEvent is not LevelEvent_ShowRooms
            && levelEvent.roomsUsage != RoomsUsage.NotUsed
            && (
                document.eventControls_rooms.Count > 0
                || document.eventControls_windows.Exists(static block =>
                    block.levelEvent is LevelEvent_SetWindowContent { contentMode: WindowContentMode.Room }
                )
            );
    }

    /// <summary>
    /// Starts with at most UsualWidth and widens the text in steps until it fits the height or
    /// reaches the widest line or the screen. With a screen width of 400 and a line of 1000, the
    /// widths tried are 190, 280, 370 and 390. At the last one the text may still be too high.
    /// </summary>
    private void Arrange()
    {
        var (width, height) = (0f, 0f);
        if (words.text != "")
        {
            width = Math.Min(words.preferredWidth, UsualWidth);
            height = HeightOfWords(width);
            var screen = editor.canvas.rectTransform;
            // A panel that is wider than the longest line isn't any lower.
            var widest = Math.Min(words.preferredWidth, screen.width - LeftMargin - Margin);
            var highest = screen.height - 2 * Margin - (eventRoomsTooltip.isOn ? EventRoomsTooltip.Height : 0);
            while (height > highest && width < widest)
            {
                width = Math.Min(width + WidthStep, widest);
                height = HeightOfWords(width);
            }
        }
        // The rooms lie at the bottom, so they add to the height, but widen the panel only if the
        // text is narrower.
        if (eventRoomsTooltip.isOn)
        {
            var rooms = eventRoomsTooltip.rectTransform;
            rooms.Put(TextAnchor.LowerLeft, LeftMargin, Margin, eventRoomsTooltip.width, EventRoomsTooltip.Height);
            width = Math.Max(width, rooms.width);
            height += rooms.height;
        }
        panel.rectTransform.sizeDelta = new(width + LeftMargin + Margin, height + 2 * Margin);
    }

    /// <summary>
    /// The preferred height depends on the width, so the text is resized before it is measured. The
    /// last call also leaves the text at its final place and width.
    /// </summary>
    private float HeightOfWords(float width)
    {
        words.rectTransform.Put(TextAnchor.UpperLeft, LeftMargin, -Margin, width, 0);
        return words.preferredHeight;
    }

    /// <summary>The tools lie in lines, so the panel doesn't cover the next one. At the upper edge of the screen it goes below.</summary>
    private void PlaceAbove(RectTransform tool)
    {
        var (width, height) = (panel.rectTransform.sizeDelta.X, panel.rectTransform.sizeDelta.Y);
        var screen = editor.canvas.rectTransform;
        var corner = screen.ScreenToLocal(tool.LocalToScreen(new(tool.rect.xMin, tool.rect.yMax))) - screen.rect.position;
        var x = Math.Clamp(corner.X, 0, Math.Max(0, screen.width - width));
        // On a screen 200 high, a panel of 20 over a tool of 14 with its top at 190 would reach
        // 212. It goes to 190 - 14 - 2 - 20 = 154 instead, so its top ends 2 below the tool.
        var y = corner.Y + Gap + height > screen.height ? corner.Y - tool.rect.height - Gap - height : corner.Y + Gap;
        panel.rectTransform.Put(TextAnchor.LowerLeft, MathF.Round(x), MathF.Round(y), width, height);
    }

    /// <summary>
    /// Puts the panel to the right of the block with their tops level, or to the left if the screen
    /// ends there. On a screen 400 wide, a block of 14 that ends at 380 gives x = 382. A panel of
    /// 100 doesn't fit, so x becomes 382 - 4 - 14 - 100 = 264, which leaves the same gap on the
    /// left.
    /// </summary>
    private void PlaceBeside(RectTransform block)
    {
        var (width, height) = (panel.rectTransform.sizeDelta.X, panel.rectTransform.sizeDelta.Y);
        var screen = editor.canvas.rectTransform;
        var corner = screen.ScreenToLocal(block.LocalToScreen(new(block.rect.xMax, block.rect.yMax)));
        var x = corner.X - screen.rect.xMin + Gap;
        if (x + width > screen.width)
            x = Math.Max(0, x - 2 * Gap - block.width - width);
        // The upper limit is applied last, so a panel higher than the screen keeps its top in view
        // and loses its lower end.
        var y = Math.Min(Math.Max(corner.Y - screen.rect.yMin - height, 0), screen.height - height);
        panel.rectTransform.Put(TextAnchor.LowerLeft, MathF.Round(x), MathF.Round(y), width, height);
    }
}
