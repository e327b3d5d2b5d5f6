/*
 * Edits who plays each row from this event on, and which character stands in for a row that the
 * CPU plays. BuildLines makes one line for each row a level can have, and ShowLines shows as many
 * as the level has now. Line i, row i of the document and entry i of the event's players and
 * cpuMarkers belong together. Without rows, a message takes the place of the lines.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Says for each row of the level who plays it from then on. Without a choice, it stays as it is.</summary>
public sealed class InspectorPanel_ChangePlayersRows : FormPanel
{
    private const int NumberWidth = 12;
    private const int TogglesWidth = 85;

    private readonly List<RowAndPlayer> rows = [];
    private Text noRowsDescription = null!;
    private Dropdown playerMode = null!;

    private readonly record struct RowAndPlayer(GameObject Line, Text Name, ToggleGroup Players, CharacterPicker Marker);

    private static List<LevelEvent_MakeRow> levelRows => model.document.rowsData;
    private LevelEvent_ChangePlayersRows shown => (LevelEvent_ChangePlayersRows)currentLevelEvent!;

    protected override void BuildLines()
    {
        noRowsDescription = Message(Theme.Plum);
        playerMode = List("playerMode", Enum.GetValues<PlayerMode>(), () => shown.playerMode, mode => shown.playerMode = mode);
        // Built once for the greatest number of rows, so adding or deleting rows only shows or
        // hides lines.
        for (var i = 0; i < GC.MaxRowCount; i++)
            rows.Add(MakeLine(i));
    }

    protected override void ShowLines()
    {
        ShowMessage(noRowsDescription, levelRows.Count == 0 ? ZVString.Get("editor.noRows") : "");
        ShowLine(playerMode, levelRows.Count > 0);
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].Line.SetActive(i < levelRows.Count);
            // The level has no row at this index, so reading its name below would fail.
            if (i >= levelRows.Count)
                continue;
            rows[i].Name.text = levelRows[i].GetRowString(isShort: true);
            rows[i].Marker.gameObject.SetActive(shown.players[i] == ZVPlayer.CPU);
        }
    }

    private RowAndPlayer MakeLine(int row)
    {
        // Twice the field height leaves room for the name above and the toggles and marker below
        // it.
        var place = Line("", 2 * UI.FieldHeight + 1);
        var name = Text.Make(place, "Name", "", Corner.MiddleLeft, Theme.Ink);
        name.wrap = false;
        name.rectTransform.Put(Corner.UpperLeft, 0, 0, Property.propertySize, UI.FieldHeight);
        var buttons = RectTransform.Make("Players", place);
        buttons.Put(Corner.UpperLeft, NumberWidth, -UI.FieldHeight, TogglesWidth, UI.FieldHeight);
        var players = ToggleLine(
            buttons,
            [("P1", "1"), ("P2", "2"), ("CPU", ZVString.Get("editor.ChangePlayersRows.cpu"))],
            mayBeOff: true
        );
        // The toggles are named after ZVPlayer values, because the name is matched against the
        // value's text here and parsed back in SetPlayer. NoChange has no toggle, so it shows as
        // all of them off.
        Bind(players, () => ShowToggle(players, $"{shown.players[row]}"), () => SetPlayer(row, players.ActiveToggle?.name));
        var marker = CharacterPicker.Make(place);
        ((RectTransform)marker.transform).Put(
            Corner.UpperRight,
            0,
            -UI.FieldHeight,
            Property.propertySize - NumberWidth - TogglesWidth - 2,
            UI.FieldHeight
        );
        marker.availableCharacters = ZVEditorConstants.AvailableCPUCharacters;
        marker.includesCustomChars = false;
        marker.showsMarker = true;
        // The setter builds a new array with one entry replaced and leaves the old one untouched:
        // with row 1, [a, b, c] becomes [a, x, c]. The array must already have an entry for the
        // row.
        Bind(
            marker,
            () => marker.SetCharacter(shown.cpuMarkers[row], null),
            () => shown.cpuMarkers = [.. shown.cpuMarkers[..row], marker.character, .. shown.cpuMarkers[(row + 1)..]],
            () => GreetZuda(marker.character)
        );
        // The parent of the place is the whole line; hiding only the place would leave the rest of
        // the line standing.
        return new RowAndPlayer(place.parent!.gameObject, name, players, marker);
    }

    private void SetPlayer(int row, string? chosen)
    {
        // No active toggle means NoChange. Any other name must be one of ZVPlayer, or Parse
        // throws.
        var player = chosen is null ? ZVPlayer.NoChange : Enum.Parse<ZVPlayer>(chosen);
        shown.players = [.. shown.players[..row], player, .. shown.players[(row + 1)..]];
    }

    private static void GreetZuda(Character marker)
    {
        if (marker == Character.Zuda)
            editor.ShowZudaHeart();
    }
}
