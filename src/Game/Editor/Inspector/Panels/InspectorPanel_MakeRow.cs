/*
 * Shows one row of the level in a form and writes edits back to it. ShowRow opens the panel for an
 * index, and Follow takes up the selected row again when the document changes; both set
 * currentLevelEvent before the form is filled, because the lines read and write the row through
 * it. File choosers and the dialog answer later, when another row may be shown, so their callbacks
 * hold on to the row they began with. These late changes don't pass through the form's own saving,
 * so they record their undo step and tell the document themselves.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Edits a row: who lies there and who plays it, how its beats sound, and in which room it is.</summary>
public sealed class InspectorPanel_MakeRow : FormPanel
{
    /// <summary>
    /// The number shown for a row whose length is null.
    /// </summary>
    private const int FullLength = 7;
    private const int RoomSize = ZVEditorConstants.MaxRowsPerPage;

    private CharacterPicker cpuMarker = null!;
    private Text characterErrorText = null!;
    private InputField length = null!;

    private static List<LevelEvent_MakeRow> rows => model.document.rowsData;
    /// <summary>
    /// Null when no row is shown, so the actions of the lines may run only while there is one.
    /// </summary>
    private LevelEvent_MakeRow shown => (LevelEvent_MakeRow)currentLevelEvent!;

    /// <summary>Selects a row and shows it.</summary>
    public static void ShowRow(int rowIndex)
    {
        var panel = editor.inspectorPanelManager.Get<InspectorPanel_MakeRow>();
        // An index outside the list, such as -1, gives null. The panel is then opened but not
        // filled.
        panel.currentLevelEvent = rows.ElementAtOrDefault(rowIndex);
        ShowPanel(panel, ZVString.Get("editor.MakeRow"), Tab.Rows);
        model.rows.lastUsedRow = rowIndex;
        if (panel.currentLevelEvent is { } row)
            panel.UpdateUI(row);
    }

    /// <summary>Moves the row to the end of another room, unless that is full.</summary>
    public void RoomDropdownWasUpdated(int newRoom)
    {
        // The room itself isn't written here: MoveToRoom does that together with the row's place.
        // If the room is full, nothing happens and the row keeps its old one.
        if (newRoom != shown.room && rows.Count(row => row.room == newRoom) < RoomSize)
            model.rows.MoveToRoom(shown, newRoom);
    }

    /// <summary>Brings a character into the level's folder and gives it to the row.</summary>
    public void LoadCustomCharacterFromPath(string jsonPath) =>
        CharacterImport.InitializeCustomCharacterFromPath(jsonPath, TakerFor(shown));

    /// <summary>The length is only for authors who use the advanced features.</summary>
    public void ToggleLengthPicker(bool active) => ShowLine(length, active);

    internal override bool Follow(EditorChange change)
    {
        // Without a selected row there is nothing to show, and the caller learns that by false.
        if (!base.Follow(change) || rows.ElementAtOrDefault(model.place.selectedRowIndex) is not { } row)
            return false;
        // Looked up again by index, because the change may have put another row in this place.
        currentLevelEvent = row;
        UpdateUI(row);
        return true;
    }

    protected override void BuildLines()
    {
        CharacterLine("character", ZVEditorConstants.AvailableCharacters, ShowCharacter, SetCharacter);
        characterErrorText = Message(Theme.Red);
        ButtonLine("ownCharacter", () => CharacterImport.Choose(TakerFor(shown)));
        ButtonLine("newCharacter", () => InspectorPanel_CharacterTemplateGenerator.ShowFor(rows.IndexOf(shown)));
        Choice("rowType", [RowType.Classic, RowType.Oneshot], () => shown.rowType, ChangeRowType);
        Choice("player", [ZVPlayer.P1, ZVPlayer.P2, ZVPlayer.CPU], () => shown.player, player => shown.player = player);
        cpuMarker = CharacterLine(
            "cpuMarker",
            ZVEditorConstants.AvailableCPUCharacters,
            picker => picker.SetCharacter(shown.cpuMarker, null),
            picker => shown.cpuMarker = picker.character,
            GreetZuda
        );
        // The line stores only picker.character, so a custom character would lose its name.
        cpuMarker.includesCustomChars = false;
        cpuMarker.showsMarker = true;
        Divider();
        List("pulseSound", PulseSounds, NameOfSound, () => shown.pulseSound.filename ?? "", name => shown.pulseSound.filename = name);
        ButtonLine("browse", ShowSelectorForPulseSound);
        SliderLine("volume", 0, 300, () => shown.pulseSound.volume, volume => shown.pulseSound.volume = volume, PlayPulse);
        SliderLine("pitch", 0, 300, () => shown.pulseSound.pitch, pitch => shown.pulseSound.pitch = pitch, PlayPulse);
        SliderLine("pan", -100, 100, () => shown.pulseSound.pan, pan => shown.pulseSound.pan = pan, PlayPulse);
        Whole("offset", () => shown.pulseSound.offset, offset => shown.pulseSound.offset = offset, then: PlayPulse);
        Divider();
        // Choosing a room moves the row instead of setting a value, so RoomDropdownWasUpdated is
        // the writer.
        List("room", [0, 1, 2, 3], NameOfRoom, () => shown.room, RoomDropdownWasUpdated);
        CheckBox("hideAtStart", () => shown.hideAtStart, isHidden => shown.hideAtStart = isHidden);
        length = Whole("length", () => shown.length ?? FullLength, SetLength);
    }

    protected override void ShowLines()
    {
        ToggleLengthPicker(ZVBase.isAdvanced);
        ShowLine(cpuMarker, shown.player == ZVPlayer.CPU);
        // Only a row with a custom name can be broken, namely when no character is found under
        // that name.
        var isBroken = shown.customCharacterName is { } own && editor.characters.Find(Character.Custom, own) is null;
        ShowMessage(
            characterErrorText,
            isBroken ? $"{ZVString.Get("editor.MakeRow.customCharacter.failedLoading")}{ZVString.colon}{shown.customCharacterName}" : ""
        );
    }

    protected override void Settle() => shown.pulseSound.Validate();

    protected override void TellSaved() => model.document.Tell(EditorChange.Rows);

    private static string[] PulseSounds { get; } = Array.ConvertAll(ZVEditorConstants.BeatSounds, static sound => sound.ToString());

    /// <summary>
    /// A name outside the built-in sounds is a file of the author, and is shown as it is because it
    /// has no translation.
    /// </summary>
    private static string NameOfSound(string name) =>
        Array.IndexOf(PulseSounds, name) < 0 ? name : ZVString.Get($"enum.{nameof(SoundEffect)}.{name}");

    private static string NameOfRoom(int room)
    {
        var name = RoomChoices.NameOf(room);
        // The row that is shown counts too, so its own room has the suffix when it is full.
        return rows.Count(row => row.room == room) < RoomSize ? name : $"{name} {ZVString.Get("editor.MakeRow.fullRoomSuffix")}";
    }

    private void ShowCharacter(CharacterPicker picker) => picker.SetCharacter(shown.character, shown.customCharacterName);

    /// <summary>The beat sound changes with the character, unless the author has chosen another one.</summary>
    private void SetCharacter(CharacterPicker picker)
    {
        var isCustom = picker.character == Character.Custom;
        // Custom alone, without a name, is no complete choice, so the row stays as it was.
        if (isCustom && string.IsNullOrEmpty(picker.customCharacter))
            return;
        // Must be read before the character changes, because it is the only way to tell a default
        // sound from a chosen one.
        var before = ZVUtils.GetDefaultPulseSoundForCharacter(shown.character, removePrefix: true);
        shown.character = picker.character;
        // A built-in character clears the name, otherwise ShowLines could still report the old
        // custom character as broken.
        shown.customCharacterName = isCustom ? picker.customCharacter : null;
        if (shown.pulseSound.filename == before)
            shown.pulseSound.filename = ZVUtils.GetDefaultPulseSoundForCharacter(shown.character, removePrefix: true);
    }

    /// <summary>The files may take a while, and the author may look at another row then.</summary>
    private Action<string> TakerFor(LevelEvent_MakeRow row) =>
        characterName =>
        {
            // Done before the row changes, so that the character is looked up anew and not taken
            // from what was kept before the import.
            editor.characters.Forget();
            // Character, name and beats change in one write, so a single undo takes all of them
            // back.
            model.history.Try(
                row.Encode,
                () =>
                {
                    row.character = Character.Custom;
                    row.customCharacterName = characterName;
                    row.muteBeats = false;
                }
            );
            TellSaved();
        };

    private void GreetZuda()
    {
        if (shown.cpuMarker == Character.Zuda)
            editor.ShowZudaHeart();
    }

    /// <summary>Events of one kind of rows mean nothing to the other, so the author is asked before they are deleted.</summary>
    private void ChangeRowType(RowType type)
    {
        // Kept for the dialog, whose answer may come when shown is already another row.
        var row = shown;
        if (row.rowType == type)
            return;
        // Events are kept by the index of their row. A row without any loses nothing, so its type
        // changes at once as a normal edit of the form.
        if (model.document.eventControls_rows[rows.IndexOf(row)].Count == 0)
        {
            row.rowType = type;
            return;
        }
        var name = ZVString.Get(type == RowType.Classic ? "editor.MakeRow.classic" : "editor.MakeRow.oneshot");
        editor.dialog.Show(
            WithType("editor.MakeRow.dialog.changeRowType"),
            [ZVString.Get("editor.dialog.cancel"), WithType("editor.MakeRow.dialog.change")],
            choice =>
                editor.dialog.Hide(() =>
                {
                    // Choice 1 is the second button, and Escape counts as 0, which cancels. The
                    // row may have been deleted while the dialog was open, and then it has no
                    // index any more.
                    if (choice == 1 && rows.Contains(row))
                        EmptyRow(row, type);
                }),
            onEscape: 0
        );

        string WithType(string key) => ZVString.Get(key).Replace("[rowType]", $"<color=#1161FFFF>{name}</color>");
    }

    private static void EmptyRow(LevelEvent_MakeRow row, RowType type)
    {
        // Lasts until the method ends, so that deleting the events and changing the type are
        // undone together.
        using var step = new SaveStateScope(model.history);
        // A copy is passed, because deleting takes events out of the very list that would be gone
        // through.
        model.events.DeleteEventControlsFromList([.. model.document.eventControls_rows[rows.IndexOf(row)]], sound: false);
        row.rowType = type;
        model.document.Tell(EditorChange.Rows);
        ShowRow(rows.IndexOf(row));
    }

    /// <summary>All seven beats are written as no length.</summary>
    private void SetLength(int beats) => shown.length = beats is >= 1 and < FullLength ? beats : null;

    private void PlayPulse()
    {
        // Stays silent when the panel is hidden or edits are meant to make no sound. The index of
        // the row picks the mixer path, so the sound is heard through the row's own channel.
        if (playSoundOnEdit && gameObject.activeInHierarchy)
            StartRoutine(
                EditorSounds.LoadAndPlay(SoundDataStruct.FromSoundData(shown.pulseSound), MixerPath.BeatsoundsRows[rows.IndexOf(shown)])
            );
    }

    private void ShowSelectorForPulseSound()
    {
        // The chooser answers later, so the file goes to the row that was shown when it was
        // opened.
        var row = shown;
        FileSelectors.ShowFileSelectorForAudio(
            ZVString.Get("editor.dialog.selectBeatSound"),
            FileSelectors.NoLimit,
            name =>
            {
                // Runs outside the form's saving, so it makes its own undo step, and TellSaved
                // then lets the panel show the new name.
                model.history.Try(row.Encode, () => row.pulseSound.filename = name);
                TellSaved();
            }
        );
    }
}
