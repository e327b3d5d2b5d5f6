/*
 * Shows the value of one setting in a row of the menu and lets the page or the pointer change it.
 * Make builds the parts, Initialize binds them to a contentData, and UpdateValue reads the saved
 * value into it. A change runs through ChangeContentValue, which checks the range and the lock,
 * lets Step alter the value, then refreshes the detail panel, the narration and the layout. The
 * index in contentData is what is shown, heldIndex is what holds, and isWaiting compares them.
 * ShowValue draws from contentData, isSelected and labelEnd, so it has to run after a change to
 * them.
 */
namespace Zomvara;

/// <summary>The value of a setting, between the two arrows that change it.</summary>
public sealed class PauseModeContentArrows : ZVBase, IPointerClick
{
    public const float Width = 60;

    /// <summary>The space at both ends that reacts to the pointer.</summary>
    private const float arrowWidth = 10;
    private const float ArrowInset = 4;
    private const float ValueInset = 6;
    private const float SelectedValueInset = 14;
    private const float GapToLabel = 3;
    private const float SwitchInset = 6;
    private const float SwitchY = 3;
    private const float BumpUnits = 2;
    private const float BumpSeconds = 0.05f;
    /// <summary>
    /// With GlitchSeconds between them, 12 frames last about 0.36 seconds.
    /// </summary>
    private const int GlitchFrames = 12;
    private const float GlitchSeconds = 0.03f;
    private const string ValueSnd = "sndPagerValue";
    private const string BorderSnd = "sndPagerCursorBorder";
    private const string ErrorSnd = "sndError";

    private static readonly Color selectedValueColor = Color.Rgb(0xa3164f);

    /// <summary>
    /// The string behind valueText: a key of the translations, or the plain text itself if the
    /// value has no key. It is empty once the row shows its lock.
    /// </summary>
    public string valueKey = "";
    public Text valueText = null!;
    public Arrow leftArrow = null!;
    public Arrow rightArrow = null!;

    /// <summary>False for the size of the window while a level moves it.</summary>
    public bool canChangeContentValue = true;
    /// <summary>
    /// Set by the page when a locked row is selected for the first time, so that ShowDisabledIcon
    /// runs once while the glitch plays on later visits too.
    /// </summary>
    public bool showedGlitchOnce;
    public PauseMenuContentData contentData = null!;
    public PauseMenu pauseMenu = null!;

    private RectTransform rectTransform = null!;
    private Image switchImage = null!;
    private Image disabledImage = null!;
    private Image glitch = null!;
    private AudioSource? glitchAudioSource;
    private bool isSelected;

    /// <summary>The place of the value that holds. A row that needs a confirmation may show another one.</summary>
    private int heldIndex;

    /// <summary>The right edge of the row's name.</summary>
    private float labelEnd;

    /// <summary>One of the two arrows, and where it rests.</summary>
    public sealed class Arrow(Text sign, int direction)
    {
        public readonly Text sign = sign;
        public readonly int direction = direction;
        public float startPos;

        public void Place(float x)
        {
            // Bump starts from this value, so it has to be kept in step with the real position.
            startPos = x;
            Tweens.Kill(sign.rectTransform);
            sign.rectTransform.anchoredX = x;
        }

        public void Bump()
        {
            // Completing the running bump brings the arrow back to rest first. Otherwise quick
            // steps would start from a shifted place and return to it, and the arrow would drift.
            Tweens.Kill(sign.rectTransform, complete: true);
            // Two loops of the yoyo go out and back: a left arrow resting at 5 moves to 3 and
            // returns to 5.
            sign.rectTransform.TweenAnchoredX(
                startPos + BumpUnits * direction,
                BumpSeconds,
                new()
                {
                    ease = Ease.Linear,
                    loops = 2,
                    loop = LoopKind.Yoyo,
                    unscaled = true,
                }
            );
        }
    }

    /// <summary>A press would apply the value that is shown. Examples of sounds are played again and again.</summary>
    public bool isWaiting =>
        contentData.needsConfirmation && (contentData.valueType == PauseContentValueType.String || contentData.currentIndex != heldIndex);

    public static PauseModeContentArrows Make(RectTransform row, float rowWidth) =>
        GameObject.Assemble(() =>
        {
            var area = Image.Make(row, "Arrows");
            area.color = Color.clear;
            area.rectTransform.Put(TextAnchor.UpperLeft, rowWidth - Width, 0, Width, PauseMenuMode.ContentHeight);
            return area.gameObject.AddComponent<PauseModeContentArrows>(arrows =>
            {
                arrows.rectTransform = area.rectTransform;
                arrows.valueText = Text.Make(area.transform, "Value", "", TextAnchor.UpperRight, Theme.Plum);
                arrows.leftArrow = new Arrow(Sign("◀"), -1);
                arrows.rightArrow = new Arrow(Sign("▶"), 1);
                arrows.switchImage = MenuStage.Picture(area.transform, "Switch", Theme.Frame("toggle_off"), 0, 0);
                arrows.switchImage.rectTransform.anchoredPosition = new(
                    Width - SwitchInset - arrows.switchImage.rectTransform.width,
                    -SwitchY
                );
                arrows.disabledImage = MenuStage.Picture(
                    area.transform,
                    "Disabled",
                    Resources.LoadSprite("UI/Tools", "lock"),
                    Width - 18,
                    6
                );
                arrows.glitch = MenuStage.Picture(area.transform, "Glitch", Resources.LoadSprite("Menus/pause/staticNoise/0"), 0, 0);
                arrows.glitch.rectTransform.SetSize(Width, PauseMenuMode.ContentHeight - 1);
                arrows.disabledImage.gameObject.SetActive(false);
                arrows.glitch.gameObject.SetActive(false);
            });

            Text Sign(string sign)
            {
                var arrow = Text.Make(area.transform, sign, sign, TextAnchor.UpperLeft, Theme.Ink);
                arrow.rectTransform.Put(TextAnchor.UpperLeft, 0, -4, 10, 13);
                // Beside a long value, it lies outside the area.
                arrow.catchesPointer = true;
                return arrow;
            }
        });

    /// <summary>Shows the saved value, also in place of one that the player has not confirmed.</summary>
    public void Initialize(PauseMenuMode newParentMode, PauseMenuContentData newContentData)
    {
        pauseMenu = newParentMode.parentPauseMenu;
        contentData = newContentData;
        if (canChangeContentValue)
            UpdateValue();
    }

    public void UpdateValue()
    {
        // An entry without a setting keeps the text it has.
        if (PauseSettings.All.GetValueOrDefault(contentData.name) is not { } setting)
            return;
        var text = contentData.SetStartValue(setting.Read(), out var isKey);
        // Has to follow SetStartValue, so that the saved index is the one that holds. If it is 2,
        // a step to 3 makes a row with confirmation wait, and a step back to 2 ends the waiting,
        // unless the value is a String.
        Accept();
        if (setting.Show is { } show && contentData.valueType != PauseContentValueType.LanguageLocalization)
            (valueKey, valueText.text) = show(contentData);
        else
            SetValueText(text, isKey);
        ShowValue();
    }

    /// <summary>The value that is shown holds from now on.</summary>
    public void Accept() => heldIndex = contentData.currentIndex;

    /// <param name="confirms">The step is also the confirmation, if the row needs one.</param>
    public void ChangeContentValue(int direction, bool shiftPressed, bool confirms = false)
    {
        // The end of the range is checked before the lock, so a locked row at its end gives the
        // border sound and no glitch. A direction of 0 would count as left; OnPointerClick filters
        // it out.
        if (direction > 0 ? !contentData.CanChangeRight : !contentData.CanChangeLeft)
        {
            PauseMenu.PlaySound(BorderSnd);
            return;
        }
        if (!canChangeContentValue)
        {
            PlayGlitchAnimation();
            return;
        }
        // Step and Accept come before the detail panel and the narration, because both ask
        // isWaiting.
        Step(direction, shiftPressed);
        if (confirms)
            Accept();
        // The rows of the difficulties have more or fewer choices now.
        if (contentData.name == PauseContentName.EnableExtraDifficultyOptions)
            pauseMenu.currentMode?.CurrentCategory.UpdateValues(PauseContentName.DefibrillatorP1, PauseContentName.DefibrillatorP2);
        if (pauseMenu.currentMode?.CurrentCategory.modeName is PauseModeName.AudioSettings or PauseModeName.AdvancedAudioSettings)
            LetHear();
        PauseMenu.PlaySound(ValueSnd, PitchOfValue());
        // Has to come before Narrate, which may read the detailValue that this refreshes.
        pauseMenu.currentMode?.PrepareDataToUpdateLevelDetail();
        Narrate();
        // The layout comes before the bump: ShowValue places the arrows, which kills their tweens
        // and sets the startPos from which Bump moves.
        ShowValue();
        if (contentData.changedValue)
            (direction > 0 ? rightArrow : leftArrow).Bump();
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (e.button != 0)
            return;
        // A switch has no arrows, so a click anywhere on it activates the row as a whole.
        if (contentData.valueType == PauseContentValueType.Bool)
        {
            pauseMenu.Click(contentData.name);
            return;
        }
        if (!pauseMenu.takesClicks)
            return;
        // Measured from the left edge of the area, whatever its pivot is. From 50 on it means
        // right, up to 10 it means left, and the middle only selects the row. If the row is
        // selected and its left arrow rests at 20, left reaches up to 30.
        var x = rectTransform.ScreenToLocal(e.position).X - rectTransform.rect.x;
        int direction;
        if (x >= Width - arrowWidth)
            direction = 1;
        // The arrow stands beside the value, but only the selected row shows it.
        else if (x <= (isSelected ? MathF.Max(arrowWidth, leftArrow.startPos + arrowWidth) : arrowWidth))
            direction = -1;
        else
            direction = 0;
        // The direction is settled by now, from the layout that was clicked. Selecting comes
        // before the change, because the detail panel describes the selected row.
        pauseMenu.currentMode?.Point(contentData.name);
        if (direction != 0)
            ChangeContentValue(direction, Engine.Input.shift);
    }

    /// <summary>Tells that this value can't be changed now.</summary>
    public void PlayGlitchAnimation()
    {
        // Repeated presses restart the error sound instead of piling up several.
        if (glitchAudioSource.Exists())
            glitchAudioSource.Stop();
        glitchAudioSource = PauseMenu.PlaySound(ErrorSnd);
        // While the picture is active a Glitch routine is still running, and a second one would
        // fight over the same sprite.
        if (!glitch.gameObject.activeSelf)
            pauseMenu.StartRoutine(Glitch());
    }

    public void ShowDisabledIcon()
    {
        // Activated before ShowValue, which reads this state to hide both arrows.
        disabledImage.gameObject.SetActive(true);
        valueText.text = valueKey = "";
        ShowValue();
    }

    /// <summary>
    /// Also ends a running Glitch, whose loop stops when the picture is inactive.
    /// </summary>
    public void HideGlitch() => glitch.gameObject.SetActive(false);

    public void ShowSelected(bool selected, float endOfLabel)
    {
        isSelected = selected;
        labelEnd = endOfLabel;
        // Before Initialize there is no contentData to draw. The two fields are kept, and the next
        // ShowValue uses them.
        if (contentData is not null)
            ShowValue();
    }

    private void SetValueText(string str, bool isKey)
    {
        valueKey = str;
        valueText.text = isKey ? ZVString.Get(str) : str;
    }

    private void Step(int direction, bool shiftPressed)
    {
        if (PauseSettings.All.GetValueOrDefault(contentData.name) is not { } setting)
        {
            // Nothing is changed or stored here, but ChangeContentValue still goes on with its
            // sound and narration.
            Log.Error("contentData.name not found or set, check data: " + transform.parent!.name);
            return;
        }
        var text = contentData.ChangeValue(direction, shiftPressed, out var isKey);
        // A setting with Store is saved at each step. One without it keeps its old heldIndex, so
        // it can wait for a confirmation.
        if (setting.Store is { } store)
        {
            store(contentData);
            // A stored value holds, so no press has to confirm it.
            Accept();
        }
        if (contentData.changedValue)
            setting.Changed?.Invoke(contentData);
        if (setting.Show is { } show)
            (valueKey, valueText.text) = show(contentData);
        else
            SetValueText(text, isKey);
    }

    private void LetHear()
    {
        if (!contentData.changedValue)
            return;
        // The volumes are applied first, so that the preview is heard with the new value.
        scrGameManager.ApplyLoadedVolumes();
        PauseMenuAudioPreview.PlayPreviewAudio(contentData.name, "");
    }

    /// <summary>The higher the value, the higher the sound.</summary>
    private float PitchOfValue()
    {
        if (contentData.valueType == PauseContentValueType.Bool)
            return contentData.CurrentBoolValue ? 1 : 0.5f;
        // A share of 0.25 gives 0.625, and the top of the range gives 1. A share outside 0 to 1
        // falls back to 1.
        return contentData.IndexPercentage is >= 0 and <= 1 and var share ? 0.5f + 0.5f * share : 1;
    }

    /// <summary>Says the value and, if it only waits, that it has to be confirmed.</summary>
    public void Narrate()
    {
        // Only the value is spoken, without the row's name or place, which SayCurrentContent gives
        // when the row is selected.
        var speech = pauseMenu.usingOptionDetail ? pauseMenu.detailValue.RemoveRichTextColorTags() : valueText.text;
        if (isWaiting)
            Say(
                ZVString.Get(contentData.confirmationKey),
                NarrationActionName.ToConfirm,
                NarrationActionName.ToChangeHorizontal,
                NarrationActionName.ToGoBack
            );
        else
            Say(null, NarrationActionName.ToChangeHorizontal, NarrationActionName.ToGoBack);

        void Say(string? description, params NarrationActionName[] actions) =>
            Narration.Say(speech, NarrationCategory.Navigation, -1, -1, ElementType.None, null, description, false, actions);
    }

    /// <summary>Places the value and its arrows. A long value takes what the row's name leaves free.</summary>
    private void ShowValue()
    {
        var isSwitch = contentData.valueType == PauseContentValueType.Bool;
        var isDisabled = disabledImage.gameObject.activeSelf;
        switchImage.gameObject.SetActive(isSwitch);
        valueText.gameObject.SetActive(!isSwitch);
        leftArrow.sign.gameObject.SetActive(isSelected && !isSwitch && !isDisabled && contentData.CanChangeLeft);
        rightArrow.sign.gameObject.SetActive(isSelected && !isSwitch && !isDisabled && contentData.CanChangeRight);
        // The arrows of a switch are hidden, so the layout below is left out.
        if (isSwitch)
        {
            switchImage.sprite = Theme.Frame(contentData.CurrentBoolValue ? "toggle_on" : "toggle_off");
            return;
        }
        valueText.color = isSelected ? selectedValueColor : Theme.Plum;
        // The right edge of the text: 46 in the selected row, which leaves room for the arrow, and
        // 54 in the others.
        var right = Width - (isSelected ? SelectedValueInset : ValueInset);
        // The space is the same for both states, so that a text doesn't change its letters when it is selected.
        var free = Width - SelectedValueInset - arrowWidth - (labelEnd + GapToLabel - rectTransform.anchoredX);
        // labelEnd is measured in the row, so subtracting anchoredX turns it into a place in this
        // area. With the area at 140 and a name ending at 90, free is 60 - 14 - 10 - (93 - 140) =
        // 83, and a long value may reach out to the left of the area.
        PauseWords.Put(valueText, right, free, isSelected);
        rightArrow.Place(Width - ArrowInset - rightArrow.sign.preferredWidth);
        // The text counts with at most the free width. A text 30 wide and a sign 8 wide put the
        // arrow at 46 - 30 - 8 - 3 = 5; a text that fills 83 puts it at -48.
        leftArrow.Place(right - MathF.Min(valueText.preferredWidth, free) - leftArrow.sign.preferredWidth - 3);
    }

    private IEnumerator<Wait> Glitch()
    {
        glitch.gameObject.SetActive(true);
        // Stops early if HideGlitch or a hidden page makes the picture inactive.
        for (var i = 0; i < GlitchFrames && glitch.gameObject.activeInHierarchy; i++)
        {
            glitch.sprite = Resources.LoadSprite($"Menus/pause/staticNoise/{i % 3}");
            yield return Wait.RealSeconds(GlitchSeconds);
        }
        // Also needed after an early stop by a hidden page: a picture left active would keep
        // PlayGlitchAnimation from starting the routine again.
        glitch.gameObject.SetActive(false);
    }
}
