/*
 * Builds the tools at the right of the strip over the timeline and the two bookmark arrows on the
 * bottom panel, then keeps them up to date. Make fills the fields that OnFrameEnd reads to refresh
 * icons, colours and the room left for the transport bar. The buttons act on the timeline script,
 * except the add button, which creates its event through the model.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The buttons over the timeline that add an event and change what it shows.</summary>
public sealed class TimelineTools : ZVEditorBase
{
    private const int Top = -2;
    private const int AddWidth = 74;
    /// <summary>
    /// Offsets from the right edge of the strip, so negative values go left. OnFrameEnd computes
    /// with the same constants, which keeps its result in step with the layout made here.
    /// </summary>
    private const int AddX = -83;
    private const int SpaceForPlus = 10;

    /// <summary>Beside the plus and between the edges.</summary>
    private const int WordsWidth = 48;
    private const int LineHeightX = -62;
    private const int ToolWidth = 17;
    private const int JumpSize = 12;

    private RectTransform strip = null!;
    private Button add = null!;
    private Button follow = null!;
    private Button lineHeight = null!;
    private Image previous = null!;
    private Image next = null!;

    public static void Make(RectTransform strip, RectTransform bottomPanel) =>
        GameObject.Assemble(() =>
            strip.gameObject.AddComponent<TimelineTools>(tools =>
            {
                tools.strip = strip;
                // The lambdas look up the timeline at the click and not while the strip is being
                // built.
                tools.follow = EditorLook.Tool(strip, "magnet", -4, Top, () => Timeline.ToggleFollowPlayhead(), TextAnchor.UpperRight);
                tools.follow.gameObject.AddComponent<FollowPlayheadEventTrigger>();
                EditorLook.Tool(strip, "zoomIn", -24, Top, () => Timeline.ZoomIn(), TextAnchor.UpperRight);
                EditorLook.Tool(strip, "zoomOut", -43, Top, () => Timeline.ZoomOut(), TextAnchor.UpperRight);
                tools.lineHeight = EditorLook.Tool(strip, "lower", LineHeightX, Top, () => Timeline.ZoomVert(), TextAnchor.UpperRight);
                tools.add = UI.Button(strip, ZVString.Get("editor.addEvent"), AddEvent, "AddEvent");
                tools.add.rectTransform.Put(TextAnchor.UpperRight, AddX, 1, AddWidth, UI.ButtonHeight);
                tools.add.canBeSelected = false;
                var plus = Image.Make(tools.add.transform, "Plus", Resources.LoadSprite("UI/Tools", "plus"));
                plus.rectTransform.Put(TextAnchor.MiddleLeft, 5, 1, plus.sprite!.width, plus.sprite.height);
                plus.catchesPointer = false;
                var words = (Text)tools.add.words!;
                words.rectTransform.offsetMin += new System.Numerics.Vector2(SpaceForPlus, 0);
                // Words that are too wide for the space, as a translation can be, change to the
                // plain font. This is decided once, when the button is made.
                if (words.preferredWidth > WordsWidth)
                    words.font = Fonts.Plain;
                // Jump counts from the right edge of the side panel: this one starts 15 + 12 = 27
                // before it and the next one 2 + 12 = 14, which leaves 1 between two slots of 12.
                tools.previous = Jump("left", JumpSize + 3, () => Timeline.PreviousBookmark());
                tools.next = Jump("right", 2, () => Timeline.NextBookmark());
                TimelineHeightEventTrigger.Make(strip);

                // These lie over the panel beside the timeline.
                Image Jump(string icon, int right, Action run)
                {
                    var image = Image.Make(bottomPanel, "Bookmark " + icon, Resources.LoadSprite("UI/ToolsDark", icon));
                    image.rectTransform.Put(
                        TextAnchor.UpperLeft,
                        EditorLook.SidePanelWidth - right - JumpSize,
                        -1,
                        image.sprite!.width,
                        image.sprite.height
                    );
                    image.gameObject.AddComponent<ClickReport>().onClick = run;
                    return image;
                }
            })
        );

    private static Timeline Timeline => editor.timelineScript;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        follow.look = Timeline.followPlayhead ? Theme.ToolOn : Theme.Tool;
        ((Image)lineHeight.words!).sprite = Resources.LoadSprite("UI/Tools", model.grid.zoomVertIndex > 0 ? "lower" : "taller");
        // The left edge of the line height button, the leftmost tool after the add button. In a
        // strip 400 wide it is 400 - 62 - 17 = 321, and the add button starts at 400 - 83 - 74 =
        // 243.
        var end = strip.width + LineHeightX - ToolWidth;
        var addLeft = strip.width + AddX - AddWidth;
        // A narrow window has room for everything but this one.
        var hasAdd = addLeft > editor.transport.right;
        add.gameObject.SetActive(hasAdd);
        // The texts of the transport bar get the nearest neighbour as their limit, which is the
        // line height button while the add button is hidden.
        editor.transport.FitTexts(end, next: hasAdd ? addLeft : end);
        var bookmarks = model.bookmarks;
        // Going back needs a current bookmark that isn't the first. Going on needs just a bookmark
        // in the level and that the last one isn't current.
        previous.color = bookmarks.hasCurrent && !bookmarks.isFirstCurrent ? gc.selectBookmark_onColor : gc.selectBookmark_offColor;
        next.color =
            model.document.bookmarks.Count > 0 && !bookmarks.isLastCurrent ? gc.selectBookmark_onColor : gc.selectBookmark_offColor;
    }

    /// <summary>Adds an event at the playhead or, if that is out of view, in the middle of it.</summary>
    private static void AddEvent()
    {
        var grid = model.grid;
        var x = (float)(Playhead.Column * grid.cellWidth);
        // The playhead counts as in view if a whole cell fits to the right of it. With a scroll of
        // 100, a view of 200 and cells of 20, it may stand from 100 to 280. At 290, x becomes 200
        // and the column 10.
        if (x < grid.scrollX || x > grid.scrollX + grid.viewWidth - grid.cellWidth)
            x = grid.scrollX + grid.viewWidth / 2;
        var column = (int)(x / grid.cellWidth);
        var line = Timeline.FindLineFor(column);
        // The line was chosen for this column, so both must be passed on together. A null result
        // means that no event was made, and the sound reports it.
        if (model.events.CreateInCell(column, line, choosesType: true) is null)
            LevelEditorPlaySound("sndEditorErrorSmall", MixerPath.LevelEditorActive);
    }
}
