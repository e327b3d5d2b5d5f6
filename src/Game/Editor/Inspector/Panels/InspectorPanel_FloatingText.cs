using Zomvara;

namespace ZVLevelEditor;

/// <summary>Edits a text of several lines, and makes the events that show them one after the other.</summary>
public sealed class InspectorPanel_FloatingText : InspectorPanel
{
    private Button updateEvents = null!;

    protected override void Build()
    {
        base.Build();
        updateEvents = UI.ToolButton(transform, GetLocalizedString("updateEvents"), UpdateEvents);
        updateEvents.rectTransform.SetSize(Property.propertySize, 18);
    }

    protected override void UpdateUIInternal(LevelEvent_Base levelEvent)
    {
        base.UpdateUIInternal(levelEvent);
        var text = (LevelEvent_FloatingText)levelEvent;
        updateEvents.interactable = FloatingTexts.CountMissing(model.document, text) > 0;
        HideUnusedCategory(text);
    }

    /// <summary>After a click on what is already chosen, the panel isn't filled again.</summary>
    protected override void SaveInternal(LevelEvent_Base levelEvent)
    {
        base.SaveInternal(levelEvent);
        HideUnusedCategory((LevelEvent_FloatingText)levelEvent);
    }

    /// <summary>The file keeps how a text would be read.</summary>
    private void HideUnusedCategory(LevelEvent_FloatingText text)
    {
        if (!text.narrate)
            Control<PropertyControl>(nameof(text.narrationCategory)).parentProperty.gameObject.SetActive(false);
    }

    /// <summary>Developers copy all floating texts of the level, and put them into the game's own texts.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (ZVBase.isDev && Input.GetKeyDown(Key.F1))
            DEBUG_FormatAllFloatingTextsToKeyboard(andReplace: false);
        else if (ZVBase.isDev && Input.GetKeyDown(Key.F2))
            DEBUG_FormatAllFloatingTextsToKeyboard(andReplace: true);
    }

    private void DEBUG_FormatAllFloatingTextsToKeyboard(bool andReplace)
    {
        Clipboard.text = model.texts.Export(Path.GetFileName(editor.levelFolder) ?? "", andReplace);
        UpdateUI(currentLevelEvent!);
        LevelEditorPlaySound("sndEditorEventCreateMultiple", MixerPath.LevelEditor);
    }

    private void UpdateEvents()
    {
        LevelEditorPlaySound("sndEditorEventCreateMultiple", MixerPath.LevelEditor);
        model.texts.AddMissing(currentEventControl!);
    }
}
