/*
 * Shows a translated text that AddListeners sets up once. There is no value, so UpdateUI and Save
 * do nothing.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Only explains something.</summary>
public sealed class PropertyControl_Description : PropertyControl
{
    private Text text = null!;

    public override GameObject controlObject => text.gameObject;

    public override void AddListeners(ChangeAction action)
    {
        text = Text.Make(transform, "Text", ZVString.Get(((DescriptionAttribute)propertyInfo.controlAttribute).key), color: Theme.Plum);
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, isStatusText: false, 0);
        // The width must be set before the height is measured, since it decides where lines wrap.
        // Fill then stretches the text over the row.
        text.rectTransform.SetSize(width);
        var needed = text.preferredHeight;
        text.rectTransform.Fill();
        SetPropertyControlHeight(needed);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent) { }

    public override void Save(LevelEvent_Base levelEvent) { }
}
