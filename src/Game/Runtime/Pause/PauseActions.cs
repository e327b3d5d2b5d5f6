/*
 * Turns a press on a menu row into its effect through coroutines that the caller steps along.
 * Activate selects the row, turns switches, locks the input, waits briefly, accepts the shown
 * value and then steps through whatever Run returns for the entry. Keep is the shorter way to Run,
 * for a row that is left while its value still waits. Run picks the effect by the entry's name,
 * and DoSceneChange handles the exits that the editor may want to hold up. Ask leaves its answer
 * in agrees, so a caller must read that field right after stepping through the question.
 */
using Entry = Zomvara.PauseContentName;

namespace Zomvara;

/// <summary>What happens when the player presses a row of the pause menu.</summary>
public sealed class PauseActions(PauseMenuMode page) : ZVClass
{
    /// <summary>
    /// Seconds between a press and its action, in unscaled time, so a changed time scale doesn't
    /// stretch the wait.
    /// </summary>
    private const float SelectedContentPressedDuration = 0.2f;
    private const float StaticSeconds = 0.2f;
    private const float LongStaticSeconds = 1;
    private const string PressSnd = "sndPagerButton";
    private const string DogModeSound = "sndDogToy";

    /// <summary>
    /// Taken once from the first page. It stays the same when Keep puts another page into the
    /// captured parameter.
    /// </summary>
    private readonly PauseMenu menu = page.parentPauseMenu;

    /// <summary>The player's answer to the last question.</summary>
    private bool agrees;

    /// <param name="forceIndex">The row to select first; -1 for the one that is selected.</param>
    public IEnumerator<Wait> Activate(int forceIndex)
    {
        if (forceIndex >= 0)
        {
            // Choosing another row directly applies what the old one still waits for. With row 2
            // selected and forceIndex 5, row 2 is kept first; with forceIndex 2 or -1 nothing is
            // kept here.
            if (page.keepsChoices && forceIndex != page.CurrentContentIndex)
                for (var keeping = Keep(page.CurrentCategory.rows[page.CurrentContentIndex]); keeping.MoveNext(); )
                    yield return keeping.Current;
            page.changeIndexWithSound = false;
            page.SelectDirectly(forceIndex);
        }
        // Read only now, because Keep may have replaced the page and SelectDirectly has moved the
        // selection. A row fetched earlier could belong to the old page.
        var row = page.CurrentCategory.rows[page.CurrentContentIndex];
        var entry = row.entry;
        if (entry.name == Entry.CategorySelector)
            yield break;
        // Rows without arrows don't match this pattern and go on. A locked value ends here, before
        // the input is locked or anything is applied.
        if (row.arrows is { canChangeContentValue: false } locked)
        {
            locked.PlayGlitchAnimation();
            yield break;
        }
        // A switch shows no arrows, so players press it. One that the arrow keys have turned only waits to be applied.
        if (entry.valueType == PauseContentValueType.Bool && row.arrows is { isWaiting: false } value)
            value.ChangeContentValue(1, shiftPressed: false, confirms: true);
        // For a value that needs no confirmation, the change itself was all there is to do. What
        // passes this line either has no arrows or has a value that must be accepted and run.
        if (row.arrows is not null && !entry.needsConfirmation)
            yield break;
        // Stays locked through the flash and the whole action, until the finally block decides
        // whether the menu still needs the keys.
        PauseMenu.inputsLocked = true;
        if (row.arrows is null)
            ZVInput.NoteNewMenu();
        try
        {
            page.FlashSelection();
            // In the glossary a press plays the row's own example, so the button sound is left
            // out. Back is the exception there, as it leads away and sounds like a button.
            var isExample = page.modeName == PauseModeName.SoundGlossary && entry.name != Entry.Back;
            if (!isExample)
                PauseMenu.PlaySound(menu.dogMode && entry.name == Entry.Dog_Settings ? DogModeSound : PressSnd);
            // Who presses a switch again and again gets what it shows in the end.
            for (var end = Time.unscaledTime + SelectedContentPressedDuration; Time.unscaledTime < end; )
            {
                // Further presses are taken before Accept, so the action runs once, with the last
                // value. Each one starts the wait anew: presses at 0 and 0.15 seconds let the
                // action begin at about 0.35. For other rows the confirmation isn't even taken,
                // because the first half of the condition decides.
                yield return Wait.Frame;
                if (entry.valueType != PauseContentValueType.Bool || !ZVInput.TakeConfirmation())
                    continue;
                row.arrows!.ChangeContentValue(1, shiftPressed: false, confirms: true);
                end = Time.unscaledTime + SelectedContentPressedDuration;
            }
            // Has to be read before Accept, as the narration below depends on whether the value
            // was waiting until then.
            var waited = row.arrows is { isWaiting: true };
            row.arrows?.Accept();
            page.PrepareDataToUpdateLevelDetail();
            // Whoever wants to hear an example doesn't want to hear the voice with it.
            if (isExample)
                Narration.Stop();
            else if (waited)
                row.arrows!.Narrate();
            // Run isn't an iterator itself. Its switch works as soon as it is called here, and
            // only the returned enumerator spreads the rest over frames.
            for (var action = Run(entry); action.MoveNext(); )
                yield return action.Current;
        }
        finally
        {
            // Otherwise the menu is closed or on its way out, and unlocks the keys when it opens again.
            if (menu is { showing: true, goingToScene: false, enabled: true })
                PauseMenu.inputsLocked = false;
        }
    }

    /// <summary>Applies what a row shows, if it waits for that.</summary>
    public IEnumerator<Wait> Keep(PauseRow row)
    {
        // A row without arrows, or one whose value is already applied, has nothing to keep, and
        // the page stays as it is.
        if (row.arrows is not { isWaiting: true } waiting)
            yield break;
        waiting.Accept();
        for (var action = Run(row.entry); action.MoveNext(); )
            yield return action.Current;
        // A change of the language or the letters has built the page again.
        page = menu.currentMode!;
    }

    private IEnumerator<Wait> Run(PauseMenuContentData entry)
    {
        // Cases that end with break have finished their work, or handed it over, by the time Run
        // returns. Those that return an enumerator leave the rest to the caller, who must step
        // through it to the end or the effect stays incomplete.
        switch (entry.name)
        {
            case Entry.Continue or Entry.Dog_Continue:
                scnBase.instance!.ResumeFrom(menu);
                break;
            case Entry.Restart or Entry.Dog_Restart or Entry.RestartFromCheckpoint:
                // The menu is disabled before the level restarts, so the finally block in Activate
                // finds it disabled and leaves the keys locked. Skip and Quit rely on the same
                // order.
                menu.enabled = false;
                game.Restart(fromCheckpoint: entry.name == Entry.RestartFromCheckpoint);
                break;
            case Entry.Skip or Entry.Dog_Skip:
                menu.enabled = false;
                game.WinLevel();
                break;
            case Entry.Quit or Entry.Dog_Quit:
                menu.enabled = false;
                scnBase.instance!.QuitFrom(menu);
                break;
            case Entry.Settings or Entry.Dog_Settings:
                return Open(PauseModeName.GameSettings);
            case Entry.AccessibilitySettings:
                return Open(PauseModeName.AccessibilitySettings);
            case Entry.AudioSettings:
                return Open(PauseModeName.AudioSettings);
            case Entry.AdvancedSettings:
                return Open(PauseModeName.AdvancedSettings);
            case Entry.GeneralSettings:
                // The same entry opens different pages: without a running game the main menu's
                // one, otherwise the game's.
                return Open(game is null ? PauseModeName.MainMenuGeneralSettings : PauseModeName.GameGeneralSettings);
            case Entry.NarrationSettings:
                return Open(PauseModeName.NarrationSettings);
            case Entry.AdvancedAudioSettings:
                PauseMenuAudioPreview.StopPreviewAudio();
                return Open(PauseModeName.AdvancedAudioSettings);
            case Entry.SoundGlossary:
                return Open(PauseModeName.SoundGlossary);
            case Entry.Back:
                return GoBack();
            case Entry.Fullscreen:
                return ChangeFullscreen(entry);
            // The scale is stored only when the window call returns true. Without a window the
            // mode counts as Windowed.
            case Entry.Resolution:
                // The key for the window's size goes on from here.
                if (scrVfxControl.SetResolutionWithScale(entry.CurrentResolutionScale, App.window?.mode ?? WindowMode.Windowed))
                    Persistence.SetResolutionScale(entry.CurrentResolutionScale);
                break;
            // The guard separates a real change, which builds the page again, from confirming the
            // language already in use, which falls to the next case.
            case Entry.Language when entry.CurrentLanguage != ZVString.language:
                return ChangeLanguage(entry.CurrentLanguage);
            case Entry.Language:
                // Whoever keeps pressing one button also gets through the first questions of all: the last row goes on.
                if (page.keepsChoices)
                {
                    // With five rows this selects index 4. Only pages that keep choices move on
                    // like this.
                    page.CurrentContentIndex = page.CurrentCategory.rows.Count - 1;
                    // A double press doesn't end them before anybody has read them.
                    ZVInput.NoteNewMenu();
                }
                break;
            case Entry.CalibrationScreen:
                scnBase.ReturnHereAfterCalibration();
                DoSceneChange(scnBase.GoToCalibration);
                break;
            case Entry.ReducePixelFontUsage or Entry.InstantReducePixelFontUsage:
                return ChangeLetters(entry.CurrentBoolValue);
            case Entry.RestoreDefaultSettings:
                return RestoreDefaults();
            case Entry.AccessibilityScope:
                Persistence.SetAccessibilityScope(entry.currentAccessibilityScopeValue);
                Persistence.generalPrefs.Save();
                break;
            case Entry.Narration:
                Persistence.SetNarration(entry.CurrentBoolValue);
                Narration.LoadNarration(feedback: true);
                Narration.Say(ZVString.Get("narration.enabled"), NarrationCategory.Notification);
                break;
            // Unlike Narration, this stores the choice and plays feedback without calling
            // LoadNarration. StartGame makes that call later, without feedback.
            case Entry.NarrationDelayed:
                Persistence.SetNarration(entry.CurrentBoolValue);
                Narration.PlayNarrationFeedback(entry.CurrentBoolValue);
                break;
            case Entry.ForceSAPINarration:
                Persistence.SetForceSAPINarration(entry.CurrentBoolValue);
                Narration.ToggleSAPI(entry.CurrentBoolValue);
                break;
            case Entry.ResetCalibrationDialogue:
                Persistence.SetDidCalibration(false);
                break;
            case Entry.ForceDesktopFeatureSet:
                // Confirming the value that is already stored must not throw the player out of the
                // scene. This break leaves the whole switch, not just the condition.
                if (entry.CurrentBoolValue == Persistence.GetForceDesktopFeatureSet())
                    break;
                Persistence.SetForceDesktopFeatureSet(entry.CurrentBoolValue);
                DoSceneChange(static () => scnBase.GoToScene(GC.SceneMainMenu));
                break;
            case Entry.StartGame:
                page.skipNarration = true;
                Narration.LoadNarration(feedback: false);
                Persistence.SaveSettings();
                menu.Hide();
                break;
            case Entry.ReenterFirstTimeSetup:
                ReenterFirstTimeSetup();
                break;
            // A range over the enum's numeric values, so the order of its members matters. A new
            // glossary sound has to be declared between these two, and anything else outside them,
            // or it would be played as a preview.
            case >= Entry.HeartExplosionsGlossary and <= Entry.OneshotCuesGlossary:
                PauseMenuAudioPreview.PlayPreviewAudio(entry.name, entry.CurrentStringValue);
                break;
            // An entry that can reach Run needs a case of its own; without one, its press only
            // leaves this warning.
            default:
                Log.Warning($"The content {entry.name} was not found inside the pause mode {page.modeName}");
                break;
        }
        return Nothing();
    }

    /// <summary>
    /// An enumerator that ends at its first step, so callers can step through every result of Run
    /// without a check for null.
    /// </summary>
    private static IEnumerator<Wait> Nothing()
    {
        yield break;
    }

    private IEnumerator<Wait> Open(PauseModeName mode) => menu.ChangeMode(mode, isGoingBackToLastMode: false);

    /// <summary>
    /// Not an iterator: the preview stops and the settings are saved at the call, before the page
    /// changes. A page without a predecessor closes the menu instead.
    /// </summary>
    private IEnumerator<Wait> GoBack()
    {
        PauseMenuAudioPreview.StopPreviewAudio();
        Persistence.SaveSettings();
        if (page.lastModeName != PauseModeName.None)
            return menu.ChangeMode(page.lastModeName, isGoingBackToLastMode: true);
        menu.Hide();
        return Nothing();
    }

    /// <summary>The window takes the size that the row beside this one shows.</summary>
    private IEnumerator<Wait> ChangeFullscreen(PauseMenuContentData entry)
    {
        // The size comes from the Resolution row of the same category, even if it hasn't been
        // applied yet. If the category has no such row, the smallest scale is used.
        var scale = page.CurrentCategory.Find(Entry.Resolution)?.entry.CurrentResolutionScale ?? scrVfxControl.MinimumResolutionScale;
        scrVfxControl.SwitchFullscreen(entry.CurrentBoolValue, scale);
        // The rows are updated one frame after the switch, and all of them, since the size may
        // have changed along with the mode.
        yield return Wait.Frame;
        foreach (var row in page.CurrentCategory.rows)
            row.arrows?.UpdateValue();
    }

    /// <summary>
    /// The language changes at the call, and the returned enumerator rebuilds the page afterwards.
    /// Were this an iterator, nothing would happen before its first step.
    /// </summary>
    private IEnumerator<Wait> ChangeLanguage(SystemLanguage language)
    {
        ZVString.ChangeLanguage(language, setLanguageForVoice: false);
        return BuildAgain();
    }

    private IEnumerator<Wait> BuildAgain()
    {
        for (var rebuilding = menu.UpdateCurrentMode(); rebuilding.MoveNext(); )
            yield return rebuilding.Current;
        // The scene may have been left meanwhile. The next one begins in the new language.
        scnBase.instance?.Localize();
    }

    // Restoring

    /// <summary>Players don't know by heart what they have set, so they are asked first.</summary>
    private IEnumerator<Wait> RestoreDefaults()
    {
        for (var asking = Ask("restoreQuestion", "keepMine", "RestoreDefaultSettings"); asking.MoveNext(); )
            yield return asking.Current;
        if (!agrees)
            yield break;
        PauseMenuAudioPreview.StopPreviewAudio();
        var mode = page.CurrentCategory.modeName;
        // Rows without an entry in PauseSettings.All, or without a Reset, such as ones that only
        // open a page, are passed over.
        foreach (var row in page.CurrentCategory.rows)
            PauseSettings.All.GetValueOrDefault(row.entry.name)?.Reset?.Invoke();
        FollowReset(mode);
        // A second loop, so that every setting is reset and FollowReset is done before any row
        // shows its value or any Changed handler runs.
        foreach (var row in page.CurrentCategory.rows)
        {
            row.arrows?.UpdateValue();
            if (PauseSettings.All.GetValueOrDefault(row.entry.name) is { Reset: not null } setting)
                setting.Changed?.Invoke(row.entry);
        }
        var isComfort = mode == PauseModeName.AccessibilitySettings;
        for (var noise = menu.PlayStaticAnimation(isComfort ? LongStaticSeconds : StaticSeconds); noise.MoveNext(); )
            yield return noise.Current;
        // The letters come last because ChangeLetters may ask a second question or leave the
        // scene. It ends at once if the usual value is already set.
        if (isComfort)
            for (var change = ChangeLetters(Persistence.UsualReducePixelFontUsage); change.MoveNext(); )
                yield return change.Current;
    }

    /// <summary>The running game takes over what has been reset, where several settings belong together.</summary>
    private static void FollowReset(PauseModeName mode)
    {
        switch (mode)
        {
            case PauseModeName.NarrationSettings:
                Narration.LoadNarration(feedback: true);
                Narration.ToggleSAPI(false);
                break;
            case PauseModeName.AccessibilitySettings:
                // Its row isn't offered, but older settings may have it.
                Persistence.backgroundDimming.Reset();
                // Turns a percentage into the remaining brightness: 30 gives 0.7, and 0 gives 1.
                Vfx.backgroundDimming = 1 - Persistence.GetBackgroundDimming() / 100f;
                ZVC.windowMovement = PauseMenuContentData.WindowMovements[0];
                break;
            default:
                scrGameManager.LoadSavedVolumes();
                break;
        }
    }

    // Ways out of the scene

    /// <summary>For other letters, the title starts again. If that would end a level, the player is asked first.</summary>
    private IEnumerator<Wait> ChangeLetters(bool reducedPixelFontUsage)
    {
        if (reducedPixelFontUsage == Persistence.GetReducePixelFontUsage())
            yield break;
        // Only a level running outside the editor would be lost. Without a game, or in the editor,
        // the change goes ahead unasked.
        if (game is not null && !editorMode)
        {
            for (var asking = Ask("lettersQuestion", "Continue", "Quit"); asking.MoveNext(); )
                yield return asking.Current;
            if (!agrees)
            {
                // The row already shows the refused value, while the stored one is untouched until
                // ReloadFonts applies it. So the row is set back to match.
                page.CurrentCategory.UpdateValues(Entry.ReducePixelFontUsage);
                page.PrepareDataToUpdateLevelDetail();
                yield break;
            }
        }
        for (var change = ReloadFonts(reducedPixelFontUsage); change.MoveNext(); )
            yield return change.Current;
    }

    /// <summary>Asks a question over the menu. It begins with the answer that changes nothing.</summary>
    private IEnumerator<Wait> Ask(string question, string no, string yes)
    {
        // The noise over the page has unlocked the keys.
        PauseMenu.inputsLocked = true;
        // Null as long as the question is open. Answer 0 is no and 1 is yes; Escape counts as 0.
        bool? answer = null;
        var dialog = ZVDialog.MakeIn(menu.canvas.transform);
        dialog.Show(
            ZVString.Get("pauseMenu." + question),
            [ZVString.Get("pauseMenu." + no), ZVString.Get("pauseMenu." + yes)],
            chosen => dialog.Hide(() => answer = chosen == 1),
            onEscape: 0
        );
        // The answer is set in the callback given to Hide, not at the press itself, so the dialog
        // is destroyed only after that callback has run.
        yield return Wait.Until(() => answer is not null);
        dialog.overlay.gameObject.Destroy();
        dialog.gameObject.Destroy();
        ZVInput.ForgetMenuKeys();
        ZVInput.NoteNewMenu();
        agrees = answer == true;
    }

    private IEnumerator<Wait> ReloadFonts(bool reducedPixelFontUsage)
    {
        if (menu.currentModeName == PauseModeName.FirstTimeSetup)
        {
            // The setting must be stored before the page is built again, because PauseWords
            // chooses the font for each label by it.
            Apply();
            return BuildAgain();
        }
        if (editorMode)
        {
            Persistence.SaveSettings();
            menu.Hide();
            editor.Restart(Apply);
        }
        else
            DoSceneChange(() =>
            {
                Apply();
                menu.GoToScene(GC.SceneMainMenu);
            });
        return Nothing();

        // Handed over as a callback in the editor and for the main menu, so the letters don't
        // change before the editor or DoSceneChange runs it.
        void Apply()
        {
            Persistence.SetReducePixelFontUsage(reducedPixelFontUsage);
            ZVString.UpdateFontPack();
            scrVfxControl.CheckForWindowDanceChanges();
        }
    }

    private void ReenterFirstTimeSetup() =>
        DoSceneChange(() =>
        {
            // Set inside the action, so the flag stays untouched if the action is never run.
            Persistence.SetForceFirstTimeSetup(true);
            ZVString.UpdateFontPack();
            scrVfxControl.CheckForWindowDanceChanges();
            menu.GoToScene(GC.SceneLogo);
        });

    /// <summary>In the editor the author may want to save first, or to stay.</summary>
    private void DoSceneChange(Action action)
    {
        // The settings are saved on both ways, before the action. Outside the editor the action
        // has run when this returns; in the editor it is handed on and may run later, so callers
        // can't count on it being done.
        Persistence.SaveSettings();
        if (!editorMode)
        {
            action();
            return;
        }
        menu.Hide();
        editor.CheckIfNeedsToSaveFile(() => editor.DoSceneChange(action));
    }
}
