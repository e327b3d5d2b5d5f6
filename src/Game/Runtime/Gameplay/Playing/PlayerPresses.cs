namespace Zomvara;

/// <summary>Hands the presses and releases of the players to the boxes of their rows.</summary>
public sealed class PlayerPresses(scnGame scene) : ZVClass
{
    /// <summary>The press of this frame has hit no beat so far.</summary>
    public bool hitNothing;

    /// <summary>For each player, the held beat that the last press began.</summary>
    public readonly Beat?[] caughtHolds = new Beat?[4];

    private readonly HeldPress[] heldPresses = [new(), new()];

    /// <summary>For each player, the held beat whose keys went up unseen, as in a pause. It ends in time by itself.</summary>
    private readonly Beat?[] endsByItself = new Beat?[2];

    private bool hadFocus = true;
    private bool lostFocus;

    /// <summary>Reads this frame's presses from the input hub. Alone, a player may use the keys of both.</summary>
    /// <param name="editorIsTyping">Letters are text for the editor now: only the keys that the game itself presses count.</param>
    public void Update(bool editorIsTyping)
    {
        // Only the frame in which the keyboard is lost releases its keys. Pads are still played on after it.
        lostFocus = hadFocus && !App.isFocused;
        hadFocus = App.isFocused;
        var alone = !GC.twoPlayerMode;
        Follow(ZVPlayer.P1, ZVInput.p1Press || alone && ZVInput.p2Press, editorIsTyping);
        if (!alone)
            Follow(ZVPlayer.P2, ZVInput.p2Press, editorIsTyping);
    }

    /// <summary>Runs in place of <see cref="Update"/> while the game is paused.</summary>
    public void FollowPause()
    {
        heldPresses[0].FollowPause(ZVInput.KeysOf(ZVPlayer.P1));
        heldPresses[1].FollowPause(ZVInput.KeysOf(ZVPlayer.P2));
    }

    /// <summary>Takes what one player did in this frame.</summary>
    public void Take(ZVPlayer player, bool keyPressed, bool keyReleased)
    {
        var endsHold = keyPressed && EndsHold(player);
        if (endsHold)
            Release(player);
        // Where only taps count, the tap that ends one held beat can begin the next one, but hits nothing else.
        if (keyPressed && (!endsHold || !scnGame.tapsOnly || HoldBegins(player)))
            Press(player);
        if (keyReleased)
            Release(player);
    }

    private void Follow(ZVPlayer player, bool keyPressed, bool editorIsTyping)
    {
        var keys = ZVInput.KeysOf(player);
        if (editorIsTyping)
        {
            keyPressed = IsEmulated(player, ZVInput.PlayerEmuKey.Down);
            keys = keys with { Down = 0 };
        }
        // The game has just been paused, another window took the keyboard, or a pad dropped out: nobody meant to let go.
        if (scene.paused || lostFocus || PadPlayers.lostPad)
            keys = keys with { Up = 0 };
        var held = caughtHolds[(int)player];
        var press = heldPresses[(int)player];
        var begins = keyPressed && (held is null || EndsHold(player));
        var keyReleased = press.Follow(keys, begins);
        if (press.wentUpUnseen)
        {
            endsByItself[(int)player] = held;
            keyReleased = false;
        }
        // Whoever let go in a pause makes no mistake, also with a second press on "Continue" that comes when the level is back.
        if (held is not null && held == endsByItself[(int)player] && !begins)
            keyReleased = conductor.audioPos >= held.releaseTime;
        keyReleased |= IsEmulated(player, ZVInput.PlayerEmuKey.Up);
        Take(player, keyPressed, keyReleased && !scnGame.tapsOnly);
    }

    /// <summary>The game itself presses or releases the key for the player.</summary>
    private static bool IsEmulated(ZVPlayer player, ZVInput.PlayerEmuKey state) => ZVInput.emuStates[(int)player].GetKey(state);

    /// <summary>
    /// A press ends the beat that is held. Where only taps count, each press does. Otherwise it must come in time and hit the next beat: two
    /// fingers that take turns overlap a little.
    /// </summary>
    private bool EndsHold(ZVPlayer player)
    {
        if (caughtHolds[(int)player] is not { } held)
            return false;
        if (scnGame.tapsOnly)
            return true;
        return held.row.playerBox is { releaseOffsetType: OffsetType.Perfect }
            && scene.beats.Exists(beat => (beat.isHeldClap || beat.inputTime > held.releaseTime) && IsHitNow(beat, player));
    }

    private bool HoldBegins(ZVPlayer player) => scene.beats.Exists(beat => beat.isHeldClap && IsHitNow(beat, player));

    private static bool IsHitNow(Beat beat, ZVPlayer player) =>
        beat is { dead: false, hasPulsed7thBeat: false, row.playerBox: not null }
        && beat.player == player
        && beat.WindowFor(player).Hits(conductor.audioPos - beat.inputTime);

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
