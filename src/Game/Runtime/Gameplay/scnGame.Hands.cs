namespace Zomvara;

// The hands that press, and who they belong to.
public partial class scnGame
{
    // One pair for each room, and one over all rooms.
    public scrHandController handController0 = null!;
    public scrHandController handController1 = null!;
    public scrHandController handController2 = null!;
    public scrHandController handController3 = null!;
    public scrHandController handControllerOnTop = null!;
    private scrHandController[]? allHands;

    private scrHandController[] AllHands =>
        allHands ??= [handController0, handController1, handController2, handController3, handControllerOnTop];

    /// <summary>The hands of a room. Any number that is no room stands for those over all rooms.</summary>
    public scrHandController GetHandControllerFromInt(int handNum) =>
        handNum switch
        {
            0 => handController0,
            1 => handController1,
            2 => handController2,
            3 => handController3,
            _ => handControllerOnTop,
        };

    public static HandUpdateType GetP1HandUpdateType(bool isShort = false) => GetHandUpdateTypeForPlayer(player1: true, isShort);

    public static HandUpdateType GetP2HandUpdateType(bool isShort = false) => GetHandUpdateTypeForPlayer(player1: false, isShort);

    public static HandUpdateType GetHandUpdateTypeForPlayer(bool player1, bool isShort = false)
    {
        var isRight = player1 ? !GC.twoPlayerMode || !ZVInput.actuallySwapped : ZVInput.actuallySwapped;
        if (isRight)
            return isShort ? HandUpdateType.RightHandShort : HandUpdateType.RightHand;
        return isShort ? HandUpdateType.LeftHandShort : HandUpdateType.LeftHand;
    }

    /// <summary>All hands that belong to this character, who plays for the computer, press. For a held beat they stay down.</summary>
    public void ComputerPress(Character character, bool holds)
    {
        foreach (var hands in AllHands)
            if (holds)
                hands.cpuHandHoldDown(character);
            else
                hands.cpuHandPress(character);
    }

    public void ComputerRelease(Character character)
    {
        foreach (var hands in AllHands)
            hands.cpuHandRelease(character);
    }

    /// <summary>The two players changed sides: the signs above the curtain and the hands follow.</summary>
    public virtual void SwitchPlayers()
    {
        sidesPanel.Refresh();
        foreach (var hands in AllHands)
        {
            hands.leftArm.BelongTo(ZVInput.actuallySwapped ? ZVPlayer.P1 : ZVPlayer.P2);
            hands.rightArm.BelongTo(ZVInput.actuallySwapped ? ZVPlayer.P2 : ZVPlayer.P1);
        }
    }

    /// <summary>Makes the players' keys fit the sides that they chose. Alone, a player always sits on the usual side.</summary>
    public void EnsureSwitchPlayersState()
    {
        var wanted = GC.twoPlayerMode && ZVInput.persistenceSwapped;
        if (ZVInput.actuallySwapped != wanted)
            ZVInput.SwapP1AndP2Controls(changePersistence: false);
        else
            SwitchPlayers();
    }

    /// <summary>Sets the sounds that the players' hands make. With two players, each sound comes from its player's side.</summary>
    public virtual void LoadPlayerHandPopSounds()
    {
        Set(ZVPlayer.P1, GameSoundType.Hand1PopSound, GC.PanP1);
        Set(ZVPlayer.P2, GameSoundType.Hand2PopSound, GC.PanP2);

        void Set(ZVPlayer player, GameSoundType sound, float pan) =>
            ZVGameSounds.Set(sound, GetPlayerHandPopSound(player == ZVPlayer.P1), pan: GC.twoPlayerMode ? pan : ZVGameSounds.Unchanged);
    }

    /// <summary>The sound of a player's hand. It tells how strictly the player is judged.</summary>
    public string GetPlayerHandPopSound(bool isPlayer1)
    {
        var (one, two) = (isPlayer1 ? p1DefibMode : p2DefibMode) switch
        {
            DefibMode.Hard => (GC.PopSoundSpring, GC.PopSoundSpring2),
            DefibMode.Normal when Persistence.GetGameCompletion().percentCompletion >= 100 => (GC.PopSoundGold, GC.PopSoundGold2),
            DefibMode.Normal => (GC.PopSound, GC.PopSound2),
            _ => (GC.PopSoundLarge, GC.PopSoundLarge2),
        };
        return isPlayer1 ? one : two;
    }
}
