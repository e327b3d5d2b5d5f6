using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A drop-down list. Its lines exist only while it is open, and lie above everything else. The pointer or the arrow keys mark a line, and a
/// click or Return chooses it.
/// </summary>
public class Dropdown : Selectable, IPointerClick
{
    public const float LineHeight = 12;
    private const int ListOrder = 30000;

    // Space inside of the open list's frame, its line included: on the side of the box, and on the other side
    private const float NearGap = 2;
    private const float FarGap = 3;

    private readonly List<DropdownOption> options_ = [];
    private readonly List<Image> lines = [];
    private int value_;
    private Canvas? list;
    private ScrollView? view;
    private int marked;
    private int keyFrame;
    private (float, int, int) openedAt;

    /// <summary>The text that shows the chosen entry.</summary>
    public Text? captionText { get; set; }
    public Image? captionImage { get; set; }

    /// <summary>The maximum height of the open list. A taller one scrolls.</summary>
    public float maxHeight { get; set; } = 8 * LineHeight + NearGap + FarGap;

    /// <summary>The font of the entries. Null takes the caption's font.</summary>
    public Font? itemFont { get; set; }
    public int itemFontSize { get; set; } = 8;

    /// <summary>The looks of the box while the list is open and while it is closed.</summary>
    public (WidgetLook open, WidgetLook closed)? looks { get; set; }

    public IReadOnlyList<DropdownOption> options => options_;
    public bool isOpen => list.Exists();

    /// <summary>The background images of the open list's lines, in order.</summary>
    public IReadOnlyList<Image> itemBackgrounds => lines;

    /// <summary>The index of the chosen entry. A change by code calls <see cref="onValueChanged"/> too.</summary>
    public int value
    {
        get => value_;
        set => Set(value, notify: true);
    }

    public Action<int>? onValueChanged { get; set; }
    public Action? onOpened { get; set; }

    public void SetSilently(int value) => Set(value, notify: false);

    public void AddOptions(IEnumerable<DropdownOption> more)
    {
        Hide();
        options_.AddRange(more);
        RefreshShownValue();
    }

    public void AddOptions(IEnumerable<string> more) => AddOptions(more.Select(t => new DropdownOption(t)));

    /// <summary>
    /// Replaces all options. If they are the same as before, an open list stays open: the click that opened it can also have ended the change
    /// of a field, after which its form is filled anew.
    /// </summary>
    public void SetOptions(IEnumerable<string> texts)
    {
        string[] wanted = [.. texts];
        if (options_.Select(static option => option.text).SequenceEqual(wanted))
            return;
        options_.Clear();
        value_ = 0;
        AddOptions(wanted);
    }

    public void RefreshShownValue()
    {
        var chosen = value_ >= 0 && value_ < options_.Count ? options_[value_] : null;
        if (captionText is not null)
            captionText.text = chosen?.text ?? "";
        if (captionImage is null)
            return;
        captionImage.sprite = chosen?.picture;
        captionImage.gameObject.SetActive(chosen?.picture is not null);
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.button == 0 && isInteractable)
            Show();
    }

    public void Show()
    {
        if (isOpen || !isActiveAndEnabled || options_.Count == 0 || canvas is not { } ground)
            return;
        list = OpenList(ground);
        openedAt = (ground.scaleFactor, Screen.width, Screen.height);
        if (looks is { } l)
            look = l.open;
        onOpened?.Invoke();
    }

    public void Hide()
    {
        if (!isOpen)
            return;
        list!.gameObject.Destroy();
        list = null;
        lines.Clear();
        if (looks is { } l)
            look = l.closed;
    }

    /// <summary>A click in the open list ends the selection of the box, so the box selects itself again.</summary>
    public override void OnSelectionChange(bool selected)
    {
        base.OnSelectionChange(selected);
        if (selected || !isOpen || !isActiveAndEnabled || EventSystem.selected is not null)
            return;
        ChosenByPointer = true;
        Select();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        RefreshShownValue();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The list doesn't follow when the screen changes its size.
        if (isOpen && canvas is { } ground && openedAt != (ground.scaleFactor, Screen.width, Screen.height))
            Hide();
    }

    /// <summary>Keys act at the end of the frame, so that for everybody else the list was still open when the key went down.</summary>
    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!isOpen)
            return;
        if (KeyRepeat.Pressed(Key.Down))
            MarkNext(1);
        else if (KeyRepeat.Pressed(Key.Up))
            MarkNext(-1);
        // An arrow that is still held may move the mark in the same frame.
        if (Input.GetKeyDown(Key.Escape))
            Hide();
        else if ((Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter)) && options_[marked].selectable)
            Choose(marked);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Hide();
    }

    private Canvas? canvas => rectTransform.canvas;
    private float WholeHeight => options_.Count * LineHeight + NearGap + FarGap;

    private void Set(int wanted, bool notify)
    {
        wanted = Math.Clamp(wanted, 0, Math.Max(0, options_.Count - 1));
        if (wanted == value_)
            return;
        value_ = wanted;
        RefreshShownValue();
        if (notify)
            onValueChanged?.Invoke(wanted);
    }

    /// <summary>Opens the list on a canvas of its own that covers the screen. A click beside the list closes it.</summary>
    private Canvas OpenList(Canvas ground) =>
        GameObject.Assemble(() =>
        {
            var top = Canvas.Make(name + " list", null, ListOrder, ground.scaleFactor);
            if (ground.mode != CanvasMode.Screen)
            {
                top.mode = CanvasMode.Camera;
                top.camera = ground.camera;
                top.sortingLayer = ground.sortingLayer;
                top.planeDistance = ground.planeDistance;
                top.gameObject.layer = gameObject.layer;
            }
            else
            {
                top.referenceSize = ground.referenceSize;
            }
            var catcher = Image.Make(top.transform, "Catcher");
            catcher.rectTransform.Fill();
            catcher.color = Color.clear;
            catcher.gameObject.AddComponent<Button>(b =>
            {
                b.canBeSelected = false;
                b.onClick = Hide;
            });

            var place = RectTransform.Make("List", top.transform);
            var under = PlaceList(top, place);
            // The frame has no line on the side of the box.
            var frame = Image.Make(place, "Frame", Theme.Frame("list"), ImageType.Sliced);
            frame.rectTransform.Fill();
            frame.transform.localScale = new Vector3(1, under ? 1 : -1, 1);
            FillList(place, under);
            return top;
        });

    /// <summary>Places the list under the box, or above it if there is more room. Returns true for under.</summary>
    private bool PlaceList(Canvas top, RectTransform place)
    {
        var box = rectTransform.rect;
        var low = ToLocal(top, new Vector2(box.xMin, box.yMin));
        var high = ToLocal(top, new Vector2(box.xMax, box.yMax));
        var (below, above) = (low.Y - top.rectTransform.rect.yMin, top.rectTransform.rect.yMax - high.Y);
        var wanted = MathF.Min(WholeHeight, maxHeight);
        var under = below >= wanted || below >= above;
        var height = MathF.Min(wanted, MathF.Max(LineHeight + NearGap + FarGap, under ? below : above));
        place.pivot = new Vector2(0, under ? 1 : 0);
        place.anchorMin = place.anchorMax = new Vector2(.5f);
        place.sizeDelta = new Vector2(high.X - low.X, height);
        place.anchoredPosition = new Vector2(low.X, under ? low.Y : high.Y);
        return under;
    }

    private Vector2 ToLocal(Canvas top, Vector2 local) => top.rectTransform.ScreenToLocal(rectTransform.LocalToScreen(local));

    private void FillList(RectTransform place, bool under)
    {
        var hidden = MathF.Max(0, WholeHeight - place.height);
        var bar = hidden > .01f;
        view = UI.ScrollView(place, "View", bar);
        ((RectTransform)view.transform).Fill(1, under ? FarGap : NearGap, bar ? 2 : 1, under ? NearGap : FarGap);
        view.content.SetSize(height: options_.Count * LineHeight);
        view.draggable = false;
        view.scrollSensitivity = 2 * LineHeight;
        marked = value_;
        var font = itemFont ?? captionText?.font;
        for (var i = 0; i < options_.Count; i++)
            AddLine(view.content, i, font);
        view.Offset = new Vector2(0, Math.Clamp((value_ - 2) * LineHeight, 0, hidden));
    }

    private void AddLine(RectTransform content, int index, Font? font)
    {
        var option = options_[index];
        var line = Image.Make(content, "Item Background");
        line.rectTransform.PutAcross(1, -index * LineHeight, LineHeight);
        lines.Add(line);
        // The same indentation as the text of the box.
        var left = 4f;
        if (option.picture is { } picture)
        {
            var icon = Image.Make(line.transform, "Item Image", picture);
            icon.catchesPointer = false;
            icon.rectTransform.Put(TextAnchor.MiddleLeft, left, 0, picture.width, picture.height);
            left += picture.width + 2;
        }
        var label = Text.Make(
            UI.Clip(line.transform, left, 0, index == value_ ? 9 : 1, 0),
            "Item Label",
            option.text,
            TextAnchor.MiddleLeft,
            Theme.Ink
        );
        label.rectTransform.Fill();
        label.wrap = false;
        label.shorten = true;
        label.fontSize = itemFontSize;
        if (font is not null)
            label.font = font;
        if (index == value_)
        {
            var dot = Image.Make(line.transform, "Item Checkmark");
            dot.color = Theme.Red;
            dot.catchesPointer = false;
            dot.rectTransform.Put(TextAnchor.MiddleRight, -4, 0, 4, 4);
        }
        line.gameObject.AddComponent<Line>(l =>
        {
            l.canBeSelected = false;
            l.colors = ColorsOf(index);
            l.interactable = option.selectable;
            l.onClick = () => Choose(index);
            l.onPointed = () =>
            {
                // When the keys scroll the list, another line comes under the resting pointer.
                if (Time.frameCount > keyFrame + 1)
                    Mark(index);
            };
        });
    }

    private ColorSet ColorsOf(int index)
    {
        var plain = options_[index].color ?? Color.clear;
        var shown = index == marked ? Theme.Yellow : plain;
        return ColorSet.All(shown) with { pressed = Theme.Yellow, disabled = plain };
    }

    private void MarkNext(int step)
    {
        var next = marked + step;
        while (next >= 0 && next < options_.Count && !options_[next].selectable)
            next += step;
        if (next < 0 || next >= options_.Count)
            return;
        Mark(next);
        keyFrame = Time.frameCount;
        view!.ScrollTo(lines[next].rectTransform);
    }

    private void Mark(int index)
    {
        var before = marked;
        marked = index;
        foreach (var changed in (ReadOnlySpan<int>)[before, index])
            lines[changed].GetComponent<Line>()!.colors = ColorsOf(changed);
    }

    private void Choose(int index)
    {
        Hide();
        value = index;
    }

    private sealed class Line : Button
    {
        public Action? onPointed;

        public override void OnPointerEnter(PointerEvent e)
        {
            base.OnPointerEnter(e);
            onPointed?.Invoke();
        }
    }
}
