using System.Numerics;

namespace Zomvara;

/// <summary>
/// A row of the television's menus. It shows whether it is chosen or pressed, and can offer two answers in place of its words. What it does is
/// decided by <see cref="LevelDetail"/>.
/// </summary>
public sealed class LevelDetailOption : ZVBase
{
    private const float PressedSeconds = 0.2f;
    private const float OptionsSeconds = 0.2f;

    public LevelDetail.DetailOptionName optionName;

    /// <summary>Decorations that move while the row is chosen.</summary>
    public List<CLSAnimation> animations = [];
    public Image backgroundImage = null!;
    public Sprite? defaultBackgroundSprite;
    public Sprite? selectedBackgroundSprite;
    public Sprite? pressedBackgroundSprite;
    public RectTransform contentContainer = null!;
    public Vector2 contentSelectedPos;
    public Vector2 contentUnselectedPos;
    public Text mainLabel = null!;
    public Image? labelIcon;

    /// <summary>The frame that lies around the chosen row of all menus. Some rows are too small for it.</summary>
    public RectTransform? optionSelector;
    public Vector2 selectorPosition;
    public Vector2 selectorSize;

    // The two answers
    public CanvasGroup contentContainerCanvas = null!;
    public CanvasGroup? optionsContainerCanvas;
    public LevelDetailOption? confirmOption;
    public LevelDetailOption? cancelOption;

    private bool canBePressed = true;
    private bool confirmOptionIsSelected;
    private bool showingOptions;
    private Routine? pressing;

    public RectTransform rect => (RectTransform)transform;

    /// <summary>The answer that was pressed still shows it, and takes no further press.</summary>
    public bool isBusy => !canBePressed;
    private bool usesOptions => optionsContainerCanvas is not null;

    /// <summary>The two answers are shown in place of the row's words.</summary>
    public bool ShowingOptions
    {
        get => showingOptions;
        set
        {
            if (!usesOptions)
                return;
            showingOptions = value;
            Fade(contentContainerCanvas, value ? 0 : 1);
            Fade(optionsContainerCanvas!, value ? 1 : 0);
            optionsContainerCanvas!.blocksPointer = value;
        }
    }

    public bool ConfirmOptionIsSelected
    {
        get => confirmOptionIsSelected;
        set
        {
            if (!usesOptions)
                return;
            confirmOptionIsSelected = value;
            (value ? confirmOption! : cancelOption!).Select();
            (value ? cancelOption! : confirmOption!).Deselect();
        }
    }

    public void Select()
    {
        ShowingOptions = false;
        Show(selectedBackgroundSprite, contentSelectedPos);
        if (optionSelector is { } frame)
        {
            Tweens.Complete(frame);
            frame.SetParent(transform, keepWorldPlace: false);
            frame.anchoredPosition = selectorPosition;
            frame.SetParent(transform.parent);
            frame.sizeDelta = selectorSize;
            frame.SetAsLastSibling();
        }
        foreach (var animation in animations)
            animation.Play();
    }

    public void Deselect()
    {
        // Otherwise the row would be marked again after its press.
        pressing?.Stop();
        canBePressed = true;
        Show(defaultBackgroundSprite, contentUnselectedPos);
        foreach (var animation in animations)
            animation.Stop();
        ShowingOptions = false;
        ConfirmOptionIsSelected = false;
    }

    /// <param name="showOptions">Opens the two answers, or presses the marked one if they are open.</param>
    public void Press(bool showOptions)
    {
        if (!canBePressed || !gameObject.activeInHierarchy)
            return;
        pressing?.Stop();
        pressing = StartRoutine(ShowPress(showOptions && usesOptions));
    }

    private IEnumerator<Wait> ShowPress(bool showOptions)
    {
        Show(pressedBackgroundSprite, contentUnselectedPos);
        if (showOptions && !showingOptions)
        {
            ConfirmOptionIsSelected = false;
            ShowingOptions = true;
            Show(selectedBackgroundSprite, contentSelectedPos);
            yield break;
        }
        canBePressed = !showOptions;
        if (showOptions)
            (confirmOptionIsSelected ? confirmOption! : cancelOption!).Press(showOptions: false);
        yield return Wait.RealSeconds(PressedSeconds);
        canBePressed = true;
        if (showOptions)
            Select();
        else
            Show(selectedBackgroundSprite, contentSelectedPos);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The routine of a press ends with the row.
        canBePressed = true;
    }

    private void Show(Sprite? background, Vector2 contentPosition)
    {
        backgroundImage.sprite = background;
        contentContainer.anchoredPosition = contentPosition;
    }

    private static void Fade(CanvasGroup group, float alpha)
    {
        Tweens.Kill(group);
        group.TweenAlpha(alpha, OptionsSeconds, BrowserTween.With(Ease.OutExpo));
    }
}
