using System.Numerics;

namespace Zomvara;

// Rows and who plays them.
public partial class scnGame
{
    public Row[] rows = [.. Enumerable.Range(0, GC.MaxRowCount).Select(static i => new Row(i))];

    /// <summary>The numbers of the rows, in drawing order.</summary>
    public List<int> rowSortOrder = [.. Enumerable.Range(0, GC.MaxRowCount)];

    /// <summary>Off: rows stay where they are.</summary>
    public bool repositionRows = true;
    public ShadowRowStyle shadowRowStyle;

    /// <summary>Per player, the held beat that the last press caught.</summary>
    public Beat?[] playerCaughtHoldBeat = new Beat?[4];

    /// <summary>Fills a row, and makes what is seen of it.</summary>
    public Row MakeRow(
        RowType rowType,
        int rowID,
        float tick,
        Character character = Character.Samurai,
        ZVPlayer singleplayer = ZVPlayer.P1,
        ZVPlayer multiplayer = ZVPlayer.P1,
        int shadowOrHostRow = -1,
        bool isShadow = false,
        int room = 0,
        bool animate = true,
        RowEntity? rowEntity = null,
        string customCharacter = "",
        bool present = true
    )
    {
        var row = rows[rowID];
        row.isShadow = isShadow;
        row.singleplayer = row.singleplayerToChangeInto = singleplayer;
        row.multiplayer = row.multiplayerToChangeInto = multiplayer;
        row.shadowOrHostID = shadowOrHostRow;
        row.room = room;
        row.tick = tick;
        row.rowType = rowType;
        row.mistakeWeight = 1;
        if (rowEntity is null)
        {
            rowEntity = RowTemplate.OfRow.Make<RowEntity>(rooms[room].rowContainer);
            rowEntity.transform.localPosition = new Vector3(GC.RowPositionX, 0, 0);
            rowEntity.Setup(rowID, character, animate, customPosition: false, customCharacter, present);
        }
        row.ent = rowEntity;
        rowEntity.character.charName = character.ToString();
        if (shadowOrHostRow != -1 && GC.twoPlayerMode && shadowRowStyle == ShadowRowStyle.HostToShadowIf2P)
            MakeRow(
                rowType,
                shadowOrHostRow,
                tick,
                character,
                singleplayer,
                ZVPlayer.P2,
                -1,
                isShadow: true,
                room,
                animate,
                null,
                customCharacter,
                present
            );
        return row;
    }

    /// <summary>Hides a row at a beat; it keeps its data and its beats.</summary>
    public void DeleteRow(int rowID, float beat = 0, bool deleteShadowRow = true, bool repositionRows = false) =>
        scrExecuteOnCertainBeat.Add(
            () =>
            {
                var row = rows[rowID];
                row.ent?.Hide(keepCharacterVisible: false, effects: true);
                if (deleteShadowRow && GC.twoPlayerMode && row.shadowOrHostID != -1)
                    rows[row.shadowOrHostID].ent?.Hide(keepCharacterVisible: false, effects: true);
                if (repositionRows)
                    RepositionRowsAndStrips(instant: false);
            },
            beat
        );

    public void RepositionRowsAndStrips(bool instant = false)
    {
        if (!repositionRows)
            return;
        foreach (var room in rooms)
            room.RepositionRowsAndStrips(instant);
    }

    /// <summary>Announces new players, who take over after a warning from this beat on. -1 leaves a row as it is.</summary>
    public void ChangeRowPlayers(
        bool singleplayer,
        ZVPlayer[] arrRowPlayers,
        float delayInCrotchets,
        int indexOffset = 1,
        bool adjustFlashingToBeat = false,
        bool warningFlash = true,
        Character[]? arrCpuMarkers = null
    )
    {
        if (!IsForThisMode(singleplayer))
            return;
        Announce(singleplayer, arrRowPlayers, indexOffset, arrCpuMarkers);
        scrExecuteOnCertainBeat.Add(
            () =>
                ChangeRowPlayers(
                    singleplayer,
                    arrRowPlayers,
                    warningFlash,
                    indexOffset,
                    adjustFlashingToBeat,
                    delayInCrotchets,
                    calledFromTag: false,
                    arrCpuMarkers
                ),
            delayInCrotchets
        );
    }

    public void ChangeRowPlayersImmediately(
        bool singleplayer,
        ZVPlayer[] arrRowPlayers,
        float delayInCrotchets,
        int indexOffset = 1,
        bool adjustFlashingToBeat = false,
        bool warningFlash = true,
        Character[]? arrCpuMarkers = null
    )
    {
        if (!IsForThisMode(singleplayer))
            return;
        Announce(singleplayer, arrRowPlayers, indexOffset, arrCpuMarkers);
        ChangeRowPlayers(
            singleplayer,
            arrRowPlayers,
            warningFlash,
            indexOffset,
            adjustFlashingToBeat,
            delayInCrotchets,
            calledFromTag: true,
            arrCpuMarkers
        );
    }

    /// <summary>The rows that change flash; then the change takes hold.</summary>
    public void ChangeRowPlayers(
        bool singleplayer,
        ZVPlayer[] arrRowPlayers,
        bool warningFlash = true,
        int indexOffset = 1,
        bool adjustFlashingToBeat = false,
        float startingBeat = 0,
        bool calledFromTag = false,
        Character[]? arrCpuMarkers = null
    )
    {
        if (!IsForThisMode(singleplayer))
            return;
        if (warningFlash)
            foreach (var (row, player, marker) in Changes(arrRowPlayers, indexOffset, arrCpuMarkers))
                if (player != row.GetCurrentPlayer() || player == ZVPlayer.CPU && marker != Character.None && marker != row.cpuCharacter)
                    row.isFlashing = true;
        Announce(singleplayer, arrRowPlayers, indexOffset, arrCpuMarkers);
        if (conductor.isScrubbing)
        {
            PostChangeRowPlayers(singleplayer, arrRowPlayers, arrCpuMarkers, indexOffset);
            return;
        }
        var wait =
            calledFromTag ? conductor.crotchet
            : adjustFlashingToBeat ? conductor.DurationBeatsToTime(startingBeat, 1)
            : ZVCalibration.latency;
        Timer.Add(() => PostChangeRowPlayers(singleplayer, arrRowPlayers, arrCpuMarkers, indexOffset), wait / ZVTime.speed);
    }

    public void PostChangeRowPlayers(bool singleplayer, ZVPlayer[] arrRowPlayers, Character[]? arrCpuMarkers, int indexOffset = 1)
    {
        if (!IsForThisMode(singleplayer))
            return;
        foreach (var (row, player, marker) in Changes(arrRowPlayers, indexOffset, arrCpuMarkers))
        {
            if (singleplayer)
                row.singleplayer = player;
            else
                row.multiplayer = player;
            if (player == ZVPlayer.CPU && marker != Character.None)
                row.cpuCharacter = marker;
        }
        foreach (var row in rows)
        {
            row.isFlashing = false;
            row.ent?.TintIfCPU(isEntrance: false);
        }
        OnChangedPlayerMode();
    }

    public void OnChangedPlayerMode()
    {
        RepositionRowsAndStrips(instant: false);
        foreach (var row in rows)
            row.ent?.UpdatePlayerSprites();
    }

    /// <summary>All announced players take over at once.</summary>
    public void RefreshRowPlayersScrub()
    {
        foreach (var row in rows)
            row.RefreshRowPlayersScrub();
    }

    public void SetPlayerHitSounds(
        RowType rowType,
        string p1Sound,
        string p2Sound,
        string? cpuSound = "",
        float p1Volume = 1,
        float p2Volume = 1,
        float cpuVolume = 1,
        float p1Pitch = 1,
        float p2Pitch = 1,
        float cpuPitch = 1,
        float p1Pan = 0,
        float p2Pan = 0,
        float cpuPan = 0
    )
    {
        var classic = rowType == RowType.Classic;
        ZVGameSounds.Set(classic ? GameSoundType.ClapSoundP1Classic : GameSoundType.ClapSoundP1Oneshot, p1Sound, p1Volume, p1Pitch, p1Pan);
        ZVGameSounds.Set(classic ? GameSoundType.ClapSoundP2Classic : GameSoundType.ClapSoundP2Oneshot, p2Sound, p2Volume, p2Pitch, p2Pan);
        if (cpuSound is not null)
            ZVGameSounds.Set(
                classic ? GameSoundType.ClapSoundCPUClassic : GameSoundType.ClapSoundCPUOneshot,
                cpuSound,
                cpuVolume,
                cpuPitch,
                cpuPan
            );
    }

    /// <summary>Some row of the player is being held.</summary>
    public bool BeatIsBeingHeldByPlayer(ZVPlayer player)
    {
        foreach (var row in rows)
            if (row.ent is { } drawn && drawn.playerBox.currentHoldBeat is not null && row.GetCurrentPlayer() == player)
                return true;
        return false;
    }

    private static bool IsForThisMode(bool singleplayer) => singleplayer != GC.twoPlayerMode;

    private IEnumerable<(Row Row, ZVPlayer Player, Character Marker)> Changes(ZVPlayer[] players, int indexOffset, Character[]? markers)
    {
        for (var k = 0; k < players.Length; k++)
            if (players[k] != ZVPlayer.NoChange && rows.ElementAtOrDefault(indexOffset + k) is { } row)
                yield return (row, players[k], markers is not null && k < markers.Length ? markers[k] : Character.None);
    }

    private void Announce(bool singleplayer, ZVPlayer[] players, int indexOffset, Character[]? markers)
    {
        foreach (var (row, player, marker) in Changes(players, indexOffset, markers))
        {
            if (singleplayer)
                row.singleplayerToChangeInto = player;
            else
                row.multiplayerToChangeInto = player;
            if (player == ZVPlayer.CPU)
                row.cpuCharacterToChangeInto = marker;
        }
    }
}
