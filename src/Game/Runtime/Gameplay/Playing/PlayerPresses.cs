namespace Zomvara;

/// <summary>Hands the presses and releases of the players to the boxes of their rows.</summary>
public sealed class PlayerPresses(scnGame scene) : ZVClass
{
    /// <summary>For each player, the held beat that the last press began.</summary>
    public readonly Beat?[] caughtHolds = new Beat?[4];

    /// <summary>The computer and "both" have numbers, too.</summary>
    private readonly PlayerHand[] hands = [new(), new(), new(), new()];
    private readonly KeyMoments moments = new();
    private bool hadFocus = true;
    private bool lostFocus;

    public PlayerHand HandOf(ZVPlayer player) => hands[(int)player];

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
        HandOf(ZVPlayer.P1).keys.FollowPause(ZVInput.KeysOf(ZVPlayer.P1));
        HandOf(ZVPlayer.P2).keys.FollowPause(ZVInput.KeysOf(ZVPlayer.P2));
    }

    /// <summary>The song clock jumps.</summary>
    public void ForgetTimes()
    {
        foreach (var hand in hands)
            hand.ForgetTimes();
    }

    /// <summary>Takes what one player did.</summary>
    /// <param name="time">When it happened, on the song clock.</param>
    public void Take(ZVPlayer player, bool keyPressed, bool keyReleased, double time)
    {
        var endsHold = keyPressed && EndsHold(player, time);
        if (endsHold)
        {
            HandOf(player).pressedAt = time;
            Release(player, time);
        }
        // Where only taps count, the tap that ends one held beat can begin the next one, but hits nothing else.
        if (keyPressed && (!endsHold || !scnGame.tapsOnly || HoldBegins(player, time)))
            Press(player, time);
        if (keyReleased)
            Release(player, time);
    }

    private void Follow(ZVPlayer player, bool keyPressed, bool editorIsTyping)
    {
        var keys = ZVInput.KeysOf(player);
        if (editorIsTyping)
            keys = keys with { Down = 0 };
        // The game has just been paused, another window took the keyboard, or a pad dropped out: nobody meant to let go.
        if (scene.paused || lostFocus || PadPlayers.lostPad)
            keys = keys with { Up = 0 };
        var all = moments.Divide(keys, conductor.audioPos, ZVInput.TimeOfKey);
        for (var i = 0; i < all.Count; i++)
        {
            // What the game itself presses or releases has no time of its own, and happens with the frame.
            var gamePlays = i == all.Count - 1;
            var isPressed = keyPressed && all[i].Keys.Down != 0 || gamePlays && IsPressedByGame(player);
            Follow(player, all[i], isPressed, gamePlays && IsEmulated(player, ZVInput.PlayerEmuKey.Up));
        }
    }

    private void Follow(ZVPlayer player, KeyMoment moment, bool keyPressed, bool releasedByGame)
    {
        var held = caughtHolds[(int)player];
        var hand = HandOf(player);
        var time = MeantTime(player, moment);
        var begins = keyPressed && (held is null || EndsHold(player, time));
        var keyReleased = hand.keys.Follow(moment.Keys, begins);
        if (hand.keys.wentUpUnseen)
        {
            hand.endsByItself = held;
            keyReleased = false;
        }
        // Whoever let go in a pause makes no mistake, also with a second press on "Continue" that comes when the level is back.
        if (held is not null && held == hand.endsByItself && !begins)
        {
            keyReleased = moment.Time >= held.releaseTime;
            if (keyReleased && !keyPressed)
                time = held.releaseTime;
        }
        keyReleased |= releasedByGame;
        Take(player, keyPressed, keyReleased && !scnGame.tapsOnly, time);
    }

    private double MeantTime(ZVPlayer player, KeyMoment moment) => Audio.Standstill > 0 ? TimeNearGap(player, moment) : moment.Time;

    /// <summary>This takes memory, so it stands apart: a quiet frame takes none.</summary>
    private double TimeNearGap(ZVPlayer player, KeyMoment moment)
    {
        var span = new PressSpan(moment.Time, moment.Time + Audio.Standstill);
        var isPress = moment.Keys.Down != 0;
        if (caughtHolds[(int)player] is { } held && (!isPress || scnGame.tapsOnly))
            return span.Nearest(held.releaseTime);
        if (!isPress)
            return moment.Time;
        // Nobody means a bomb.
        var beats = scene.beats.Where(beat => beat is { bomb: false, unhittable: false } && beat.player == player && IsWaiting(beat));
        return span.Meant(beats.Select(beat => (beat.inputTime, beat.WindowFor(player))), HandOf(player).lastJudged.Time);
    }

    /// <summary>Where only taps count, a held beat ends with a second tap, also when the game plays.</summary>
    private static bool IsPressedByGame(ZVPlayer player) =>
        IsEmulated(player, ZVInput.PlayerEmuKey.Down) || scnGame.tapsOnly && IsEmulated(player, ZVInput.PlayerEmuKey.Up);

    /// <summary>The game itself presses or releases the key for the player.</summary>
    private static bool IsEmulated(ZVPlayer player, ZVInput.PlayerEmuKey state) => ZVInput.emuStates[(int)player].GetKey(state);

    /// <summary>
    /// A press ends the beat that is held. Where only taps count, each does that isn't part of the first. Otherwise it must come in time and
    /// hit the next beat: two fingers that take turns overlap a little.
    /// </summary>
    private bool EndsHold(ZVPlayer player, double time)
    {
        if (caughtHolds[(int)player] is not { } held)
            return false;
        if (scnGame.tapsOnly)
            return !HandOf(player).IsPartOfLastPress(time);
        return held.row.playerBox?.JudgeRelease(time) == OffsetType.Perfect
            && scene.beats.Exists(beat => (beat.isHeldClap || beat.inputTime > held.releaseTime) && IsHit(beat, player, time));
    }

    private bool HoldBegins(ZVPlayer player, double time) => scene.beats.Exists(beat => beat.isHeldClap && IsHit(beat, player, time));

    private static bool IsWaiting(Beat beat) => beat is { dead: false, hasPulsed7thBeat: false, row.playerBox: not null };

    private static bool IsHit(Beat beat, ZVPlayer player, double time) =>
        IsWaiting(beat) && beat.player == player && beat.WindowFor(player).Hits(time - beat.inputTime);

    private void Press(ZVPlayer player, double time)
    {
        var hand = HandOf(player);
        var press = PlayerPress.At(time, player, hand.IsPartOfLastPress(time));
        var meansBeat = false;
        caughtHolds[(int)player] = null;
        // Beats of several rows can come at the same time.
        foreach (var row in scene.rows)
            if (row.playerBox is { } box && row.GetCurrentPlayer() == player)
                meansBeat |= box.Take(press, CPUTriggered: false);
        scene.spacebarOnNothing = !meansBeat;
        var drums = scnGame.drumMode && !scene.currentLevel.ignoresDrumMode;
        if (drums && !meansBeat)
            scene.FlashBorderFeedback(scnGame.BorderFeedbackType.DrumHit);
        else
            scene.hitStripManager.ShowHitstrip(player, caughtHolds[(int)player]);
        if (meansBeat)
        {
            hand.pressedAt = time;
            return;
        }
        if (!drums && player == ZVPlayer.P1)
            scrConductor.PlayFeedback(GameSoundType.Hand1PopSound, 1, ZVUtils.GetMixerGroup("PlayerOneHandPops"));
        else if (!drums && player == ZVPlayer.P2)
            scrConductor.PlayFeedback(GameSoundType.Hand2PopSound, 1, ZVUtils.GetMixerGroup("PlayerTwoHandPops"));
        scene.currentLevel.buttonPressCount++;
    }

    private void Release(ZVPlayer player, double time)
    {
        var isHeldByAssist = false;
        foreach (var box in scrPlayerbox.ListAll())
        {
            box.SpaceBarReleased(player, cpuTriggered: false, time);
            isHeldByAssist |= box.holdAssist;
        }
        if (!isHeldByAssist)
            scene.hitStripManager.Release(player);
    }
}
