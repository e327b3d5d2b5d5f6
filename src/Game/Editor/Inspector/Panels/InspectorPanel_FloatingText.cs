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
        updateEvents.interactable = FloatingTexts.CountMissing(model.document, (LevelEvent_FloatingText)levelEvent) > 0;
    }

    private void UpdateEvents()
    {
        LevelEditorPlaySound("sndEditorEventCreateMultiple", MixerPath.LevelEditor);
        model.texts.AddMissing(currentEventControl!);
    }
}
