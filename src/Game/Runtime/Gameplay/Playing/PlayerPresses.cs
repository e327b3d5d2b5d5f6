namespace Zomvara;

/// <summary>Hands the presses and releases of the players to the boxes of their rows.</summary>
public sealed class PlayerPresses(scnGame scene) : ZVClass
{
    /// <summary>The press of this frame has hit no beat so far.</summary>
    public bool hitNothing;

    /// <summary>For each player, the held beat that the last press began.</summary>
    public readonly Beat?[] caughtHolds = new Beat?[4];

    /// <summary>Reads this frame's presses from the input hub. Alone, a player may use the keys of both.</summary>
    /// <param name="editorIsTyping">Letters are text for the editor now: only the keys that the game itself presses count.</param>
    public void Update(bool editorIsTyping)
    {
        var alone = !GC.twoPlayerMode;
        Take(
            ZVPlayer.P1,
            editorIsTyping ? IsEmulated(0) : ZVInput.p1Press || alone && ZVInput.p2Press,
            ZVInput.p1Release || alone && ZVInput.p2Release
        );
        if (!alone)
            Take(ZVPlayer.P2, editorIsTyping ? IsEmulated(1) : ZVInput.p2Press, ZVInput.p2Release);

        static bool IsEmulated(int player) => ZVInput.emuStates[player].GetKey(ZVInput.PlayerEmuKey.Down);
    }

    /// <summary>Takes what one player did in this frame.</summary>
    public void Take(ZVPlayer player, bool keyPressed, bool keyReleased)
    {
        // Where only taps count, the second tap ends a hold.
        var endsHold = scnGame.tapsOnly && keyPressed && caughtHolds[(int)player] is not null;
        if (keyPressed && !endsHold)
            Press(player);
        if (keyReleased || endsHold)
            Release(player);
        // The tap that ends one held beat can begin the next one.
        if (endsHold && HoldBegins(player))
            Press(player);
    }

    private void Press(ZVPlayer player)
    {
        hitNothing = true;
        caughtHolds[(int)player] = null;
        foreach (var row in scene.rows)
            if (row.playerBox is { } box && row.GetCurrentPlayer() == player)
                box.SpaceBarEvent(CPUTriggered: false);
        var drums = scnGame.drumMode && !scene.currentLevel.ignoresDrumMode;
        if (drums && hitNothing)
            scene.FlashBorderFeedback(scnGame.BorderFeedbackType.DrumHit);
        else
            scene.hitStripManager.ShowHitstrip(player, caughtHolds[(int)player]);
        if (!hitNothing)
            return;
        if (!drums && player == ZVPlayer.P1)
            scrConductor.PlayFeedback(GameSoundType.Hand1PopSound, 1, ZVUtils.GetMixerGroup("PlayerOneHandPops"));
        else if (!drums && player == ZVPlayer.P2)
            scrConductor.PlayFeedback(GameSoundType.Hand2PopSound, 1, ZVUtils.GetMixerGroup("PlayerTwoHandPops"));
        scene.currentLevel.buttonPressCount++;
    }

    private bool HoldBegins(ZVPlayer player) =>
        scene.beats.Exists(beat =>
            beat is { isHeldClap: true, dead: false, row.playerBox: not null }
            && beat.player == player
            && beat.WindowFor(player).Hits(conductor.audioPos - beat.inputTime)
        );

    private void Release(ZVPlayer player)
    {
        var isHeldByAssist = false;
        foreach (var box in scrPlayerbox.ListAll())
        {
            box.SpaceBarReleased(player, cpuTriggered: false);
            isHeldByAssist |= box.holdAssist;
        }
        if (!isHeldByAssist)
            scene.hitStripManager.Release(player);
    }
}
