/*
 * Shows on one box which beats of a classic row are on it now. RefreshPulseStatus counts these
 * beats and either hands them to PulseOrXPulseOrRoll or lets Flatten switch the light off.
 * PulseOrXPulseOrRoll chooses between a flash of the X, a light or roll, and the arrow of a synco
 * box. The clip that is playing serves as the state: isPulsed, CheckXState and the handlers for
 * ended clips read its name. Setup must come first, because it stores the index, the row and the
 * entity and attaches those handlers.
 */
namespace Zomvara;

/// <summary>
/// A box of a classic row. It lights up when a beat reaches it, rolls while a beat is held, and leans to one side in a swinging rhythm.
/// </summary>
public sealed class scrBeatbox : Entity
{
    /// <summary>
    /// The state of the box is read back from these names, so they must match the clips of the
    /// sheet exactly.
    /// </summary>
    private const string PulseUpArrowAnim = "pulseUpArrow";
    private const string PulseDownArrowAnim = "pulseDownArrow";
    private const string DieUpArrowAnim = "dieUpArrow";
    private const string DieDownArrowAnim = "dieDownArrow";
    private const string PulseInstantAnim = "pulseInstant";
    private const string PulseInstantDoubleAnim = "pulseInstantDouble";
    private const string PulseInstantTripleAnim = "pulseInstantTriple";
    private const string HoldAnim = "hold";
    private const string ReleaseAnim = "release";
    private const string DieAnim = "die";
    private const string FlatAnim = "flat";
    private const string XOnAnim = "X_on";
    private const string XOffAnim = "X_off";
    private const string XGapAnim = "X_gap";
    private const string XGapToOnAnim = "X_gap_to_on";
    private const string XGapToOffAnim = "X_gap_to_off";
    private const string XOnToGapAnim = "X_on_to_gap";
    private const string SyncoAnim = "synco";
    private const string SyncoOnAnim = "synco_on";
    private const string SyncoOffAnim = "synco_off";
    private const float maxBend = 8;
    private const float CountDelaySeconds = 0.03f;

    public enum XState
    {
        On,
        Off,
        Gap,
    }

    /// <summary>The X over a box that is skipped.</summary>
    public Entity beatSkip = null!;
    /// <summary>
    /// Counts from 0, while the beats and ShowCount number the boxes from 1.
    /// </summary>
    public int index;

    /// <summary>'-' lights up, 'b' and 'r' lean to one side too, 'd' and 'u' are arrows, 'x' is skipped.</summary>
    public char pulseMode = '-';
    /// <summary>
    /// Set by RefreshPulseStatus and cleared in OnFrame.
    /// </summary>
    public bool beatboxRefreshedThisFrame;
    public float shine;
    public int rowID;
    public RowEntity ent = null!;
    /// <summary>
    /// The count of the last refresh. PulseOrXPulseOrRoll compares the new count with it, so
    /// RefreshPulseStatus stores the new one only after that call.
    /// </summary>
    public int numOfPulsesOnBeatbox;
    public bool isSynco;
    public bool isBendPull;
    public bool isBendRelease;
    public Tween? bendTween;
    public Tween? arrowFlashTween;
    public Tween? arrowSpeedTween;
    private SmokeTexturizer? smoke;

    public float Bend
    {
        get => sprite.curve;
        set => sprite.Bend(value);
    }

    /// <summary>
    /// The lit clips that end with the common "die" clip. The arrows are left out, because Flatten
    /// gives each of them an ending of its own.
    /// </summary>
    public bool isAFlattenableClip =>
        IsCurrentEntityClip(PulseInstantAnim)
        || IsCurrentEntityClip(PulseInstantDoubleAnim)
        || IsCurrentEntityClip(PulseInstantTripleAnim)
        || IsCurrentEntityClip(HoldAnim)
        || IsCurrentEntityClip(ReleaseAnim);

    public bool isPulsed => isAFlattenableClip || IsCurrentEntityClip(PulseDownArrowAnim) || IsCurrentEntityClip(PulseUpArrowAnim);

    /// <summary>The box is seen, and it shows neither a beat nor a sign.</summary>
    public bool isQuiet => visible && transform.localScale.X == 1 && IsCurrentEntityClip(FlatAnim) && !beatSkip.visible;
    public bool isRollingAnim => IsCurrentEntityClip(HoldAnim);

    public void Setup(int index, int rowID, bool animate, RowEntity ent)
    {
        Setup();
        this.index = index;
        this.rowID = rowID;
        this.ent = ent;
        animator.Play(FlatAnim);
        // The handlers are assigned, not added, so a second Setup does not make them run twice.
        animator.onClipEnd = OnAnimEnd;
        beatSkip.animator.onClipEnd = OnSkipAnimEnd;
        animator.timeMode = beatSkip.animator.timeMode = AnimationTime.AlwaysOneExceptWhenPaused;
        beatSkip.visible = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        beatboxRefreshedThisFrame = false;
    }

    /// <summary>Checks which beats of the row are on this box now.</summary>
    public void RefreshPulseStatus()
    {
        BeatClassic? beat = null;
        int pulses = 0;
        bool roll = false,
            force = false;
        foreach (var live in game.beats)
        {
            if (live is not BeatClassic classic || classic.dead || classic.rowID != rowID)
                continue;
            // A beat at -1 is on no box, but its status for this index can still make the box
            // roll. Otherwise the box with index 2 matches currentBeatbox 3. Of several beats on
            // the box, the last one found is passed on, and a single one that has just pulsed
            // forces a new pulse.
            if (classic.currentBeatbox == -1)
                roll |= classic.beatboxStatuses[index] == BeatboxStatus.Rolling;
            else if (classic.currentBeatbox == index + 1)
            {
                pulses++;
                beat = classic;
                force |= classic.justPulsed;
            }
        }
        if (pulses > 0 || roll)
            PulseOrXPulseOrRoll(beat, roll, pulses, force);
        else if (isPulsed)
            Flatten();
        numOfPulsesOnBeatbox = pulses;
        beatboxRefreshedThisFrame = true;
    }

    public void PulseOrXPulseOrRoll(Beat? beat, bool roll, int numOfPulses, bool forcePulse)
    {
        var classic = beat as BeatClassic;
        // Position 6 is the seventh beat, counted from 0. If the player drives it, the box neither
        // lights up nor pings the row.
        if (classic is { playerDrives7thBeat: true, currentActivatedArrayPosition: 6 })
            return;
        ent.SwitchRowTypeAppearance(RowType.Classic);
        game.hitStripManager.PingRow(ent.row);
        // An X takes the place of the light, the heartbeat and the count. There is no return here,
        // because a synco box with an X still goes on to its arrow below.
        if (CheckXState() != XState.Off)
        {
            SpriteFX.Flash(beatSkip.sprite, 1, 0.5f);
            beatSkip.sprite.ScaleY(1.5f);
            beatSkip.transform.TweenScale(1, 0.3f, new() { ease = Ease.OutCubic, unscaled = true });
        }
        else if (!isSynco)
        {
            ent.heart.Beat(hbAction: true);
            // A roll goes on without a restart, since refreshes repeat. A pulse is played again
            // only for a reason: with one beat before and one now, a lit box stays as it is unless
            // that beat has just pulsed. A rolling box also counts as pulsed, so it needs the last
            // test to change from the roll to a light.
            if (roll)
                animator.Play(HoldAnim, restart: false);
            else if (
                numOfPulses > numOfPulsesOnBeatbox
                || numOfPulses < numOfPulsesOnBeatbox && game.currentLevel.doublePulse
                || forcePulse
                || !isPulsed
                || isRollingAnim
            )
                PlayPulse(classic, numOfPulses);
            // The position is read when the delay is over, so the count appears where the box is
            // then.
            Tween.Call(CountDelaySeconds, () => ent.ShowCount(index + 1, transform.position), new() { unscaled = true, target = this });
            return;
        }
        if (!isSynco)
            return;
        sprite.KillAllTweens();
        var position = classic?.currentActivatedArrayPosition ?? -1;
        // Without an activated beat the duration is 0, so the second flash and the slowing down do
        // not wait.
        ArrowPulseAnimation(sprite, position < 0 ? 0 : (float)classic!.beats[position].timeToNextBeat);
    }

    /// <summary>Switches the light off.</summary>
    public void Flatten()
    {
        if (isBendPull || isBendRelease)
            TweenBend(0, 0.1f, Ease.OutExpo);
        isBendPull = isBendRelease = false;
        // A box at rest matches none of these and keeps its clip. When an ending clip is over,
        // OnAnimEnd brings the box back to rest.
        if (isAFlattenableClip)
            animator.Play(DieAnim);
        else if (IsCurrentEntityClip(PulseUpArrowAnim))
            animator.Play(DieUpArrowAnim);
        else if (IsCurrentEntityClip(PulseDownArrowAnim))
            animator.Play(DieDownArrowAnim);
    }

    public void TweenBend(float amount, float duration, Ease ease)
    {
        // Two tweens would both write Bend, so the old one has to end first.
        bendTween?.Kill();
        bendTween = Tween.To(
            () => Bend,
            v => Bend = v,
            amount,
            duration,
            new()
            {
                ease = ease,
                unscaled = true,
                target = this,
            }
        );
    }

    /// <summary>Sets whether the box is played or skipped.</summary>
    public void SetBeatSkip(bool shouldPulse)
    {
        var state = CheckXState();
        if (!shouldPulse)
            beatSkip.visible = visible;
        // The current state decides between a full clip and a transition. Skipping a plain box
        // without an X plays "X_on", and skipping a synco box with a full X plays "X_on_to_gap". A
        // box that already has the right look gets null and keeps its clip. The choice reads
        // isSynco, so SetSynco has to be called first when both change.
        var clip = (shouldPulse, state) switch
        {
            (true, XState.On) => XOffAnim,
            (true, XState.Gap) => XGapToOffAnim,
            (false, XState.Off) => isSynco ? XGapAnim : XOnAnim,
            (false, XState.Gap) when !isSynco => XGapToOnAnim,
            (false, XState.On) when isSynco => XOnToGapAnim,
            _ => null,
        };
        if (clip is not null)
            beatSkip.animator.Play(clip);
    }

    public void SetSynco(bool shouldShow)
    {
        // The flag changes at once, but the clip only if the box is not lit. A lit box finishes
        // first, and OnAnimEnd then reads the flag.
        isSynco = shouldShow;
        if (shouldShow && (IsCurrentEntityClip(FlatAnim) || IsCurrentEntityClip(SyncoOffAnim)))
            animator.Play(SyncoOnAnim);
        else if (!shouldShow && (IsCurrentEntityClip(SyncoAnim) || IsCurrentEntityClip(SyncoOnAnim)))
            animator.Play(SyncoOffAnim);
    }

    public XState CheckXState()
    {
        // A transition counts as the state it leads to: "X_gap_to_on" is already On. An X that is
        // on its way out is therefore Off, although it can still be seen.
        if (beatSkip.IsCurrentEntityClip(XOnAnim) || beatSkip.IsCurrentEntityClip(XGapToOnAnim))
            return XState.On;
        return beatSkip.IsCurrentEntityClip(XGapAnim) || beatSkip.IsCurrentEntityClip(XOnToGapAnim) ? XState.Gap : XState.Off;
    }

    public void ArrowPulseAnimation(SheetSprite syncoSprite, float duration)
    {
        arrowFlashTween?.Kill();
        arrowSpeedTween?.Kill();
        arrowFlashTween = Tween.To(() => syncoSprite.flash, v => syncoSprite.flash = v, 0.7f, 0.1f, new() { target = this });
        Tween.Call(duration, () => SpriteFX.Flash(syncoSprite, 0.5f, 0.7f), new() { target = this });
        // The clip runs three times as fast until the next beat is due, then slows down to normal
        // within half a second.
        animator.clipSpeed = 3;
        arrowSpeedTween = Tween.To(
            () => animator.clipSpeed,
            v => animator.clipSpeed = v,
            1,
            0.5f,
            new()
            {
                ease = Ease.OutQuad,
                delay = duration,
                target = this,
            }
        );
    }

    /// <summary>Covers the box with smoke.</summary>
    public void ShowSmoke(bool show)
    {
        // The smoke is made the first time it is shown. Hiding it before that does nothing.
        if (show)
            smoke ??= new GameObject("Smoke", transform).AddComponent<SmokeTexturizer>(s => s.reference = sprite);
        smoke?.gameObject.SetActive(show);
    }

    private void PlayPulse(BeatClassic? beat, int pulses)
    {
        // Two beats on the box play the double clip, three or more the triple one, and neither
        // makes the box lean. Without doublePulse in the level, they look like a single beat. Mode
        // 'x' matches no case, so it plays nothing.
        switch (pulseMode)
        {
            case '-' or 'b' or 'r' when pulses > 1 && game.currentLevel.doublePulse:
                animator.Play(pulses == 2 ? PulseInstantDoubleAnim : PulseInstantTripleAnim);
                break;
            case '-' or 'b' or 'r':
                animator.Play(PulseInstantAnim);
                if (beat is not null && !game.currentLevel.noBananaBeats)
                    Lean(beat);
                break;
            case 'd':
                animator.Play(PulseDownArrowAnim);
                break;
            case 'u':
                animator.Play(PulseUpArrowAnim);
                break;
        }
    }

    private void Lean(BeatClassic beat)
    {
        isBendPull = isBendRelease = false;
        var position = beat.currentActivatedArrayPosition;
        if (position < 0)
            return;
        var pulse = beat.beats[position];
        // If the beats run from right to left, the box leans the other way.
        var direction = position > 0 && pulse.beatboxNumber < beat.beats[position - 1].beatboxNumber ? -1 : 1;
        // The beat's own bend and the mode of the box can each ask for a lean. If they disagree,
        // as with Release on a 'b' box, both flags are set and the pull wins below.
        isBendPull = pulse.bend is BananaBend.Pull or BananaBend.PullLittle || pulseMode == 'b';
        isBendRelease = pulse.bend is BananaBend.Release or BananaBend.ReleaseNoSpring || pulseMode == 'r';
        if (!isBendPull && !isBendRelease)
            return;
        bendTween?.Kill();
        var (curve, maxSeconds) = (isBendPull, pulse.bend) switch
        {
            (true, BananaBend.PullLittle) => (gc.beatPullQuick, gc.bananaPullMaxDuration),
            (true, _) => (gc.beatPull, gc.bananaPullMaxDuration),
            (false, BananaBend.ReleaseNoSpring) => (gc.beatReleaseNoSpring, gc.bananaReleaseNoSpringMaxDuration),
            (false, _) => (gc.beatRelease, gc.bananaReleaseMaxDuration),
        };
        // The lean lasts until the next beat but no longer than the maximum: with 0.8 s to the
        // next beat and a maximum of 0.5 s, it takes 0.5 s.
        var seconds = MathF.Min((float)pulse.timeToNextBeat, maxSeconds);
        // Direction is 1 or -1, so multiplying on reading and on writing cancels out, and the
        // tween starts from the present bend. A pull to -8 in a row that runs backwards ends with
        // Bend at 8.
        bendTween = Tween.To(
            () => Bend * direction,
            v => Bend = v * direction,
            isBendPull ? -maxBend : maxBend,
            seconds,
            new()
            {
                curve = curve,
                delay = isBendPull ? seconds * gc.bananaBeatboxDelay : 0,
                unscaled = true,
                target = this,
            }
        );
    }

    private void OnAnimEnd(string clip)
    {
        // Once an ending clip or "synco_on" is over, the box goes to the rest that suits isSynco.
        // The last test also moves a flat box to "synco" if the flag was set in the meantime.
        if (
            IsCurrentEntityClip(DieAnim)
            || IsCurrentEntityClip(DieDownArrowAnim)
            || IsCurrentEntityClip(DieUpArrowAnim)
            || IsCurrentEntityClip(SyncoOnAnim)
            || IsCurrentEntityClip(FlatAnim) && isSynco
        )
            animator.Play(isSynco ? SyncoAnim : FlatAnim);
    }

    private void OnSkipAnimEnd(string clip)
    {
        // SetBeatSkip leaves the X visible while it fades, so it is hidden only here, after the
        // clip.
        if (beatSkip.IsCurrentEntityClip(XOffAnim) || beatSkip.IsCurrentEntityClip(XGapToOffAnim))
            beatSkip.visible = false;
    }
}
