namespace Zomvara;

/// <summary>A button of a menu that is played with keys. The chosen one is yellow and stands higher.</summary>
public sealed class MenuButton : ZVBase
{
    private const float Margin = 18;
    private const float SideOfFrame = 2;
    private const float TopOfFrame = 1;
    private const float FillHeight = 14;

    public Image frame = null!;
    public Text label = null!;
    public MenuTarget target = null!;

    /// <summary>Grows over the button while it is held.</summary>
    private Image fill = null!;

    /// <summary>A click would choose this button.</summary>
    public bool isUnderPointer => EventSystem.FindHandler<IPointerClick>(EventSystem.pointed) == gameObject;

    public RectTransform rectTransform => (RectTransform)transform;
    public string text => label.text;

    public static MenuButton Make(Transform parent, string name)
    {
        var frame = Image.Make(parent, name, Theme.Frame("button_normal"), ImageType.Sliced);
        var button = frame.gameObject.AddComponent<MenuButton>();
        button.frame = frame;
        button.target = frame.gameObject.AddComponent<MenuTarget>();
        button.fill = MenuStage.Block(frame.transform, "Held", Theme.Red, 0, 0, 0, FillHeight);
        button.label = Text.Make(frame.transform, "Words", "", TextAnchor.MiddleCenter, Theme.Ink);
        return button;
    }

    /// <summary>Sets the text. The button gets as wide as it needs, up to a limit.</summary>
    public void SetText(string words, float maxWidth)
    {
        label.rectTransform.Put(TextAnchor.MiddleCenter, 0, 1, maxWidth - Margin, MenuWords.LineHeight);
        MenuWords.Set(label, words);
        rectTransform.sizeDelta = new(MathF.Min(maxWidth, label.preferredWidth + Margin), UI.ButtonHeight);
    }

    /// <param name="share">How much of the time has passed for which the button must be held.</param>
    public void ShowHeld(float share)
    {
        var width = MathF.Round((rectTransform.rect.width - 2 * SideOfFrame) * share);
        fill.rectTransform.Put(TextAnchor.UpperLeft, SideOfFrame, -TopOfFrame, width, FillHeight);
    }

    public void SetPointed(bool on)
    {
        frame.sprite = Theme.Frame(on ? "button_pointed" : "button_normal");
        label.rectTransform.anchoredY = on ? 3 : 1;
    }
}
