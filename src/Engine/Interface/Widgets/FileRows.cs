/*
 * Draws a long list with a small pool of Row objects that are moved and refilled as the view
 * scrolls. State is kept as indices into the entries, and clicks, arrow keys and typed letters all
 * end in Choose, which updates the chosen set, scrolls to the row, redraws and calls onChosen.
 * OnFrameEnd works out which rows the view covers, and Refresh binds the pool to them. The view
 * must be set before Show or the first frame end, and the owner has to call TakeKeys and
 * TakeLetters for the keyboard to work.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>The rows of a <see cref="FileList"/>, of which one or several are chosen. Only the visible rows have objects.</summary>
internal sealed class FileRows : Component
{
    public const float RowHeight = 12;

    /// <summary>Letters typed within this time belong to one name.</summary>
    private const double TypingSeconds = 1;

    /// <summary>
    /// Indices into entries, so they mean nothing once entries is replaced. The sorting gives
    /// Chosen the order of the list, not that of the clicks.
    /// </summary>
    private readonly SortedSet<int> chosen = [];
    private readonly List<Row> rows = [];
    private FolderContent.Entry[] entries = [];
    private int current = -1;

    /// <summary>The row at which a range of chosen rows began.</summary>
    private int rangeStart;
    private string typed = "";
    private double lastTyped;
    /// <summary>
    /// The first index and the number of rows that Refresh fills. With a count of 0, it makes no
    /// rows before the first frame end has measured the view.
    /// </summary>
    private (int first, int count) seen = (-1, 0);

    public ScrollView view { get; set; } = null!;

    /// <summary>When true, several rows can be chosen with Shift and Control.</summary>
    public bool many { get; set; }

    public Action? onChosen { get; set; }
    public Action? onDoubleClick { get; set; }

    /// <summary>The row that was chosen last.</summary>
    public FolderContent.Entry? Current => current < 0 ? null : entries[current];

    public List<FolderContent.Entry> Chosen => [.. chosen.Select(i => entries[i])];

    /// <summary>Shows other entries, and chooses the one with this name.</summary>
    public void Show(FolderContent.Entry[] next, string? name = null)
    {
        entries = next;
        chosen.Clear();
        current = -1;
        rangeStart = 0;
        typed = "";
        view.content.SetSize(height: entries.Length * RowHeight);
        view.Offset = Vector2.Zero;
        // Needed even though Choose redraws: without a matching name, Choose gets -1 and returns
        // at once, and the rows would still show the old entries.
        Refresh();
        Choose(Array.FindIndex(entries, e => e.name == name));
    }

    public void ChooseNone()
    {
        // The current row and the start of the range stay, so the arrow keys go on from there.
        // onChosen isn't called.
        chosen.Clear();
        Refresh();
    }

    public void TakeKeys()
    {
        // One row less than fit whole, so that a row of the old page stays in view: a height of
        // 100 fits 8 rows and moves by 7.
        var page = Math.Max(1, (int)(view.viewport.height / RowHeight) - 1);
        if (KeyRepeat.Pressed(Key.Down))
            Choose(Math.Min(current + 1, entries.Length - 1), Input.shift);
        if (KeyRepeat.Pressed(Key.Up))
            Choose(Math.Max(current - 1, 0), Input.shift);
        if (KeyRepeat.Pressed(Key.PageDown))
            Choose(Math.Min(current + page, entries.Length - 1), Input.shift);
        if (KeyRepeat.Pressed(Key.PageUp))
            Choose(Math.Max(current - page, 0), Input.shift);
    }

    /// <summary>Chooses the first name that begins with the typed letters.</summary>
    public void TakeLetters()
    {
        if (Input.GetKeyDown(Key.Home))
            Choose(0, Input.shift);
        if (Input.GetKeyDown(Key.End))
            Choose(entries.Length - 1, Input.shift);
        if (many && (Input.control || Input.command) && Input.GetKeyDown(Key.A))
            ChooseAll();
        if (Input.typedText.Length == 0)
            return;
        // Each letter restarts the time. "r" and then "e" in time look for "re", from the top of
        // the list. Without a match, the choice stays but the letters still count.
        typed = Time.unscaledTime - lastTyped < TypingSeconds ? typed + Input.typedText : Input.typedText;
        lastTyped = Time.unscaledTime;
        Choose(Array.FindIndex(entries, e => e.name.StartsWith(typed, StringComparison.OrdinalIgnoreCase)));
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // The extra row covers the part that opens below when the top row is cut: a height of 96
        // fits 8 rows, but at offset 6 it touches 9.
        var now = ((int)(view.Offset.Y / RowHeight), (int)MathF.Ceiling(view.viewport.height / RowHeight) + 1);
        if (now == seen)
            return;
        seen = now;
        Refresh();
    }

    private void Click(int index, int count)
    {
        // The first click has already chosen the row. If it took the row out with Control, the
        // second one puts it back instead of opening it.
        if (count == 2 && chosen.Contains(index))
            onDoubleClick?.Invoke();
        else
            Choose(index, Input.shift, Input.control || Input.command);
    }

    private void ChooseAll()
    {
        for (var i = 0; i < entries.Length; i++)
            chosen.Add(i);
        Refresh();
        onChosen?.Invoke();
    }

    private void Choose(int index, bool upTo = false, bool too = false)
    {
        // Callers rely on this for searches that found nothing and for empty lists, where Down
        // gives -1.
        if (index < 0 || index >= entries.Length)
            return;
        current = index;
        if (!many || !too)
            chosen.Clear();
        // The start of the range stays, so the next Shift measures from the same row: after a
        // click on 3, Shift on 6 gives 3 to 6, and then Shift on 1 gives 1 to 3.
        if (many && upTo)
            for (var i = Math.Min(index, rangeStart); i <= Math.Max(index, rangeStart); i++)
                chosen.Add(i);
        else
        {
            rangeStart = index;
            // The index can only be there already if Control kept the set, so this is what lets
            // Control take a row out again.
            if (!chosen.Add(index))
                chosen.Remove(index);
        }
        var room = view.viewport.height;
        // Scrolls no further than needed to show the whole row. For row 20 and a height of 100,
        // the offset is kept between 152 and 240: 0 becomes 152, 300 becomes 240, and 200 stays.
        view.Offset = new Vector2(0, Math.Clamp(view.Offset.Y, MathF.Max(0, (index + 1) * RowHeight - room), index * RowHeight));
        Refresh();
        onChosen?.Invoke();
    }

    private void Refresh()
    {
        var (first, count) = seen;
        while (rows.Count < count)
            rows.Add(Row.Make(this));
        for (var i = 0; i < rows.Count; i++)
        {
            // Rows past the end of the list, or left over from a taller view, are hidden and kept
            // for later use.
            var isSeen = i < count && first + i < entries.Length;
            rows[i].gameObject.SetActive(isSeen);
            if (isSeen)
                rows[i].Show(first + i, entries[first + i], chosen.Contains(first + i));
        }
    }

    private sealed class Row : Selectable, IPointerClick
    {
        private static readonly ColorSet plain = new(Color.clear, Color.white.WithAlpha(.5f), Color.white, Color.clear, Color.clear);

        private FileRows list = null!;
        private Image icon = null!;
        private Text label = null!;
        private int index;

        public static Row Make(FileRows list) =>
            GameObject.Assemble(() =>
            {
                var ground = Image.Make(list.view.content, "Row", Theme.Frame("list_pointed"), ImageType.Sliced);
                ground.rectTransform.PutAcross(1, 0, RowHeight);
                var icon = Image.Make(ground.transform, "Icon");
                icon.catchesPointer = false;
                var label = Text.Make(ground.transform, "Name", "", TextAnchor.MiddleLeft, Theme.Ink);
                label.rectTransform.Fill(18, 0, 2, 0);
                label.wrap = false;
                label.richText = false;
                return ground.gameObject.AddComponent<Row>(r =>
                {
                    r.list = list;
                    r.icon = icon;
                    r.label = label;
                    r.canBeSelected = false;
                });
            });

        public void Show(int number, FolderContent.Entry entry, bool isChosen)
        {
            // The same object shows another entry after scrolling, so a click must report the
            // number set last.
            index = number;
            rectTransform.anchoredY = -number * RowHeight;
            var folderIcon = isChosen ? "open" : "folder";
            var picture = Resources.LoadSprite("UI/Tools", entry.isFolder ? folderIcon : "new");
            icon.sprite = picture;
            // Centres the picture in a column 11 wide that begins at 3: a width of 7 is put at 5.
            icon.rectTransform.Put(TextAnchor.MiddleLeft, 3 + (11 - picture.width) / 2, -1, picture.width, picture.height);
            // A name with a line break would not fit the height of a row. Only the label changes,
            // and searches still use the real name.
            label.text = entry.name.ReplaceLineEndings(" ");
            colors = isChosen ? ColorSet.White : plain;
        }

        public void OnPointerClick(PointerEvent e)
        {
            if (e.button == 0)
                list.Click(index, e.clickCount);
        }
    }
}
