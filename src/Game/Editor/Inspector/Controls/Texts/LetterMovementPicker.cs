using Zomvara;

namespace ZVLevelEditor;

/// <summary>A button that offers ways in which letters move.</summary>
public sealed class LetterMovementPicker : ZVEditorBase
{
    public LetterMovementType[] availableLetterMovementTypes = Enum.GetValues<LetterMovementType>();

    /// <summary>Shows the choice. Null if the button has a text of its own.</summary>
    public Text? label;

    /// <summary>Called when the author has chosen one.</summary>
    public Action<LetterMovementType>? onEndEdit;

    public Action? onOpen;

    public LetterMovementType letterMovementType { get; private set; }

    public static LetterMovementPicker Make(Transform parent, string text) =>
        GameObject.Assemble(() =>
        {
            var button = UI.ToolButton(parent, text);
            var picker = button.gameObject.AddComponent<LetterMovementPicker>();
            button.onClick = picker.ShowLetterMovementPickerPopup;
            return picker;
        });

    public void SetLetterMovementType(LetterMovementType type)
    {
        letterMovementType = type;
        if (label is not { } shown)
            return;
        shown.text = ZVString.GetEnumValue(type);
        ZVStringToUIText.Apply(shown, changeFontForLanguage: true, isStatusText: false, 0);
    }

    public void ShowLetterMovementPickerPopup()
    {
        editor.popups.Get<ZVLetterMovementPickerPopup>().ShowLetterMovementTypes(this, availableLetterMovementTypes);
        onOpen?.Invoke();
    }
}
