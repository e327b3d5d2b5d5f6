using System.Numerics;

namespace Zomvara;

// Rows, and who plays them.
public partial class scnGame
{
    public Row[] rows = [.. Enumerable.Range(0, GC.MaxRowCount).Select(static i => new Row(i))];

    /// <summary>The numbers of the rows, in drawing order.</summary>
    public List<int> rowSortOrder = [.. Enumerable.Range(0, GC.MaxRowCount)];

    /// <summary>Rows make room for each other. When this is off, they stay where they are.</summary>
    public bool repositionRows = true;
    public ShadowRowStyle shadowRowStyle;

    /// <summary>How many changes of players have been announced ahead of their beat.</summary>
    private int playerChangesAhead;

    /// <summary>Fills a row with a patient. In levels for two that ask for it, its shadow row gets the same patient.</summary>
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

    /// <summary>Hides a row at this beat of the bar. It keeps its data and its beats.</summary>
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

    /// <summary>Moves all visible rows and hit strips to where they belong.</summary>
    public void RepositionRowsAndStrips(bool instant = false)
    {
        if (!repositionRows)
            return;
        foreach (var room in rooms)
            room.RepositionRowsAndStrips(instant);
    }

    /// <summary>Gives several rows new players at a beat of this bar; the rows flash first.</summary>
    /// <param name="singleplayer">The change is for levels played alone; otherwise for levels played by two.</param>
    /// <param name="arrRowPlayers">One for each row from "indexOffset" on; NoChange leaves a row as it is.</param>
    /// <param name="adjustFlashingToBeat">The rows flash for one beat; otherwise for the time between a beat and its sound.</param>
    /// <param name="arrCpuMarkers">The characters that play for the computer.</param>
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
        var change = new RowPlayerChange(rows, singleplayer, arrRowPlayers, indexOffset, arrCpuMarkers);
        if (!change.IsForThisMode)
            return;
        change.Announce();
        var number = ++playerChangesAhead;
        scrExecuteOnCertainBeat.Add(
            () =>
            {
                // The beats of the next bar may be made before a later change of this bar begins, and belong to its players already.
                if (number == playerChangesAhead)
                    change.Announce();
                StartRowPlayerChange(change, warningFlash, FlashSeconds(adjustFlashingToBeat, delayInCrotchets));
            },
            delayInCrotchets
        );
    }

    /// <summary>The same from now on, and the rows flash for one beat.</summary>
    public void ChangeRowPlayersImmediately(
        bool singleplayer,
        ZVPlayer[] arrRowPlayers,
        float delayInCrotchets,
        int indexOffset = 1,
        bool adjustFlashingToBeat = false,
        bool warningFlash = true,
        Character[]? arrCpuMarkers = null
    ) =>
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
        var change = new RowPlayerChange(rows, singleplayer, arrRowPlayers, indexOffset, arrCpuMarkers);
        if (!change.IsForThisMode)
            return;
        change.Announce();
        StartRowPlayerChange(
            change,
            warningFlash,
            calledFromTag ? conductor.unscaledCrotchet : FlashSeconds(adjustFlashingToBeat, startingBeat)
        );
    }

    public void PostChangeRowPlayers(bool singleplayer, ZVPlayer[] arrRowPlayers, Character[]? arrCpuMarkers, int indexOffset = 1) =>
        FinishRowPlayerChange(new RowPlayerChange(rows, singleplayer, arrRowPlayers, indexOffset, arrCpuMarkers));

    public void OnChangedPlayerMode()
    {
        RepositionRowsAndStrips(instant: false);
        foreach (var row in rows)
            row.ent?.UpdatePlayerSprites();
    }

    /// <summary>The song clock jumped: the players that were announced take over their rows at once.</summary>
    public void RefreshRowPlayersScrub()
    {
        foreach (var row in rows)
            row.RefreshRowPlayersScrub();
    }

    /// <summary>Sets the sounds that hits of either player and of the computer make.</summary>
    /// <param name="cpuSound">Null keeps the sound of the computer as it is.</param>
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

    /// <summary>The player is holding a held beat in some row.</summary>
    public bool BeatIsBeingHeldByPlayer(ZVPlayer player)
    {
        foreach (var row in rows)
            if (row.playerBox is { currentHoldBeat: not null } box && box.holder == player)
                return true;
        return false;
    }

    /// <summary>The song clock jumped: rows look as the events that it passed left them.</summary>
    public void RefreshRowsAfterScrub()
    {
        RefreshRowPlayersScrub();
        RefreshBeatSkipAesthetics();
        RefreshSyncopationAesthetics();
        RepositionRowsAndStrips(instant: true);
    }

    public void RefreshBeatSkipAesthetics()
    {
        foreach (var row in rows)
            row.RefreshBeatSkipAesthetic();
    }

    public void RefreshSyncopationAesthetics()
    {
        foreach (var row in rows)
            row.RefreshSyncopationAesthetic();
    }

    /// <summary>Some row has this one as its host. Only levels whose shadow rows name their hosts may ask.</summary>
    public bool CheckIfIsAHost(int rowID)
    {
        if (shadowRowStyle == 0)
            Log.Error("shouldnt be calling this!");
        return Array.Exists(rows, r => r.shadowOrHostID == rowID);
    }

    private static float FlashSeconds(bool forOneBeat, float startingBeat) =>
        forOneBeat ? conductor.DurationBeatsToTime(startingBeat, 1) : ZVCalibration.latency;

    private void StartRowPlayerChange(RowPlayerChange change, bool warningFlash, float flashSeconds)
    {
        if (warningFlash)
            change.FlashRows();
        if (conductor.isScrubbing)
            FinishRowPlayerChange(change);
        else
            Timer.Add(() => FinishRowPlayerChange(change), flashSeconds / ZVTime.speed);
    }

    private void FinishRowPlayerChange(RowPlayerChange change)
    {
        if (!change.IsForThisMode)
            return;
        change.Apply();
        OnChangedPlayerMode();
    }
}
