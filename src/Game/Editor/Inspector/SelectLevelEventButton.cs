using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>A type of events in the list of a tab.</summary>
public sealed class SelectLevelEventButton : ZVEditorBase, IPointerEnter, IPointerExit
{
    private const int IconSize = 16;
    private const int ShortcutWidth = 22;
    private const float HiddenAlpha = 0.4f;

    private Text label = null!;
    private Text shortcut = null!;
    private Image icon = null!;

    public Button button = null!;
    public LevelEventType type;

    /// <summary>Offered only to authors who use the advanced features.</summary>
    public bool isAdvanced;

    /// <summary>Gets the name of the type and its key, or an empty text when the pointer leaves.</summary>
    public Action<string>? onPointed;

    /// <summary>The key that chooses the type, and whether Shift is held with it.</summary>
    public (Key key, bool shift) keys { get; private set; }

    public RectTransform rectTransform => (RectTransform)transform;

    public static SelectLevelEventButton Make(Transform parent, LevelEventType type, (string? key, bool shift) keys, Color shortcutColor) =>
        GameObject.Assemble(() =>
        {
            var button = UI.ToolButton(parent, "");
            button.name = type.ToString();
            button.canBeSelected = false;
            return button.gameObject.AddComponent<SelectLevelEventButton>(b =>
            {
                b.button = button;
                b.type = type;
                b.keys = (KeyOf(keys.key), keys.shift);
                b.icon = Image.Make(button.transform, "Icon", Resources.FindSprite("UI/Blocks/" + type));
                b.icon.catchesPointer = false;
                b.label = (Text)button.words!;
                b.label.text = ZVString.Get(InspectorPanel.EditorKey + type);
                b.label.alignment = TextAnchor.MiddleLeft;
                ZVStringToUIText.Apply(b.label, changeFontForLanguage: true, isStatusText: false, 0);
                var keyName = (keys.shift ? "⇧" : "") + keys.key?.Replace("Alpha", "");
                b.shortcut = Text.Make(button.transform, "Shortcut", keyName, TextAnchor.MiddleRight, shortcutColor);
                b.shortcut.rectTransform.Fill(0, 1, 5, 2);
            });
        });

    /// <summary>The events of pale types are hidden.</summary>
    public void ShowAsSelected(bool on) => gameObject.GetOrAddComponent<CanvasGroup>().alpha = on ? 1 : HiddenAlpha;

    /// <summary>The words are hidden in the grid.</summary>
    public void SetGridMode(bool on)
    {
        label.gameObject.SetActive(!on);
        shortcut.gameObject.SetActive(!on);
        if (on)
            icon.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, IconSize, IconSize);
        else
            icon.rectTransform.Put(TextAnchor.MiddleLeft, 2, 0, IconSize, IconSize);
        label.rectTransform.Fill(IconSize + 6, 1, ShortcutWidth, 2);
    }

    public void OnPointerEnter(PointerEvent e) => onPointed?.Invoke(shortcut.text == "" ? label.text : $"{label.text} ({shortcut.text})");

    public void OnPointerExit(PointerEvent e) => onPointed?.Invoke("");

    private static Key KeyOf(string? name)
    {
        if (name is null)
            return Key.None;
        if (!name.StartsWith("Alpha", StringComparison.Ordinal))
            return Enum.Parse<Key>(name);
        return Enum.Parse<Key>(name.Replace("Alpha", "Digit"));
    }
}
