namespace Zomvara;

/// <summary>Pip never gets to the end of a phrase. The birds on the wires let her, and Zir's hand turns the page.</summary>
public sealed class Level_Steinway(ZVLevelData data) : BirdChoir(data)
{
    /// <summary>Pip's strip takes a quarter of the picture, so the birds' room is cut off at its lower edge, where hands lie.</summary>
    private const float HiddenEdge = 26;

    public override void actions()
    {
        if (conductor.barNumber != 2)
            return;
        foreach (var room in (ReadOnlySpan<int>)[0, 1])
            GiveHandToZir(room, rightHand: !PlayerUsesRightHand(room));
        game.handController1.transform.y = HiddenEdge;
    }

    /// <param name="replace">Shows one hand only: Zir's if <paramref name="enable"/>, else the player's.</param>
    [LevelCall]
    public void ToggleZirInRoom(int room, bool enable, bool replace)
    {
        var rightHand = PlayerUsesRightHand(room) != enable;
        var one = rightHand ? HandUpdateType.RightHand : HandUpdateType.LeftHand;
        game.GetHandControllerFromInt(room).UpdateHandsPositions(replace ? one : HandUpdateType.BothHands);
    }

    private void GiveHandToZir(int room, bool rightHand)
    {
        SetHandToZir(room, rightHand);
        SetHandsCPUCanUse(room, rightHand, leftHand: !rightHand);
        SetHandsPlayersCanUse(room, !rightHand, leftHand: rightHand);
        SetCPUHand(room, rightHand);
    }

    /// <summary>With two players, each has a room.</summary>
    private static bool PlayerUsesRightHand(int room) =>
        scnGame.GetHandUpdateTypeForPlayer(player1: room == 0 || !GC.twoPlayerMode) == HandUpdateType.RightHand;
}
