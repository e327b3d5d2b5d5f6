namespace Zomvara;

/// <summary>New players for several rows. A change is announced first and takes place after the rows have flashed.</summary>
/// <param name="singleplayer">The change is for levels played alone; otherwise for levels played by two.</param>
/// <param name="players">One for each row from the first one on; <see cref="ZVPlayer.NoChange"/> leaves a row as it is.</param>
/// <param name="cpuCharacters">For rows that the computer plays: the characters that show it. Null for none.</param>
public readonly record struct RowPlayerChange(Row[] rows, bool singleplayer, ZVPlayer[] players, int firstRow, Character[]? cpuCharacters)
{
    /// <summary>Changes for the other mode do nothing.</summary>
    public bool IsForThisMode => singleplayer != GC.twoPlayerMode;

    /// <summary>Tells the rows who will play them. When the song clock jumps, it takes over what was announced.</summary>
    public void Announce()
    {
        foreach (var (row, player, character) in Entries())
        {
            if (singleplayer)
                row.singleplayerToChangeInto = player;
            else
                row.multiplayerToChangeInto = player;
            if (player == ZVPlayer.CPU)
                row.cpuCharacterToChangeInto = character;
        }
    }

    /// <summary>The rows that get another player begin to flash.</summary>
    public void FlashRows()
    {
        foreach (var (row, player, character) in Entries())
            if (player != row.GetCurrentPlayer() || IsNewCpuCharacter(row, player, character))
                row.isFlashing = true;
    }

    public void Apply()
    {
        foreach (var (row, player, character) in Entries())
        {
            if (singleplayer)
                row.singleplayer = player;
            else
                row.multiplayer = player;
            if (player == ZVPlayer.CPU && character != Character.None)
                row.cpuCharacter = character;
        }
        foreach (var row in rows)
        {
            row.isFlashing = false;
            row.ent?.TintIfCPU(isEntrance: false);
        }
    }

    private static bool IsNewCpuCharacter(Row row, ZVPlayer player, Character character) =>
        player == ZVPlayer.CPU && character != Character.None && character != row.cpuCharacter;

    private IEnumerable<(Row row, ZVPlayer player, Character character)> Entries()
    {
        for (var i = 0; i < players.Length; i++)
            if (players[i] != ZVPlayer.NoChange && rows.ElementAtOrDefault(firstRow + i) is { } row)
                yield return (
                    row,
                    Present(players[i]),
                    cpuCharacters is not null && i < cpuCharacters.Length ? cpuCharacters[i] : Character.None
                );
    }

    /// <summary>Whoever plays alone plays for the second player, too.</summary>
    private ZVPlayer Present(ZVPlayer player) => singleplayer && player != ZVPlayer.CPU ? ZVPlayer.P1 : player;
}
