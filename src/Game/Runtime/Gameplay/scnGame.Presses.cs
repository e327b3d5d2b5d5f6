using Zomvara.Engine;

namespace Zomvara;

// From a key to the player boxes.
public partial class scnGame
{
    /// <summary>The press of this frame has found no beat yet.</summary>
    public bool spacebarOnNothing;

    /// <summary>Held beats that autoplay keeps its key down for.</summary>
    public int autoHeldBeatCounter;
    public HitStripManager hitStripManager = null!;
    public scrHandController? handController0, handController1, handController2, handController3, handControllerOnTop;

    /// <summary>Hands one player's press and release of this frame to the player boxes.</summary>
    public void UpdateGameplayInput(ZVPlayer player, bool keyPressed, bool keyReleased)
    {
        // With taps only, the second tap ends a hold.
        var endsHold = tapsOnly && keyPressed && playerCaughtHoldBeat[(int)player] is not null;
        if (keyPressed && !endsHold) Press(player);
        if (!keyReleased && !endsHold) return;
        var assisted = false;
        foreach (var box in scrPlayerbox.ListAll())
        {
            box.SpaceBarReleased(player, false);
            assisted |= box.holdAssist;
        }
        if (!assisted) hitStripManager.Release(player);
    }

    /// <summary>Every hand that belongs to this computer player presses.</summary>
    public void ComputerPress(Character character)
    {
        foreach (var hands in (ReadOnlySpan<scrHandController?>)[handController0, handController1, handController2, handController3, handControllerOnTop])
            hands?.cpuHandPress(character);
    }

    public void ComputerRelease(Character character)
    {
        foreach (var hands in (ReadOnlySpan<scrHandController?>)[handController0, handController1, handController2, handController3, handControllerOnTop])
            hands?.cpuHandRelease(character);
    }

    private void Press(ZVPlayer player)
    {
        spacebarOnNothing = true;
        playerCaughtHoldBeat[(int)player] = null;
        foreach (var row in rows)
            if (row.playerBox is { } box && row.GetCurrentPlayer() == player) box.SpaceBarEvent(false);
        // One level is played on the drum like any other.
        var drums = drumMode && levelIdentifier != nameof(Level.SongOfTheSea);
        if (drums && spacebarOnNothing) FlashBorderFeedback(BorderFeedbackType.DrumHit);
        else hitStripManager.ShowHitstrip(player, playerCaughtHoldBeat[(int)player]);
        if (!spacebarOnNothing) return;
        if (!drums && player == ZVPlayer.P1) scrConductor.PlayFeedback(GameSoundType.Hand1PopSound, 1, ZVUtils.GetMixerGroup("PlayerOneHandPops"));
        else if (!drums && player == ZVPlayer.P2) scrConductor.PlayFeedback(GameSoundType.Hand2PopSound, 1, ZVUtils.GetMixerGroup("PlayerTwoHandPops"));
        currentLevel.buttonPressCount++;
    }
}
