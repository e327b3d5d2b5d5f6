using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Says which row is beside a line, with its kind and whether its beats are muted.</summary>
public sealed class RowHeader : LineHeader
{
    private const int MuteWidth = 14;
    private const int IconSize = 11;

    private LevelEvent_MakeRow? row;

    public Image rowTypeIcon = null!;
    public Image muteBeats = null!;

    protected override int ToolsWidth => isHigh ? MuteWidth + 3 + IconSize : 0;

    public static RowHeader Make(Transform parent, int index) => Make<RowHeader>(parent, index);

    /// <summary>Shows a row in the inspector.</summary>
    public static void ShowPanel(int rowIndex) => InspectorPanel_MakeRow.ShowRow(rowIndex);

    /// <summary>The row's place in the level; the number of all rows if the page has no such line.</summary>
    public static int GetRowDataIndex(int rowHeaderIndex, int page)
    {
        var rows = model.document.rowsData;
        for (var i = 0; i < rows.Count; i++)
            if (rows[i].room == page && rowHeaderIndex-- == 0)
                return i;
        return rows.Count;
    }

    public override void Select() => ShowPanel(GetRowDataIndex(index, model.place.PageOf(Tab.Rows)));

    /// <summary>Mutes the row or lets it be heard.</summary>
    public void MuteBeatsClick()
    {
        if (row is null)
            return;
        using var step = new SaveStateScope(model.history);
        row.muteBeats = !row.muteBeats;
        LevelEditorPlaySound(row.muteBeats ? "sndButtonClick" : "sndButtonClickOn", MixerPath.LevelEditorActive);
        model.document.Tell(EditorChange.Rows);
    }

    /// <param name="rowData">The row, or null if the line has none.</param>
    /// <param name="isNext">A click adds a row here.</param>
    public void UpdateUI(LevelEvent_MakeRow? rowData, bool isNext)
    {
        row = rowData;
        Place();
        Show(rowData is not null, isNext);
        rowTypeIcon.gameObject.SetActive(rowData is not null && isHigh);
        muteBeats.gameObject.SetActive(rowData is not null && isHigh);
        if (rowData is null)
            return;
        var number = model.document.rowsData.IndexOf(rowData);
        ShowState(model.rows.lastUsedRow == number, rowData.hideAtStart);
        var (ground, color) = ColorsOf(rowData);
        ShowNumber(number + 1, ground, color);
        var data = FindCharacter(rowData.character, rowData.customCharacterName);
        var name = CharacterNames.ShortOf(rowData.character, rowData.customCharacterName);
        ShowFace(data, name, HostOf(rowData, number) is { } host ? $"({host + 1})" : "");
        rowTypeIcon.sprite = Icon(rowData.rowType == RowType.Oneshot ? "oneshotRow" : "classicRow");
        muteBeats.sprite = Icon(rowData.muteBeats ? "beatsMuted" : "beats");
    }

    /// <summary>The row can't take the event that is dragged over it.</summary>
    internal void ShowRefusal(bool isRefused) => rowTypeIcon.color = isRefused ? gc.rowHeaderIncompatibleColor : gc.rowHeaderDefaultColor;

    protected override void Add()
    {
        var character = Pick(ZVEditorConstants.AvailableRandomCharacters);
        var sound = ZVUtils.GetDefaultPulseSoundForCharacter(character, removePrefix: true);
        if (sound == "")
            sound = Pick(ZVEditorConstants.BeatSounds).ToString();
        var added = new LevelEvent_MakeRow { rooms = [model.place.PageOf(Tab.Rows)], character = character };
        added.pulseSound.filename = sound == "None" ? GC.ShakerSound : sound;
        model.rows.AddNewRow(added);
    }

    protected override void BuildMore()
    {
        rowTypeIcon = Image.Make(box, "RowType", Icon("classicRow"));
        rowTypeIcon.rectTransform.Put(TextAnchor.MiddleRight, -MuteWidth - 3, 0, IconSize, IconSize);
        rowTypeIcon.catchesPointer = false;
        muteBeats = Image.Make(box, "MuteBeats", Icon("beats"));
        muteBeats.rectTransform.Put(TextAnchor.MiddleRight, -2, 0, IconSize, IconSize);
        muteBeats.gameObject.AddComponent<ClickReport>().onClick = MuteBeatsClick;
    }

    /// <summary>The row whose beats this one copies, or null. While the level plays, it can be another one than the author chose.</summary>
    private static int? HostOf(LevelEvent_MakeRow row, int number)
    {
        if (!editor.scrubbing && game?.rows.ElementAtOrDefault(number) is { isShadow: true } shadow)
            return shadow.shadowOrHostID;
        return row.mimicsRow ? row.rowToMimic : null;
    }

    private static Sprite Icon(string name) => Resources.LoadSprite("UI/Tools", name);

    private static T Pick<T>(IReadOnlyList<T> all) => all[Random.Shared.Next(all.Count)];

    /// <summary>With two players, the number has the colour of the one who plays the row.</summary>
    private static (Color Ground, Color Number) ColorsOf(LevelEvent_MakeRow row)
    {
        if (row.player == ZVPlayer.CPU)
            return (gc.playerCPUStripColor, Theme.Ink);
        if (GC.twoPlayerMode)
            return (row.player == ZVPlayer.P2 ? gc.player2StripColor : gc.player1StripColor, Theme.Paper);
        var tones = RowTones.Patient(row.character);
        return (tones.Light, tones.IsYellow ? Theme.Ink : Theme.Paper);
    }
}
