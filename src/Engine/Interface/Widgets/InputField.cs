using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A text that the player edits. It takes keys from the frame after it got the keyboard: the press that opened it is not typed into it.
/// </summary>
public partial class InputField : Selectable, IPointerClick, IBeginDrag, IDrag, IEndDrag
{
    private const float BlinkSeconds = .5f;
    private const char Mask = '•';

    private string text_ = "";
    private int caret;
    private int anchor;
    private int limit;
    private int focusedSince;
    private double blinkStart;
    private Vector2 textPlace;
    private string shownComposition = "";
    private WidgetLook? typingLook;
    private WidgetLook? idleLook;
    private ContentType contentType_;

    /// <summary>Shows the text, within the clip of its parent.</summary>
    public Text textComponent { get; set; } = null!;

    /// <summary>The room for the text within the frame: <c>textArea.Fill(2, 2, 2, 2)</c> changes the margins.</summary>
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

    /// <summary>Selects everything when it gets the keyboard.</summary>
    public bool selectAllOnFocus { get; set; } = true;

    /// <summary>Most characters; 0 is no limit. It cuts what code sets too.</summary>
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
    /// Asked for each typed or pasted character, in place of the content type: the text, the place and the character give the one to take,
    /// or '\0' for none.
    /// </summary>
    public Func<string, int, char, char>? onValidateInput { get; set; }

    /// <summary>Every change, by hand or by code.</summary>
    public Action<string>? onValueChanged { get; set; }

    /// <summary>Return was pressed, the field was left, or code says so. The caret can still be read.</summary>
    public Action<string>? onEndEdit { get; set; }

    public string text
    {
        get => text_;
        set => SetText(value, notify: true);
    }

    /// <summary>What stood there when the editing began. Escape brings it back.</summary>
    public string lastValue { get; private set; } = "";

    /// <summary>The caret is in it.</summary>
    public bool isFocused { get; private set; }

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

    /// <summary>What an input method is putting together, shown at the caret.</summary>
    public string composition => isFocused ? Input.composition : "";

    public void SetSilently(string value) => SetText(value, notify: false);

    /// <summary>Gives it the keyboard, as selecting it does.</summary>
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
        lastValue = text_;
        if (selectAllOnFocus)
            SelectAll();
        else
            caretPosition = text_.Length;
        TellInputMethod();
        ShowState();
        ShowText();
    }

    /// <summary>Takes the keyboard away; the end of the edit is told.</summary>
    public void DeactivateInputField()
    {
        if (!isFocused)
            return;
        isFocused = false;
        App.window?.StopTextInput();
        OnEndEdit();
        onEndEdit?.Invoke(text_);
        // Whoever listened may have opened it again.
        if (isFocused)
            return;
        anchor = caret;
        ShowState();
        ShowText();
    }

    /// <summary>Whether the content type takes a character at this place. Numbers: digits, a minus at the start, one point in decimals.</summary>
    public bool Fits(string text, int index, char c) =>
        contentType_ is not (ContentType.Integer or ContentType.Decimal)
        || !text.AsSpan(index).StartsWith("-")
            && (char.IsAsciiDigit(c) || c == '-' && index == 0 || c == '.' && contentType_ == ContentType.Decimal && !text.Contains('.'));

    public void SelectAll()
    {
        anchor = 0;
        caret = text_.Length;
    }

    /// <summary>Looks with and without the caret.</summary>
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
        var typing = isFocused;
        base.OnPointerDown(e);
        if (e.button != 0 || !typing)
            return;
        caret = CaretAt(e.position);
        if (!Input.shift)
            anchor = caret;
        if (e.clickCount == 2)
            SelectWord();
        if (e.clickCount > 2)
            SelectAll();
        blinkStart = Time.unscaledTime;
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
        if (!Input.shift)
            anchor = CaretAt(e.pressPosition);
    }

    public void OnDrag(PointerEvent e)
    {
        if (e.button == 0 && isFocused)
            caret = CaretAt(e.position);
    }

    public void OnEndDrag(PointerEvent e) { }

    /// <summary>For kinds of fields that put their text right before anybody hears of it.</summary>
    protected virtual void OnEndEdit() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        textPlace = textComponent.rectTransform.anchoredPosition;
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
        // While an input method is at work all keys belong to it, and so does the one that ends it.
        var composing = composition.Length > 0 || shownComposition.Length > 0;
        Insert(Input.typedText);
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

    private int CaretAt(Vector2 screen) =>
        Math.Clamp(textComponent.layout.CaretAt(textComponent.rectTransform.ScreenToLocal(screen)), 0, text_.Length);

    private void SetText(string? value, bool notify)
    {
        value = (value ?? "").Replace("\r", "");
        if (lineType == LineType.SingleLine)
            value = value.Replace('\n', ' ');
        if (value.Length > MostCharacters)
            value = value[..(char.IsHighSurrogate(value[MostCharacters - 1]) ? MostCharacters - 1 : MostCharacters)];
        if (value == text_)
            return;
        text_ = value;
        caret = Math.Min(caret, value.Length);
        anchor = Math.Min(anchor, value.Length);
        ShowText();
        if (notify)
            onValueChanged?.Invoke(value);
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

    /// <summary>A line longer than the field moves under its frame.</summary>
    private void KeepCaretInView()
    {
        var rect = textComponent.rectTransform;
        var view = textArea;
        var laid = textComponent.layout;
        // The caret stands at the left of its place.
        var (low, high) = (view.rect.xMin + 1, view.rect.xMax);
        var moved = rect.anchoredX - textPlace.X;
        var zero = rect.localPosition.X - moved;
        var start = zero + rect.rect.xMin + (rect.width - laid.size.X) * ((int)textComponent.alignment % 3 / 2f);
        // Where something was deleted, the rest comes back into the free room.
        moved = Math.Clamp(moved, MathF.Floor(MathF.Min(0, high - start - laid.size.X)), MathF.Ceiling(MathF.Max(0, low - start)));
        var place = zero + moved + laid.CaretX(Math.Min(ShownCaret, laid.characters.Count - 1));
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
        var line = laid.lines[laid.LineOf(Math.Min(ShownCaret, text_.Length))];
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
