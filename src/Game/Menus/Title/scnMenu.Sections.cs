/*
 * Moves the panels and the camera between the title screen, the options, the save slots, the
 * credits and the settings. GoToSection notes the new section, sets changingSection and picks the
 * movement by where it goes and where it comes from. The lock is cleared by EndChange when a slide
 * is over, or by a timer when the floor changes. The settings aren't a section: OnToggleSettings
 * moves the menu for them and handles the same lock itself.
 */
using System.Numerics;

namespace Zomvara;

// How the menu moves from one section to another.
public partial class scnMenu
{
    private const float FloorSeconds = 1;
    /// <summary>
    /// Half of the slide's time. OutExpo has then covered about 97% of the way (1 - 1/32), so the
    /// player needn't wait for the rest.
    /// </summary>
    private const float FloorUnlockSeconds = 0.5f;
    private const float TitleSeconds = 0.3f;
    private const float CreditsSeconds = 0.5f;

    /// <summary>Moves to a section next to the current one. The player's input waits until it is there.</summary>
    public void GoToSection(MenuSection next)
    {
        // Kept before section is overwritten, because the way into the main menu depends on where
        // it starts.
        var from = section;
        section = next;
        changingSection = true;
        ZVInput.NoteNewMenu();
        switch (next)
        {
            case MenuSection.SlotMenu:
                slotSection.Refresh();
                slotSection.NarrateSlot(includeSlotSelection: true, "");
                ChangeFloor(up: canvasHeight);
                break;
            case MenuSection.MainMenu when from == MenuSection.SlotMenu:
                ChangeFloor(up: 0);
                break;
            case MenuSection.MainMenu when from == MenuSection.Credits:
                CloseCredits();
                break;
            case MenuSection.Credits:
                OpenCredits();
                break;
            // This takes the title screen, and the main menu when it is entered from there.
            default:
                OpenOptions(next == MenuSection.MainMenu);
                break;
        }
        if (next == MenuSection.MainMenu)
            NarrateMainMenu();
        else if (next == MenuSection.TitleScreen)
            NarrateTitleScreen();
    }

    /// <summary>The settings slide in from the right, and the menu makes room for them.</summary>
    public void OnToggleSettings(bool show)
    {
        showingSettings = show;
        logo.playSounds = false;
        logo.Rewind();
        var seconds = settingsMenu.toggleAnimDuration;
        Slide(mainMenu, new(show ? -ratioDistance : 0, 0), seconds);
        showingPauseMenu = show;
        // Opening releases the lock at once. Closing holds it until the eye has arrived and the
        // callback clears it.
        changingSection = !show;
        if (show)
            options.ShowArrows(on: false);
        var eye = wrldCamera!.transform;
        Tweens.Kill(eye);
        eye.TweenLocalMove(
            new(MainCameraStartXPos + (show ? ratioDistance : 0), canvasHeight / 2, eye.localPosition.Z),
            seconds,
            new()
            {
                ease = Ease.OutExpo,
                unscaled = true,
                onComplete = () =>
                {
                    if (showingSettings)
                        return;
                    options.ShowArrows(on: true);
                    options.FocusArrowsOnText(animated: false);
                    changingSection = false;
                    NarrateMainMenu();
                },
            }
        );
    }

    /// <summary>The save slots are in the cellar, one screen below the ward.</summary>
    private void ChangeFloor(float up)
    {
        // The row of keys goes to the floor that is coming into view, and so moves with it.
        keys.rect.SetParent(up == 0 ? mainMenu : slotMenu, keepWorldPlace: false);
        Slide(mainMenu, new(0, up), FloorSeconds);
        Slide(slotMenu, new(0, up - canvasHeight), FloorSeconds);
        var eye = wrldCamera!.transform;
        Tweens.Kill(eye);
        // On a canvas 200 high, going down takes the eye from 100 to -100, the main menu from 0 to
        // 200 and the slots from -200 to 0.
        eye.TweenLocalY(canvasHeight / 2 - up, FloorSeconds, new() { ease = Ease.OutExpo, unscaled = true });
        Timer.Add(() => changingSection = false, FloorUnlockSeconds);
    }

    private void OpenOptions(bool open)
    {
        quitDelay.Start();
        Slide((RectTransform)logo.transform, new(logoPositionsX[open ? 1 : 0], 0), TitleSeconds);
        Slide(options.rectTransform, new(open ? TitleOptions.ShownX : ratioDistance, 0), TitleSeconds, EndChange);
        logoInstructions.gameObject.SetActive(!open);
        keys.UpdateShortcutsRow(open ? mainMenuKeys : titleScreenKeys);
    }

    private void OpenCredits()
    {
        creditsTransform.gameObject.SetActive(true);
        ShowCreditsPage(0);
        Narration.SetInstructions("", NarrationActionName.ToGoBack);
        Slide(creditsTransform, Vector2.Zero, CreditsSeconds);
        // Both slides take equally long, so the end of this one can release the lock for both.
        Slide(mainMenu, new(ratioDistance, 0), CreditsSeconds, EndChange);
    }

    private void CloseCredits()
    {
        PlayHammerSound("InterfaceSoundsParent");
        Slide(
            creditsTransform,
            new(-ratioDistance, 0),
            CreditsSeconds,
            () =>
            {
                // The pages go only after the slide, or the panel would be empty while it is still
                // in view.
                ShowCreditsPage(-1);
                creditsTransform.gameObject.SetActive(false);
            }
        );
        Slide(mainMenu, Vector2.Zero, CreditsSeconds, EndChange);
    }

    private void FollowCredits()
    {
        if (ZVInput.cancelPress)
        {
            GoToSection(MenuSection.MainMenu);
            return;
        }
        if (!creditsPages[currentCreditPageIndex].finished)
            return;
        // With three pages the index runs through 0, 1 and 2, and when the last has finished, the
        // main menu returns.
        if (currentCreditPageIndex + 1 < creditsPages.Length)
        {
            currentCreditPageIndex++;
            creditsPages[currentCreditPageIndex].gameObject.SetActive(true);
            return;
        }
        currentCreditPageIndex = 0;
        GoToSection(MenuSection.MainMenu);
    }

    /// <summary>Shows one page, or none for -1.</summary>
    private void ShowCreditsPage(int index)
    {
        // For -1 the index becomes 0, which FollowCredits can still look up, while the loop finds
        // no match and hides every page.
        currentCreditPageIndex = Math.Max(0, index);
        for (var i = 0; i < creditsPages.Length; i++)
            creditsPages[i].gameObject.SetActive(i == index);
    }

    private void EndChange() => changingSection = false;

    private static void Slide(RectTransform panel, Vector2 to, float seconds, Action? then = null)
    {
        // A panel may be sent elsewhere while it is still moving, and two tweens would then pull
        // at the same position.
        Tweens.Kill(panel);
        panel.TweenAnchoredPosition(
            to,
            seconds,
            new()
            {
                ease = Ease.OutExpo,
                unscaled = true,
                onComplete = then,
            }
        );
    }
}
