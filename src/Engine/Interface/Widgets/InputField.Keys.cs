using System.Globalization;
using System.Numerics;
using System.Text;

namespace Zomvara.Engine;

// How keys and typed letters change the text and the caret
public partial class InputField
{
    /// <summary>Fewer letters that are deleted one by one are a corrected mistake. Undo doesn't have to bring them back.</summary>
    private const int ManyLetters = 5;

    // Deletions in a row count as one. These are the text before the first of them, and what the last one left.
    private string beforeDeletions = "";
    private string? leftByDeletion;

    /// <summary>Where the last change has left the caret. What is typed or deleted there belongs to the same step for undo.</summary>
    private int changedUpTo;

    private void TakeKeys()
    {
        // Some keyboard layouts have letters on Control and Alt together.
        var control = (Input.control || Input.command) && !Input.alt;
        if (control && Input.GetKeyDown(Key.A))
            SelectAll();
        if (control && Input.GetKeyDown(Key.C))
            Copy();
        if (control && Input.GetKeyDown(Key.X) && Copy() && !readOnly)
            DeleteSelection();
        if (control && KeyRepeat.Pressed(Key.V))
            InsertAsStep(lineType == LineType.MultiLineNewline ? Clipboard.text : Clipboard.text.Trim('\r', '\n'));
        if (KeyRepeat.Pressed(Key.Backspace))
            Delete(control ? WordStart(caret) : LastTyped(caret));
        if (KeyRepeat.Pressed(Key.Delete))
            Delete(control ? WordEnd(caret) : Letters.After(text_, caret));
        var (back, on) = textComponent.layout.ParagraphRunsLeft(caret) ? (Key.Right, Key.Left) : (Key.Left, Key.Right);
        if (KeyRepeat.Pressed(back))
        {
            var next = control ? WordStart(caret) : Letters.Before(text_, caret);
            Move(LeavesSelection ? Math.Min(caret, anchor) : next);
        }
        if (KeyRepeat.Pressed(on))
        {
            var next = control ? WordEnd(caret) : Letters.After(text_, caret);
            Move(LeavesSelection ? Math.Max(caret, anchor) : next);
        }
        if (KeyRepeat.Pressed(Key.Up) && lineType != LineType.SingleLine)
            MoveByLine(-1);
        if (KeyRepeat.Pressed(Key.Down) && lineType != LineType.SingleLine)
            MoveByLine(1);
        var laid = textComponent.layout;
        var isForAll = control || lineType == LineType.SingleLine;
        if (Input.GetKeyDown(Key.Home))
            Move(isForAll ? 0 : laid.lines[laid.LineOf(caret, EndsLine)].startCharIndex);
        if (Input.GetKeyDown(Key.End))
            Move(isForAll ? text_.Length : laid.LineEnd(laid.LineOf(caret, EndsLine)), endsLine: true);
        if (Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter))
        {
            if (lineType == LineType.MultiLineNewline && !control)
                InsertAsStep("\n");
            else
                DeactivateInputField();
        }
        else if (Input.GetKeyDown(Key.Escape))
        {
            if (!holdsFreeText)
                text = lastValue;
            DeactivateInputField();
        }
    }

    /// <summary>
    /// Whether the field holds words, and no number or other short value. Words are work: Escape keeps what was typed, and undo brings back what
    /// was deleted.
    /// </summary>
    private bool holdsFreeText => contentType_ == ContentType.Any && onValidateInput is null;

    /// <summary>Without Shift, the left and right arrows only move the caret to an end of the selection.</summary>
    private bool LeavesSelection => !Input.shift && hasSelection;

    private bool Copy()
    {
        if (!hasSelection || contentType_ == ContentType.Password)
            return false;
        Clipboard.text = text_[Math.Min(caret, anchor)..Math.Max(caret, anchor)];
        return true;
    }

    /// <summary>Undo can take back a new line or a pasted text, and leave what was typed before it.</summary>
    private void InsertAsStep(string inserted)
    {
        HandOverStep(text_);
        Insert(inserted);
    }

    /// <summary>Replaces the selection by the typed characters that the filter, the content type and the limit allow.</summary>
    private void Insert(string typed)
    {
        if (readOnly || typed.Length == 0)
            return;
        var (start, end) = (Math.Min(caret, anchor), Math.Max(caret, anchor));
        var left = new StringBuilder(text_, 0, start, text_.Length + typed.Length);
        var right = text_[end..];
        foreach (var typedChar in typed)
        {
            // Words of a pasted text stay apart where there can be no tab or line break.
            var isBlank = typedChar == '\t' || typedChar == '\n' && lineType != LineType.MultiLineNewline;
            var c = isBlank ? ' ' : typedChar;
            if (contentType_ is ContentType.Integer or ContentType.Decimal)
                c = PlainLetters.InNumber(c);
            if (char.IsControl(c) && c != '\n')
                continue;
            if (left.Length + right.Length + (char.IsHighSurrogate(c) ? 1 : 0) >= MaxCharacters)
                break;
            // On many keyboards, the numbers have a comma in place of the point. In a pasted number with both, it separates thousands.
            if (c == ',' && takesFractions && !typed.Contains('.'))
                c = '.';
            if (onValidateInput is { } filter)
                c = filter(left + right, left.Length, c);
            else if (contentType_ is ContentType.Integer or ContentType.Decimal && !Fits(left + right, left.Length, c))
                continue;
            if (c != '\0')
                left.Append(c);
        }
        // If no character was allowed, the selection stays.
        if (left.Length <= start)
            return;
        if (end - start > 1 || start != changedUpTo)
            HandOverStep(text_);
        Change(left + right, left.Length);
    }

    /// <summary>Whoever clicks elsewhere keeps what an input method is still composing.</summary>
    private void TakeComposition()
    {
        var composed = composition;
        if (composed.Length == 0)
            return;
        Input.composition = "";
        // Only a new start lets every input method forget it.
        App.window?.ForgetComposition();
        TellInputMethod();
        Insert(composed);
    }

    private int MaxCharacters => limit > 0 ? Math.Min(limit, TextLayout.MaxCharacters) : TextLayout.MaxCharacters;

    private void DeleteSelection()
    {
        if (!hasSelection)
            return;
        if (caret != changedUpTo)
            HandOverStep(text_);
        var (start, count) = (Math.Min(caret, anchor), Math.Abs(caret - anchor));
        if (text_ != leftByDeletion)
            beforeDeletions = text_;
        var left = text_.Remove(start, count);
        if (count > 1 || beforeDeletions.Length - left.Length >= ManyLetters)
            HandOverStep(beforeDeletions);
        leftByDeletion = left;
        Change(left, start);
    }

    /// <summary>
    /// Hands over the text as it was before a larger change, so that undo leads back there: one key can remove a long text. A field with one line
    /// may hold the name of a file or a tag, and half a name must not be taken for one. So its text isn't handed over before the typing ends.
    /// </summary>
    private void HandOverStep(string before)
    {
        if (!holdsFreeText || lineType == LineType.SingleLine)
            return;
        var (now, place, end) = (text_, caret, anchor);
        text_ = before;
        HandOver();
        (text_, caret, anchor) = (now, place, end);
    }

    private void Delete(int other)
    {
        if (readOnly)
            return;
        if (!hasSelection)
            anchor = other;
        DeleteSelection();
    }

    private void Change(string next, int caretAfter)
    {
        text_ = next;
        caret = anchor = changedUpTo = caretAfter;
        EndsLine = false;
        isSelecting = false;
        blinkStart = Time.unscaledTime;
        ShowText();
        onValueChanged?.Invoke(next);
    }

    private void Move(int to, bool endsLine = false)
    {
        caret = Math.Clamp(to, 0, text_.Length);
        EndsLine = endsLine;
        if (!Input.shift)
            anchor = caret;
        blinkStart = Time.unscaledTime;
    }

    private (int Start, int End) WordAt(int place)
    {
        // A number is one word, with its sign and its point.
        if (contentType_ is ContentType.Integer or ContentType.Decimal || double.TryParse(text_, CultureInfo.InvariantCulture, out _))
            return (0, text_.Length);
        var (start, end) = (place, place);
        while (start > 0 && Letters.IsOfWord(text_[start - 1]))
            start--;
        while (end < text_.Length && Letters.IsOfWord(text_[end]))
            end++;
        return (start, end);
    }

    private (int Start, int End) ParagraphAt(int place)
    {
        var end = text_.IndexOf('\n', place);
        return (text_.AsSpan(0, place).LastIndexOf('\n') + 1, end < 0 ? text_.Length : end);
    }

    /// <summary>
    /// Where the part of a letter begins that was typed last. Marks, such as the points of Hebrew letters, are typed one by one, but an emoji at
    /// once.
    /// </summary>
    private int LastTyped(int from)
    {
        var isEmoji = from > 0 && (char.IsLowSurrogate(text_[from - 1]) || text_[from - 1] is '\u20E3' or >= '\uFE00' and <= '\uFE0F');
        return isEmoji ? Letters.Before(text_, from) : Math.Max(0, from - 1);
    }

    private int WordStart(int from)
    {
        while (from > 0 && !Letters.IsOfWord(text_[from - 1]))
            from--;
        while (from > 0 && Letters.IsOfWord(text_[from - 1]))
            from--;
        return from;
    }

    private int WordEnd(int from)
    {
        while (from < text_.Length && Letters.IsOfWord(text_[from]))
            from++;
        while (from < text_.Length && !Letters.IsOfWord(text_[from]))
            from++;
        return from;
    }

    private void MoveByLine(int by)
    {
        var laid = textComponent.layout;
        var line = laid.LineOf(caret, EndsLine) + by;
        if (line < 0 || line >= laid.lines.Count)
        {
            Move(line < 0 ? 0 : text_.Length);
            return;
        }
        var target = laid.lines[line];
        var to = laid.CaretAt(new Vector2(laid.CaretX(caret, EndsLine), target.topY - target.height / 2), out var endsLine);
        Move(to, endsLine);
    }
}
