namespace Zomvara;

/// <summary>Pip is under the blanket with a torch. Only eyes are left on the wires.</summary>
public sealed class Level_SteinwayH(ZVLevelData data) : BirdChoir(data)
{
    /// <summary>Two owls are there at a time, and one of them is always among these.</summary>
    private static readonly int[] withBorrowedBlanket = [0, 3];

    public override void preactions()
    {
        if (conductor.barNumber != 1)
            return;
        foreach (var owl in withBorrowedBlanket)
            game.rows[owl].ent!.borrowedBlanket = Character.Oriole;
    }
}
