/*
 * Describes one row of the level, from its text in the file to the entity on screen. Decode and
 * Encode read and write it, with the pulse sound handled by hand beside the attributed properties.
 * Prepare loads the custom character and the sounds over several frames, then calls MakeRow to
 * build the row in its slot. Run comes after that and only presents or hides the entity that
 * MakeRow left there.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Makes one row of the level. Its place in the list of rows is the row's number.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -10,
    roomsUsage: RoomsUsage.OneRoom,
    usesBar: false,
    usesBeat: false,
    usesType: false,
    defaultRow: 0
)]
public sealed partial class LevelEvent_MakeRow : LevelEvent_Base
{
    private const string NoSound = "None";
    private const int FullLength = 7;

    private const string CustomPrefix = "custom:";

    public Character character = Character.Samurai;

    /// <summary>The name of the level's own character, when <see cref="character"/> is Custom.</summary>
    public string? customCharacterName;

    /// <summary>Whether the row copies the beats of another one.</summary>
    public bool mimicsRow;
    /// <summary>
    /// Has no JsonProperty, so Decode, Encode and CopyFromInternal each treat it explicitly. A
    /// further field of this kind needs a step in all three.
    /// </summary>
    public SoundData pulseSound = new("Shaker", "pulseSound", "pulseSoundVolume", "pulseSoundPitch", "pulseSoundPan", "pulseSoundOffset");

    [JsonProperty, ToggleGroup(options: [nameof(RowType.Classic), nameof(RowType.Oneshot)], multiline: true)]
    public RowType rowType { get; set; }

    [JsonProperty, ToggleGroup(options: [nameof(ZVPlayer.P1), nameof(ZVPlayer.P2), nameof(ZVPlayer.CPU)], multiline: true)]
    public ZVPlayer player { get; set; }

    /// <summary>The character's name as it is written in the file.</summary>
    [JsonProperty("character"), CharacterPicker(useDefaultCharacters: true, includesCustomChars: true, showFilePicker: true)]
    public string characterText
    {
        // Asks for the custom name first. When Prepare has fallen back to Samurai, the text is
        // therefore still the custom one and a save doesn't lose it.
        get => customCharacterName is null ? character.ToString() : CustomPrefix + customCharacterName;
        set
        {
            // "custom:Bob" gives the name "Bob" and the character Custom. The prefix is matched
            // with case, so any other spelling is parsed as the name of a built-in character.
            customCharacterName = value.StartsWith(CustomPrefix, StringComparison.Ordinal) ? value[CustomPrefix.Length..] : null;
            character = customCharacterName is not null ? Character.Custom : (Character)EnumNames.Of(typeof(Character)).Parse(value);
        }
    }

    /// <summary>
    /// The default and the test in SaveMarkerIf belong together: a file leaves the marker out when
    /// it is Zuda, so changing only one of them would alter levels on loading.
    /// </summary>
    [JsonProperty(saveIfMethod: nameof(SaveMarkerIf)), DontShow]
    public Character cpuMarker { get; set; } = Character.Zuda;

    [JsonProperty(saveIfMethod: nameof(SaveHideIf)), Checkbox]
    public bool hideAtStart { get; set; }

    [JsonProperty(saveIfMethod: nameof(SaveMimicIf)), Row]
    public int rowToMimic { get; set; }

    [JsonProperty(saveIfMethod: nameof(SaveMuteIf)), Checkbox]
    public bool muteBeats { get; set; }

    [JsonProperty(saveIfMethod: nameof(SaveMuteIn1PIf)), Checkbox]
    public bool muteIn1P { get; set; }

    /// <summary>
    /// Null is not equal to 7 and is therefore saved, although MakeRow gives such a row the full
    /// length.
    /// </summary>
    [JsonProperty(saveIfMethod: nameof(SaveLengthIf)), IntInfo(1, 7), Off]
    public int? length { get; set; } = 7;

    public bool SaveMarkerIf() => cpuMarker != Character.Zuda;

    public bool SaveHideIf() => hideAtStart;

    public bool SaveMimicIf() => mimicsRow;

    public bool SaveMuteIf() => muteBeats;

    public bool SaveMuteIn1PIf() => muteIn1P;

    public bool SaveLengthIf() => length != 7;

    /// <summary>The row's number and its character, as the editor names it.</summary>
    public string GetRowString(bool isShort = false)
    {
        var name = isShort ? CharacterNames.ShortOf(character, customCharacterName) : CharacterNames.Of(character, customCharacterName);
        // Counts from 1 for the reader. An event that isn't in rowsData shows 0, because IndexOf
        // gives -1.
        return $"{editor.rowsData.IndexOf(this) + 1}. {name}";
    }

    protected override void Init()
    {
        base.Init();
        usesY = false;
    }

    protected override void Decode(EventFields fields)
    {
        // Checked before anything else is decoded, so a row without a character fails with a clear
        // message.
        if (fields["character"].DecodeString() is null)
            throw new FormatException("The row has no \"character\".");
        base.Decode(fields);
        pulseSound.Decode(fields.Json);
        // The file has no flag for mimicking: the mere presence of rowToMimic is the flag, and
        // SaveMimicIf writes that field only when mimicsRow is set.
        mimicsRow = fields.Has(nameof(rowToMimic));
    }

    public override void Encode(LevelText text)
    {
        base.Encode(text);
        // The pulse sound continues the same list of fields, so it needs a separator after what
        // the base has written.
        text.Add(", ");
        pulseSound.Encode(text);
    }

    protected override void CopyFromInternal(LevelEvent_Base other)
    {
        base.CopyFromInternal(other);
        var row = (LevelEvent_MakeRow)other;
        mimicsRow = row.mimicsRow;
        pulseSound.CopyFrom(row.pulseSound);
    }

    /// <summary>A muted row gets no beats.</summary>
    public bool muted => muteBeats || muteIn1P && !GC.twoPlayerMode;

    /// <summary>
    /// The character has to be settled before MakeRow, which hands it to the game. The inner loops
    /// pass each wait on to the caller, so loading can spread over frames, and prepared is set only
    /// once the row exists.
    /// </summary>
    public override IEnumerator<Wait> Prepare()
    {
        if (customCharacterName is { } own)
        {
            // A character that can't be loaded is replaced by Samurai. The file keeps its name.
            if (!UpdateCustomCharacter(own))
                character = Character.Samurai;
            else
                for (var voices = PrepareCustomCharacter(own); voices.MoveNext(); )
                    yield return voices.Current;
        }
        for (var loading = pulseSound.Prepare(); loading.MoveNext(); )
            yield return loading.Current;
        MakeRow();
        prepared = true;
    }

    /// <summary>Shows the row, before the first bar.</summary>
    public override void Run()
    {
        if (game.rows[row].ent is not { } drawn)
            return;
        drawn.Present(!conductor.isScrubbing);
        if (!hideAtStart)
            return;
        // Hiding follows Present, and the other rows and strips are then placed anew at once to
        // suit the hidden row.
        drawn.Hide(keepCharacterVisible: false, effects: false);
        game.RepositionRowsAndStrips(instant: true);
    }

    private void MakeRow()
    {
        var level = game.currentLevel;
        // A CPU row goes to the second player only in two-player mode and only if the level asks
        // for it. The call below takes one player for each mode: a P2 row is passed as P1 for
        // single play and as P2 for multiplayer.
        var multiplayer = player == ZVPlayer.CPU && level.cpuIsP2On2P && GC.twoPlayerMode ? ZVPlayer.P2 : player;
        var slot = game.rows[row];
        slot.cpuCharacter = cpuMarker;
        // A target outside -1 to MaxRowCount - 1 turns mimicking off for this run with a warning.
        // The event's own fields stay as they were, so a save keeps them.
        var mimics = mimicsRow && rowToMimic is >= -1 and < GC.MaxRowCount;
        if (mimics != mimicsRow)
            Log.Warning($"[LevelBase] Row {row} mimics row {rowToMimic}, which doesn't exist.");
        game.MakeRow(
            rowType,
            row,
            1,
            character,
            player == ZVPlayer.CPU ? ZVPlayer.CPU : ZVPlayer.P1,
            multiplayer,
            mimics ? rowToMimic : -1,
            mimics,
            Math.Clamp(room, 0, game.rooms.Length - 1),
            !conductor.isScrubbing,
            null,
            customCharacterName ?? "",
            present: false
        );

        // Story levels have their own use for his other one.
        if (character == Character.Boy && level.GetType() == typeof(LevelBase))
            slot.ent!.character.happyAnimName = "happySimple";

        // The row gets a copy, because its sound changes while the level plays.
        var sound = new SoundData(pulseSound.filename == NoSound ? "" : pulseSound.conductorFilename);
        sound.volume = pulseSound.volume;
        sound.pan = pulseSound.pan;
        sound.offset = pulseSound.offset;
        // Lowest and highest pitch equal the pitch itself, which leaves no range between them.
        sound.pitch = sound.minPitch = sound.maxPitch = pulseSound.pitch;
        slot.SetPulseSounds(sound);
        // Values from a file can lie outside the editor's limits: 0 becomes 1, 9 becomes 7, and
        // null counts as 7.
        slot.ent!.SetRowLength(Math.Clamp(length ?? FullLength, 1, FullLength), 0);
    }
}
