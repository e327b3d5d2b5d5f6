namespace Zomvara;

/// <summary>
/// One hit that a row expects: when to press, when to let go, what a miss weighs, and the sounds that were scheduled for it. The clock
/// steps it, the player box judges it, and it counts itself as missed when nobody came.
/// </summary>
public abstract partial class Beat : ZVClass
{
    /// <summary>How long autoplay keeps the key down.</summary>
    private const float downTime = 0.2f;
    private const float MissSeconds = GC.GAME_MARGIN_COUNTED;
    private const float SecondsToGather = 0.2f;

    /// <summary>Per player, the span of the longest hold that is being held.</summary>
    public static readonly double[] lastHoldInputTime = new double[2];
    public static readonly double[] lastHoldReleaseTime = new double[2];

    public int playerHitSoundsIndex;
    public bool hasHeldPulses;

    /// <summary>The hit itself is held.</summary>
    public bool isHeldClap;
    public double inputTimeSansCalibration;
    public double releaseTimeSansCalibration;
    public float weight;
    public int bar;

    /// <summary>The row whose player box applies the hit; -1 for the own one.</summary>
    public int specialRowToTransferHitTo = -1;
    public Row row = null!;
    public bool isLenientMargins;
    public Action? OnDestroyBeat;

    /// <summary>The last one of a passage: a flawless player is applauded.</summary>
    public bool isLastBeat;
    public bool dontPlayMistakeSound;
    public bool dead;
    public bool deadByMistake;

    /// <summary>Is not hit on its own, and missing it means nothing.</summary>
    public bool unhittable;

    /// <summary>The hit was judged.</summary>
    public bool hasPulsed7thBeat;

    /// <summary>Must not be pressed.</summary>
    public bool bomb;

    public double explodeTimeAbs;
    public int autoPressedCount;

    /// <summary>The player's press sets the time of the hit.</summary>
    public bool playerDrives7thBeat;
    public double playerDriven7thBeatHitTime;

    protected Beat(int rowID)
    {
        bar = conductor.barNumberMonotonic;
        this.rowID = rowID;
        RefreshMistakeWeight();
    }

    public static void ResetStatics()
    {
        Array.Clear(lastHoldInputTime);
        Array.Clear(lastHoldReleaseTime);
    }

    public int rowID
    {
        get => row.id;
        set => row = game.rows[value];
    }
    public ZVPlayer player => row.GetCurrentPlayer();

    public double inputTime => (DrivenByPlayer ? playerDriven7thBeatHitTime : inputTimeSansCalibration) + CalibrationOffset;

    public double releaseTime =>
        DrivenByPlayer
            ? playerDriven7thBeatHitTime + (releaseTimeSansCalibration - inputTimeSansCalibration)
            : releaseTimeSansCalibration + CalibrationOffset;

    public void RefreshMistakeWeight() => weight = game.currentLevel.mistakeWeight * row.mistakeWeight;

    public Beat SetOnDestroy(Action callback)
    {
        OnDestroyBeat = callback;
        return this;
    }

    public Beat SetLastBeat()
    {
        isLastBeat = true;
        return this;
    }

    public Beat SetTransferRow(int row)
    {
        specialRowToTransferHitTo = row;
        return this;
    }

    public void SetWeight(float weight) => this.weight = weight;

    /// <summary>Once a frame: a miss, the computer's press, a beat under a hold.</summary>
    public virtual void OnFrame()
    {
        if (dead)
            return;
        var now = conductor.audioPos;
        if (now < inputTime)
            return;
        if (now > inputTime && row.ent is { } drawn)
            drawn.ShowCount(7);
        if (now > inputTime + MissSeconds)
        {
            if (row.playerBox is null || row.dead)
            {
                DestroyBeat(killSounds: false, evenIfHalfwayPlaying: true, cutHeldSounds: true);
                printem("Beat deleted cause no corresponding rowProperty");
                return;
            }
            if (bomb)
            {
                game.AddHitOffset(rowID, OffsetType.Perfect);
                DestroyBeat(killSounds: false, evenIfHalfwayPlaying: true, cutHeldSounds: true);
                return;
            }
            if (!playerDrives7thBeat && !hasPulsed7thBeat)
            {
                Miss();
                return;
            }
        }
        if (row.playerBox is not { } box || row.dead)
            return;
        if (row.cpuControlled && !bomb && !unhittable && now > inputTime + box.clumsyCPUTiming)
        {
            game.ComputerPress(row.cpuCharacter);
            box.SpaceBarEvent(CPUTriggered: true);
        }
        if (!hasPulsed7thBeat && box.currentHoldBeat is { } held && held.inputTime <= inputTime && game.BeatIsBeingHeldByPlayer(player))
            box.ReleasePop();
    }

    /// <summary>At the frame's end: what a hold on another row hits too, and the keys that autoplay presses.</summary>
    public virtual void OnFrameEnd()
    {
        var who = player;
        if (who is ZVPlayer.P1 or ZVPlayer.P2)
        {
            if (debugSettings.Auto)
                PressForPlayer(who);
            else
                HitUnderHold(who);
        }
        if (dead)
            DestroyBeat(killSounds: false, evenIfHalfwayPlaying: false, cutHeldSounds: true);
    }

    /// <summary>Schedules the heart's explosion after a good hit.</summary>
    public virtual void Create8thBeat()
    {
        var level = game.currentLevel;
        if (level.heartExplodeType is HeartExplodeType.Disabled or HeartExplodeType.Instant || playerDrives7thBeat)
            return;
        if (level.heartExplodeType is HeartExplodeType.GatherAndCeil or HeartExplodeType.GatherNoCeil)
            foreach (var other in game.beats)
                if (other.explodeTimeAbs > explodeTimeAbs && other.explodeTimeAbs <= explodeTimeAbs + conductor.crotchet + SecondsToGather)
                    explodeTimeAbs = other.explodeTimeAbs;
        if (row.ent is { } drawn)
            scrExecuteOnCertainTime.Add(drawn.heart.Explode, explodeTimeAbs);
        PlayExplosion();
    }

    /// <summary>The clock skipped this many seconds.</summary>
    public virtual void MoveBackBy(double time)
    {
        inputTimeSansCalibration -= time;
        releaseTimeSansCalibration -= time;
        explodeTimeAbs -= time;
        if (inputTimeSansCalibration < conductor.audioPos)
            dead = true;
    }

    /// <summary>Ends the beat; with a bar given, only if it was made in that one.</summary>
    public void DestroyBeat(bool killSounds, bool evenIfHalfwayPlaying, bool cutHeldSounds, int bar = -1)
    {
        if (bar != -1 && bar != this.bar)
            return;
        dead = true;
        if (this is BeatClassic classic)
            classic.FlattenBoxes();
        if (killSounds)
            foreach (var source in audioSources)
                if (
                    source != audsrcDrumRoll
                    && source != audsrcReleaseClap
                    && source.Exists()
                    && (evenIfHalfwayPlaying || !ZVUtils.IsActuallyPlayingNotJustScheduled(source))
                )
                    source.Stop();
        if (cutHeldSounds)
            CutOffHeldSounds();
        if (playerDrives7thBeat && game.beats.Contains(this))
            scrConductor.PlayImmediately(beatHitSound, beatHitSoundMultiplier, BeatSoundMixerGroup);
        OnDestroyBeat?.Invoke();
        hasPulsed7thBeat = true;
        game.beats.Remove(this);
    }

    public void DestroyBeatIfNotHeldBeat(bool killSounds, bool evenIfHalfwayPlaying)
    {
        if (hasHeldPulses)
            hasPulsed7thBeat = true;
        else
            DestroyBeat(killSounds, evenIfHalfwayPlaying, cutHeldSounds: true);
    }

    /// <summary>Runs the level's events that wait for a miss: those of every row, then those of this one.</summary>
    public static void RunEventsTaggedOnMiss(int rowID) => HitTags.Run(rowID, "[onMiss]");

    /// <summary>Lets go of autoplay's key once no held beat needs it.</summary>
    public static void ReleaseIfClear(ZVPlayer player, bool heldbeat)
    {
        var game = scnGame.instance!;
        if (heldbeat)
            game.autoHeldBeatCounter--;
        if (game.autoHeldBeatCounter < 1)
            ZVInput.emuStates[(int)player].SetKey(ZVInput.PlayerEmuKey.Up);
    }

    private bool DrivenByPlayer => playerDrives7thBeat && playerDriven7thBeatHitTime != 0;

    private double CalibrationOffset =>
        player is ZVPlayer.P1 or ZVPlayer.CPU ? ZVCalibration.calibration_i : ZVCalibration.calibration_i_P2;

    private void Miss()
    {
        DestroyBeat(killSounds: false, evenIfHalfwayPlaying: true, cutHeldSounds: true);
        if (unhittable)
            return;
        if (LEDSign.showMarginError)
            game.statusText.SetStatusText(ZVString.Get("status.wayTooLateFeedback"), null, LEDSign.StatusTextTime, narrate: true);
        var box = row.playerBox!;
        if (row.lastMissedFrame < ZVTime.currentFrame && (row.cpuControlled ? box.clumsyCPUTiming != 0 : !debugSettings.Auto))
            ReactToMiss();
        scrExecuteOnHit.RunMatching(this, static t => t is HitType.AnyMiss or HitType.MissCompletely);
        RunEventsTaggedOnMiss(rowID);
        game.currentLevel.OnHit(HitType.BigMiss, this);
    }

    private void ReactToMiss()
    {
        row.ent!.ExpressionPlusFX(GC.MissedExpression, forceInstantExplosion: false);
        game.AddHitOffset(rowID, OffsetType.Missed);
        game.OnMistakeOrHeal(MissSeconds, weight, row);
        row.ent.CrackAdvance(weight, ignoreBoss2Hack: false);
        game.mistakesManager.UpdateConsecutiveMistakes(player, OffsetType.Missed);
        (this as BeatOneshot)?.KillSubdivBuddyWeights();
        if (!dontPlayMistakeSound)
            scrConductor.PlayFeedback(
                GameSoundType.BigMistake,
                scrConductor.LATE_MISTAKE_VOLUME,
                ZVUtils.GetMixerGroup(scrPlayerbox.MistakeGroupPath(player)),
                scrConductor.LATE_MISTAKE_PITCH,
                (int)player
            );
        game.FlashBorderFeedback(correct: false, row);
        row.lastMissedFrame = ZVTime.currentFrame;
    }

    private void HitUnderHold(ZVPlayer who)
    {
        if (!game.BeatIsBeingHeldByPlayer(who))
            return;
        var now = conductor.audioPos;
        var held = row.playerBox?.currentHoldBeat;
        if (held is not null && held.releaseTime > lastHoldReleaseTime[(int)who])
        {
            lastHoldInputTime[(int)who] = held.inputTime;
            lastHoldReleaseTime[(int)who] = held.releaseTime;
        }
        var input = inputTime;
        if (
            held is null
            && !dead
            && !isHeldClap
            && now >= input
            && input >= lastHoldInputTime[(int)who]
            && input <= lastHoldReleaseTime[(int)who]
        )
        {
            row.playerBox?.Pulse((float)(now - input), this, CPUTriggered: true, bomb: false);
            game.FlashBorderFeedback(correct: true, row);
            Create8thBeat();
        }
        if (isHeldClap && now >= releaseTime + MissSeconds)
            ZVInput.emuStates[(int)who].SetKey(ZVInput.PlayerEmuKey.Up);
    }

    private void PressForPlayer(ZVPlayer who)
    {
        if (bomb || conductor.audioPos <= inputTime)
            return;
        if (autoPressedCount < 1)
        {
            autoPressedCount++;
            if (row.playerBox?.currentHoldBeat is null)
                ZVInput.emuStates[(int)who].SetKey(ZVInput.PlayerEmuKey.Down);
            if (isHeldClap)
                game.autoHeldBeatCounter++;
            else
                LetGoSoon(who);
        }
        if (isHeldClap && conductor.audioPos > releaseTime && --game.autoHeldBeatCounter == 0)
            ReleaseIfClear(who, heldbeat: true);
    }

    // On its own, as a method that holds a lambda takes memory whenever it is entered.
    private static void LetGoSoon(ZVPlayer who) => Timer.Add(() => ReleaseIfClear(who, heldbeat: false), downTime);
}
