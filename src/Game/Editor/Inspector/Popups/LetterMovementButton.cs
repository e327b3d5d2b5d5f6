/*
 * Makes a button whose label is animated with the very letter movement that it offers. Make
 * attaches a movement controller to the label and registers its characters one by one, and the
 * component itself only reports when the pointer comes.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>The name of a way in which letters move, moving that way.</summary>
public sealed class LetterMovementButton : Component, IPointerEnter
{
    /// <summary>Called when the pointer comes.</summary>
    public Action? onPointed;

    public static LetterMovementButton Make(Transform parent, LetterMovementType type, Action onClick)
    {
        var button = UI.ToolButton(parent, ZVString.GetEnumValue(type), onClick);
        var words = (Text)button.words!;
        ZVStringToUIText.Apply(words, changeFontForLanguage: true, isStatusText: false, 0);
        var letters = words.gameObject.AddComponent<LetterMovementController>(static l => l.ignoreTimescale = true);
        words.gameObject.AddComponent<LetterMovement>(m => m.movementController = letters);
        float[] multipliers = type == LetterMovementType.Shake ? [1] : [1, 1];
        // The movement applies per character index, so the label needs its final text before this
        // loop. An empty label registers nothing.
        for (var i = 0; i < words.text.Length; i++)
            letters.AddCharIndex(i, type, multipliers);
        return button.gameObject.AddComponent<LetterMovementButton>();
    }

    public void OnPointerEnter(PointerEvent e) => onPointed?.Invoke();
}
