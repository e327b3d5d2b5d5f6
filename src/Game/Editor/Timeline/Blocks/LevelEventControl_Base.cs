using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// An event of the open level, as a block of the timeline. Each event has one, so it is light: only blocks in view have an element on the
/// screen, which <see cref="Draw"/> fills.
/// </summary>
public abstract class LevelEventControl_Base(LevelEvent_Base levelEvent)
{
    protected const int IconCell = TimelineGrid.DefaultCellSize;

    public LevelEvent_Base levelEvent { get; private set; } = levelEvent;
    public EditorDocument document { get; internal set; } = null!;
    public Tab tab { get; internal set; }

    /// <summary>Blocks with the same name share their elements.</summary>
    public string kind { get; internal set; } = "";

    /// <summary>False hides the block, whatever the view shows.</summary>
    public bool visible = true;

    /// <summary>The block is part of the selection.</summary>
    public bool selected { get; private set; }

    /// <summary>The block only looks selected, for example because a box is being drawn around it.</summary>
    public bool isShownAsSelected { get; private set; }

    public bool looksSelected => selected || isShownAsSelected;

    /// <summary>The pointer is over the block, so it also shows what isn't needed at a glance.</summary>
    internal bool showingBorders;

    /// <summary>The element must be drawn again at the end of the frame.</summary>
    internal bool shouldUpdateUI = true;
    internal bool isDeleted;

    /// <summary>The event has changed since the document was last written.</summary>
    internal bool isEdited;

    /// <summary>The block's element while it is in view.</summary>
    internal BlockElement? element;

    // What the index of the tab knows about the block.
    internal IndexPlace indexed;
    internal BlockIndex? indexedIn;
    internal int foundBy;

    public int bar
    {
        get => levelEvent.bar;
        set => levelEvent.bar = value;
    }
    public float beat
    {
        get => levelEvent.beat;
        set => levelEvent.beat = value;
    }

    /// <summary>The event has no type yet: it is the mark where the author adds a new one.</summary>
    public bool isBase => levelEvent.isBaseEvent;

    public List<LevelEventControl_Base>? container => document.ContainerOf(this);

    /// <summary>The line of the event's row on the page of its room.</summary>
    public int visualRowIndex => LineInRoom(document.rowsData, levelEvent.row);

    /// <summary>False while another event hides this one.</summary>
    internal virtual bool isShown => true;

    /// <summary>How many beats the drawing of the block covers, apart from its icon.</summary>
    internal virtual double lengthInBeats => float.IsFinite(duration) ? duration : 0;

    /// <summary>How many beats the effect of the event lasts.</summary>
    protected virtual float duration => levelEvent is IDurationHaver { duration: var beats } ? beats : 0;

    /// <summary>
    /// The event has changed. <see cref="EventEdits.Change"/> calls this; only drags and panels, which have undo steps of their own, do it
    /// themselves.
    /// </summary>
    public virtual void UpdateUI()
    {
        shouldUpdateUI = true;
        document.Touch(this);
    }

    /// <param name="notBeingActuallySelected">The block isn't part of the selection.</param>
    public void ShowAsSelected(bool notBeingActuallySelected = false)
    {
        selected |= !notBeingActuallySelected;
        isShownAsSelected = notBeingActuallySelected;
        shouldUpdateUI = true;
    }

    public void ShowAsDeselected()
    {
        selected = isShownAsSelected = false;
        shouldUpdateUI = true;
    }

    /// <summary>Moves the beat to the nearest of so many parts of a beat.</summary>
    public void SnapBeatToGrid(int denominator)
    {
        if (!levelEvent.usesBeat)
            return;
        beat = MathF.Round(beat * denominator) / denominator;
        // The nearest one can be the first of the next bar.
        levelEvent.barAndBeat = document.bars.Fix(levelEvent.barAndBeat);
    }

    /// <summary>Runs on a double click.</summary>
    public virtual void OnDoubleClick(EditorModel editor) { }

    /// <summary>Where the block lies at the present zoom.</summary>
    public virtual BlockPlace Measure(TimelineGrid grid) => At(grid, levelEvent.y, Math.Min(grid.cellWidth, IconCell));

    /// <summary>Fills the block's element, which may have shown another block of this kind before.</summary>
    internal void ShowOn(BlockElement on, TimelineGrid grid)
    {
        on.Begin(this);
        var length = isBase ? 0 : duration * grid.cellWidth;
        on.ShowDuration(length + 1 - on.rectTransform.width);
        if (!isBase)
            Draw(on, grid);
        on.Finish(this);
    }

    /// <summary>Draws what is on the block. By default, that is the icon of the event.</summary>
    protected virtual void Draw(BlockElement on, TimelineGrid grid) => on.AddIcon(Icon());

    protected Sprite? Icon(string suffix = "", bool tryGetPrimary = false) =>
        BlockElement.GetIconFromName(levelEvent.name + suffix, tryGetPrimary);

    /// <summary>Draws the icon in the colour that the event gives to something, with its border.</summary>
    protected void DrawTinted(BlockElement on, Color? tint, BorderType? border, ColorOrPalette borderColor)
    {
        if (border is BorderType.Outline or BorderType.Glow)
            on.AddIcon(Icon($"_{border}"), borderColor.ToColor(document.colorPalette));
        var color = tint ?? Color.white;
        // Transparent colours look pale.
        var paleness = 1 - color.a;
        on.AddIcon(Icon(tryGetPrimary: true), new Color(color.r + paleness, color.g + paleness, color.b + paleness));
    }

    /// <summary>An order from front to back: each line of the block shows the place of its room.</summary>
    protected static void DrawOrder(BlockElement on, int[] order)
    {
        var line = on.rectTransform.height / order.Length;
        for (var i = 0; i < order.Length; i++)
            on.AddPicture(
                Resources.FindSprite($"UI/ToolsDark/order{Math.Max(0, Array.IndexOf(order, i)) + 1}"),
                on.rectTransform.width / 2,
                (i + 0.5f) * line
            );
    }

    /// <summary>The event was undone: the block stands for another state of it now.</summary>
    internal void Become(LevelEvent_Base other)
    {
        levelEvent = other;
        other.tab = tab;
        shouldUpdateUI = true;
    }

    protected BlockPlace At(TimelineGrid grid, int line, float width, int lines = 1) =>
        new(grid.GetPosXFromBarAndBeat(levelEvent.barAndBeat), line * grid.cellHeight, width, lines * grid.cellHeight);

    /// <summary>The line of a decoration's event: that of the decoration on the page of its room.</summary>
    protected int SpriteLine => isBase ? levelEvent.y : LineInRoom(document.spritesData, levelEvent.row);

    private static int LineInRoom<T>(List<T> all, int place)
        where T : LevelEvent_Base
    {
        if (place < 0 || place >= all.Count)
            return 0;
        var room = all[place].room;
        var line = 0;
        for (var i = 0; i < place; i++)
            if (all[i].room == room)
                line++;
        return line;
    }
}
