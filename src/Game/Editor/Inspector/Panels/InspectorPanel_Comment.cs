namespace ZVLevelEditor;

/// <summary>Shows a comment on a ground of its own colour. While the author types, the field looks like all others.</summary>
public sealed class InspectorPanel_Comment : InspectorPanel
{
    private const float Highlight = 0.05f;

    private InputField textControl = null!;
    private bool focusedPrevious;

    public void UpdateTextColor(LevelEvent_Comment comment, bool editing)
    {
        var (text, background, _) = comment.GetCommentColors(editing);
        var step = text == Color.white ? Highlight : -Highlight;
        var pointed = new Color(background.r + step, background.g + step, background.b + step, background.a);
        textControl.colors = editing ? ColorSet.White : new ColorSet(background, pointed, pointed, background, background);
        textControl.textComponent.color = text;
    }

    protected override void Build()
    {
        base.Build();
        textControl = Control<PropertyControl_InputField>("text").inputField;
        // The letters have the comment's colours, not those of the field.
        textControl.words = null;
    }

    protected override void UpdateUIInternal(LevelEvent_Base levelEvent)
    {
        base.UpdateUIInternal(levelEvent);
        UpdateTextColor((LevelEvent_Comment)levelEvent, textControl.isFocused);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (focusedPrevious == textControl.isFocused || currentLevelEvent is not LevelEvent_Comment comment)
            return;
        focusedPrevious = textControl.isFocused;
        UpdateTextColor(comment, focusedPrevious);
    }
}
