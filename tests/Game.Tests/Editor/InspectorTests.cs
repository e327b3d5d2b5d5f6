/*
 * Drives the inspector of the level editor through its real widgets and checks what that does to
 * the level. Begin fills a level with events, and Show selects one block and waits until the panel
 * edits it. The tests then click, type or press keys, and compare the encoded level or the values
 * from ValuesOf before and after. Several loops collect faults in a list and fail at the end, so
 * one run names every event that is wrong.
 */
using System.Numerics;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>The controls of the inspector, for every type of events.</summary>
public class InspectorTests : EditorPlay
{
    /// <summary>Properties that one control sets together.</summary>
    private static readonly string[][] ties =
    [
        ["flipX", "flipY"],
        ["pattern", "syncoBeat"],
        ["soundType", "sounds"],
        ["character", "customCharacter"],
        ["heights", "rooms"],
        ["pulseType", "subdivisions", "subdivTickOverride"],
        ["freezeBurnMode", "delay", "subdivTickOverride"],
        ["tick", "interval", "swing"],
        ["preset", "color", "rooms", "variant", "positionX"],
        ["show", "transition"],
        ["hand", "action"],
        ["replace", "expression"],
    ];

    [Fact]
    public void A_comment_is_shown_while_the_level_plays_past_it()
    {
        Begin(odd: false);
        // The panel gets an event that isn't in the document, so nothing has to be selected or
        // played for this.
        Editor.inspectorPanelManager.Get<InspectorPanel_CommentShow>().Show(new LevelEvent_Comment { bar = 3, text = "Look here" });
        Assert.Contains("Look here", Panel.GetComponentsInChildren<Text>().Select(static text => text.text));
        AssertNoException();
    }

    /// <summary>
    /// Works on the descriptions of the events alone, without opening the editor. A new event type
    /// or property is covered as soon as it is in LevelEventInfo; one that is meant to have no
    /// control needs DontShowAttribute.
    /// </summary>
    [Fact]
    public void Every_property_of_an_event_has_a_control()
    {
        // Its panel is made by hand.
        const LevelEventType exception = LevelEventType.ChangePlayersRows;
        var missing = LevelEventInfo
            .All.Where(static type => type.Key != exception)
            .SelectMany(static type => type.Value.propertiesInfo.Select(property => (type.Key, property)))
            .Where(static line => line.property.controlAttribute is not DontShowAttribute && !PropertyControl.CanEdit(line.property))
            .Select(static line => $"{line.Key}.{line.property.name} needs a control for {line.property.controlAttribute.GetType().Name}")
            .ToList();
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Looking_at_events_and_into_their_popups_changes_nothing(bool odd)
    {
        Begin(odd);
        var text = Editor.EncodeData();
        var changed = new List<string>();
        // The array is a copy, so the loop doesn't depend on the document's list staying untouched
        // while blocks are shown.
        foreach (var block in Editor.eventControls.ToArray())
        {
            Show(block);
            // Steps are counted after the block is selected, so a state that selecting adds is not
            // held against the panel. The text was taken before, so a value that changes through
            // mere selecting is found.
            var steps = Model.history.undoStates.Count;
            foreach (var opener in Openers())
            {
                EventSystem.Click(opener);
                Game.Frames(2);
                Assert.True(Editor.popups.GetComponentsInChildren<EditorPopup>().Any(popup => popup.isOpen), opener.name);
                // The popup must be closed before the next click, or it would satisfy the check
                // for the next opener even if that one opened nothing.
                Editor.popups.HideAll();
                Game.Frames(2);
            }
            // Also when a control reports a change that is none.
            Panel.RegisterForChangeAction();
            if (text != Editor.EncodeData() || steps != Model.history.undoStates.Count)
                changed.Add(block.levelEvent.name);
            // The comparison starts anew from here; otherwise one event that changes would make
            // every later one look changed too.
            text = Editor.EncodeData();
        }
        Assert.True(changed.Count == 0, string.Join('\n', changed));
        AssertNoException();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Each_control_changes_its_own_value_and_one_undo_takes_it_back(bool odd)
    {
        Begin(odd);
        var faults = new List<string>();
        // Events are remembered by uid and looked up again, so the loop doesn't rely on an undo
        // leaving the same blocks in the document.
        foreach (var uid in Editor.eventControls.Select(block => block.levelEvent.uid).ToArray())
        {
            Show(Model.document.Find(uid)!);
            for (var i = 0; i < Panel.properties.Length; i++)
            {
                // Read from the panel on each pass, since the undo of the pass before may have
                // refreshed it. Properties with onlyUI are passed over because ValuesOf leaves
                // them out, and a change to one would look like no change.
                var property = Panel.properties[i];
                // What is hidden or switched off can't be changed.
                if (
                    property.propertyInfo.onlyUI
                    || !property.control.gameObject.activeInHierarchy
                    || property.control is PropertyControl_Image
                    || property.control is PropertyControl_InputField { inputField.interactable: false }
                )
                    continue;
                // Taken for each property, so a failed undo is reported once and not again for the
                // properties after it.
                var before = Editor.EncodeData();
                var values = ValuesOf(uid);
                var name = $"{Panel.panelName}.{property.propertyInfo.name}";
                if (!Change(property.control))
                {
                    faults.Add(name + " can't be changed");
                    continue;
                }
                Game.Frames(2);
                // A song or file that doesn't exist is told in a box, which would lie over the next control.
                Editor.dialog.Hide(null);
                // Values that the change hides or shows are none of the control's.
                var changed = ValuesOf(uid)
                    .Where(value => values.TryGetValue(value.Key, out var old) && old != value.Value)
                    .Select(value => value.Key)
                    .ToArray();
                // The first group that contains the name counts, and a property without a group
                // may change nothing but itself. The control for flipX may thus change flipX and
                // flipY. As subdivTickOverride is in two groups, its own control is measured by
                // the one with pulseType.
                var tied = Array.Find(ties, tie => tie.Contains(property.propertyInfo.name)) ?? [property.propertyInfo.name];
                // A control passes if it changes at least one value and none outside its group.
                // Not every member has to change: pattern alone is fine, pattern with syncoBeat
                // too, but pattern with volume is a fault.
                if (changed.Length == 0 || changed.Except(tied).Any())
                    faults.Add(
                        $"{name} changes {(changed.Length == 0 ? "nothing" : string.Join(", ", changed.Select(k => $"{k} {values[k]} > {ValuesOf(uid)[k]}")))}"
                    );
                // Without a change there is no step to take back, and the undo would hit something
                // older.
                if (changed.Length == 0)
                    continue;
                // The focus goes first, so that the undo isn't run while a field is still being
                // edited.
                EventSystem.selected = null;
                Editor.Undo();
                Game.Frames(2);
                // Compares the whole level and not just ValuesOf, so values that are switched off
                // must come back as well.
                if (Editor.EncodeData() != before)
                    faults.Add(name + " isn't undone");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        AssertNoException();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_click_into_a_field_changes_nothing(bool odd)
    {
        Begin(odd);
        var text = Editor.EncodeData();
        var faults = new List<string>();
        foreach (var uid in Editor.eventControls.Select(block => block.levelEvent.uid).ToArray())
        {
            Show(Model.document.Find(uid)!);
            foreach (var field in Panel.GetComponentsInChildren<InputField>())
            {
                // Entering and leaving a field ends an edit without typing. A field that writes
                // back a rounded or reformatted value at that point would alter the level, which
                // shows in the encoded text.
                field.ActivateInputField();
                Game.Frame();
                EventSystem.selected = null;
                Game.Frames(2);
                var now = Editor.EncodeData();
                if (now != text)
                    faults.Add(
                        $"{Panel.panelName}: {Model.document.Find(uid)!.levelEvent.Encode()} {field.transform.parent!.parent!.name}/{field.name}"
                    );
                // Later fields are compared with the level as it is now, so a fault is told for
                // its own field alone.
                text = now;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void The_arrow_keys_move_each_slider()
    {
        Begin(odd: false);
        var faults = new List<string>();
        foreach (var uid in Editor.eventControls.Select(block => block.levelEvent.uid).ToArray())
        {
            Show(Model.document.Find(uid)!);
            foreach (var slider in Panel.GetComponentsInChildren<Slider>())
            {
                slider.Select();
                // Starting at the lowest value leaves room for two steps to the right. It is set
                // silently so that this preparation isn't itself passed on as a change.
                slider.SetSilently(slider.minValue);
                Press(Key.Right);
                var one = slider.value;
                Press(Key.Right);
                // Both presses must move the slider. From 0, the values 1 and 2 pass; 1 and 1
                // fail, as does a slider that stays at 0. The second press shows that the slider
                // still has the focus after its first change.
                if (one == slider.minValue || slider.value == one)
                    faults.Add(
                        $"{Panel.panelName}: {slider.transform.parent!.parent!.parent!.name} {slider.minValue}..{slider.maxValue} {one} {slider.value}"
                    );
                EventSystem.selected = null;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_value_that_another_one_no_longer_allows_moves_to_its_limit()
    {
        Start("scnEditor");
        Game.Frame();
        // The swing of 2 is too much once the tick is 0.5, where the limit is 1. The edit of one
        // field must therefore correct a value that belongs to another.
        var beat = new LevelEvent_AddClassicBeat { swing = 2 };
        Show(Model.events.CreateEventControl(beat, Tab.Rows));
        var tick = Panel.Control<PropertyControl_InputField>("tick").inputField;
        tick.ActivateInputField();
        tick.text = "0.5";
        // Leaving the field ends the edit, and the new tick reaches the event with it.
        tick.DeactivateInputField();
        Assert.Equal(1, beat.swing);

        var place = new LevelEvent_SetTheme
        {
            preset = ZVTheme.Rooftop,
            variant = 2,
            positionX = 900,
        };
        Show(Model.events.CreateEventControl(place, Tab.Actions));
        var places = Panel.Control<PropertyControl_Dropdown>("preset");
        // The dropdown works with positions in its list, so the position of the theme is looked up
        // by name. Choosing TrainDay brings variant 2 down to 1 and the position from 900 to 176.
        places.dropdown.value = Array.IndexOf(places.dropdownOptions, nameof(ZVTheme.TrainDay));
        Assert.Equal((ZVTheme.TrainDay, 1, 176), (place.preset, place.variant, place.positionX));
    }

    /// <summary>The list of methods takes Return, which also ends the typing.</summary>
    [Fact]
    public void Return_writes_a_method_and_then_leaves_the_field()
    {
        Start("scnEditor");
        Game.Frame();
        var call = new LevelEvent_CallCustomMethod();
        Show(Model.events.CreateEventControl(call, Tab.Actions));
        var field = Panel.Control<PropertyControl_InputField>("methodName").inputField;
        field.ActivateInputField();
        // An unfinished name, for which the list offers a method. The two frames give the list
        // time to follow the text before Return picks from it.
        field.text = "vfx.KillFlashTextUIA";
        Game.Frames(2);
        Press(Key.Return);
        // The first Return must go to the list alone. If the field took it too, typing would end
        // before the author could add anything between the brackets.
        Assert.True(field.isFocused);
        Press(Key.Return);
        Assert.Equal(("vfx.KillFlashTextUIAnimations()", false), (call.methodName, field.isFocused));
    }

    [Fact]
    public void Tooltips_name_what_they_show()
    {
        Begin(odd: true);
        // Odd values make tooltips mention more than the defaults would. A text that is missing
        // from the translations shows up as a line with "no key", and an event without a tooltip
        // counts as empty.
        var texts = Editor.eventControls.Select(static block => block.levelEvent.GetTooltipText() ?? "").ToArray();
        var missing = string.Join('\n', texts.SelectMany(static text => text.Split('\n')).Where(static line => line.Contains("no key")));
        Assert.True(missing == "", missing);
    }

    [Fact]
    public void Listed_methods_can_be_used_and_are_explained()
    {
        Start("scnEditor");
        // The dump reports its findings in the log, so the test searches the logged lines instead
        // of a result.
        MethodAutocompleteUI.DumpPublicCustomMethods(justPrintErrors: true);
        Assert.DoesNotContain(Game.Lines, static line => line.Contains("[CUSTOM METHOD"));
    }

    /// <summary>Opens the editor with an event of each type.</summary>
    private void Begin(bool odd)
    {
        Start("scnEditor");
        Game.Frame();
        // The second row and the sprite come before the events, because every event below has the
        // sprite "cat" as its target.
        Model.document.rowsData.Add(new LevelEvent_MakeRow { row = 1 });
        Model.document.spritesData.Add(new LevelEvent_MakeSprite { spriteId = "cat", character = Character.Samurai });
        foreach (var info in LevelEventInfo.All.Values.Where(info => info.attribute.usesType))
        {
            var levelEvent = info.NewEvent();
            levelEvent.barAndBeat = new BarAndBeat(2, 5);
            levelEvent.target = "cat";
            // OnCreate runs before the odd values are filled in, so that defaults it sets can't
            // replace them. The control is made last and so starts from the finished event.
            levelEvent.OnCreate();
            if (odd)
                OddValues.Fill(levelEvent);
            Model.events.CreateEventControl(levelEvent, levelEvent.defaultTab);
        }
    }

    private void Show(LevelEventControl_Base block)
    {
        Model.ShowTab(block.tab);
        Model.selection.SelectEventControl(block, sound: false);
        Game.Frames(2);
        // The tests work on Panel without asking whose it is. This check stops them from testing
        // the panel of the block before.
        Assert.Same(block, Panel.currentEventControl);
    }

    /// <summary>The values that a file keeps.</summary>
    private static Dictionary<string, string> ValuesOf(int uid)
    {
        var levelEvent = Model.document.Find(uid)!.levelEvent;
        // Values that are switched off are left out. A property without enableIf gives null, which
        // is not equal to false, and stays in.
        var values = levelEvent
            .info.propertiesInfo.Where(info => !info.onlyUI && info.enableIf?.Invoke(levelEvent) != false)
            .ToDictionary(
                info => info.name,
                info => info.propertyInfo.GetValue(levelEvent) is { } value ? info.EncodeWithoutKey(value) : "null"
            );
        // Rooms are read from the event itself, so they are compared whether or not a property
        // lists them.
        values["rooms"] = string.Join(',', levelEvent.rooms);
        return values;
    }

    /// <summary>The widgets of the panel that open a popup.</summary>
    private static GameObject[] Openers() =>
        [
            .. Panel.GetComponentsInChildren<ColorPicker>().Select(picker => picker.gameObject),
            .. Panel.GetComponentsInChildren<CharacterPicker>().Select(picker => picker.gameObject),
            .. Panel.GetComponentsInChildren<LetterMovementPicker>().Select(picker => picker.gameObject),
            .. Panel.GetComponentsInChildren<PropertyControl_SoundInput>().Select(input => input.transform.Find("soundOn")!.gameObject),
        ];

    /// <summary>Sets the first widget of a control to another value, as an author would.</summary>
    private bool Change(PropertyControl control)
    {
        // The order of these cases matters: a compound control also contains simple widgets, and
        // the first match decides. A control with a slider and a field, for example, is changed by
        // its slider. A new case for a compound control belongs above those for its parts.
        if (control.GetComponentInChildren<ColorPicker>() is { } color)
        {
            EventSystem.Click(color.gameObject);
            Game.Frame();
            var popup = Editor.popups.Get<ZVColorPickerPopup>();
            // A color that is already chosen would change nothing, so a toggle that is off is
            // taken.
            EventSystem.Click(popup.GetComponentsInChildren<Toggle>().First(toggle => !toggle.isOn && toggle.name != "-1").gameObject);
            Editor.popups.HideAll();
            return true;
        }
        if (control is PropertyControl_CharacterPicker picker)
        {
            EventSystem.Click(picker.characterPicker.gameObject);
            Game.Frame();
            var choices = Editor.popups.Get<ZVCharacterPickerPopup>().GetComponentsInChildren<CharacterButton>();
            // The second character is clicked, so the event must not have it already.
            EventSystem.Click(choices[1].gameObject);
            return true;
        }
        if (control.GetComponentInChildren<DraggableList>() is { } list)
        {
            // A little more than one step down carries the first item past the second. The scale
            // turns units of the list into those of the screen.
            Drag(list.items[0], new Vector2(0, -list.step * 1.2f * Editor.scaleFactor));
            return true;
        }
        if (control is PropertyControl_BeatModifiers)
        {
            EventSystem.Click(control.transform.GetChild(0).gameObject);
            return true;
        }
        if (control.GetComponentInChildren<Slider>() is { } slider)
        {
            // Goes to the end that is farther away, so the value is sure to change: from 0 to 10,
            // a 7 becomes 0 and a 5 becomes 10.
            slider.value = slider.value > (slider.minValue + slider.maxValue) / 2 ? slider.minValue : slider.maxValue;
            return true;
        }
        // In a group, a click on the toggle that is on would change nothing. One that is off will
        // do, or one without a group, which a click switches either way.
        if (control.GetComponentsInChildren<Toggle>().FirstOrDefault(toggle => !toggle.isOn || toggle.group is null) is { } other)
        {
            EventSystem.Click(other.gameObject);
            return true;
        }
        if (control.GetComponentInChildren<Dropdown>() is { options.Count: > 1 } dropdown)
        {
            dropdown.value = dropdown.value == 0 ? 1 : 0;
            return true;
        }
        // A dropdown that gets here has fewer than two options or stands beside no editable field.
        // True merely avoids the message that the control can't be changed; the caller still
        // compares the values.
        if (control.GetComponentInChildren<InputField>() is not { readOnly: false } field)
            return control.GetComponentInChildren<Dropdown>() is not null;
        field.ActivateInputField();
        // A digit is valid for numbers and for text, and the choice of two makes sure that the new
        // text differs.
        field.text = field.text == "3" ? "4" : "3";
        field.DeactivateInputField();
        return true;
    }
}
