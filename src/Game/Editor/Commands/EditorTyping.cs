namespace Zomvara;

/// <summary>A text that the author types in the editor. Commands, questions and popups interrupt it, and afterwards it goes on.</summary>
public sealed class EditorTyping(scnEditor editor)
{
    private Routine? goingOn;

    /// <summary>A text that was left for a moment gets the next letters.</summary>
    public bool isAboutToGoOn => goingOn is { isDone: false };

    /// <summary>What was typed so far counts, so that it is saved too, and an open list closes, because the panel may change below it.</summary>
    /// <param name="goesOn">The author may go on typing afterwards. Otherwise the next letters would be commands.</param>
    public void End(bool goesOn = true)
    {
        if (EventSystem.selected?.GetComponent<Dropdown>() is { } list)
            list.Hide();
        if (!goesOn)
            editor.StopRoutine(goingOn);
        if (EventSystem.selected?.GetComponent<InputField>() is not { isFocused: true } field)
            return;
        if (goesOn)
            goingOn = editor.StartRoutine(GoOn(field));
        // Undo also brings back what one key has replaced.
        var text = field.text;
        foreach (var before in field.textsBeforeRemovals.ToArray())
        {
            field.text = before;
            field.DeactivateInputField();
            field.ActivateInputField();
            field.text = text;
        }
        EventSystem.selected = null;
    }

    private IEnumerator<Wait> GoOn(InputField field)
    {
        var typedFor = Edited();
        var (before, anchor, caret) = (field.text, field.selectionAnchorPosition, field.caretPosition);
        var isAllSelected = before != "" && Math.Abs(caret - anchor) == before.Length;
        // The panel shows the values of now first.
        yield return Wait.Frame;
        yield return Wait.Frame;
        // The first save of a level asks something, and the first steps want keys of their own.
        yield return Wait.Until(() => editor.takesKeys && !FileDialog.isOpen && !editor.tutorial.takesPresses);
        if (EventSystem.isTyping || scnEditor.isListOpen || Edited() != typedFor || !field.Exists() || !field.isActiveAndEnabled)
            yield break;
        field.ActivateInputField();
        if (isAllSelected)
            field.SelectAll();
        else if (field.text == before)
            (field.selectionAnchorPosition, field.selectionFocusPosition) = (anchor, caret);
        else
            field.caretPosition = EndOfChange(before, field.text);

        (int? Event, int Row, string? Sprite) Edited()
        {
            var (selection, place) = (editor.model.selection, editor.model.place);
            return (selection.selectedControl?.levelEvent.uid, place.selectedRowIndex, place.selectedSprite);
        }
    }

    /// <summary>Where the part of the new text ends that the old one doesn't have.</summary>
    private static int EndOfChange(string before, string now)
    {
        var start = before.AsSpan().CommonPrefixLength(now);
        var same = 0;
        while (same < Math.Min(before.Length, now.Length) - start && before[^(same + 1)] == now[^(same + 1)])
            same++;
        return now.Length - same;
    }
}
