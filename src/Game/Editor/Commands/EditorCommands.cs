using ZVLevelEditor;
using static Zomvara.CommandKeys;

namespace Zomvara;

/// <summary>All that keys, buttons and menus of the editor do, in tables, and the keys that aren't for one command alone.</summary>
public sealed class EditorCommands
{
    public const string TutorialSite = "tutorialSite";

    private const int BackButton = 3;
    private const int ForwardButton = 4;
    private const float CenterSeconds = 0.3f;

    private readonly scnEditor editor;
    private readonly EditorModel model;

    /// <summary>For the whole file and the whole editor. The first one that matches runs, also while the author types.</summary>
    private readonly EditorCommand[] global;

    /// <summary>For the selected events, unless the picture covers them. Several can run at once.</summary>
    private readonly EditorCommand[] editing;

    /// <summary>Keys alone. The first one that matches runs.</summary>
    private readonly EditorCommand[] single;
    private Key choiceKey;
    private AnswerDelay choiceDelay;

    public EditorCommands(scnEditor editor)
    {
        this.editor = editor;
        model = editor.model;
        var selection = model.selection;
        global =
        [
            new("new", Key.N, Control, editor.files.NewFile, Flashes: true),
            new("openRecent", Key.O, Control | Shift, () => editor.files.OpenMostRecentFile(forceOpenInEditor: true), Flashes: true),
            new("open", Key.O, Control, editor.files.OpenFile, Flashes: true),
            new(
                "openFromLink",
                Key.U,
                Control,
                () => editor.files.CheckIfNeedsToSaveFile(editor.popups.Get<LinkPopup>().Show),
                Flashes: true
            ),
            new("playOutside", Key.R, Control | Shift, editor.files.RunAsStandaloneCustomLevel),
            new("saveAs", Key.S, Control | Shift, () => editor.files.SaveFileAs(), Flashes: true, WithPopup: WithPopup.ClosesAll),
            new("save", Key.S, Control, () => editor.files.SaveFile(), Flashes: true, WithPopup: WithPopup.ClosesAll),
            new("undo", Key.Z, Control, model.history.Undo, Exact: true, WithPopup: WithPopup.ClosesAllUnlessTyping),
            new("redo", Key.Z, Control | Shift, model.history.Redo, WithPopup: WithPopup.ClosesAllUnlessTyping),
            new("redo", Key.Y, Control, model.history.Redo, WithPopup: WithPopup.ClosesAllUnlessTyping),
            new("back", Key.J, Control, model.history.NavigationalUndo),
            new("forward", Key.K, Control, model.history.NavigationalRedo),
            new("publish", Key.P, Control | Shift, () => editor.popups.Get<ZVPublishPopup>().Show(), Flashes: true),
            new("levelSettings", Key.None, None, editor.LevelSettingsClick),
            new("conditionals", Key.None, None, editor.AllConditionalsClick),
            new("calibration", Key.None, None, editor.CalibrationClick),
            new("settings", Key.S, Alt, editor.ShowSettings),
            new("tutorial", Key.F1, None, BeginTutorial),
            new(TutorialSite, Key.None, None, editor.OpenPelloryTutorialWebsite),
            new("quit", Key.Q, Alt, () => editor.Quit(quittingFromWantsToQuit: false), Flashes: true),
            new("larger", Key.Equals, Control, () => editor.ChangeSize(1), WithPopup: WithPopup.StaysInMenu),
            new("larger", Key.KeypadPlus, Control, () => editor.ChangeSize(1), WithPopup: WithPopup.StaysInMenu),
            new("smaller", Key.Minus, Control, () => editor.ChangeSize(-1), WithPopup: WithPopup.StaysInMenu),
            new("smaller", Key.KeypadMinus, Control, () => editor.ChangeSize(-1), WithPopup: WithPopup.StaysInMenu),
        ];
        editing =
        [
            new("selectAllAfter", Key.End, Control | Shift, () => selection.SelectAllSubsequentEvents(onlyInTab: false)),
            new("selectAfter", Key.End, Shift, () => selection.SelectAllSubsequentEvents(onlyInTab: true), Exact: true),
            new("selectAllBefore", Key.Home, Control | Shift, () => selection.SelectAllPrecedingEvents(onlyInTab: false)),
            new("selectBefore", Key.Home, Shift, () => selection.SelectAllPrecedingEvents(onlyInTab: true), Exact: true),
            new("cut", Key.X, Control, model.clipboard.Cut),
            new("copy", Key.C, Control, () => model.clipboard.Copy()),
            new("duplicate", Key.D, Control, () => model.clipboard.Clone()),
            new("paste", Key.V, Control, () => model.clipboard.Paste(), Exact: true),
            new("pasteAfter", Key.V, Control | Shift, () => model.clipboard.Paste(onNextBar: true)),
            new("pasteAfter", Key.B, Control, () => model.clipboard.Paste(onNextBar: true)),
            new("syncLyrics", Key.T, Control | Shift, () => LyricsToBeats.Sync(model)),
            new("showTags", Key.Digit0, Shift, editor.ToggleTagFields),
            new("agreement", Key.F1, Shift, () => editor.popups.Get<AgreementPopup>().Show()),
        ];
        single =
        [
            new("autoplay", Key.A, None, editor.AutoplayButtonClick),
            new("metronome", Key.M, None, editor.MetronomeButtonClick),
            new("fullscreen", Key.F, None, editor.FullscreenButtonClick),
            new("play", Key.P, None, editor.PlayPauseButtonClick),
            new("previousPage", Key.J, None, () => editor.timelineScript.PreviousPage()),
            new("nextPage", Key.K, None, () => editor.timelineScript.NextPage()),
            new("previousBookmark", Key.G, None, () => editor.timelineScript.PreviousBookmark()),
            new("nextBookmark", Key.H, None, () => editor.timelineScript.NextBookmark()),
            new("rewind", Key.Home, None, editor.RewindButtonClick),
            new("previousBar", Key.PageUp, None, editor.PreviousButtonClick),
            new("nextBar", Key.PageDown, None, editor.NextButtonClick),
        ];
    }

    /// <summary>While a dialogue or a floating text is edited, the key is for developers who copy all of them.</summary>
    private void BeginTutorial()
    {
        var copiesTexts =
            ZVBase.isDev
            && Input.GetKeyDown(Key.F1)
            && editor.selectedControl?.levelEvent is ZVLevelEditor.LevelEvent_ShowDialogue or ZVLevelEditor.LevelEvent_FloatingText;
        if (!copiesTexts)
            editor.BeginTutorial();
    }

    private static CommandKeys held =>
        (ZVInput.controlIsPressed ? Control : None) | (Input.shift ? Shift : None) | (Input.alt ? Alt : None);

    /// <summary>The keys that went down in this frame are for the whole file or the whole editor.</summary>
    internal bool isGlobalPressed => pressedGlobal.Run is not null;

    private EditorCommand pressedGlobal => typesOtherLetters ? default : FindPressed(global);

    /// <summary>With the right Alt key, many keyboards type more letters. Windows then reports Control too.</summary>
    private static bool typesOtherLetters => EventSystem.isTyping && (Input.GetKey(Key.RightAlt) || Input.GetKeyUp(Key.RightAlt));

    /// <summary>The pressed command closes what is open before it runs.</summary>
    private bool endsPopups =>
        pressedGlobal is { Run: not null } command
        && command.WithPopup switch
        {
            WithPopup.ClosesAll => true,
            WithPopup.ClosesAllUnlessTyping when !EventSystem.isTyping => true,
            WithPopup.StaysInMenu => false,
            _ => editor.popups.hasMenu,
        };

    /// <summary>Some keys change something while the menu stays open. Others close popups, and then run like any command.</summary>
    internal void RunInPopup()
    {
        // What was chosen in an open popup is saved or taken back too. A link that is being opened isn't given up for that.
        if (endsPopups && editor.canReceiveInput)
            editor.popups.Dismiss();
        if (editor.popups.hasMenu && pressedGlobal is { WithPopup: WithPopup.StaysInMenu } command)
            command.Run();
    }

    public void Run(string id) => Find(id).Run();

    public EditorCommand Find(string id)
    {
        foreach (var table in (EditorCommand[][])[global, editing, single])
            if (Array.Find(table, command => command.Id == id) is { Run: not null } found)
                return found;
        throw new ArgumentException($"The editor has no command \"{id}\"");
    }

    /// <summary>This key has just chosen the type of an event, and will be a command again in a moment.</summary>
    internal void NoteChoice(Key key)
    {
        choiceKey = key;
        choiceDelay.Start();
    }

    /// <summary>Runs the commands whose keys went down in this frame. While the author types, most keys are letters.</summary>
    public void RunKeys()
    {
        var isKeyDown = Input.anyKeyDown;
        if (isKeyDown)
            RunGlobal();
        if (EventSystem.isTyping || scnEditor.isListOpen)
            return;
        // The second one of a double press that has chosen a type.
        if (!choiceDelay.isOverForKeys && Input.GetKeyDown(choiceKey))
            return;
        if (editor.tempoFinder is { takesKeys: true } && !Input.GetKeyDown(Key.Escape))
            return;
        if (isKeyDown && model.selection.selectedControl is not { isBase: true })
        {
            foreach (var command in editing)
                if (!editor.view.fullscreen && command.Matches(held))
                    command.Run();
            FindPressed(single).Run?.Invoke();
        }
        if (isKeyDown)
            RunOthers();
        if (!editor.view.fullscreen && Input.mouseScroll.Y != 0 && editor.timelineScript.wheelEdits)
            ScrollMouseActions(Input.mouseScroll.Y);
    }

    /// <summary>Tab goes from one text of the panel or of an open popup to the next, and with Shift to the one before.</summary>
    internal void GoToNextField()
    {
        if (!Input.GetKeyDown(Key.Tab) || EventSystem.selected?.GetComponent<InputField>() is not { } field)
            return;
        Component? panel = field.GetComponentInParent<EditorPopups>();
        panel ??= field.GetComponentInParent<ZVInspectorPanelManager>();
        if (panel is null)
            return;
        // What was typed counts first, because it can bring another line: a oneshot that repeats has a distance between its repeats.
        EventSystem.selected = null;
        // It can also open a question, such as for a file that isn't there. The next keys are meant for that.
        if (editor.dialog.gameObject.activeSelf)
            return;
        var fields = panel.GetComponentsInChildren<InputField>().FindAll(static field => field.isInteractable);
        var place = fields.IndexOf(field);
        if (place < 0)
            return;
        var next = fields[Math.Clamp(place + (Input.shift ? -1 : 1), 0, fields.Count - 1)];
        EventSystem.selected = next.gameObject;
        next.GetComponentInParent<ScrollView>()?.ScrollTo(next.rectTransform);
    }

    private void RunGlobal()
    {
        var command =
            Input.GetMouseButtonDown(BackButton) ? Find("back")
            : Input.GetMouseButtonDown(ForwardButton) ? Find("forward")
            : pressedGlobal;
        if (command.Run is not { } run)
            return;
        editor.typing.HandOver();
        if (command.Flashes)
            editor.FlashMenuButton();
        run();
    }

    /// <summary>The first command whose keys went down in this frame. Without one, it has neither a name nor an action.</summary>
    private static EditorCommand FindPressed(EditorCommand[] commands) => Array.Find(commands, static command => command.Matches(held));

    private void RunOthers()
    {
        if (!editor.view.fullscreen && (Input.GetKeyDown(Key.Delete) || Input.GetKeyDown(Key.Backspace)))
            model.selection.DeleteAllSelectedEventControls(sound: true);
        // An open popup and a choice in the picture end first.
        var isBusy = editor.popups.hasOpen || editor.pickerUsingCrosshair is not null;
        if (ZVInput.cancelPress && Input.GetKeyDown(Key.Escape) && !isBusy)
        {
            if (editor.view.fullscreen)
                editor.FullscreenButtonClick();
            else
            {
                editor.timelineScript.CancelDrag();
                // Escape takes back the drag of a slider, but not one that has just ended. The slider reports that later in this frame.
                if (!Input.GetMouseButton(0))
                    editor.typing.HandOver();
                model.selection.DeselectAllEventControls(sound: true);
                editor.inspectorPanelManager.ClosePanel();
            }
        }
        // The arrows move a slider that has the focus.
        if (model.selection.selectedControl is { } block && EventSystem.selected?.GetComponent<Slider>() is null)
            GoToNeighbour(block);
        ChooseTab();
        scrVfxControl.CheckKeyComboForResolutionChange();
        // While a level is loaded, its scene does this.
        if (scnBase.instance is null && Input.GetKey(Key.LeftControl) && Input.GetKey(Key.LeftShift) && Input.GetKeyDown(Key.L))
            ZVUtils.RevealInExplorer(Persistence.DataPath);
    }

    private void GoToNeighbour(LevelEventControl_Base block)
    {
        LevelEventControl_Base? next = null;
        if (ZVInput.leftPress)
            next = model.selection.GetControlToTheLeft(block);
        else if (ZVInput.rightPress)
            next = model.selection.GetControlToTheRight(block);
        if (next is null)
            return;
        model.selection.SelectEventControl(next, sound: true);
        editor.timelineScript.UnfollowPlayhead();
        var (grid, place) = (model.grid, next.Measure(model.grid));
        editor.timelineScript.ScrollTo(
            place.x + (place.width - grid.viewWidth) / 2,
            place.y + (place.height - grid.height) / 2,
            CenterSeconds
        );
    }

    /// <summary>The numbers show tabs and, with Control, rooms. In the list of types they mean nothing.</summary>
    private void ChooseTab()
    {
        if (model.selection.selectedControl is { isBase: true } || Input.shift || Input.alt)
            return;
        for (var i = 0; i < editor.tabSections.Length; i++)
        {
            if (!Input.GetKeyDown(Key.Digit1 + i))
                continue;
            if (!Input.control)
            {
                // The tab for windows has no button in most levels.
                if (editor.tabSections[i].button.gameObject.activeSelf)
                    editor.ShowTabSection((Tab)i, playSound: true);
            }
            else if (i < ZVEditorConstants.RoomCount)
                editor.tabSections[(int)(editor.currentTab == Tab.Sprites ? Tab.Sprites : Tab.Rows)].ChangePage(i);
            return;
        }
    }

    /// <summary>With Alt, the wheel moves the selected events by a step of the grid. With Control, it changes how far beats lie apart.</summary>
    private void ScrollMouseActions(float wheel)
    {
        var selected = model.selection.selectedControls.FindAll(static block =>
            Input.alt ? block.levelEvent.usesBeat : block.levelEvent is LevelEvent_AddClassicBeat or LevelEvent_AddOneshotBeat
        );
        // Turning the wheel for nothing is no undo step.
        if (selected.Count == 0)
            return;
        var step = 1f / editor.denominator;
        var change = wheel > 0 ? step : -step;
        using var undo = new SaveStateScope(model.history);
        foreach (var block in selected)
            model.events.Change(
                block,
                levelEvent =>
                {
                    if (Input.alt)
                    {
                        var column = model.document.bars.ColumnOf(levelEvent.barAndBeat) + change;
                        levelEvent.barAndBeat = model.document.bars.PositionAt(Math.Max(0, column));
                        block.SnapBeatToGrid(editor.denominator);
                    }
                    if (Input.control && levelEvent is LevelEvent_AddClassicBeat classic)
                        classic.tick = Stepped(classic.tick);
                    else if (Input.control && levelEvent is LevelEvent_AddOneshotBeat oneshot)
                        oneshot.tick = Stepped(oneshot.tick);
                }
            );

        float Stepped(float tick) => MathF.Max(step * MathF.Round((tick + change) / step), 0);
    }
}
