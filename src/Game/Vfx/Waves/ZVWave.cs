/*
 * Holds the animation, clock and beat of one pulse and draws it through waveRenderer, which may be
 * a line shared with other waves. In a frame the manager first steps the beats, then calls
 * LeaveWithBeat, AdvanceTime unless the audio is paused, and UpdateWaveToCurrentTime. The clock is
 * turned into animation time in Draw, and GetWaveTimeWithOffsets turns that into a place for the
 * pulse as well as for its shadows. Several setters write through to the renderer, so waveRenderer
 * must be set before they are used.
 */
namespace Zomvara;

/// <summary>One pulse on a oneshot row's line: rises at the cue, waits, and rushes to the press.</summary>
public sealed partial class ZVWave : ZVBase
{
    /// <summary>How far a pulse gets that a freezeshot will stop, or has stopped.</summary>
    private const float FrozenPulse = 0.745f;

    /// <summary>The same for a polygon.</summary>
    private const float FrozenPolygon = 0.99f;

    public RowEntity ent = null!;
    public ZVWaveManager manager = null!;
    public ZVWaveRenderer waveRenderer = null!;
    public WaveType lastWaveType;
    public BeatOneshot? assignedBeat;

    /// <summary>All cues that this pulse stands for, and how many of them have come.</summary>
    public List<BeatOneshot>? currentFriendsList;
    public int friendsAdded;
    public OneshotPulseType pulseType;

    /// <summary>Its place on a line that several pulses share; -1 for a line of its own.</summary>
    public int multiPulseIndex = -1;
    public ZVWaveRenderer_Pulse? multiPulse_PulseRenderer;
    public ZVWaveRenderer_Polygon? multiPulse_PolygonRenderer;
    public float timeElapsed;
    public float timeOffset;
    public float positionOffset;
    public float polygonRotOffset;
    public bool freezeshotAndNotFrozenYet;
    public float timeSpentFrozen;
    public bool shadowsOnForNewestBeat;

    /// <summary>A place on the line.</summary>
    public float positionOverride;

    /// <summary>How far (0 to 1) the pulse is drawn at that place instead of at its own.</summary>
    public float positionOverrideLerp;

    private ZVWaveAnimation? _waveAnimation;
    private float _playbackSpeed = 1;
    private float _lastValidTimeScale = 1;
    private bool _frozen;

    public ZVWaveAnimation? waveAnimation
    {
        get => _waveAnimation;
        // Only the renderer in use at this moment gets the animation. After waveRenderer is
        // swapped, PlayAnimation has to run again to bring the new one up to date.
        set => _waveAnimation = waveRenderer.waveAnimations[Slot] = value;
    }

    /// <summary>Held still by a freezeshot.</summary>
    public bool frozen
    {
        get => _frozen;
        set
        {
            // Either value ends the wait for the freeze, so setting false also lifts the limit on
            // the pulse's place.
            freezeshotAndNotFrozenYet = false;
            _frozen = value;
        }
    }

    public float playbackSpeed
    {
        get => _playbackSpeed;
        set => _playbackSpeed = waveRenderer.playbackSpeed = value;
    }
    public float lastValidTimeScale
    {
        get => _lastValidTimeScale;
        set => _lastValidTimeScale = waveRenderer.lastValidTimeScale = value;
    }
    /// <summary>
    /// The wave isn't told when its beat goes; it looks the beat up in the game's list, and a beat
    /// no longer there counts as gone.
    /// </summary>
    public bool assignedToActiveBeat => assignedBeat is { } beat && game.beats.Contains(beat);
    public bool isPulse => waveRenderer is ZVWaveRenderer_Pulse;
    public bool usesMultiPulse => multiPulseIndex >= 0;

    public bool visible
    {
        get => waveRenderer.visible;
        set
        {
            if (waveRenderer.visible == value)
                return;
            if (!usesMultiPulse)
                waveRenderer.visible = value;
            else
            {
                multiPulse_PulseRenderer!.visible = value;
                // The line is shown for both shapes, the polygon only while it is the renderer in
                // use.
                multiPulse_PolygonRenderer!.visible = value && !isPulse;
            }
            manager.HideShadows();
        }
    }

    /// <summary>
    /// A wave with a renderer of its own has index -1 and uses slot 0.
    /// </summary>
    private int Slot => Math.Max(0, multiPulseIndex);

    public void Flatten()
    {
        PlayAnimation(manager.animationFlat, rewind: true, 1);
        // Draws at once, so the old shape is gone without waiting for the manager's next frame.
        Draw(0);
    }

    public void PlayAnimation(ZVWaveAnimation animation, bool rewind, float playbackSpeed)
    {
        waveAnimation = animation;
        this.playbackSpeed = playbackSpeed;
        if (rewind)
            timeElapsed = 0;
        // The rest concerns only a pulse that goes flat.
        if (animation != manager.animationFlat || !manager.ShadowsAreOn)
            return;
        // Beats too short for a rush leave all their shadows at once.
        foreach (var live in game.beats)
        {
            if (
                live is not BeatOneshot { phase: 2, skipToFlatAnim: true, dead: false } beat
                || beat.row != ent.row
                || !beat.ShouldHaveShadows()
            )
                continue;
            manager.ResetShadows(playbackSpeed);
            PlaceStaticShadows(1, playbackSpeed);
        }
    }

    /// <summary>One frame further; leaves shadows where the pulse has passed.</summary>
    public void AdvanceTime()
    {
        // The animation's clock stands while the pulse is frozen. The time is added up separately,
        // and Rush uses the sum to delay its start.
        if (frozen)
            timeSpentFrozen += Time.deltaTime;
        else
            timeElapsed += Time.deltaTime;
        // Shadows begin only when the rush has passed the least percentage, measured in the same
        // animation time that Draw uses.
        if (
            !shadowsOnForNewestBeat
            || !waveRenderer.visible
            || !manager.ShadowsAreOn
            || waveAnimation is not { } animation
            || !IsRush(animation)
            || timeElapsed * animation.timeScale * playbackSpeed / lastValidTimeScale <= gc.rushAnimMinPercentage
            || !assignedToActiveBeat
        )
            return;
        PlaceStaticShadows(timeElapsed, playbackSpeed);
    }

    /// <summary>A pulse that nobody pressed goes with its beat.</summary>
    public void LeaveWithBeat()
    {
        // Only a pulse still in its boom or rush is flattened here; another animation, such as the
        // wobble, plays on.
        if (assignedBeat is null || assignedToActiveBeat)
            return;
        assignedBeat = null;
        if (waveAnimation is { } animation && (IsRush(animation) || IsBoom(animation)))
            Flatten();
    }

    public void UpdateWaveToCurrentTime() => Draw(timeElapsed);

    /// <summary>The beat's next step, when its time has come.</summary>
    public void UpdateMechanicsUsingBeat(BeatOneshot e)
    {
        if (e.phase == 0)
            Boom(e);
        else if (e.phase == 1)
            Rush(e);
    }

    public bool AttemptToAssignBeat(BeatOneshot e)
    {
        // A beat that has left the game's list doesn't block the wave and is simply replaced. Both
        // sides of the link are set together below.
        if (assignedToActiveBeat)
            return false;
        e.assignedToWave = this;
        assignedBeat = e;
        return true;
    }

    /// <summary>
    /// The kind of an animation is read from its name, so renaming one in the wave text can change
    /// how it is placed, shadowed and flattened.
    /// </summary>
    private static bool IsRush(ZVWaveAnimation animation) => animation.name.Contains("Rush", StringComparison.Ordinal);

    private static bool IsBoom(ZVWaveAnimation animation) => animation.name.Contains("Boom", StringComparison.Ordinal);

    private void Draw(float time)
    {
        if (waveAnimation is not { } animation)
            return;
        NoteTimeScale();
        if (waveRenderer is ZVWaveRenderer_Pulse pulse)
        {
            // A pulse of several cues grows with each of them.
            var friends = assignedBeat?.friends is { Count: > 0 } group ? group.Count : 0;
            // With 2 of 3 cues come, the height is 0.75 and the width 0.667 of the full pulse;
            // with all 3, or without friends, both are 1.
            pulse.friendsHeightMultipliers[Slot] = friends > 0 && friendsAdded < friends ? 0.75f : 1;
            pulse.friendsWidthMultipliers[Slot] = friends > 0 ? (float)friendsAdded / friends : 1;
        }
        else if (waveRenderer is ZVWaveRenderer_Polygon polygon)
        {
            polygon.sides = pulseType == OneshotPulseType.Triangle ? 3 : 4;
            polygon.visible = assignedToActiveBeat && ent.rowIsVisible;
        }
        // The clock adds up scaled time, and the division takes the scale out again: at time scale
        // 2 a real second adds 2 and counts as 1.
        var t = animation.timeScale * playbackSpeed / lastValidTimeScale * time;
        var place = GetWaveTimeWithOffsets(t);
        // The clamp keeps a tween that overshoots from passing the target. From 0.2 towards 0.8 at
        // a lerp of 0.5 the pulse stands at 0.5.
        place += (positionOverride - place) * Math.Clamp(positionOverrideLerp, 0, 1);
        waveRenderer.UpdateVisuals(t, place, Slot);
    }

    private float GetWaveTimeWithOffsets(float time)
    {
        var animation = waveAnimation!;
        var place = animation.waveTime.Evaluate(time);
        // A boom is shifted as a whole, but a rush is stretched so that it still ends at 1. If its
        // first key is 0.5, way is -0.5; an offset of 0.1 gives the factor 0.8, so it starts at
        // 0.6 and 1 stays 1. A rush that starts at 1 is left alone, as way would be a zero
        // divisor.
        if (positionOffset != 0)
        {
            if (IsBoom(animation))
                place += positionOffset;
            else if (IsRush(animation) && animation.waveTime.keys[0].value - 1 is var way and not 0)
                place = (place - 1) * ((way + positionOffset) / way) + 1;
        }
        place += timeOffset;
        // The limit comes after the offsets, so they can't carry a frozen pulse past its stopping
        // place.
        return frozen || freezeshotAndNotFrozenYet ? MathF.Min(place, isPulse ? FrozenPulse : FrozenPolygon) : place;
    }

    private void PlaceStaticShadows(float time, float playbackSpeed)
    {
        NoteTimeScale();
        var passed = waveAnimation!.timeScale * time * playbackSpeed / lastValidTimeScale;
        var (count, alpha, at) = (manager.shadows.Length, gc.shadowStartMinAlpha, gc.rushAnimMinPercentage);
        // Starts from the first shadow on each call; readyForShadowUpdate makes a shadow appear
        // once until the next ResetShadows. With 4 shadows between 0 and 1 and 0.6 passed, those
        // at 0, 0.25 and 0.5 are shown and the loop ends before 0.75.
        for (var i = 0; i < count; i++)
        {
            // Raised before use, so the first shadow is one share above the least alpha and the
            // last one has the greatest.
            alpha += (gc.shadowStartMaxAlpha - gc.shadowStartMinAlpha) / count;
            var shadow = manager.shadows[i];
            if (shadow.readyForShadowUpdate)
            {
                shadow.readyForShadowUpdate = false;
                manager.FlashShadow(shadow, waveRenderer, at, GetWaveTimeWithOffsets(at));
                shadow.shadowAlpha = alpha;
                // The last shadow fades over the full duration. Among 4, the first has three times
                // the difference less.
                manager.FadeShadow(shadow, gc.shadowFadeDuration - gc.shadowDurationDifference * (count - i - 1));
            }
            at += (gc.rushAnimMaxPercentage - gc.rushAnimMinPercentage) / count;
            if (passed < at)
                break;
        }
    }

    private void NoteTimeScale()
    {
        // Keeps the last scale that wasn't 0, because Draw and the shadows divide by it.
        if (!Audio.Paused && Time.timeScale != 0)
            lastValidTimeScale = Time.timeScale;
    }
}
