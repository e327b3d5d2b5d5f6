namespace Zomvara;

/// <summary>
/// A hit that a row expects: when to press, when to release, and how much a miss counts. The song clock calls it in each frame, and the
/// press box judges it. When nobody has pressed in time, the beat counts itself as missed.
/// </summary>
public abstract partial class Beat : ZVClass
{
    /// <summary>How many seconds autoplay holds the key for a short beat.</summary>
    private const float downTime = 0.2f;

    /// <summary>How long after its time any beat counts as missed.</summary>
    private const float MissSeconds = GC.GAME_MARGIN_COUNTED;

    /// <summary>A beat that is due in the very moment to which the clock jumps is over, however its time was rounded: nobody could press on it.</summary>
    private const double SecondsOfRounding = 0.001;

    /// <summary>Hearts that would explode within a beat and this time after each other explode together.</summary>
    private const float SecondsToGather = 0.2f;

    /// <summary>For each player, when the longest beat that is held now began and when it ends.</summary>
    public static readonly double[] lastHoldInputTime = new double[2];
    public static readonly double[] lastHoldReleaseTime = new double[2];

    // Where the beat belongs.

    public Row row = null!;

    /// <summary>
    /// The bar in which the beat was made, as counted by <see cref="scrConductor.barNumberMonotonic"/>. In levels that repeat bars, this isn't
    /// the bar's number.
    /// </summary>
    public int bar;

    /// <summary>The row on which a hit of this beat counts; -1 for the beat's own row.</summary>
    public int specialRowToTransferHitTo = -1;

    // When it has to be hit. All times are times of the sound clock, before the player's own offset is added.

    public double inputTimeSansCalibration;
    public double releaseTimeSansCalibration;

    /// <summary>When the heart explodes after a good hit.</summary>
    public double explodeTimeAbs;

    /// <summary>The player decides with the press when the hit comes.</summary>
    public bool playerDrives7thBeat;
    public double playerDriven7thBeatHitTime;

    // What kind of beat it is.

    /// <summary>The player has to hold this beat.</summary>
    public bool isHeldClap;

    /// <summary>Some pulses before the hit are held.</summary>
    public bool hasHeldPulses;

    /// <summary>The player must not press on this beat.</summary>
    public bool bomb;

    /// <summary>The beat needs no press of its own, and nothing happens if it is missed.</summary>
    public bool unhittable;

    /// <summary>Any press that is close enough to be judged counts as perfect.</summary>
    public bool isLenientMargins;

    /// <summary>This is the last beat of a part. If the player has made no mistake so far, there is applause.</summary>
    public bool isLastBeat;

    /// <summary>How much a miss counts.</summary>
    public float weight;

    /// <summary>Another beat at the same time already makes the sound of a mistake.</summary>
    public bool dontPlayMistakeSound;

    /// <summary>Which of the player's mixer groups the hit plays on. Held beats use other groups than short ones.</summary>
    public int playerHitSoundsIndex;

    // What has happened to it.

    /// <summary>The hit has been judged.</summary>
    public bool hasPulsed7thBeat;

    /// <summary>The beat is over and leaves the scene at the end of the frame.</summary>
    public bool dead;
    public bool deadByMistake;

    /// <summary>How often autoplay has pressed for this beat.</summary>
    public int autoPressedCount;
    public Action? OnDestroyBeat;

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

    /// <summary>Nobody can hit the beat any more, because it or its patient is gone.</summary>
    public bool isOver => dead || row.dead;

    public double inputTime => (IsTimedByPlayer ? playerDriven7thBeatHitTime : inputTimeSansCalibration) + CalibrationOffset;

    public double releaseTime =>
        IsTimedByPlayer
            ? playerDriven7thBeatHitTime + (releaseTimeSansCalibration - inputTimeSansCalibration)
            : releaseTimeSansCalibration + CalibrationOffset;

    /// <summary>The window of a kind of beat that has one of its own. Null for ordinary beats, whose window depends on the player.</summary>
    public virtual HitWindow? ownWindow
    {
        get
        {
            if (bomb)
                return HitWindow.Bomb;
            if (!isLenientMargins)
                return null;
            return playerDrives7thBeat ? HitWindow.Open : HitWindow.Lenient;
        }
    }

    /// <summary>How far a press of this player may be from the beat.</summary>
    public HitWindow WindowFor(ZVPlayer player) => ownWindow ?? HitWindow.Of(player);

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

    /// <summary>Runs in each frame. Notices a miss, presses for the computer, and reacts to a beat that is held at the same time.</summary>
    public virtual void OnFrame()
    {
        if (dead)
            return;
        var now = conductor.audioPos;
        if (now < inputTime)
        {
            // A clumsy computer player also presses too early.
            PressForComputer(now);
            return;
        }
        if (now > inputTime && row.ent is { } drawn)
            drawn.ShowCount(7);
        if (now > inputTime + MissSeconds)
        {
            if (row.playerBox is null || row.dead)
            {
                DestroyBeat(killSounds: false, evenIfHalfwayPlaying: true, cutHeldSounds: true);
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
        PressForComputer(now);
        if (!hasPulsed7thBeat && box.currentHoldBeat is { } held && held.inputTime <= inputTime && game.BeatIsBeingHeldByPlayer(player))
            box.ReleasePop();
    }

    /// <summary>Runs at the end of each frame. Presses for autoplay, and hits this beat if the player holds one on another row.</summary>
    public virtual void OnFrameEnd()
    {
        var who = player;
        if (who is ZVPlayer.P1 or ZVPlayer.P2)
        {
            if (debugSettings.Auto)
                PressForAutoplay(who);
            else
                HitWhileHolding(who);
        }
        if (dead)
            DestroyBeat(killSounds: false, evenIfHalfwayPlaying: false, cutHeldSounds: true);
    }

    /// <summary>Schedules the explosion of the heart after a good hit.</summary>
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

    /// <summary>A part of a divided cue was missed, so that the other parts count less.</summary>
    public virtual void KillSubdivBuddyWeights() { }

    /// <summary>The beat ends, and the row stops showing it.</summary>
    protected virtual void ClearLook() { }

    /// <summary>The song clock skipped so many seconds: the beat comes that much earlier.</summary>
    public virtual void MoveBackBy(double time)
    {
        inputTimeSansCalibration -= time;
        releaseTimeSansCalibration -= time;
        explodeTimeAbs -= time;
        // The clock stands where the next bar is prepared. Nobody can press for what comes before that bar.
        if (inputTimeSansCalibration < conductor.audioPos + scrConductor.latency - SecondsOfRounding)
            dead = true;
    }

    /// <summary>Ends the beat. If a bar is given, only beats that were made in this bar end.</summary>
    public void DestroyBeat(bool killSounds, bool evenIfHalfwayPlaying, bool cutHeldSounds, int bar = -1)
    {
        if (bar != -1 && bar != this.bar)
            return;
        dead = true;
        ClearLook();
        if (killSounds)
            sounds.Stop(evenIfHalfwayPlaying);
        if (cutHeldSounds)
            sounds.CutOffHeldSounds();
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

    /// <summary>Runs the events of the level that wait for a miss: first those for all rows, then those for this row.</summary>
    public static void RunEventsTaggedOnMiss(int rowID) => HitTags.Run(rowID, scrConductor.instance.visualPos, "[onMiss]");

    /// <summary>Releases the key of autoplay, unless another beat is still held with it.</summary>
    public static void ReleaseIfClear(ZVPlayer player, bool heldbeat)
    {
        // When the author stops a level, its last key is still down for a moment.
        if (scnGame.instance is { } game)
        {
            if (heldbeat)
                game.autoHeldBeatCounter--;
            if (game.autoHeldBeatCounter >= 1)
                return;
        }
        ZVInput.emuStates[(int)player].SetKey(ZVInput.PlayerEmuKey.Up);
    }

    private bool IsTimedByPlayer => playerDrives7thBeat && playerDriven7thBeatHitTime != 0;

    private double CalibrationOffset =>
        player is ZVPlayer.P1 or ZVPlayer.CPU ? ZVCalibration.calibration_i : ZVCalibration.calibration_i_P2;

    private void PressForComputer(double now)
    {
        if (!row.cpuControlled || bomb || unhittable || hasPulsed7thBeat || row.dead)
            return;
        if (row.playerBox is not { } box || now <= inputTime + box.clumsyCPUTiming)
            return;
        box.SpaceBarEvent(CPUTriggered: true);
        game.ComputerPress(row.cpuCharacter, holds: box.currentHoldBeat == this);
    }

    private void Miss()
    {
        DestroyBeat(killSounds: false, evenIfHalfwayPlaying: true, cutHeldSounds: true);
        if (unhittable || inputTime < row.missesCountFrom)
            return;
        if (LEDSign.showMarginError)
            game.statusText.SetStatusText(ZVString.Get("status.wayTooLateFeedback"), null, LEDSign.StatusTextTime, narrate: true);
        var box = row.playerBox!;
        if (row.lastMissedFrame < ZVTime.currentFrame && (row.cpuControlled ? box.clumsyCPUTiming != 0 : !debugSettings.Auto))
            ReactToMiss();
        game.currentLevel.marginFeedback.Judge(row, OffsetType.Missed);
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
        KillSubdivBuddyWeights();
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

    private void HitWhileHolding(ZVPlayer who)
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
            && !isOver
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

    private void PressForAutoplay(ZVPlayer who)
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
                ReleaseSoon(who);
        }
        if (isHeldClap && conductor.audioPos > releaseTime && --game.autoHeldBeatCounter == 0)
            ReleaseIfClear(who, heldbeat: true);
    }

    // This is a method of its own because a method with a lambda allocates memory each time it is called.
    private static void ReleaseSoon(ZVPlayer who) => Timer.Add(() => ReleaseIfClear(who, heldbeat: false), downTime);
}
