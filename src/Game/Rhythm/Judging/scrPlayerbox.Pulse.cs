/*
 * Carries one press on a beat from judgement to visible result. Pulse classifies the time offset
 * once, then hands the result to steps for sound, scoring, mistakes, level reactions, animation
 * and bookkeeping. A held beat that is pressed in time takes another path: it stays alive in
 * currentHoldBeat, and the frame update and the release code finish it later. A bomb is classified
 * as Perfect, so the steps that must treat it as a mistake check the bomb flag as well.
 */
namespace Zomvara;

// What happens after a press, step by step.
public sealed partial class scrPlayerbox
{
    private const float FramesASecond = 60;
    private const int HoldShake = 3;
    private const float HoldSwellSeconds = 0.3f;
    private const float HoldHeight = 1.2f;

    /// <summary>
    /// The index is the distance of the offset from Perfect: SlightlyLate (1) gives SmallMistake,
    /// VeryEarly (-2) gives BigMistake. Entry 0 only fills its place, because GiveFeedback reads
    /// the array for sizes above 0.
    /// </summary>
    private static readonly GameSoundType[] mistakeSounds = [default, GameSoundType.SmallMistake, GameSoundType.BigMistake];

    /// <summary>Judges a press on a beat, and lets everything react to it.</summary>
    public HitType Pulse(float timeOffset, Beat beat, bool CPUTriggered, bool bomb)
    {
        // Set before the judgement, so a missed beat counts as the last judged one too.
        // PlayerPress.At uses it to recognise a press too many.
        if (beat.player != ZVPlayer.CPU)
            game.HandOf(beat.player).lastJudged = JudgedBeat.Of(beat);
        if (ent.rowIsVisible && ent.entranceSequence is not { isActive: true })
            visible = true;
        // From here on, perfect is also true for a bomb.
        var offset = Classify(timeOffset, beat, CPUTriggered, bomb);
        var perfect = offset == OffsetType.Perfect;
        var expression = offset switch
        {
            _ when bomb => GC.MissedExpression,
            OffsetType.Perfect => GC.HappyExpression,
            OffsetType.SlightlyEarly or OffsetType.SlightlyLate => GC.BarelyExpression,
            _ => GC.MissedExpression,
        };
        GiveFeedback(offset, beat, CPUTriggered, bomb);

        // A held beat counts only when it is released.
        var startsHold = beat.isHeldClap && perfect && !bomb;
        // With countHeldPresses off, the press on a held beat runs no general hit tags and no
        // OnHit. SpaceBarReleased does both at the release.
        var countsAsPress = !beat.isHeldClap || game.currentLevel.countHeldPresses;
        // The statistics must not see the Perfect that a bomb gets from Classify.
        var recorded = bomb ? OffsetType.Missed : offset;
        // A held beat that is pressed off time is counted at once, since no release will follow to
        // count it.
        if (!startsHold || game.currentLevel.countHeldPresses)
            game.AddHitOffset(rowID, recorded);
        if (!perfect || bomb)
            ApplyMistake(timeOffset, beat, CPUTriggered, bomb);
        if (startsHold)
            StartHold(beat);

        var result = offset switch
        {
            OffsetType.Perfect => HitType.Hit,
            OffsetType.SlightlyEarly or OffsetType.SlightlyLate => HitType.JustMiss,
            _ => HitType.BigMiss,
        };
        if (!beat.unhittable && !bomb)
            game.currentLevel.marginFeedback.Judge(row, offset);
        // A press that starts a hold passes no expression: the happy face waits for ReleaseInTime.
        if (!beat.unhittable)
            RunReactions(beat, offset, result, startsHold ? null : expression, countsAsPress);
        // With the default hitLineLength of 6, one step is 18 units: SlightlyEarly moves the box
        // 18 to the left, VeryLate 36 to the right.
        SetHorizontalPositionInternal((int)offset, GC.PlayerboxWidth);
        if (beat.isLastBeat && game.mistakesManager.mistakes == 0)
            scrConductor.PlayImmediately(perfect ? "sndApplause" : "sndAww", 1, ZVUtils.GetMixerGroup("Applause"));
        Animate(beat, startsHold, perfect, bomb, recorded);
        FinishBeat(beat, startsHold);
        // A press whose time the player chooses says nothing about the player's timing.
        if (!CPUTriggered && !beat.playerDrives7thBeat)
            RecordFrameOffset(timeOffset);
        game.mistakesManager.UpdateConsecutiveMistakes(player, recorded);
        if (game.showMarginsNumerically && !CPUTriggered)
            ShowMilliseconds(timeOffset, "[ {0} ]", unscaled: true);
        return result;
    }

    private OffsetType Classify(float timeOffset, Beat beat, bool CPUTriggered, bool bomb)
    {
        // A CPU press is exact only without clumsy timing. Otherwise it goes through the beat's
        // window like a player's press, even in Auto.
        var isExact = CPUTriggered ? clumsyCPUTiming == 0 : debugSettings.Auto;
        return bomb || isExact ? OffsetType.Perfect : beat.WindowFor(player).Judge(timeOffset);
    }

    private void GiveFeedback(OffsetType offset, Beat beat, bool CPUTriggered, bool bomb)
    {
        var size = Math.Abs((int)offset);
        if (size > 0)
        {
            if (!beat.dontPlayMistakeSound)
                PlayMistake(mistakeSounds[size], offset > 0);
        }
        else if (!bomb)
        {
            ent.ShowCount(7);
            // A held beat gets its border flash from ReleaseInTime, when the whole beat has
            // succeeded.
            if (!CPUTriggered && !beat.isHeldClap)
                game.FlashBorderFeedback(correct: true, row);
        }
        else
            PlayMistake(GameSoundType.BigMistake, late: false);
        JudgeOnSign(offset);
    }

    /// <summary>In a lesson, the sign says whether a press or a release was too early, too late or in time.</summary>
    private static void JudgeOnSign(OffsetType offset)
    {
        if (!LEDSign.showMarginError)
            return;
        var key = offset switch
        {
            < 0 => "status.tooEarlyFeedback",
            > 0 => "status.tooLateFeedback",
            _ => "status.perfectFeedback",
        };
        game.statusText.SetStatusText(ZVString.Get(key), Color.white, LEDSign.StatusTextTime, narrate: true);
    }

    /// <summary>
    /// The lateVolume argument has an effect only if late is true. ReleaseOffTime uses it to give
    /// late releases their own volume.
    /// </summary>
    private void PlayMistake(GameSoundType type, bool late, float lateVolume = scrConductor.LATE_MISTAKE_VOLUME) =>
        scrConductor.PlayFeedback(
            type,
            late ? lateVolume : scrConductor.EARLY_MISTAKE_VOLUME,
            ZVUtils.GetMixerGroup(GetMistakeGroupPathFor2P()),
            late ? scrConductor.LATE_MISTAKE_PITCH : scrConductor.EARLY_MISTAKE_PITCH,
            (int)player
        );

    private void ApplyMistake(float timeOffset, Beat beat, bool CPUTriggered, bool bomb)
    {
        // A row pays for one mistake a frame at most. If two of its beats are missed in frame 100,
        // the second finds lastMissedFrame at 100 and skips the damage, but is still marked below.
        if (ZVTime.currentFrame > row.lastMissedFrame)
        {
            row.lastMissedFrame = ZVTime.currentFrame;
            game.OnMistakeOrHeal(timeOffset, beat.weight, row);
            ent.CrackAdvance(beat.weight, ignoreBoss2Hack: false);
            if (!CPUTriggered)
                game.FlashBorderFeedback(correct: false, row);
            if (bomb)
                Beat.RunEventsTaggedOnMiss(rowID);
            beat.KillSubdivBuddyWeights();
        }
        beat.deadByMistake = true;
        // No hold follows, so the beat ends here, before the reactions run.
        if (beat.isHeldClap)
            beat.dead = true;
    }

    /// <summary>
    /// Once currentHoldBeat is set, OnFrame updates the hold each frame until EndHold clears it.
    /// EndHold needs heldBy to know whose hand to free.
    /// </summary>
    private void StartHold(Beat beat)
    {
        holdBar.visibleHold = ent.rowIsVisible;
        game.hitStripManager.ShowHitstrip(player, beat);
        heldBy = player;
        currentHoldBeat = beat;
        ent.target.Hold();
        // SetHorizontalPositionInternal sets the same order for a perfect press, but returns early
        // during the entrance animation.
        sprite.sortingOrder = ent.lineHitLeft.sprite.sortingOrder - 1;
    }

    private void RunReactions(Beat beat, OffsetType offset, HitType result, string? expression, bool countsAsPress)
    {
        if (expression is not null)
            ent.ExpressionPlusFX(expression, forceInstantExplosion: false);
        var size = Math.Abs((int)offset);
        // One offset can match several types: SlightlyEarly (-1) matches EarlyOnly, JustMiss,
        // AnyMiss and AnyMissWithinCounted.
        scrExecuteOnHit.RunMatching(
            beat,
            type =>
                type switch
                {
                    HitType.Hit => size == 0,
                    HitType.EarlyOnly => offset < 0,
                    HitType.LateOnly => offset > 0,
                    HitType.JustMiss => size == 1,
                    HitType.BigMiss => size == 2,
                    HitType.AnyMiss or HitType.AnyMissWithinCounted => size > 0,
                    _ => false,
                }
        );
        var (pressTag, holdTag) = size == 0 ? ("[onHit]", "[onHeldPressHit]") : ("[onMiss]", "[onHeldPressMiss]");
        HitTags.Run(rowID, beat.inputTimeSansCalibration, countsAsPress ? pressTag : "", beat.isHeldClap ? holdTag : "");
        if (countsAsPress)
            game.currentLevel.OnHit(result, beat);
        if (beat.isHeldClap)
            game.currentLevel.OnHeldPress(result, beat);
    }

    private void Animate(Beat beat, bool startsHold, bool perfect, bool bomb, OffsetType recorded)
    {
        // The clips for a finished beat end in onAnimEnd, which hides the box.
        if (!startsHold)
        {
            var pulse = perfect ? "pulseAndDie" : "pulseAndDieLong";
            PlayAnim(bomb ? "X_on_off" : pulse);
            ent.target.Answer(perfect && !bomb);
            return;
        }
        // Measured from the song clock and not from the beat's own time, so the shake of a late
        // press still stops at the release time.
        var left = (float)(beat.releaseTime - conductor.audioPos);
        Shake(left, 0, HoldShake);
        // Must be reset before the swelling starts, because its callback reads it. ReleaseEffect
        // sets it to true.
        beatReleased = false;
        PlayAnim("hold");
        // The height swells in two stages that together last as long as the beat: for a hold of 2
        // seconds, 0.3 and then 1.7. After a release, the second stage must not start.
        ScaleHeight(
            1,
            HoldSwellSeconds,
            Ease.OutElastic,
            () =>
            {
                if (!beatReleased)
                    ScaleHeight(HoldHeight, (float)(beat.releaseTime - beat.inputTime) - HoldSwellSeconds, Ease.OutQuad, null);
            }
        );
        game.currentLevel.lastHeldPress = recorded;
    }

    private void ScaleHeight(float to, float seconds, Ease ease, Action? then) =>
        sprite.tweens.Add(
            Tween.To(
                () => transform.localScale.Y,
                sprite.ScaleY,
                to,
                seconds,
                new()
                {
                    ease = ease,
                    target = this,
                    onComplete = then,
                }
            )
        );

    /// <summary>
    /// Closes the beat for its row. A beat that starts a hold stays alive until EndHold marks it as
    /// dead.
    /// </summary>
    private void FinishBeat(Beat beat, bool startsHold)
    {
        beat.hasPulsed7thBeat = true;
        if (beat is BeatClassic classic)
        {
            classic.currentBeatbox = 7;
            classic.shouldCallRefresh = true;
        }
        else if (beat is BeatOneshot oneshot)
        {
            var waves = ent.oneshotRowController.waveManager;
            // Wobbly lines take precedence over the beat's own wave. Without either, the first
            // wave stands in, if there is one.
            if (game.currentLevel.wobblyLines)
                waves.PlayWobble();
            else if (oneshot.assignedToWave is { } wave)
                wave.Flatten();
            else
            {
                Log.Warning("This beat doesn't have a wave assigned to it???");
                waves.firstWave?.Flatten();
            }
        }
        if (!startsHold)
            beat.dead = true;
    }

    private void RecordFrameOffset(float timeOffset)
    {
        // The frame is stored per player and not per row, so several beats hit by one player in
        // the same frame give one record.
        if (player is not (ZVPlayer.P1 or ZVPlayer.P2) || Row.lastHitFrame[(int)player] == ZVTime.currentFrame)
            return;
        Row.lastHitFrame[(int)player] = ZVTime.currentFrame;
        // Offsets are counted in sixtieths of a second, whatever the real frame rate. An offset of
        // 0.02 s is 1.2, rounds to 1 and is recorded as 0; 0.03 s is 1.8 and is recorded as 2.
        // Early presses keep their minus.
        var frames = (int)MathF.Round(timeOffset * FramesASecond);
        game.mistakesManager.AddAbsoluteMistake(player, debugSettings.Auto || Math.Abs(frames) <= 1 ? 0 : frames);
    }

    private void ShowMilliseconds(double offset, string format, bool unscaled)
    {
        // The cast cuts towards zero: 0.0129 s shows as +12, and -0.0004 s as 0 without a sign.
        var milliseconds = (int)(offset * 1000);
        var text = (milliseconds > 0 ? "+" : "") + milliseconds;
        // Not narrated here, because the bare number is spoken below, without brackets, colour
        // tags or unit.
        game.statusText.SetStatusText(
            string.Format(format, text + ZVString.Get("editor.unit.ms")),
            null,
            LEDSign.StatusTextTime,
            narrate: false,
            unscaled
        );
        Narration.Say(text, NarrationCategory.Notification);
    }
}
