/*
 * Takes a beat through its phases and starts the animation that belongs to each. Boom handles
 * phase 0 and leaves the beat at 1, or at 3 on a row of type Single; Rush waits at phase 1 for the
 * rush time and leaves it at 2. Cues that share the pulse are its friends: Boom counts them in
 * friendsAdded, and Rush compares that count with the group's size before it plays.
 */
namespace Zomvara;

// From the cue to the rush.
public sealed partial class ZVWave
{
    private const float SingleSpeed = 1.2f;
    private const int RushedPhase = 2;
    private const int SinglePhase = 3;

    private void Boom(BeatOneshot e)
    {
        positionOffset = e.waveOffset;
        polygonRotOffset = e.pulseType == OneshotPulseType.Triangle ? e.polygonRotation : 0;
        // True when the renderer in use is of the wrong kind. The swap has to come before the
        // lines below, which write to waveRenderer.
        if (e.isPolygon == isPulse)
            TakeOtherShape(e.isPolygon);
        pulseType = e.pulseType;
        freezeshotAndNotFrozenYet = false;
        _frozen = false;
        timeSpentFrozen = 0;
        e.phase++;
        if (waveRenderer is ZVWaveRenderer_Pulse pulse)
            pulse.isHeart = pulseType == OneshotPulseType.Heart;
        if (game.currentLevel.oldSubdivFriendBehavior && pulseType == OneshotPulseType.Triangle && e.subdivIndex == e.subdivCount - 1)
            FlattenPlainFriend(e);
        // The first cue of the group may have been taken back.
        assignedBeat ??= e;
        waveRenderer.hold = assignedBeat.isHeldClap;
        if (manager.waveType == WaveType.Single)
        {
            // The speed fits the animation to the wave period: a rush of 0.5 seconds and a period
            // of 1 give 0.5 * 1.2 = 0.6.
            PlayAnimation(game.animationSingle, rewind: true, RushSeconds / Positive(e.wavePeriod) * SingleSpeed);
            Answer();
            // Replaces the 1 from the increment above, so that neither Boom nor Rush takes this
            // beat again.
            e.phase = SinglePhase;
            return;
        }
        freezeshotAndNotFrozenYet = e.friendGroup.hasFreezeshot;
        PlayBoom(e, rewind: true);
        Answer();
        CountFriends(e);
    }

    private void Rush(BeatOneshot e)
    {
        // Under the old behavior a plain cue with a triangle among its friends goes on to phase 2
        // at once and plays no rush.
        if (
            game.currentLevel.oldSubdivFriendBehavior
            && pulseType == OneshotPulseType.Wave
            && e.friends?.Exists(static f => f.pulseType == OneshotPulseType.Triangle) is true
        )
        {
            e.phase++;
            return;
        }
        // The row's wave type changed while the pulse waited. The new boom takes over at the time
        // already elapsed instead of rising again.
        if (lastWaveType != manager.waveType)
            PlayBoom(e, rewind: false);
        // Time spent frozen moves the rush back by the same amount.
        if (manager.waveType == WaveType.Single || !conductor.HasReachedVisual(e.rushTimeAbs + timeSpentFrozen))
            return;
        shadowsOnForNewestBeat = e.ShouldHaveShadows();
        // Set before the count is checked, so a cue of an incomplete group is finished too and
        // isn't tried again.
        e.phase = RushedPhase;
        // All cues of a group must have come.
        if (e.friends is { } friends && friends.Count != friendsAdded && e.pulseType != OneshotPulseType.Triangle)
            return;
        if (e.rushAnimDuration == 0)
            Log.Warning("Rush animation duration is 0?");
        var animation = manager.waveType switch
        {
            WaveType.Spring => game.animationSpringRush,
            WaveType.Ball => game.animationBallRush,
            _ => game.animationRush,
        };
        // A rush of 0.5 seconds that has 0.25 to play gets speed 2.
        PlayAnimation(animation, rewind: true, RushSeconds / Positive(e.rushAnimDuration));
        if (manager.ShadowsAreOn && e.ShouldHaveShadows())
            manager.ResetShadows(playbackSpeed);
    }

    private static float RushSeconds => game.animationRush.Seconds;

    /// <summary>
    /// Keeps the divisor at 0.001 or more, so a period of zero gives a very high speed and not
    /// infinity.
    /// </summary>
    private static float Positive(double seconds) => MathF.Max(0.001f, (float)seconds);

    private void TakeOtherShape(bool polygon)
    {
        // Must run before the swap: it flattens the slot of the renderer that is being left, which
        // would otherwise keep showing the old pulse.
        Flatten();
        if (!usesMultiPulse)
            return;
        var wasVisible = multiPulse_PulseRenderer!.visible;
        waveRenderer = polygon ? multiPulse_PolygonRenderer! : multiPulse_PulseRenderer;
        // The line's own visibility isn't touched, because other pulses run on it.
        multiPulse_PolygonRenderer!.visible = polygon && wasVisible;
    }

    private void PlayBoom(BeatOneshot e, bool rewind)
    {
        lastWaveType = manager.waveType;
        var animation = lastWaveType switch
        {
            WaveType.Ball => game.animationBallBoom,
            WaveType.Spring => game.animationSpringBoom,
            WaveType.Spike => game.animationSpikeBoom,
            WaveType.SpikeHuge => game.animationSpikeHugeBoom,
            WaveType.Single => game.animationSingle,
            _ => game.animationBoom,
        };
        // Never slower than normal. With a rush of 0.5 seconds, a period of 2 gives 1 and a period
        // of 0.25 gives 2.
        PlayAnimation(animation, rewind, MathF.Max(1, RushSeconds / Positive(e.boomPeriod)));
    }

    /// <summary>The heart beats with each cue.</summary>
    private void Answer()
    {
        ent.heart.Beat(hbAction: true);
        game.hitStripManager.PingRow(ent.row);
    }

    private void CountFriends(BeatOneshot e)
    {
        // The lists are compared by reference: another list object means another group, and the
        // count starts again.
        if (e.friends != currentFriendsList)
        {
            currentFriendsList = e.friends;
            friendsAdded = 0;
        }
        if (e.friends is not { } friends)
        {
            friendsAdded = 0;
            return;
        }
        friendsAdded++;
        waveRenderer.Flash(friendsAdded == friends.Count ? 0.75f : 0.25f, (float)e.boomPeriod);
        // Boom set hold from the assigned beat alone; one held friend is enough to make the shared
        // pulse a held one.
        waveRenderer.hold |= friends.Exists(static f => f.isHeldClap);
    }

    private static void FlattenPlainFriend(BeatOneshot e)
    {
        foreach (var buddy in e.subdivBuddies)
            if (buddy.friends?.Find(static f => f.pulseType == OneshotPulseType.Wave) is { } plain)
            {
                plain.assignedToWave?.Flatten();
                return;
            }
    }
}
