using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A text field. It takes keys from the frame after it got the focus, so that the key press that opened it isn't typed into it.
/// </summary>
public partial class InputField : Selectable, IPointerClick, IBeginDrag, IDrag, IEndDrag
{
    private const float BlinkSeconds = .5f;
    private const char Mask = '•';

    private string text_ = "";
    private int caret;
    private int anchor;

    /// <summary>What the last press selected: a place between two letters, a word or a paragraph. A drag and Shift add more of its kind.</summary>
    private (int Start, int End) pressed;

    /// <summary>The number of clicks so far at this place, or 0 for the one that selected the whole text.</summary>
    private int clicks;

    /// <summary>The pointer selects until the text changes. After that it would mark other letters, and the next key would replace them.</summary>
    private bool isSelecting;
    private int limit;
    private int focusedSince;
    private double blinkStart;
    private Vector2 textPlace;
    private string shownComposition = "";
    private WidgetLook? typingLook;
    private WidgetLook? idleLook;
    private ContentType contentType_;

    /// <summary>The element that shows the text. Its parent clips it.</summary>
    public Text textComponent { get; set; } = null!;

    /// <summary>The area for the text within the frame. <c>textArea.Fill(2, 2, 2, 2)</c> changes the margins.</summary>
    public RectTransform textArea => (RectTransform)textComponent.transform.parent!;

    /// <summary>Shown while the field is empty.</summary>
    public Graphic? placeholder { get; set; }

    internal TextCaret? Caret { get; set; }

    public ContentType contentType
    {
        get => contentType_;
        set
        {
            contentType_ = value;
            ShowText();
        }
    }

    public LineType lineType { get; set; }
    public bool readOnly { get; set; }

    /// <summary>When true, the whole text is selected when the field gets the focus.</summary>
    public bool selectAllOnFocus { get; set; } = true;

    /// <summary>The maximum number of characters, or 0 for no limit. It cuts texts set by code too.</summary>
    public int characterLimit
    {
        get => limit;
        set
        {
            limit = Math.Max(0, value);
            if (limit > 0 && text_.Length > limit)
                text = text_;
        }
    }

    /// <summary>
    /// Filters each typed or pasted character, in place of the content type. It gets the text, the index and the character, and returns the
    /// character to insert, or '\0' for none.
    /// </summary>
    public Func<string, int, char, char>? onValidateInput { get; set; }

    /// <summary>Called after every change, by the player or by code.</summary>
    public Action<string>? onValueChanged { get; set; }

    /// <summary>Called when the editing ends. The position of the caret can still be read.</summary>
    public Action<string>? onEndEdit { get; set; }

    public string text
    {
        get => text_;
        set => SetText(value, notify: true);
    }

    /// <summary>The text from before the editing. Escape restores it in fields for numbers and other values, but not in those for texts.</summary>
    public string lastValue { get; private set; } = "";

    /// <summary>True while the field has the caret.</summary>
    public bool isFocused { get; private set; }

    /// <summary>The text was changed since the editing began or since it was handed over.</summary>
    public bool hasNews => isFocused && text_ != lastValue;

    public int caretPosition
    {
        get => caret;
        set => caret = anchor = Math.Clamp(value, 0, text_.Length);
    }

    /// <summary>The end of the selection that stays when the caret moves.</summary>
    public int selectionAnchorPosition
    {
        get => anchor;
        set => anchor = Math.Clamp(value, 0, text_.Length);
    }
    public int selectionFocusPosition
    {
        get => caret;
        set => caret = Math.Clamp(value, 0, text_.Length);
    }
    public bool hasSelection => caret != anchor;

    /// <summary>The text that an input method is composing, shown at the caret.</summary>
    public string composition => isFocused ? Input.composition : "";

    public void SetSilently(string value) => SetText(value, notify: false);

    /// <summary>Selects the field and starts the editing.</summary>
    public void ActivateInputField()
    {
        if (isFocused || !isActiveAndEnabled || !isInteractable)
            return;
        Select();
        if (isFocused)
            return;
        isFocused = true;
        focusedSince = Time.frameCount;
        blinkStart = Time.unscaledTime;
        StartAnew();
        if (selectAllOnFocus)
            SelectAll();
        else
            caretPosition = text_.Length;
        TellInputMethod();
        ShowState();
        ShowText();
    }

    /// <summary>Hands over what was typed so far, as at the end of the editing. The focus and the caret stay.</summary>
    public void HandOver()
    {
        if (!hasNews)
            return;
        OnEndEdit();
        onEndEdit?.Invoke(text_);
        StartAnew();
    }

    /// <summary>The editing goes on as if it had begun with the present text. Escape goes back to this one.</summary>
    public void StartAnew()
    {
        lastValue = text_;
        leftByDeletion = null;
    }

    /// <summary>Ends the editing and calls <see cref="onEndEdit"/>.</summary>
    public void DeactivateInputField()
    {
        if (!isFocused)
            return;
        TakeComposition();
        isFocused = false;
        App.window?.StopTextInput();
        OnEndEdit();
        onEndEdit?.Invoke(text_);
        // A listener may have started the editing again.
        if (isFocused)
            return;
        anchor = caret;
        ShowState();
        ShowText();
    }

    /// <summary>
    /// True if the content type allows a character at this index. A number can have digits, a minus at its start and, if it takes
    /// fractions, one point.
    /// </summary>
    public bool Fits(string text, int index, char c) =>
        contentType_ is not (ContentType.Integer or ContentType.Decimal)
        || !text.AsSpan(index).StartsWith("-")
            && (char.IsAsciiDigit(c) || c == '-' && index == 0 || c == '.' && takesFractions && !text.Contains('.'));

    public void SelectAll()
    {
        anchor = 0;
        caret = text_.Length;
    }

    /// <summary>Sets the looks for the field with and without the focus.</summary>
    public void SetLooks(WidgetLook whenTyping, WidgetLook whenIdle)
    {
        typingLook = whenTyping;
        idleLook = whenIdle;
        ShowState();
    }

    public override void ShowState()
    {
        if (typingLook is not null && look != (isFocused ? typingLook : idleLook))
            look = isFocused ? typingLook : idleLook;
        else
            base.ShowState();
    }

    public override void OnSelectionChange(bool selected)
    {
        base.OnSelectionChange(selected);
        if (selected)
            ActivateInputField();
        else
            DeactivateInputField();
    }

    public override void OnPointerDown(PointerEvent e)
    {
        // The click that selects the whole text doesn't set the caret as well.
        var setsCaret = isFocused || !selectAllOnFocus;
        base.OnPointerDown(e);
        if (e.button != 0 || !isFocused)
            return;
        TakeComposition();
        isSelecting = true;
        clicks = setsCaret ? e.clickCount : 0;
        if (setsCaret)
            SelectFrom(e.position);
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.button == 0)
            ActivateInputField();
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (e.button != 0)
            return;
        ActivateInputField();
        if (clicks == 0 && isSelecting)
            SelectFrom(e.pressPosition);
    }

    public void OnDrag(PointerEvent e)
    {
        if (e.button == 0 && isFocused && isSelecting)
            SelectUpTo(e.position);
    }

    public void OnEndDrag(PointerEvent e) { }

    /// <summary>The number that is being typed may have a point.</summary>
    protected virtual bool takesFractions => contentType_ == ContentType.Decimal;

    /// <summary>Lets a derived field correct its text before listeners are told.</summary>
    protected virtual void OnEndEdit() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        textPlace = textComponent.rectTransform.anchoredPosition;
        textComponent.isScrolled = true;
        ShowText();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        DeactivateInputField();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isFocused || focusedSince == Time.frameCount)
            return;
        if (!isInteractable)
        {
            DeactivateInputField();
            return;
        }
        // While an input method is composing, it gets all keys, including the one that ends it.
        var composing = composition.Length > 0 || shownComposition.Length > 0;
        Insert(Input.typedText);
        // The first letter that is composed replaces what is selected, as a typed one does.
        if (composition.Length > 0 && !readOnly)
            DeleteSelection();
        if (!composing)
            TakeKeys();
        if (shownComposition != composition)
            ShowText();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (Caret is null)
            return;
        var blink = (Time.unscaledTime - blinkStart) % (2 * BlinkSeconds) < BlinkSeconds;
        Caret.Show(this, isFocused && blink);
        if (isFocused)
            KeepCaretInView();
    }

    internal int ShownCaret => caret + shownComposition.Length;

    /// <summary>The caret stands behind the last letter of a full line, and not before the first one of the next.</summary>
    internal bool EndsLine { get; private set; }

    /// <summary>Selects what was pressed, or with Shift everything from the anchor up to there.</summary>
    private void SelectFrom(Vector2 screen)
    {
        pressed = Input.shift ? (anchor, anchor) : PartAt(CaretAt(screen, out _));
        SelectUpTo(screen);
        blinkStart = Time.unscaledTime;
    }

    private void SelectUpTo(Vector2 screen)
    {
        var place = CaretAt(screen, out var endsLine);
        var (start, end) = PartAt(place);
        (anchor, caret) = start < pressed.Start ? (pressed.End, start) : (pressed.Start, Math.Max(end, pressed.End));
        EndsLine = endsLine && caret == place;
    }

    /// <summary>What the clicks so far select at a place.</summary>
    private (int Start, int End) PartAt(int place) =>
        clicks switch
        {
            < 2 => (place, place),
            2 => WordAt(place),
            _ => ParagraphAt(place),
        };

    private int CaretAt(Vector2 screen, out bool endsLine) =>
        Math.Clamp(textComponent.layout.CaretAt(textComponent.rectTransform.ScreenToLocal(screen), out endsLine), 0, text_.Length);

    private void SetText(string? value, bool notify)
    {
        value = (value ?? "").Replace("\r", "");
        if (lineType == LineType.SingleLine)
            value = value.Replace('\n', ' ');
        if (value.Length > MaxCharacters)
            value = value[..(char.IsHighSurrogate(value[MaxCharacters - 1]) ? MaxCharacters - 1 : MaxCharacters)];
        if (value == text_)
            return;
        var place = isFocused ? EndOfChange(text_, value) : caret;
        text_ = value;
        caretPosition = place;
        isSelecting = false;
        ShowText();
        if (notify)
            onValueChanged?.Invoke(value);
    }

    /// <summary>Where the part of the new text ends that the old one doesn't have. Whoever takes back a step goes on there.</summary>
    private static int EndOfChange(string before, string now)
    {
        var start = before.AsSpan().CommonPrefixLength(now);
        var same = 0;
        while (same < Math.Min(before.Length, now.Length) - start && before[^(same + 1)] == now[^(same + 1)])
            same++;
        return now.Length - same;
    }

    private void ShowText()
    {
        if (textComponent is null)
            return;
        shownComposition = composition;
        var shown = contentType_ == ContentType.Password ? new string(Mask, text_.Length) : text_;
        textComponent.text = shownComposition.Length > 0 ? shown.Insert(Math.Min(caret, shown.Length), shownComposition) : shown;
        placeholder?.gameObject.SetActive(textComponent.text.Length == 0);
        if (Created && !isFocused)
            textComponent.rectTransform.anchoredPosition = textPlace;
    }

    /// <summary>Scrolls the text so that the caret stays visible.</summary>
    private void KeepCaretInView()
    {
        var rect = textComponent.rectTransform;
        var view = textArea;
        var laid = textComponent.layout;
        // The caret is drawn one unit to the left of its position.
        var (low, high) = (view.rect.xMin + 1, view.rect.xMax);
        var moved = rect.anchoredX - textPlace.X;
        var zero = rect.localPosition.X - moved;
        var start = zero + rect.rect.xMin + (rect.width - laid.size.X) * ((int)textComponent.alignment % 3 / 2f);
        // After a deletion, the rest of the text moves back into the free space.
        moved = Math.Clamp(moved, MathF.Floor(MathF.Min(0, high - start - laid.size.X)), MathF.Ceiling(MathF.Max(0, low - start)));
        var place = zero + moved + laid.CaretX(Math.Min(ShownCaret, laid.characters.Count - 1), EndsLine);
        if (place < low)
            moved += MathF.Ceiling(low - place);
        else if (place > high)
            moved -= MathF.Ceiling(place - high);
        rect.anchoredX = textPlace.X + moved;
        if (lineType == LineType.SingleLine)
            return;
        var free = rect.localPosition.Y + rect.rect.yMax - laid.size.Y - view.rect.yMin;
        if (free > 0 && rect.anchoredY > textPlace.Y)
            rect.anchoredY = MathF.Max(textPlace.Y, rect.anchoredY - MathF.Floor(free));
        var line = laid.lines[laid.LineOf(Math.Min(ShownCaret, text_.Length), EndsLine)];
        var top = line.topY + rect.localPosition.Y;
        if (top > view.rect.yMax)
            rect.anchoredY -= top - view.rect.yMax;
        else if (top - line.height < view.rect.yMin)
            rect.anchoredY += view.rect.yMin - top + line.height;
    }

    private void TellInputMethod()
    {
        if (App.window is not { } window)
            return;
        var r = rectTransform.rect;
        var low = rectTransform.LocalToScreen(r.position);
        var high = rectTransform.LocalToScreen(r.position + r.size);
        window.StartTextInput(Rect.MinMax(low.X, low.Y, high.X, high.Y));
    }
}
