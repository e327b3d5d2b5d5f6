/*
 * Plays the slot menu with keys, mouse and pad, and checks that stories are copied, erased or
 * begun only when the player means it. OpenSlots writes progress into one slot and opens the menu
 * with slot 0 selected, and PassedIn tells whether a slot still has that progress. Many tests
 * depend on timing: a quick second press is swallowed, and erasing needs a button held for about
 * two seconds. The current slot is shared state that both helpers change.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Save slots are copied and erased only after a second press, and the figures are those of the slot.</summary>
public sealed class SlotTests : MenuPlay
{
    private static SlotSection Slots => Menu.slotSection;

    [Fact]
    public void A_copy_skips_its_own_slot_and_takes_everything_along()
    {
        OpenSlots(progressIn: 1);
        Assert.Equal(("0", "1", "0"), (Slots.slots[0].stars.text, Slots.slots[1].stars.text, Slots.slots[2].stars.text));
        // Right selects slot 1, Space opens it, Down moves to the copy button and the last Space
        // begins the choice of a target.
        Press(Key.Right, Key.Space, Key.Down, Key.Space);
        Assert.Equal(0, Slots.copySlotIndex);
        // From target 0 one step leads to 2, because slot 1 is the source.
        Press(Key.Right);
        Assert.Equal(2, Slots.copySlotIndex);
        Press(Key.Space);
        Assert.Equal("1", Slots.slots[2].stars.text);
        Assert.False(Slots.slotOpen);
        Assert.True(PassedIn(2));
        Assert.False(PassedIn(0));
    }

    [Fact]
    public void Whoever_only_taps_erases_a_slot_with_the_mouse_too()
    {
        OpenSlots(progressIn: 0);
        Persistence.SetTapsOnly(true);
        Press(Key.Space);
        Click(Slots.erase);
        Wait(0.6);
        // Sixteen clicks 0.12 seconds apart take nearly two seconds. With taps only, they add up
        // as holding a button does otherwise.
        for (var i = 0; i < 16; i++)
        {
            Click(Slots.eraseConfirm);
            Wait(0.12);
        }
        Assert.False(PassedIn(0));
    }

    [Fact]
    public void A_new_story_begins_with_one_player_after_an_evening_for_two()
    {
        OpenSlots(progressIn: 0);
        Persistence.SetDidCalibration(true);
        // Both flags are set as if two had just played, and the start of a story in the empty slot
        // 1 must clear both.
        GC.twoPlayerMode = HeartMonitor.preferTwoPlayerMode = true;
        Press(Key.Right, Key.Space, Key.Space);
        Assert.True(Game.Until(static () => SceneName == GC.SceneGame, 20));
        Assert.Equal(nameof(Level.Intro), scnGame.internalIdentifier);
        Assert.Equal((false, false), (GC.twoPlayerMode, HeartMonitor.preferTwoPlayerMode));
    }

    [Fact]
    public void A_slot_says_so_when_somebody_has_begun_and_cured_nobody()
    {
        Start(GC.SceneMainMenu);
        Persistence.SetFirstTimePlaying(false);
        // The rank F is recorded but cures nobody, so the slot is neither new nor one with a cured
        // patient.
        Persistence.SetLevelRank(Level.OrientalTechno, Rank.F);
        scnBase.GoToMainMenu();
        Wait(0.5);
        // For each slot, looks for the one summary whose text is shown by some child, hidden ones
        // included. A slot that shows none of them gives null and fails the comparison.
        Assert.Equal(
            ["slotMenu.summaryBegun", "slotMenu.summaryNew", "slotMenu.summaryNew"],
            Slots.slots.Select(static slot =>
                Array.Find(
                    ["slotMenu.summary", "slotMenu.summaryNew", "slotMenu.summaryBegun"],
                    key => slot.GetComponentsInChildren<Text>(true).Any(text => text.text == ZVString.Get(key))
                )
            )
        );
        // To whoever only hears the figures, such a slot would sound empty.
        Wait(1);
        Press(Key.Space, Key.Space);
        Assert.Contains(Speech.Spoken, static said => said.Contains("Somebody has begun."));
    }

    [Fact]
    public void Erasing_needs_an_answer_that_is_not_chosen_at_first()
    {
        OpenSlots(progressIn: 0);
        // The last Space answers the question as it is first offered, which is the refusal.
        Press(Key.Space, Key.Down, Key.Right, Key.Space, Key.Space);
        Assert.False(Slots.confirmingSlotToErase);
        Assert.True(PassedIn(0));
        // Stands for a checkpoint of the story that is about to be erased. It must be back at 0
        // afterwards.
        scnGame.lastBarDiedAt = 80;
        // The erase button is still selected after the refusal, so Space asks again and Right
        // moves to the answer that erases.
        Press(Key.Space, Key.Up, Key.Right);
        InputFeed.KeyDown(Key.Space);
        Wait(2.1);
        InputFeed.KeyUp(Key.Space);
        Wait(0.1);
        // The key was pressed once more by mistake. It doesn't begin a new story.
        Press(Key.Space, 2);
        Assert.Equal(nameof(scnMenu), SceneName);
        Assert.False(PassedIn(0));
        Assert.Equal((OpenSlotOption.SelectSlot, "0"), (Slots.openSlotSelectedOption, Slots.slots[0].stars.text));
        Assert.Equal(0, scnGame.lastBarDiedAt);
    }

    [Fact]
    public void Clicks_in_quick_succession_erase_nothing()
    {
        OpenSlots(progressIn: 0);
        Press(Key.Space);
        Click(Slots.erase);
        // Clicks don't add up to a held button. Even after eight of them and a pause, a further
        // click only leaves the hint to hold, and one click held for 2.1 seconds erases.
        for (var i = 0; i < 8; i++)
        {
            Click(Slots.eraseConfirm);
            Wait(0.1);
        }
        Wait(0.5);
        Click(Slots.eraseConfirm);
        Assert.Equal("Hold to confirm", Slots.slotInstructions.text);
        Assert.True(PassedIn(0));
        Click(Slots.eraseConfirm, heldSeconds: 2.1);
        Assert.False(PassedIn(0));
    }

    /// <summary>
    /// The limit lies between 1.8 and 2.1 seconds. A null key means the south button of a pad.
    /// </summary>
    [Theory]
    [InlineData(Key.Space, 1.8, false)]
    [InlineData(Key.Space, 2.1, true)]
    [InlineData(Key.KeypadEnter, 2.1, true)]
    [InlineData(null, 2.1, true)]
    public void A_slot_is_erased_only_by_a_button_that_is_held(Key? key, double seconds, bool erases)
    {
        OpenSlots(progressIn: 0);
        Press(Key.Space, Key.Down, Key.Right, Key.Space, Key.Right);
        Assert.Contains("Hold to confirm", Speech.Spoken[^1]);
        if (key is { } held)
            Hold(held, seconds);
        else
        {
            var pad = InputFeed.ConnectPad("Pad");
            InputFeed.PadDown(pad, PadButton.South);
            Wait(seconds);
            InputFeed.PadUp(pad, PadButton.South);
        }
        Assert.Equal(!erases, PassedIn(0));
    }

    [Fact]
    public void Whoever_goes_back_from_the_question_reads_what_the_selected_button_does()
    {
        OpenSlots(progressIn: 0);
        Press(Key.Space, Key.Down, Key.Right);
        // The hint of the erase button is remembered before the question replaces it with its own.
        var before = Slots.slotInstructions.text;
        Press(Key.Space, Key.Right, Key.Escape);
        Assert.False(Slots.confirmingSlotToErase);
        Assert.Equal(before, Slots.slotInstructions.text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Escape_keeps_the_slot_while_the_answer_is_held(bool onlyTaps)
    {
        OpenSlots(progressIn: 0);
        Persistence.SetTapsOnly(onlyTaps);
        Press(Key.Space, Key.Down, Key.Right, Key.Space, Key.Right);
        if (onlyTaps)
            Press(Key.Space, 0.1);
        else
            Grab(Slots.eraseConfirm.rectTransform);
        Wait(0.1);
        // The 2.5 seconds are longer than erasing takes. If the hold went on counting after
        // Escape, the slot would be gone before the mouse button is released.
        Press(Key.Escape, 2.5);
        InputFeed.MouseUp(0);
        Wait(0.6);
        Assert.Equal((false, true), (Slots.confirmingSlotToErase, Slots.slotOpen));
        Assert.True(PassedIn(0));
    }

    [Fact]
    public void Fingers_that_press_many_keys_erase_nothing()
    {
        OpenSlots(progressIn: 0);
        Press(Key.Space, Key.Down, Key.Right, Key.Space, Key.Right);
        // There is always some key down.
        Key[] keys = [Key.J, Key.K, Key.L, Key.F];
        // Each key goes down before the previous one comes up: K is pressed while J is down, and J
        // is released 0.3 seconds later. The twelve rounds last 3.6 seconds, longer than a hold
        // needs, but no single key is down that long.
        for (var i = 0; i < 12; i++)
        {
            InputFeed.KeyDown(keys[i % keys.Length]);
            Wait(0.3);
            InputFeed.KeyUp(keys[(i + keys.Length - 1) % keys.Length]);
        }
        Assert.True(PassedIn(0));
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.KeypadEnter)]
    public void Whoever_only_taps_erases_a_slot_by_tapping(Key key)
    {
        OpenSlots(progressIn: 0);
        Persistence.SetTapsOnly(true);
        Press(Key.Space, Key.Down, Key.Right, Key.Space, Key.Right);
        Assert.Equal("Tap quickly to confirm", Slots.slotInstructions.text);
        // Twenty taps take about 3 seconds, more than erasing needs, so some of them arrive after
        // the slot has been erased.
        for (var i = 0; i < 20; i++)
            Press(key, 0.15);
        // The last taps don't begin a new story.
        Assert.Equal((false, true), (Menu.transitioningToAnotherScene, Slots.slotOpen));
        Assert.False(PassedIn(0));
    }

    /// <summary>
    /// Slot 0 goes on from bar 80 with its level flags. Entering slot 1 clears all three, although
    /// they were set just before.
    /// </summary>
    [Theory]
    [InlineData(0, 80, true)]
    [InlineData(1, 0, false)]
    public void A_checkpoint_belongs_to_the_story_in_which_it_was_reached(int slot, int barDiedAt, bool goesOn)
    {
        OpenSlots(progressIn: slot);
        scnGame.lastBarDiedAt = 80;
        Level_Boss2.passedCheckpoint = Level_InsomniacHard.hasGlitched = true;
        if (slot > 0)
            Press(Key.Right);
        Press(Key.Space, Key.Space);
        Assert.Equal((slot, barDiedAt), (Persistence.currentSlotIndex, scnGame.lastBarDiedAt));
        Assert.Equal((goesOn, goesOn), (Level_Boss2.passedCheckpoint, Level_InsomniacHard.hasGlitched));
    }

    [Fact]
    public void A_slow_double_click_leaves_the_slot_open()
    {
        OpenSlots(progressIn: 0);
        Click(Slots.slots[2].percent);
        // The first click counts as long past after 0.35 seconds, yet a click at the same spot
        // must not close the slot that has just opened. Half a second later the same click does
        // close it.
        Wait(0.35);
        // The machine has moved away from the pointer.
        ClickHere();
        Assert.True(Slots.slotOpen);
        Wait(0.5);
        ClickHere();
        Assert.False(Slots.slotOpen);

        // Clicks without moving the pointer, unlike Click, which is given a target. The frame
        // between down and up lets the game see both.
        void ClickHere()
        {
            InputFeed.MouseDown(0);
            Game.Frame();
            InputFeed.MouseUp(0);
            Game.Frame();
        }
    }

    [Fact]
    public void A_copy_replaces_a_story_only_after_an_answer_that_is_not_chosen_at_first()
    {
        OpenSlots(progressIn: 0);
        // Slot 1 becomes a begun story without a cured patient. It is the source of the copy onto
        // slot 0, so a copy that goes through can be recognised by the lost pass in slot 0.
        Persistence.currentSlotIndex = 1;
        Persistence.SetFirstTimePlaying(false);
        Press(Key.Right, Key.Space, Key.Down, Key.Space);
        Assert.Equal(0, Slots.copySlotIndex);
        // These presses follow each other too quickly to agree to the copy. The question is
        // closed, the target is still being chosen and slot 0 keeps its story.
        Press(Key.Space, waitSeconds: 0.1);
        Press(Key.Right, waitSeconds: 0.1);
        Press(Key.Space, Key.Space);
        Assert.Equal((false, true), (Slots.confirmingCopy, Slots.selectingSlotToCopy));
        Assert.True(PassedIn(0));
        Press(Key.Space, Key.Right, Key.Space);
        Assert.True(Slots.confirmingCopy);
        // Only holding the second answer copies, and slot 0 then has no pass, like its source.
        Hold(Key.Space, 2.1);
        Assert.Equal((false, false), (Slots.confirmingCopy, Slots.slotOpen));
        Assert.False(PassedIn(0));
    }

    [Fact]
    public void An_empty_slot_is_copied_over_an_empty_one_and_never_over_a_story()
    {
        OpenSlots(progressIn: 0);
        // Opens the empty slot 1 and begins to copy it, with slot 0 and its story as the first
        // target.
        Press(Key.Right, Key.Space, Key.Down, Key.Space);
        for (var i = 0; i < 2; i++)
        {
            Press(Key.Space);
            // The copy is refused without a question, both times. The text names slot 2 because
            // players count from one, so it means the source at index 1.
            Assert.Equal((false, true, 0), (Slots.confirmingCopy, Slots.selectingSlotToCopy, Slots.copySlotIndex));
            Assert.Equal("Slot 2: nobody has danced yet.", Slots.slotInstructions.text);
            Assert.StartsWith("Slot 2: nobody has danced yet.", Speech.Spoken[^1]);
        }
        Assert.True(PassedIn(0));
        // The next target is empty too, so the copy is made at once and the slot closes.
        Press(Key.Right, Key.Space);
        Assert.False(Slots.slotOpen);
    }

    [Fact]
    public void What_another_copy_of_the_game_played_meanwhile_is_shown_and_not_replaced_without_a_question()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        // Written after the menu has loaded but before the slots are opened, so the figures must
        // be read from the disk on opening.
        PlayInOtherCopy(1);
        Press(Key.Space, Key.Space);
        Assert.Equal("1", Slots.slots[1].stars.text);
        // Now the slots are already on the screen. The target still has to be found occupied when
        // the copy is chosen, or the new story would be replaced without a question.
        PlayInOtherCopy(2);
        Press(Key.Right, Key.Space, Key.Down, Key.Space, Key.Right, Key.Space);
        Assert.Equal((2, true), (Slots.copySlotIndex, Slots.confirmingCopy));

        // Writes the file directly, past Persistence, so the running game isn't told of the
        // change.
        static void PlayInOtherCopy(int slot) =>
            File.WriteAllText(
                Path.Combine(Persistence.DataPath, $"slot{slot}.zvsave"),
                "{\"version\":42,\"Level_OrientalTechno_rank\":\"B\"}"
            );
    }

    [Fact]
    public void Cancel_goes_back_one_step_at_a_time()
    {
        OpenSlots(progressIn: 0);
        Press(Key.Space, Key.Down, Key.Space);
        Assert.True(Slots.selectingSlotToCopy);
        Press(Key.Escape);
        Assert.Equal((false, true), (Slots.selectingSlotToCopy, Slots.slotOpen));
        Press(Key.Escape);
        Assert.False(Slots.slotOpen);
        Press(Key.Escape);
        Assert.Equal(MenuSection.MainMenu, Menu.section);
    }

    /// <summary>
    /// A second Escape after 0.12 seconds is swallowed and one after 0.4 seconds counts. The same
    /// pair is tried with a slot open and again from the slot menu.
    /// </summary>
    [Theory]
    [InlineData(0.12, true)]
    [InlineData(0.4, false)]
    public void Escape_pressed_twice_goes_back_one_step(double seconds, bool isOneStep)
    {
        OpenSlots(progressIn: 0);
        Press(Key.Space);
        Press(Key.Escape, seconds);
        Press(Key.Escape, 1);
        Assert.Equal((isOneStep ? MenuSection.SlotMenu : MenuSection.MainMenu, false), (Menu.section, Slots.slotOpen));
        // Two counted presses went as far as the main menu, so Space opens the slots again and
        // both cases start the second half at the same place.
        if (!isOneStep)
            Press(Key.Space, 1);
        Press(Key.Escape, seconds);
        Press(Key.Escape, 1);
        Assert.Equal(isOneStep ? MenuSection.MainMenu : MenuSection.TitleScreen, Menu.section);
    }

    /// <summary>
    /// The first Space leaves the title and the second opens the slots. The third opens a slot only
    /// if it comes late enough.
    /// </summary>
    [Theory]
    [InlineData(0.12, false)]
    [InlineData(0.4, true)]
    public void A_double_press_opens_the_slots_and_two_quick_ones_open_one(double seconds, bool opens)
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space);
        Press(Key.Space, seconds);
        Press(Key.Space, 0.6);
        Assert.Equal((MenuSection.SlotMenu, opens), (Menu.section, Slots.slotOpen));
    }

    [Theory]
    [InlineData(0.12, false)]
    [InlineData(0.4, true)]
    public void A_double_press_opens_a_slot_and_does_not_begin_its_story(double seconds, bool begins)
    {
        OpenSlots(progressIn: 0);
        Press(Key.Space, seconds);
        Press(Key.Space, 0.6);
        // The story may be on its way or already loaded after 0.6 seconds, so either sign counts
        // as begun.
        Assert.Equal(begins, Menu.transitioningToAnotherScene || SceneName != GC.SceneMainMenu);
    }

    [Fact]
    public void A_double_click_opens_a_slot_and_does_not_begin_its_story()
    {
        OpenSlots(progressIn: 0);
        var machine = Slots.slots[0].target;
        Click(machine);
        Wait(0.1);
        // The second click comes 0.1 seconds later without moving the pointer. It is swallowed,
        // while the later click on the same machine begins the story.
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Wait(0.6);
        Assert.Equal((true, false), (Slots.slotOpen, Menu.transitioningToAnotherScene));
        Click(machine);
        Assert.True(Menu.transitioningToAnotherScene);
    }

    [Fact]
    public void Whoever_skipped_the_first_lesson_and_cured_somebody_goes_on_in_the_ward()
    {
        OpenSlots(progressIn: 0);
        // The slot has a passed level but no rank for the intro. With calibration done, it must
        // lead to the ward and not back to the first lesson.
        Persistence.SetDidCalibration(true);
        Press(Key.Space, Key.Space);
        Assert.True(Game.Until(static () => SceneName == GC.SceneLevelSelect, 5));
    }

    /// <summary>
    /// Gives one slot a passed level and opens the slot menu. The progress is saved before the
    /// second Start, so that the menu is built from it. The two Space presses lead from the title
    /// to the main menu and on to the slots, where slot 0 is selected whatever progressIn is.
    /// </summary>
    private void OpenSlots(int progressIn)
    {
        Start(GC.SceneMainMenu);
        Persistence.currentSlotIndex = progressIn;
        Persistence.SetLevelRank(Level.OrientalTechno, Rank.B);
        Persistence.SaveAll();
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space, Key.Space);
        Wait(0.5);
    }

    /// <summary>
    /// Makes the slot current in order to read its rank, and leaves it so. Whatever a test writes
    /// through Persistence afterwards goes to this slot.
    /// </summary>
    private static bool PassedIn(int slot)
    {
        Persistence.currentSlotIndex = slot;
        return ((Rank)Persistence.GetLevelRank(Level.OrientalTechno)).passed;
    }
}
