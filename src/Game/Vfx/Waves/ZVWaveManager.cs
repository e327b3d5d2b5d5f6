/*
 * Runs the pulses of one row and hands them their beats. In a frame StepBeats finds the row's
 * beats that are due, gives each a wave through Assign and lets that wave take the beat's next
 * step; after that the waves are advanced and drawn. The list of beats belongs to the game and
 * holds other rows' beats too, hence the row checks. Shadows are armed by ResetShadows, then shown
 * and faded one by one by the wave that rushes.
 */
namespace Zomvara;

/// <summary>The pulses of a oneshot row, and the line that they run on.</summary>
public sealed class ZVWaveManager : ZVBase
{
    // How a pulse trembles that will be held
    public const float heldwave_speed = 47.5f;
    public const float heldwave_vertOffset = 1.2f;
    public const float heldwave_vertMult = 0.429f;
    public const float heldwave_offsetSpeed = 12.34f;
    public const float heldwave_offsetFPS = 25;

    public RowEntity ent = null!;
    public ZVWaveAnimation animationFlat = ZVWaveAnimation.Find("Flat");
    public ZVWaveAnimation animationWobble = ZVWaveAnimation.Find("Wobble");
    public ZVWave[] allWaves = [];

    /// <summary>Those of plain cues.</summary>
    public ZVWave[] primaryWaves = [];

    /// <summary>Those of polygons that a divided cue shows one by one.</summary>
    public ZVWave[] subdivWaves = [];
    public ZVWaveRenderer_Pulse[] shadows = [];
    public WaveType waveType;

    private Tween? positionOverrideTween;

    private Tween? positionOverrideLerpTween;

    private BeatOneshot? beatWithoutWave;

    public ZVWave? firstWave => primaryWaves.Length > 0 ? primaryWaves[0] : null;

    /// <summary>Units from the line's start to the press, where pulses arrive.</summary>
    public float Reach { get; private set; }

    public bool ShadowsAreOn => gc.useShadows && shadows.Length > 0 && !game.currentLevel.noOneshotShadows;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Draw does nothing for a wave without an animation, so each one starts with the flat one.
        foreach (var wave in allWaves)
            wave.PlayAnimation(animationFlat, rewind: true, 1);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Comes before the waves, so a pulse that starts or rushes in this frame is drawn with its
        // new animation in the same frame.
        StepBeats();
        foreach (var wave in allWaves)
        {
            wave.LeaveWithBeat();
            // Rows with boxes have waves too, and nobody sees them.
            if (wave.assignedBeat is null && !wave.visible)
                continue;
            // While the audio is paused the clocks stand, but the waves are still drawn, so a
            // changed position override shows.
            if (!Audio.Paused)
                wave.AdvanceTime();
            wave.UpdateWaveToCurrentTime();
        }
    }

    public void PlayWobble() => firstWave?.PlayAnimation(animationWobble, rewind: true, 1);

    public void FlattenAll()
    {
        foreach (var wave in allWaves)
            wave.Flatten();
    }

    public void HideShadows()
    {
        foreach (var shadow in shadows)
            shadow.ShadowHide();
    }

    /// <summary>Each shadow may show itself again.</summary>
    public void ResetShadows(float playbackSpeed)
    {
        // Keeps the shadows 3 units inside the end of the hit line. With a width of 20 the limit
        // is 7, so steps of 2 give 0, 2, 4, 6 and 7.
        var furthest = ent.playerBox.HitlineWidth / 2 - 3;
        for (var i = 0; i < shadows.Length; i++)
        {
            var shadow = shadows[i];
            shadow.source = null;
            shadow.readyForShadowUpdate = true;
            shadow.playbackSpeed = playbackSpeed;
            // A shadow has its line to itself, so slot 0 is its only pulse.
            shadow.waveAnimations[0] = game.animationRush;
            shadow.x_offset = MathF.Min(furthest, gc.shadowOffsetPer * i);
        }
    }

    /// <summary>Shows the pulse as it was.</summary>
    public void FlashShadow(ZVWaveRenderer_Pulse shadow, ZVWaveRenderer source, float time, float offsetTime)
    {
        shadow.source = source;
        if (source is ZVWaveRenderer_Pulse pulse)
            shadow.isHeart = pulse.isHeart;
        shadow.Line.visible = true;
        shadow.UpdateVisuals(time, offsetTime, 0);
    }

    public void FadeShadow(ZVWaveRenderer shadow, float duration) => shadow.ShadowFade(duration);

    public void SetPositionOverride(float posOverride, float dur, Ease ease)
    {
        // The earlier tween has to go first, or two of them would write the same field.
        positionOverrideTween?.Kill(complete: true);
        if (firstWave is { } wave)
            positionOverrideTween = Tween.To(
                () => wave.positionOverride,
                v => wave.positionOverride = v,
                posOverride,
                dur,
                new() { ease = ease, target = this }
            );
    }

    public void SetPositionOverrideLerp(float posOverrideLerp, float dur, Ease ease)
    {
        positionOverrideLerpTween?.Kill(complete: true);
        if (firstWave is { } wave)
            positionOverrideLerpTween = Tween.To(
                () => wave.positionOverrideLerp,
                v => wave.positionOverrideLerp = v,
                posOverrideLerp,
                dur,
                new() { ease = ease, target = this }
            );
    }

    public void SetVisible(bool visible)
    {
        foreach (var wave in allWaves)
            wave.visible = visible;
    }

    public void Resize(float width)
    {
        // With a width of 200 and a half hit line of 10, Reach is 210. LivingLine then draws 250
        // units to leave room for the pulse, and place 1 falls at 210.
        Reach = width + ent.playerBox.HalfHitlineWidth;
        // Waves that have only a polygon are passed over. The primary waves share one line, which
        // gets the same size again for each of them.
        foreach (var wave in allWaves)
            wave.multiPulse_PulseRenderer?.Line.Resize(width, Reach);
        // Width 0 puts the line's end at its start, while the pulse keeps the same reach as on the
        // row's line.
        foreach (var shadow in shadows)
            shadow.Line.Resize(0, Reach);
    }

    private void StepBeats()
    {
        for (var i = 0; i < game.beats.Count; i++)
        {
            if (
                game.beats[i] is not BeatOneshot { dead: false } beat
                || beat.phase == 2
                || beat.row != ent.row
                || !conductor.HasReachedVisual(beat.boomTimeAbs)
            )
                continue;
            if (beat.assignedToWave is null && !Assign(beat))
            {
                // The beat is tried again in each frame, so it is remembered to log the warning
                // once and not every time.
                if (beatWithoutWave != beat)
                    Log.Warning("Couldn't find a wave for this beat!");
                beatWithoutWave = beat;
                // Beats further on in the list wait as well until this one has found a wave.
                return;
            }
            beat.assignedToWave!.UpdateMechanicsUsingBeat(beat);
        }
    }

    /// <summary>Cues that are hit together share a pulse.</summary>
    private bool Assign(BeatOneshot beat)
    {
        // The first friend that has a wave decides. Under the old behavior a triangle doesn't join
        // its friends and looks for a wave of its own.
        if (beat.friends is { } friends && (!game.currentLevel.oldSubdivFriendBehavior || beat.pulseType != OneshotPulseType.Triangle))
            foreach (var friend in friends)
                if (friend.assignedToWave is { } shared)
                {
                    beat.assignedToWave = shared;
                    return true;
                }
        // A polygon goes to the divided waves only if none of its friends is a plain cue. With a
        // plain friend it needs a primary wave, which can show both shapes.
        var apart = beat.isPolygon && beat.friends?.Exists(static f => !f.isPolygon) is not true;
        foreach (var wave in apart ? subdivWaves : primaryWaves)
            if (wave.AttemptToAssignBeat(beat))
                return true;
        return false;
    }
}
