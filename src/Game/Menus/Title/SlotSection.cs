/*
 * Runs the save slots as a set of states: closed, open, choosing where to copy, and asking before
 * a story is lost. The flags slotOpen, selectingSlotToCopy, confirmingSlotToErase and
 * confirmingCopy hold the state. ReadInput turns the keys of a frame into steps such as OpenSlot,
 * Confirm and GoBack, and the mouse calls the same steps. A step sets its flags first, then moves
 * machines and buttons, then writes the sign and narrates, because places and texts are worked out
 * from the flags.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// The save slots in the cellar: the player opens one to play its story, to copy it over another, or to erase it after a question.
/// </summary>
public sealed partial class SlotSection : ZVBase
{
    /// <summary>
    /// Slot i rests at FirstX + i * StepX, so the first three stand at -108, 4 and 116.
    /// </summary>
    private const float FirstX = -108;
    private const float StepX = 112;
    private const float ClosedY = -28;
    private const float OpenX = 1;
    private const float OpenY = -4;
    private const float AwayX = 400;
    private const float CopyOffset = 15;

    /// <summary>So high the copied machine doesn't stand on the numbers of the one below it.</summary>
    private const float CopyRise = 20;

    private const float slotOptionsPosY_visible = 42;
    private const float slotOptionsPosY_hidden = -10;
    /// <summary>
    /// Two buttons share this span, so each may be at most 330 / 2 - 14 = 151 wide.
    /// </summary>
    private const float OptionsSpan = 330;
    private const float ButtonGap = 14;
    private const float ButtonsLower = 18;
    private const float SignMargin = 38;
    private const float SignHeight = 17;
    /// <summary>
    /// These two are the values of confirmUIOption, for the question before copying as well as for
    /// the one before erasing.
    /// </summary>
    private const int EraseCancel = 0;
    private const int EraseConfirm = 1;

    /// <summary>Where the machines stand over which the player can copy.</summary>
    public float[] copySlotPositionsX = [-70, 70];

    public SlotUI[] slots = [];
    public Text slotInstructions = null!;
    public RectTransform slotOptions = null!;
    public MenuButton erase = null!;
    public MenuButton copy = null!;
    public MenuButton eraseCancel = null!;
    public MenuButton eraseConfirm = null!;
    public Text eraseMessage = null!;

    /// <summary>Notes on both sides of the instructions, with a frame for the time between beats and one for the beat.</summary>
    public Text leftNote = null!;
    public Text rightNote = null!;

    /// <summary>
    /// The slot that is looked at. It may differ from Persistence.currentSlotIndex, the slot being
    /// played, until StartStory.
    /// </summary>
    public int currentSlotIndex;
    /// <summary>
    /// Stays true while the player chooses a target or answers a question, until CloseSlot.
    /// </summary>
    public bool slotOpen;
    public OpenSlotOption openSlotSelectedOption;
    public bool selectingSlotToCopy;
    public bool confirmingSlotToErase;

    /// <summary>The player is asked whether the copy may replace another story.</summary>
    public bool confirmingCopy;

    /// <summary>The chosen answer to the question before erasing or replacing a slot: 0 keeps it.</summary>
    public int confirmUIOption;
    /// <summary>
    /// ChooseCopyTarget and MoveCopyTarget keep this different from the current slot, and
    /// CopyPlaceOf relies on that.
    /// </summary>
    public int copySlotIndex;
    /// <summary>
    /// Set by Copy, then told and cleared by MoveSlotsToOriginalPositions.
    /// </summary>
    public bool justCopiedSlot;
    public bool justErasedSlot;

    private RectTransform sign = null!;

    /// <summary>A click here closes the open slot.</summary>
    private Image beside = null!;
    /// <summary>
    /// Started when a slot opens, a question appears or an answer is given. Until it is over, a
    /// press too many does no harm to the new state.
    /// </summary>
    private AnswerDelay delay;
    private readonly HeldAnswer held = new();

    /// <summary>A question has just been answered, and other buttons have taken the place of the answers.</summary>
    private bool hasAnswered;

    private SlotUI current => slots[currentSlotIndex];
    private bool isAsking => confirmingSlotToErase || confirmingCopy;

    /// <summary>Builds the section on its page.</summary>
    public static SlotSection Make(RectTransform page)
    {
        var section = page.gameObject.AddComponent<SlotSection>();
        // Made first, so it lies under everything else on the page and gets only the clicks that
        // miss the machines and buttons.
        section.beside = MenuStage.Block(page, "Beside", Color.clear, 0, 0, MenuStage.Width, MenuStage.Height);
        section.sign = UI.Panel(page, "Sign", "panel_flat").rectTransform;
        section.sign.Put(TextAnchor.UpperCenter, 0, -4, 100, SignHeight);
        section.slotInstructions = MenuWords.Make(page, "slotInstructions", 26, 9, 300, Theme.Ink);
        section.leftNote = MenuWords.Make(section.sign, "leftNote", 6, 5, 8, Theme.Red);
        section.rightNote = MenuWords.Make(section.sign, "rightNote", 0, 5, 8, Theme.Red);
        section.rightNote.rectTransform.Put(TextAnchor.UpperRight, -6, -2, 8, MenuWords.LineHeight);
        section.leftNote.text = section.rightNote.text = "♪";
        var row = MenuStage.Page(page, "Slots");
        section.slots = [.. Enumerable.Range(0, Persistence.SlotCount).Select(i => SlotUI.Make(row, i, FirstX + i * StepX))];
        foreach (var card in section.slots)
            card.rectTransform.anchoredY = ClosedY;
        section.eraseMessage = MenuWords.Make(page, "eraseMessage", 164, 74, 128, Theme.Yellow, TextAnchor.UpperLeft, height: 56);
        section.slotOptions = RectTransform
            .Make("slotOptions", page)
            .Put(TextAnchor.LowerCenter, 0, slotOptionsPosY_hidden, OptionsSpan, UI.ButtonHeight);
        section.copy = MenuButton.Make(section.slotOptions, "copy");
        section.erase = MenuButton.Make(section.slotOptions, "erase");
        section.eraseCancel = MenuButton.Make(section.slotOptions, "eraseCancel");
        section.eraseConfirm = MenuButton.Make(section.slotOptions, "eraseConfirm");
        CornerButton.MakeExit(page);
        return section;
    }

    /// <summary>
    /// Make must have filled the fields by now, and menu.keys must exist, because ShowSlotOptions
    /// also changes the strip of keys. The answers and the buttons for copying and erasing share
    /// one row, so the answers are hidden from the start.
    /// </summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        ShowQuestion(on: false);
        ShowSlotOptions(on: false, animated: false);
        ListenToMouse();
    }

    public void Localize()
    {
        foreach (var card in slots)
            card.Localize();
        // The answers get their words in ShowQuestion, because those depend on the question.
        Label(copy, "slotMenu.copy", erase, "slotMenu.erase");
        MenuWords.Set(eraseMessage, ZVString.Get("slotMenu.eraseMessage"));
        Instruct("selectSlot");
    }

    /// <summary>Shows the slots as they are on the disk, because another copy of the game may have played there since.</summary>
    public void Refresh()
    {
        // Saving comes first, so the cards don't show an older state than the one in memory.
        Persistence.SaveAll();
        foreach (var card in slots)
            card.LoadSlotData();
    }

    public void OnBeat(bool on)
    {
        foreach (var card in slots)
            card.OnBeat(on);
        leftNote.rectTransform.anchoredY = rightNote.rectTransform.anchoredY = on ? 0 : -2;
    }

    // What the player does

    /// <summary>Acts on the keys of this frame.</summary>
    public void ReadInput()
    {
        // This branch returns at the end, so the press that opens a slot doesn't also confirm
        // something inside it in the same frame.
        if (!slotOpen)
        {
            if (ZVInput.rightPress)
                HighlightSlot(currentSlotIndex + 1, sound: true);
            else if (ZVInput.leftPress)
                HighlightSlot(currentSlotIndex - 1, sound: true);
            else if (ZVInput.cancelPress)
            {
                menu.PlayHammer();
                menu.GoToSection(MenuSection.MainMenu);
            }
            else if (ZVInput.confirmPress)
                OpenSlot();
            return;
        }
        // Keys wait while a question is new or has just been answered, so a press meant for the
        // previous state isn't taken for an answer.
        if ((isAsking || hasAnswered) && !delay.isOverForKeys)
        {
            // Whoever answers by tapping taps on for a moment.
            if (hasAnswered && (ZVInput.confirmWentDown || Engine.Input.GetMouseButtonDown(0)))
                delay.Start();
            ZVInput.KeepCancel();
            return;
        }
        hasAnswered = false;
        // While the answer is held, no other key is looked at. Once the player lets go, the rest
        // of the frame is read as usual, so a cancel that ends the holding also leaves the
        // question.
        if (held.isHeld && FollowHeldAnswer())
            return;
        if (ZVInput.cancelPress)
            GoBack();
        else if (isAsking && HeldAnswer.BeginsOn(eraseConfirm))
        {
            // With the mouse, holding begins when the button goes down, not with a finished click.
            // The answer is chosen first, because Answer later looks at confirmUIOption.
            PointAtAnswer(EraseConfirm);
            HoldAnswer(eraseConfirm);
        }
        else if (ZVInput.confirmPress)
            Confirm();
        else if (ZVInput.downPress)
            MoveDown();
        else if (ZVInput.upPress)
            MoveUp();
        else if (ZVInput.leftPress)
            MoveSideways(-1);
        else if (ZVInput.rightPress)
            MoveSideways(1);
    }

    public void HighlightSlot(int slotIndex, bool sound)
    {
        // Wraps around at both ends. With three slots, 3 becomes 0, and -1 becomes (-1 + 3) % 3 =
        // 2, where a single remainder would stay at -1.
        currentSlotIndex = (slotIndex % slots.Length + slots.Length) % slots.Length;
        if (sound)
            menu.PlayCursor(currentSlotIndex, slots.Length);
        foreach (var card in slots)
            card.SetFocused(card == current);
        if (menu.hasSaidTitle)
            NarrateSlot(includeSlotSelection: false, "");
    }

    private void OpenSlot()
    {
        ZVInput.NoteNewMenu();
        menu.PlayButton(3);
        slotOpen = true;
        // A click beside the machine closes the slot only after this delay, so the second click of
        // a double click doesn't close it at once.
        delay.Start();
        beside.catchesPointer = true;
        ShowCurrentSlotAsSelected();
    }

    /// <summary>
    /// Leaves one state at a time, the innermost first. The question about a copy must be checked
    /// before the choice of the target, because selectingSlotToCopy stays true while it is asked.
    /// </summary>
    private void GoBack()
    {
        ZVInput.NoteNewMenu();
        if (confirmingSlotToErase)
        {
            menu.PlayHammer(5);
            ShowEraseConfirmUI(on: false);
        }
        else if (confirmingCopy)
        {
            menu.PlayHammer(5);
            ShowCopyQuestion(on: false);
        }
        else if (selectingSlotToCopy)
        {
            menu.PlayHammer(5);
            // Cleared before the machine is shown as selected, because the strip of keys takes its
            // text from this flag.
            selectingSlotToCopy = false;
            ShowCurrentSlotAsSelected();
        }
        else
        {
            menu.PlayHammer(3);
            // The slot counts as closed before the buttons go, so that ShowKeys finds the right
            // text.
            CloseSlot();
            current.SetOpen(on: false);
            ShowSlotOptions(on: false, animated: true);
            MoveSlotsToOriginalPositions();
        }
    }

    /// <summary>
    /// Goes from the machine to the row of buttons below it, where copying comes first. The
    /// question about a copy needs no check of its own, because selectingSlotToCopy is true during
    /// it.
    /// </summary>
    private void MoveDown()
    {
        if (selectingSlotToCopy || confirmingSlotToErase || openSlotSelectedOption != OpenSlotOption.SelectSlot)
            return;
        menu.PlayValue();
        SelectOpenSlotOption(OpenSlotOption.CopySlot);
    }

    private void MoveUp()
    {
        if (selectingSlotToCopy || confirmingSlotToErase || openSlotSelectedOption == OpenSlotOption.SelectSlot)
            return;
        menu.PlayCursorSound(MixerPath.MainMenu);
        SelectOpenSlotOption(OpenSlotOption.SelectSlot);
    }

    /// <summary>
    /// The way is -1 for left and 1 for right. In the row of buttons, copying stands left of
    /// erasing, and a step past either end only plays the border sound. While the machine itself is
    /// chosen, nothing happens.
    /// </summary>
    private void MoveSideways(int way)
    {
        if (isAsking)
            ChooseAnswer(way < 0 ? EraseCancel : EraseConfirm);
        else if (selectingSlotToCopy)
            MoveCopyTarget(way);
        else if (openSlotSelectedOption == OpenSlotOption.CopySlot && way > 0)
        {
            menu.PlayNamed("sndLevelDetailsDeleteHover");
            SelectOpenSlotOption(OpenSlotOption.EraseSlot);
        }
        else if (openSlotSelectedOption == OpenSlotOption.EraseSlot && way < 0)
        {
            menu.PlayValue();
            SelectOpenSlotOption(OpenSlotOption.CopySlot);
        }
        else if (openSlotSelectedOption != OpenSlotOption.SelectSlot)
            menu.PlayBorder();
    }

    /// <summary>
    /// Does what is chosen at the moment, for keys and mouse alike. Questions are looked at first,
    /// because the option that led to them is still selected underneath. The answer that gives up a
    /// story only begins to be held here, and takes effect through FollowHeldAnswer.
    /// </summary>
    private void Confirm()
    {
        ZVInput.NoteNewMenu();
        if (isAsking && confirmUIOption == EraseConfirm)
            HoldAnswer(clicked: null);
        else if (isAsking)
            Answer();
        else if (openSlotSelectedOption == OpenSlotOption.SelectSlot)
            StartStory();
        else if (openSlotSelectedOption == OpenSlotOption.CopySlot && selectingSlotToCopy)
            CopyIfAllowed();
        else if (openSlotSelectedOption == OpenSlotOption.CopySlot)
            ChooseCopyTarget();
        else
        {
            menu.PlayButton(5);
            menu.PlayNamed("sndLevelDetailsDeleteWarning");
            ShowEraseConfirmUI(on: true);
        }
    }

    /// <summary>
    /// The clicked button is null for keys and pads, and HeldAnswer uses it to decide what counts
    /// as holding. Holding begins before the texts are written, because holdingKey asks whether it
    /// has begun.
    /// </summary>
    private void HoldAnswer(MenuButton? clicked)
    {
        held.Begin(clicked);
        menu.PlayButton(5);
        InstructAnswer();
        NarrateHolding();
    }

    /// <summary>Returns false if the player has let go too early. Then the other keys of this frame count.</summary>
    private bool FollowHeldAnswer()
    {
        var goesOn = held.Follow();
        // After letting go, the share is 0, which empties the bar.
        eraseConfirm.ShowHeld(held.share);
        if (!goesOn)
        {
            InstructAnswer();
            NarrateHolding();
        }
        else if (held.share >= 1)
        {
            // Ends the holding before the answer is given, so it can't be given again in the next
            // frame.
            held.Stop();
            eraseConfirm.ShowHeld(0);
            Answer();
        }
        return goesOn;
    }

    private void Answer()
    {
        // The same key would begin a story in the slot that was just erased.
        hasAnswered = true;
        delay.Start();
        // Both questions use EraseConfirm for going ahead, so confirmingCopy tells which one was
        // asked.
        if (confirmUIOption == EraseConfirm && confirmingCopy)
            Copy();
        else if (confirmUIOption == EraseConfirm)
            Erase();
        else
        {
            menu.PlayButton(7);
            if (confirmingCopy)
                ShowCopyQuestion(on: false);
            else
                ShowEraseConfirmUI(on: false);
        }
    }

    /// <summary>
    /// Plays on with this slot. A new story begins with its first level. Who never measured their timing does so before.
    /// </summary>
    private void StartStory()
    {
        // Compared before PlaySlot switches to this slot. Playing on in the same slot keeps the
        // last try.
        if (Persistence.currentSlotIndex != currentSlotIndex)
            scnBase.ForgetLastTry();
        Persistence.PlaySlot(currentSlotIndex);
        SpeedrunValues.inGame = true;
        current.PressButton();
        scnBase.currentLevelSelect = GC.SceneLevelSelect;
        // Whoever skipped the first lesson may have cured somebody, and never have been in the ward.
        var isNew = !Persistence.HasProgress(currentSlotIndex);
        // A new story begins with one player, however many played before. The first chart in the ward offers two.
        if (isNew)
            GC.twoPlayerMode = HeartMonitor.preferTwoPlayerMode = false;
        if (Persistence.GetDidCalibration())
        {
            menu.TransitionToScene(isNew ? nameof(Level.Intro) : GC.SceneLevelSelect);
            return;
        }
        // The calibration is told where to go on before the change of scene begins.
        scnCalibration.nextSceneName = isNew ? "" : GC.SceneLevelSelect;
        menu.TransitionToScene(GC.SceneCalibration);
    }

    // Opening and closing

    public void ShowSlotOptions(bool on, bool animated)
    {
        // The buttons come and go together with a change of state, so the keys get their new text
        // here. Callers must have set the flags before.
        ShowKeys();
        Tweens.Kill(slotOptions);
        // Shown, the row goes to 42 - 18 = 24 less half a button, and hidden to -10 - 18 = -28
        // less the same.
        slotOptions.TweenAnchoredY(
            (on ? slotOptionsPosY_visible : slotOptionsPosY_hidden) - ButtonsLower - UI.ButtonHeight / 2,
            SecondsToMove(on, animated),
            new() { ease = on ? Ease.OutExpo : Ease.InQuint, unscaled = true }
        );
    }

    /// <summary>The strip of keys tells what a press does now.</summary>
    private void ShowKeys()
    {
        var press = menu.keys.shortcutKeyHelpers[0];
        // During the question, a press chooses an answer instead of a target, so it gets the same
        // text as in an open slot.
        if (selectingSlotToCopy && !confirmingCopy)
            press.localizationKey = "slotMenu.copy";
        else
            press.localizationKey = slotOpen ? "files.choose" : "customLevelSelect.helpPanel.select";
        // The text is renewed before the row, because its length may have changed.
        press.Localize();
        menu.keys.UpdateShortcutsRow(menu.mainMenuKeys);
    }

    /// <summary>
    /// Used for opening a slot and for coming back from the choice of a target, so it sets the
    /// place of each machine and brings back the buttons for copying and erasing.
    /// </summary>
    public void ShowCurrentSlotAsSelected()
    {
        foreach (var card in slots)
        {
            // The others leave on the side where they stand, so they don't cross the open machine.
            // With slot 1 open, slot 0 goes 400 to the left and slot 2 goes 400 to the right.
            if (card == current)
                Move(card, new(OpenX, OpenY), 0.28f, Ease.InQuad);
            else
                Move(card, new(card.originalPosX + (card.slot < currentSlotIndex ? -AwayX : AwayX), ClosedY), 0.28f, Ease.InQuad);
        }
        current.SetOpen(on: true);
        ShowQuestion(on: false);
        SelectOpenSlotOption(OpenSlotOption.SelectSlot);
        ShowSlotOptions(on: true, animated: true);
    }

    public void SelectOpenSlotOption(OpenSlotOption option)
    {
        // Kept for the narration, which announces the row of buttons only if the machine was
        // chosen before.
        var before = openSlotSelectedOption;
        openSlotSelectedOption = option;
        copy.SetPointed(option == OpenSlotOption.CopySlot);
        erase.SetPointed(option == OpenSlotOption.EraseSlot);
        // The sign is written before NarrateOption, which reads it aloud.
        Instruct(
            option switch
            {
                OpenSlotOption.CopySlot => "copy",
                OpenSlotOption.EraseSlot => "erase",
                _ => "selectConfirm",
            }
        );
        NarrateOption(cameFromSlot: before == OpenSlotOption.SelectSlot);
    }

    public void MoveSlotsToOriginalPositions()
    {
        foreach (var card in slots)
        {
            Move(card, new(card.originalPosX, ClosedY), 0.4f, Ease.OutQuad);
            card.BringHand();
        }
        var success = justCopiedSlot ? ZVString.Get("narration.copySuccess") : "";
        justCopiedSlot = false;
        NarrateSlot(includeSlotSelection: true, success);
    }

    /// <summary>
    /// Resets the state and the sign only. Moving the machines, hiding the buttons and clearing the
    /// flags for copying and asking are left to the caller.
    /// </summary>
    private void CloseSlot()
    {
        slotOpen = hasAnswered = false;
        beside.catchesPointer = false;
        openSlotSelectedOption = OpenSlotOption.SelectSlot;
        Instruct("selectSlot");
    }

    // Copying

    private void ChooseCopyTarget()
    {
        menu.PlayButton(5);
        selectingSlotToCopy = true;
        // Begins with the first slot that isn't the copied one: 1 when slot 0 is copied, otherwise
        // 0. This needs at least two slots.
        copySlotIndex = currentSlotIndex == 0 ? 1 : 0;
        MoveSlotsToCopyPositions();
        // Only the machine closes. slotOpen stays true, because the player is still acting on this
        // slot.
        current.SetOpen(on: false);
        current.HideHand();
        MoveCurrentSlotOnTopOfCopySlot();
        ShowSlotOptions(on: false, animated: true);
    }

    /// <summary>
    /// Places only the machines that can be copied over. The copied one depends on the chosen
    /// target and is moved separately to copyPlace.
    /// </summary>
    public void MoveSlotsToCopyPositions()
    {
        foreach (var card in slots)
            if (card != current)
                Move(card, new(CopyPlaceOf(card.slot), copyY), 0.4f, Ease.OutQuad);
    }

    public void MoveCurrentSlotOnTopOfCopySlot()
    {
        Move(current, copyPlace, 0.1f, Ease.OutCubic);
        // Later siblings are drawn on top, so the copied machine covers the one below it.
        current.transform.SetAsLastSibling();
        Instruct("copyConfirm");
        NarrateCopyTarget();
    }

    private void MoveCopyTarget(int way)
    {
        // Takes at least one step and passes over the copied slot. With three slots and slot 1
        // being copied, a step to the right from 0 passes 1 and ends at 2. Adding the length keeps
        // a step to the left from going below 0.
        do copySlotIndex = (copySlotIndex + way + slots.Length) % slots.Length;
        while (copySlotIndex == currentSlotIndex);
        menu.PlayCursor(copySlotIndex, slots.Length);
        MoveCurrentSlotOnTopOfCopySlot();
    }

    /// <summary>A story that the copy would replace is lost for good, so the player is asked first.</summary>
    private void CopyIfAllowed()
    {
        // The slots are read again first, because the decision depends on what the target holds
        // now.
        Refresh();
        // Three cases, in this order: an empty target loses nothing and is copied over at once, an
        // empty source is refused, and only if both hold a story is the player asked.
        if (!Persistence.HasProgress(copySlotIndex))
        {
            Copy();
            return;
        }
        if (!Persistence.HasProgress(currentSlotIndex))
        {
            RefuseCopy();
            return;
        }
        menu.PlayButton(5);
        menu.PlayNamed("sndLevelDetailsDeleteWarning");
        ShowCopyQuestion(on: true);
    }

    /// <summary>An empty slot would only erase the other one. The sign says that it is empty.</summary>
    private void RefuseCopy()
    {
        menu.PlayBorder();
        // Only the first line of the summary is used, because the sign has room for one line.
        var reason = ZVString.Get("slotMenu.summaryNew").Split('\n')[0];
        ShowInstructions(current.title.text + ZVString.colon + ZVString.AfterColon(reason));
        Say(slotInstructions.text, NarrationActionName.ToNavigateHorizontal, NarrationActionName.ToGoBack);
    }

    private void ShowCopyQuestion(bool on)
    {
        // Set before anything else, because the heights, the strip of keys and the words of the
        // answers all depend on it.
        confirmingCopy = on;
        MoveSlotsToCopyPositions();
        Move(current, copyPlace, 0.4f, Ease.OutQuad);
        // What would be lost must be seen.
        (on ? slots[copySlotIndex] : current).transform.SetAsLastSibling();
        ShowSlotOptions(on, animated: true);
        // When the question is taken back, the answers slide away with their row.
        // ShowCurrentSlotAsSelected later puts the other buttons back in their place.
        if (!on)
        {
            Instruct("copyConfirm");
            NarrateCopyTarget();
            return;
        }
        ShowQuestion(on: true);
        PointAtAnswer(EraseCancel);
        // PointAtAnswer has just written the question on the sign, and it is read from there.
        NarrateQuestion(slotInstructions.text);
    }

    private void Copy()
    {
        menu.PlayButton(7);
        Persistence.Copy(currentSlotIndex, copySlotIndex, copySleeveSprites: true);
        ForgetLastTry(copySlotIndex);
        justCopiedSlot = true;
        // Both flags must be off before ShowSlotOptions, which chooses the text for the keys by
        // them.
        selectingSlotToCopy = confirmingCopy = false;
        CloseSlot();
        ShowSlotOptions(on: false, animated: true);
        slots[copySlotIndex].LoadSlotData();
        slots[copySlotIndex].Flash();
        MoveSlotsToOriginalPositions();
    }

    /// <summary>The machines make room for the answers below them.</summary>
    private float copyY => confirmingCopy ? OpenY + CopyOffset : ClosedY;

    /// <summary>
    /// To the upper right of the other machine, because the strip of keys lies at the lower right. Raised for the question, it goes to the lower
    /// right, or it would cover the words.
    /// </summary>
    private Vector2 copyPlace => new(CopyPlaceOf(copySlotIndex) + CopyOffset, copyY + (confirmingCopy ? -CopyOffset : CopyRise));

    /// <summary>
    /// The copied slot takes no place in the row, so the slots after it move up by one. With slot 1
    /// being copied, slot 0 stands at -70 and slot 2 at 70. It must not be asked for the copied
    /// slot itself.
    /// </summary>
    private float CopyPlaceOf(int slot) => copySlotPositionsX[slot > currentSlotIndex ? slot - 1 : slot];

    // Erasing

    public void ShowEraseConfirmUI(bool on)
    {
        // Set first, because ShowQuestion shows or hides the message by this flag.
        confirmingSlotToErase = on;
        ShowQuestion(on);
        // Needed when the question closes too: it puts the text about erasing back on the sign,
        // and NarrateOption then reads it.
        PointAtAnswer(EraseCancel);
        if (on)
            NarrateQuestion(eraseMessage.text);
        else
            NarrateOption(cameFromSlot: true);
    }

    private void ChooseAnswer(int answer)
    {
        // The answers don't wrap around. Another press towards the chosen one only plays the
        // border sound.
        if (answer == confirmUIOption)
        {
            menu.PlayBorder();
            return;
        }
        if (answer == EraseConfirm)
            menu.PlayNamed("sndLevelDetailsDeleteHover");
        else
            menu.PlayValue();
        PointAtAnswer(answer);
        NarrateAnswer();
    }

    /// <summary>
    /// The slot stays open with its machine selected, so a new story can begin in it right away.
    /// The card is loaded again after the data is gone, and so shows the slot as empty.
    /// </summary>
    private void Erase()
    {
        Persistence.DeleteSlotData(currentSlotIndex);
        ForgetLastTry(currentSlotIndex);
        current.Flash();
        current.LoadSlotData();
        confirmingSlotToErase = false;
        ShowQuestion(on: false);
        // Must be set before the machine is selected, because the narration started there tells
        // the success and clears the flag.
        justErasedSlot = true;
        SelectOpenSlotOption(OpenSlotOption.SelectSlot);
        menu.PlayNamed("sndMistakeBig");
        menu.PlayHammer(-4);
    }

    /// <summary>The slot has another story now.</summary>
    private static void ForgetLastTry(int slot)
    {
        if (Persistence.currentSlotIndex == slot)
            scnBase.ForgetLastTry();
    }

    /// <summary>
    /// Only marks an answer and renews the sign. Giving the answer is left to Confirm and the
    /// holding.
    /// </summary>
    private void PointAtAnswer(int answer)
    {
        confirmUIOption = answer;
        eraseCancel.SetPointed(answer == EraseCancel);
        eraseConfirm.SetPointed(answer == EraseConfirm);
        InstructAnswer();
    }

    /// <summary>The sign asks the question, or says how to give the answer that can't be taken back.</summary>
    private void InstructAnswer()
    {
        if (confirmUIOption == EraseConfirm)
            ShowInstructions(HeldAnswer.TextFor(holdingKey));
        else
            Instruct(confirmingCopy ? "copyOver" : "erase");
    }

    /// <summary>
    /// Changes as soon as holding begins or ends, so the sign and the narration must be renewed at
    /// both moments.
    /// </summary>
    private string holdingKey => held.isHeld ? "status.keepHoldingInstructions" : "slotMenu.instructions.hold";

    /// <summary>
    /// Exchanges the buttons for copying and erasing with the two answers. It reads
    /// confirmingSlotToErase and confirmingCopy, so these must be set before the call.
    /// </summary>
    private void ShowQuestion(bool on)
    {
        if (on)
        {
            // Keeps the press that raised the question from answering it as well.
            delay.Start();
            Label(eraseCancel, "slotMenu.eraseCancel", eraseConfirm, confirmingCopy ? "slotMenu.copy" : "slotMenu.eraseConfirm");
        }
        copy.gameObject.SetActive(!on);
        erase.gameObject.SetActive(!on);
        eraseMessage.gameObject.SetActive(confirmingSlotToErase);
        // On a golden machine, yellow words can hardly be read.
        eraseMessage.color = current.isGold ? Theme.Ink : Theme.Yellow;
        eraseCancel.gameObject.SetActive(on);
        eraseConfirm.gameObject.SetActive(on);
        current.ShowSummary(!on);
    }

    // Texts and places

    /// <summary>Puts two buttons side by side into the middle.</summary>
    private static void Label(MenuButton left, string leftKey, MenuButton right, string rightKey)
    {
        left.SetText(ZVString.Get(leftKey), OptionsSpan / 2 - ButtonGap);
        right.SetText(ZVString.Get(rightKey), OptionsSpan / 2 - ButtonGap);
        // The widths are known only after SetText. With 60 and 80, the pair is 60 + 14 + 80 = 154
        // wide and starts at -77, which puts the middles of the buttons at -47 and 37.
        var (a, b) = (left.rectTransform.sizeDelta.X, right.rectTransform.sizeDelta.X);
        var start = MathF.Round(-(a + ButtonGap + b) / 2);
        left.rectTransform.anchoredPosition = new(start + a / 2, 0);
        right.rectTransform.anchoredPosition = new(start + a + ButtonGap + b / 2, 0);
    }

    private void Instruct(string key)
    {
        // Both numbers are offered to each text, and one without a placeholder stays as it is.
        // Copying slot 0 over slot 1 gives 1 and 2.
        var words = ZVString
            .Get("slotMenu.instructions." + key)
            .Replace("[number1]", $"{currentSlotIndex + 1}")
            .Replace("[number2]", $"{copySlotIndex + 1}");
        ShowInstructions(words);
    }

    private void ShowInstructions(string words)
    {
        MenuWords.Set(slotInstructions, words);
        // The width is measured after the words are set. The margin leaves room for the notes at
        // both ends.
        sign.sizeDelta = new(slotInstructions.preferredWidth + SignMargin, SignHeight);
    }

    private static void Move(SlotUI card, Vector2 to, float seconds, Ease ease)
    {
        // The size of the card may be changing too, so this ends only the movement.
        card.moveTween?.Kill();
        // The card keeps its tween so that the next movement can end it. Before the first one
        // there is none.
        card.moveTween = card.rectTransform.TweenAnchoredPosition(
            to,
            seconds,
            new()
            {
                ease = ease,
                unscaled = true,
                snap = true,
            }
        );
    }

    private static float SecondsToMove(bool on, bool animated)
    {
        // Zero seconds puts the row in its place without a visible slide, as when the section is
        // created.
        if (!animated)
            return 0;
        return on ? 0.4f : 0.2f;
    }
}
