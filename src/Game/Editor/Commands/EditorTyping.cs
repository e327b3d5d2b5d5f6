namespace Zomvara;

/// <summary>
/// The text that the author is typing. A command gets what was typed so far, and the typing goes on. Only what lies over the editor, such as a
/// question, takes the keys away, and when it is gone, they come back.
/// </summary>
public sealed class EditorTyping(scnEditor editor)
{
    /// <summary>Where the author was typing when something else took the keys, or is typing now.</summary>
    private (InputField Field, int Anchor, int Caret, int? Event)? last;
    private bool wasCovered;
    private AnswerDelay returnDelay;

    /// <summary>The author is typing into a panel, and the level doesn't have it yet.</summary>
    public bool isAhead =>
        EventSystem.selected?.GetComponent<InputField>() is { hasNews: true } typed
        && typed.GetComponentInParent<ZVInspectorPanelManager>() is not null;

    private int? shownEvent => editor.selectedControl?.levelEvent.uid;

    /// <summary>What was typed so far counts, and how far a slider was dragged. An open list closes, because the panel may change below it.</summary>
    public void HandOver()
    {
        if (EventSystem.selected?.GetComponent<Dropdown>() is { } list)
            list.Hide();
        EventSystem.selected?.GetComponent<InputField>()?.HandOver();
        EventSystem.selected?.GetComponent<SliderReport>()?.HandOver();
    }

    /// <summary>A long text counts while the author goes on writing. Half a tag or half the name of a file doesn't.</summary>
    public void HandOverText()
    {
        if (EventSystem.selected?.GetComponent<InputField>() is { lineType: not LineType.SingleLine } field)
            field.HandOver();
    }

    /// <summary>Something opens over the editor that belongs to this text. Whoever closes it without a choice types on there.</summary>
    public void ReturnTo(InputField field, int anchor, int caret) => last = (field, anchor, caret, shownEvent);

    /// <summary>Another level opens, in which the next letters would be commands.</summary>
    public void End()
    {
        HandOver();
        EventSystem.selected = null;
        last = null;
    }

    /// <summary>Runs at the end of each frame, when the field has taken its keys.</summary>
    public void Follow()
    {
        var isCovered = editor.keysAreFor != KeyOwner.Level;
        if (!isCovered)
        {
            if (wasCovered)
                returnDelay.Start();
            // The second Escape of a double one is meant for what lay over the text, too.
            var isSecondEscape = Input.GetKeyDown(Key.Escape) && !returnDelay.isOverForKeys;
            if ((wasCovered || isSecondEscape) && !EventSystem.isTyping && !scnEditor.isListOpen)
                GoOn();
            var field = EventSystem.selected?.GetComponent<InputField>();
            last = field is { isFocused: true } ? (field, field.selectionAnchorPosition, field.caretPosition, shownEvent) : null;
        }
        wasCovered = isCovered;
    }

    private void GoOn()
    {
        if (last is not var (field, anchor, caret, typedFor) || typedFor != shownEvent || !field.Exists() || !field.isActiveAndEnabled)
            return;
        field.ActivateInputField();
        (field.selectionAnchorPosition, field.selectionFocusPosition) = (anchor, caret);
    }
}
