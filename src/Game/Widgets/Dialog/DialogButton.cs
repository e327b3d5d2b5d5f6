/*
 * Builds one answer button of a message box and passes clicks and pointer hits to the dialog that
 * is its direct parent. The dialog first measures with WidthFor, shares out the room, then calls
 * Show with the final width. Show must follow, because measuring leaves the label stretched.
 */
namespace Zomvara;

/// <summary>A button of a message box.</summary>
public sealed class DialogButton : ZVBase
{
    private const float WordsMargin = 18;
    private const float LeastWidth = 60;

    public Text label = null!;

    /// <summary>Seen while this button is the selected one.</summary>
    public Image border = null!;
    public Button button = null!;

    /// <summary>
    /// Looked up at each use; without a dialog as direct parent it is null, and clicks do nothing.
    /// </summary>
    public ZVDialog? dialog => transform.parent?.GetComponent<ZVDialog>();
    public RectTransform rectTransform => (RectTransform)transform;

    public static DialogButton Make(Transform parent)
    {
        var frame = Image.Make(parent, "DialogButton", Theme.Frame("button_normal"), ImageType.Sliced);
        var made = frame.gameObject.AddComponent<DialogButton>();
        made.border = Image.Make(frame.transform, "Border", Theme.Frame("button_pointed"), ImageType.Sliced);
        made.border.rectTransform.Fill();
        made.border.catchesPointer = false;
        made.label = Text.Make(frame.transform, "Label", "", TextAnchor.MiddleCenter, Theme.Ink);
        made.button = frame.gameObject.AddComponent<Button>(b => b.canBeSelected = false);
        made.button.onClick += () => made.dialog?.SelectedOption(made);
        frame.gameObject.AddComponent<MenuTarget>(t => t.onPointed = () => made.dialog?.PointAt(made));
        return made;
    }

    /// <summary>The width that the button needs for a text.</summary>
    public float WidthFor(string text, bool bold)
    {
        // Without a limit to its width, the text is measured unwrapped.
        label.rectTransform.sizeDelta = new(float.MaxValue, MenuWords.LineHeight);
        MenuWords.Set(label, text, bold: bold);
        // A text 30 wide gives 48, raised to 60; one 70 wide gives 88.
        return MathF.Max(LeastWidth, label.preferredWidth + WordsMargin);
    }

    public void Show(string text, float width, bool bold)
    {
        gameObject.SetActive(true);
        label.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, width - WordsMargin, MenuWords.LineHeight);
        MenuWords.Set(label, text, bold: bold);
        rectTransform.sizeDelta = new(width, UI.ButtonHeight);
        // Clears the mark of an earlier question; the dialog selects its first answer after
        // arranging the buttons.
        SetSelected(on: false);
    }

    public void SetSelected(bool on)
    {
        border.enabled = on;
        label.rectTransform.anchoredY = on ? 2 : 0;
    }
}
