using System.Numerics;

namespace Zomvara;

// Holding a beat and releasing it.
public sealed partial class scrPlayerbox
{
    private const float LateReleaseVolume = 1.15f;
    private const double ReleaseWindow = 0.41;
    private const int ReleasedSortingOrder = 501;

    public Color pulseGlowOnFilledHoldBar = new(1, 0, 0.92941177f);

    /// <summary>The colour of the glow while no beat is held.</summary>
    public Color lastGlowColor = Color.clear;

    public Color glowColor
    {
        get => shaderData.borderColor;
        set => shaderData.borderColor = value;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (currentHoldBeat is { } held)
            UpdateHold(held);
    }

    /// <summary>The player releases the key now. With the flag, the game itself ends the held beat.</summary>
    public void SpaceBarReleased(ZVPlayer player, bool cpuTriggered) => SpaceBarReleased(player, cpuTriggered, conductor.audioPos);

    /// <param name="now">When the key went up, on the song clock.</param>
    public void SpaceBarReleased(ZVPlayer player, bool cpuTriggered, double now)
    {
        if (player != holder)
            return;
        if (cpuTriggered)
        {
            game.hitStripManager.Release(this.player);
            // Where only taps count, no key is down, and this would be one more tap.
            if (player is ZVPlayer.P1 or ZVPlayer.P2 && !scnGame.tapsOnly)
                ZVInput.emuStates[(int)player].SetKey(ZVInput.PlayerEmuKey.Up);
        }
        if (currentHoldBeat is not { } held || holdAssist && !cpuTriggered)
            return;
        var offset = JudgeRelease(now);
        if (scnGame.drumMode && offset < 0)
            return;
        StopShake();
        game.currentLevel.lastHeldRelease = offset;
        if (offset == OffsetType.Perfect)
            ReleaseInTime(held, now);
        else
            ReleaseOffTime(held, now, offset);

        game.AddHitOffset(rowID, offset);
        HitTags.Run(
            rowID,
            held.releaseTimeSansCalibration,
            offset == OffsetType.Perfect ? "[onHit]" : "[onMiss]",
            offset == OffsetType.Perfect ? "[onHeldReleaseHit]" : "[onHeldReleaseMiss]"
        );
        game.currentLevel.OnHit(offset, held);

        EndHold(held);
        // Where only taps count, one more tap may come just after the end of the beat. It means no other beat.
        if (scnGame.tapsOnly)
            game.HandOf(player).lastJudged = new(held.releaseTime, HitWindow.OfRelease(player));
        if (game.showMarginsNumerically && !cpuTriggered)
            ShowMilliseconds(now - held.releaseTime, "[ <color=#AAA>{0}</color> ]", unscaled: false);
        var cut = offset != OffsetType.Perfect;
        held.DestroyBeat(cut, cut, cut);
    }

    /// <summary>Ends the held beat without a result: whoever releases the key from now on did nothing wrong.</summary>
    public void DropHold()
    {
        if (currentHoldBeat is not { } held)
            return;
        StopShake();
        ent.heart.sprite.flash = 0;
        ent.target.Rest();
        ReleaseEffect();
        Flatten();
        EndHold(held);
        if (debugSettings.Auto && heldBy is ZVPlayer.P1 or ZVPlayer.P2)
            Beat.ReleaseIfClear(heldBy, heldbeat: false);
    }

    /// <summary>Shows that the held beat is over.</summary>
    public void ReleaseEffect()
    {
        if (game.currentLevel.noHitStrips)
            return;
        game.hitStripManager.Release(player);
        sprite.sortingOrder = ReleasedSortingOrder;
        beatReleased = true;
    }

    public void ReleasePop() => PlayAnim("pulseInstant", shouldReset: false);

    private void EndHold(Beat held)
    {
        glowColor = lastGlowColor;
        sprite.KillAllTweens();
        transform.localScale = new Vector3(transform.localScale.X, 1, 1);
        holdBar.visibleHold = false;
        if (heldBy is ZVPlayer.P1 or ZVPlayer.P2)
            game.playerCaughtHoldBeat[(int)heldBy] = null;
        else if (heldBy == ZVPlayer.CPU)
            game.ComputerRelease(row.cpuCharacter);
        held.dead = true;
        game.autoHeldBeatCounter = Math.Max(0, game.autoHeldBeatCounter - 1);
        currentHoldBeat = null;
    }

    private void UpdateHold(Beat held)
    {
        var now = conductor.audioPos;
        var progress = (float)((now - held.inputTime) / Math.Max(held.releaseTime - held.inputTime, 1e-6));
        var fill = MathF.Pow(Math.Clamp(progress, 0, 1), 3);
        glowColor = Color.Lerp(lastGlowColor, pulseGlowOnFilledHoldBar, fill);
        holdBar.SetBarPercentage(fill);
        ent.heart.sprite.flash = fill;
        game.hitStripManager.SetHoldProgress(player, progress);
        if (now <= held.releaseTime)
            return;
        if (holder == ZVPlayer.CPU || debugSettings.Auto || holdAssist || game.ignoresPlayers)
            // The game is never late, however long this frame took.
            SpaceBarReleased(holder, cpuTriggered: true, held.releaseTime);
        else if (!beatReleased && releaseOffsetType == OffsetType.Perfect)
        {
            ReleasePop();
            ReleaseEffect();
        }
    }

    private void ReleaseInTime(Beat held, double now)
    {
        game.FlashBorderFeedback(correct: true, row);
        ent.ExpressionPlusFX(GC.HappyExpression, forceInstantExplosion: false);
        // The heart turned white while the beat was held. Unless it explodes now, it gets its colour back here.
        if (!ent.heart.explodeCharging)
            ent.heart.sprite.flash = 0;
        ent.target.Answer(good: true);
        held.Create8thBeat();
        ReleaseEffect();
        Flatten();
        var who = holder;
        if (who is not (ZVPlayer.P1 or ZVPlayer.P2) || now < held.releaseTime - ReleaseWindow)
            return;
        // Other beats of the player that came while this one was held count as hit. Held ones need a press of their own.
        foreach (var beat in game.beats.ToArray())
        {
            if (beat.isHeldClap || beat.isOver || beat.player != who || beat.row.playerBox is not { } box)
                continue;
            if (beat.inputTime < held.inputTime - SameTimeMargin || beat.inputTime > held.releaseTime + SameTimeMargin)
                continue;
            box.Pulse((float)(now - beat.inputTime), beat, CPUTriggered: true, bomb: false);
            beat.Create8thBeat();
        }
    }

    private void ReleaseOffTime(Beat held, double now, OffsetType offset)
    {
        var late = offset > 0;
        // The box may have hidden already at the end of the held beat, and would leave a gap in the cloth.
        visible = ent.rowIsVisible;
        SetHorizontalPositionInternal(late ? (int)OffsetType.VeryLate : (int)OffsetType.VeryEarly, GC.PlayerboxWidth);
        game.FlashBorderFeedback(correct: false, row);
        game.currentLevel.marginFeedback.Judge(row, offset);
        JudgeOnSign(offset);
        PlayMistake(GameSoundType.BigMistake, late, LateReleaseVolume);
        game.OnMistakeOrHeal((float)(now - held.releaseTime), held.weight, row);
        ent.CrackAdvance(1, ignoreBoss2Hack: false);
        if (late)
            Flatten();
        else
        {
            PlayAnim("pulseAndDie");
            holdBar.PlayerReleasedEarly();
        }
        ent.heart.RevertAnimationsToNormal();
        ent.target.Answer(good: false);
    }
}
