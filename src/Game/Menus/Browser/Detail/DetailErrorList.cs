/*
 * Scales the panel of level errors in and out, and turns keys into scrolling, a choice between two
 * buttons, or a click. Opening and closing share ToggleErrorContainer, whose tween callback
 * switches the panel on or off and then starts the narration. ReadKeys takes the current choice
 * from the buttons' own selection, so there is no index to keep in step.
 */
namespace Zomvara;

/// <summary>The list of a level's faults in the television, with two buttons below it: edit the level, or go back.</summary>
public sealed class DetailErrorList : ZVBase
{
    private const float ScaleSeconds = 0.15f;
    private const string Texts = "customLevelSelect.";

    private static readonly NarrationActionName[] actions =
    [
        NarrationActionName.ToGoBack,
        NarrationActionName.ToSelect,
        NarrationActionName.ToNavigateHorizontal,
    ];

    public RectTransform errorsContainer = null!;
    public Button errorContainerEditButton = null!;
    public Button errorContainerBackButton = null!;
    public LevelErrorPresentation levelErrorPresentation = null!;

    /// <summary>All keys belong to the list.</summary>
    public bool showingErrorsContainer { get; private set; }

    /// <summary>
    /// Whatever is not the edit button, even an empty selection, counts as back.
    /// </summary>
    private bool isOnEdit => errorContainerEditButton.isSelected;

    public void Initialize()
    {
        errorContainerEditButton.onClick = static () => cls.detail.SelectSetting(LevelDetail.DetailOptionName.EditLevel);
        errorContainerBackButton.onClick = Close;
    }

    public void ToggleErrorContainer(bool show)
    {
        // Ends a scale that is still running, so that it cannot work against the new one.
        Tweens.Complete(errorsContainer);
        ZVInput.NoteNewMenu();
        // While the list closes, the keys are the menu's again. A second Escape would show the list once more.
        showingErrorsContainer = show;
        // Switched on in both directions, since the panel has to be visible while it shrinks; the
        // callback switches it off at the end.
        errorsContainer.gameObject.SetActive(true);
        errorsContainer.localScale = new(show ? 0 : 1, show ? 0 : 1, 1);
        errorsContainer.TweenScale(
            show ? 1 : 0,
            ScaleSeconds,
            BrowserTween.With(
                Ease.OutExpo,
                then: () =>
                {
                    errorsContainer.gameObject.SetActive(show);
                    if (show)
                        NarrateList();
                    else
                        cls.detail.NarrateIntro();
                }
            )
        );
        // Back is chosen at first, in line with the button that NarrateList reads out.
        EventSystem.selected = show ? errorContainerBackButton.gameObject : null;
    }

    public void ReadKeys()
    {
        // With both keys held, up wins and the step is -1. Scrolling does not keep a button key
        // from working in the same frame.
        if (ZVInput.upIsPressed || ZVInput.downIsPressed)
            levelErrorPresentation.Scroll(ZVInput.upIsPressed ? -1 : 1);
        // A press is ignored while the opposite key is held. One action is taken per frame: a
        // choice goes before cancel, and cancel before confirm.
        if (ZVInput.leftPress && !ZVInput.rightIsPressed)
            Choose(edit: true);
        else if (ZVInput.rightPress && !ZVInput.leftIsPressed)
            Choose(edit: false);
        else if (ZVInput.cancelPress)
        {
            ToggleErrorContainer(show: false);
            cls.CLSPlaySound("sndHammer");
        }
        else if (ZVInput.confirmPress)
            (isOnEdit ? errorContainerEditButton : errorContainerBackButton).Click();
    }

    private void Close()
    {
        ToggleErrorContainer(show: false);
        cls.CLSPlaySound("sndPagerButton");
    }

    private void Choose(bool edit)
    {
        // A press towards the button already chosen gives just the border sound, without
        // narration.
        if (isOnEdit == edit)
        {
            cls.CLSPlaySound("sndPagerCursorBorder");
            return;
        }
        cls.CLSPlaySound("sndPagerCursorMove");
        (edit ? errorContainerEditButton : errorContainerBackButton).Select();
        NarrateButton(edit);
    }

    private void NarrateList()
    {
        Narration.Set(ZVString.Get(Texts + "import.errors"), ElementType.None, -1);
        Narration.Set(levelErrorPresentation.errorsText.text, ElementType.HorizontalMenu, 2);
        NarrateButton(edit: false);
    }

    private static void NarrateButton(bool edit) =>
        Narration.Say(
            ZVString.Get(Texts + (edit ? "editLevel" : "errorsBack")),
            NarrationCategory.Navigation,
            edit ? 1 : 2,
            2,
            ElementType.Button,
            description: edit ? ZVString.Get("narration.unavailable") : null,
            actions: actions
        );
}
