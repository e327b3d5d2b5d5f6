namespace Zomvara;

// From a key to the player boxes.
public partial class scnGame
{
    /// <summary>The press of this frame has found no beat yet.</summary>
    public bool spacebarOnNothing;

    /// <summary>Held beats that autoplay keeps its key down for.</summary>
    public int autoHeldBeatCounter;
    public HitStripManager hitStripManager = null!;
    public scrHandController handController0 = null!;
    public scrHandController handController1 = null!;
    public scrHandController handController2 = null!;
    public scrHandController handController3 = null!;
    public scrHandController handControllerOnTop = null!;
    public Camera waitingHandsCamera = null!;

    private ReadOnlySpan<scrHandController> AllHands =>
        (scrHandController[])[handController0, handController1, handController2, handController3, handControllerOnTop];

    /// <summary>Of a room; any other number means those above all rooms.</summary>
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
        var right = player1 ? !GC.twoPlayerMode || !ZVInput.actuallySwapped : ZVInput.actuallySwapped;
        return right
            ? isShort
                ? HandUpdateType.RightHandShort
                : HandUpdateType.RightHand
            : isShort
                ? HandUpdateType.LeftHandShort
                : HandUpdateType.LeftHand;
    }

    /// <summary>Hands one player's press and release of this frame to the player boxes.</summary>
    public void UpdateGameplayInput(ZVPlayer player, bool keyPressed, bool keyReleased)
    {
        // With taps only, the second tap ends a hold.
        var endsHold = tapsOnly && keyPressed && playerCaughtHoldBeat[(int)player] is not null;
        if (keyPressed && !endsHold)
            Press(player);
        if (!keyReleased && !endsHold)
            return;
        var assisted = false;
        foreach (var box in scrPlayerbox.ListAll())
        {
            box.SpaceBarReleased(player, cpuTriggered: false);
            assisted |= box.holdAssist;
        }
        if (!assisted)
            hitStripManager.Release(player);
    }

    /// <summary>Every hand that belongs to this computer player presses.</summary>
    public void ComputerPress(Character character)
    {
        foreach (var hands in AllHands)
            hands.cpuHandPress(character);
    }

    public void ComputerRelease(Character character)
    {
        foreach (var hands in AllHands)
            hands.cpuHandRelease(character);
    }

    private void Press(ZVPlayer player)
    {
        spacebarOnNothing = true;
        playerCaughtHoldBeat[(int)player] = null;
        foreach (var row in rows)
            if (row.playerBox is { } box && row.GetCurrentPlayer() == player)
                box.SpaceBarEvent(CPUTriggered: false);
        // One level is played on the drum like any other.
        var drums = drumMode && levelIdentifier != nameof(Level.SongOfTheSea);
        if (drums && spacebarOnNothing)
            FlashBorderFeedback(BorderFeedbackType.DrumHit);
        else
            hitStripManager.ShowHitstrip(player, playerCaughtHoldBeat[(int)player]);
        if (!spacebarOnNothing)
            return;
        if (!drums && player == ZVPlayer.P1)
            scrConductor.PlayFeedback(GameSoundType.Hand1PopSound, 1, ZVUtils.GetMixerGroup("PlayerOneHandPops"));
        else if (!drums && player == ZVPlayer.P2)
            scrConductor.PlayFeedback(GameSoundType.Hand2PopSound, 1, ZVUtils.GetMixerGroup("PlayerTwoHandPops"));
        currentLevel.buttonPressCount++;
    }
}
