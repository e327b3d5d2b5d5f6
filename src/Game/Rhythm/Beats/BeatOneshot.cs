namespace Zomvara;

/// <summary>
/// The beat of a oneshot row: a cue that runs along the row as a wave, and the hit one tick later. A freezeshot stops the wave and delays
/// the hit. Times are seconds from the start of the coming bar; names with "Abs" mean times of the sound clock.
/// </summary>
public sealed partial class BeatOneshot : Beat
{
    private const float MinTickWithRush = 0.1f;
    private const float WaveOffsetScale = 1.33f;
    private const float PolygonTurnDegrees = 60;
    private const int PauseBeat = 6;

    /// <summary>How far the wave has come. At 2 it is flat again.</summary>
    public int phase;
    public float boomTime;
    public float chakTime;
    public float rushTime;
    public float rushAnimDuration;
    public double boomTimeAbs;
    public double rushTimeAbs;
    public double chakTimeAbs;
    public OneshotPulseType pulseType;
    public OneshotFriendGroup friendGroup;

    /// <summary>All beats that belong to the same divided cue, including this one.</summary>
    public List<BeatOneshot> subdivBuddies = [];
    public bool freezeshot;
    public bool secondSubdivisionOrLater;

    /// <summary>This beat has scheduled the hit for its group.</summary>
    public bool addedBeatEvent;
    public bool skipToFlatAnim;
    public bool weightWasReduced;
    public float tick;
    public ZVWave? assignedToWave;
    public int subdivCount = 1;
    public int subdivIndex;
    public float waveOffset;
    public float polygonRotation;

    public BeatOneshot(int rowID)
        : base(rowID) => playerHitSoundsIndex = MixerPath.OneshotIndex;

    public double boomPeriod => (rushTimeAbs - boomTimeAbs) / 2;
    public double wavePeriod => chakTimeAbs - boomTimeAbs;
    public List<BeatOneshot>? friends => friendGroup.friends;
    public bool isPolygon => pulseType is OneshotPulseType.Square or OneshotPulseType.Triangle;

    public override ZVGameSoundData hitSoundData =>
        ZVGameSounds.Get(
            row.GetPlayerWeAreGoingToChangeInto() switch
            {
                ZVPlayer.P1 => GameSoundType.ClapSoundP1Oneshot,
                ZVPlayer.P2 => GameSoundType.ClapSoundP2Oneshot,
                _ => GameSoundType.ClapSoundCPUOneshot,
            }
        );

    protected override HoldSounds holdSounds => HoldSounds.oneshot;

    /// <param name="boomStartBeat">The beat of the event, counted from 0 at the start of the bar.</param>
    /// <param name="tick">Crotchets from the cue to the hit.</param>
    /// <param name="delay">For how many crotchets a freezeshot waits.</param>
    /// <param name="delayBeatOffset">How many crotchets the cue comes after the event.</param>
    /// <param name="visualFreezeBeatOverride">Above 0, the beat on which the wave freezes, counted from the offset.</param>
    /// <param name="holdCueOffset">How many crotchets before the cue of a held oneshot a second cue sounds.</param>
    public BeatOneshot AddBeatOneShot(
        float boomStartBeat,
        float tick,
        OneshotPulseType pulseType,
        string customHitSound,
        float delay,
        float delayBeatOffset,
        float visualFreezeBeatOverride,
        int subdivCount,
        int subdivIndex,
        bool isBurnshot,
        float holdDuration,
        float holdCueOffset
    )
    {
        subdivCount = Math.Max(1, subdivCount);
        this.tick = tick;
        this.pulseType = pulseType;
        this.subdivCount = subdivCount;
        this.subdivIndex = subdivIndex;
        waveOffset = (subdivCount - subdivIndex - 1) / (float)subdivCount / WaveOffsetScale;
        if (subdivCount > 1)
            polygonRotation = subdivIndex / (subdivCount - 1f) * PolygonTurnDegrees;
        freezeshot = delay > 0;
        secondSubdivisionOrLater = subdivIndex > 0;

        var start = boomStartBeat;
        var boom = boomStartBeat + delayBeatOffset;
        var hit = boom + tick + delay;
        boomTime = conductor.BeatToTime(boom);
        chakTime = conductor.BeatToTime(hit);
        var undelayedHit = conductor.BeatToTime(boom + tick);
        var holdEnd = conductor.BeatToTime(hit + MathF.Max(0, holdDuration));
        rushAnimDuration = MathF.Min(MaxRushSeconds, conductor.DurationBeatsToTime(boom, tick) / 2);
        rushTime = (isBurnshot ? chakTime : undelayedHit) - rushAnimDuration;
        hasHeldPulses = isHeldClap = holdDuration > 0;
        var paused = PauseBeforeSeventhBeat(ref holdEnd);

        var barStart = conductor.startOfNextBar;
        boomTimeAbs = barStart + boomTime;
        chakTimeAbs = barStart + chakTime;
        rushTimeAbs = barStart + rushTime;
        explodeTimeAbs = barStart + holdEnd + conductor.crotchet * game.currentLevel.crotchetsToExplode;
        PlayCue(customHitSound);
        inputTimeSansCalibration = barStart + chakTime;
        releaseTimeSansCalibration = barStart + holdEnd;

        JoinFriends(boom, undelayedHit, delay);
        if (row.ent is { } drawn)
        {
            if (!unhittable && friends?.Exists(static f => f.addedBeatEvent) is not true)
            {
                addedBeatEvent = true;
                scrExecuteOnCertainBeat.Add(() => drawn.beatsLeftToHit++, start);
                scrExecuteOnCertainBeat.Add(() => drawn.beatsLeftToHit--, hit);
            }
            scrExecuteOnCertainBeat.Add(() => drawn.SwitchRowTypeAppearance(RowType.Oneshot), start);
        }
        if (paused)
            PlayPausedHit(hit);
        else
        {
            PlayHitSoundIfNoOthersPlaying(chakTime, fromSongStart: false, isReleaseSound: false);
            if (!secondSubdivisionOrLater && (freezeshot || isBurnshot))
                PlayBuildUp(start, tick, delay, undelayedHit);
            if (row.ent is not null && !secondSubdivisionOrLater)
            {
                if (freezeshot)
                    ScheduleIce(start, boom, tick, delay);
                else if (isBurnshot)
                    ScheduleFire(start, boom, tick);
            }
        }
        if (freezeshot && row.ent is not null)
        {
            var freeze = visualFreezeBeatOverride > 0 ? delayBeatOffset + visualFreezeBeatOverride : boom + tick;
            At(freeze, static (row, _) => SetWavesFrozen(row, frozen: true));
            At(freeze + delay, static (row, _) => SetWavesFrozen(row, frozen: false));
        }
        if (isHeldClap)
        {
            PlayHeldClapSound(chakTime, holdEnd);
            PlayHoldCue(conductor.BeatToTime(boom - holdCueOffset));
        }
        skipToFlatAnim = tick <= MinTickWithRush;
        if (skipToFlatAnim)
            phase = 2;
        return this;
    }

    /// <summary>Only short oneshots without special effects leave shadows behind their wave.</summary>
    public bool ShouldHaveShadows() =>
        tick > 0 && !friendGroup.hasFreezeshot && !isPolygon && chakTimeAbs - boomTimeAbs < gc.minOneshotLengthForShadows;

    /// <summary>Adds this beat to the list that all beats of a divided cue share.</summary>
    public void JoinBuddies(List<BeatOneshot> buddies)
    {
        buddies.Add(this);
        subdivBuddies = buddies;
    }

    public override void KillSubdivBuddyWeights()
    {
        foreach (var buddy in subdivBuddies)
        {
            if (buddy.weightWasReduced)
                continue;
            buddy.weight *= game.currentLevel.subdivisionMissWeight;
            buddy.weightWasReduced = true;
        }
    }

    public override void MoveBackBy(double time)
    {
        base.MoveBackBy(time);
        chakTimeAbs -= time;
        boomTimeAbs -= time;
        rushTimeAbs -= time;
    }

    private static float MaxRushSeconds => game.animationRush.duration / game.animationRush.timeScale;

    /// <summary>Some levels pause before the seventh beat. What comes after the pause is one beat later.</summary>
    private bool PauseBeforeSeventhBeat(ref float holdEnd)
    {
        var pauseAt = PauseBeat * conductor.crotchet;
        if (!game.currentLevel.pauseOn7thBeat || boomTime >= pauseAt)
            return false;
        if (rushTime >= pauseAt)
            rushTime += conductor.crotchet;
        if (chakTime < pauseAt)
            return false;
        chakTime += conductor.crotchet;
        holdEnd += conductor.crotchet;
        return true;
    }

    private void JoinFriends(float boom, float undelayedHit, float delay)
    {
        var all = game
            .beats.OfType<BeatOneshot>()
            .Where(b => b.row == row && ZVUtils.WithinSmallMargin(b.inputTimeSansCalibration, inputTimeSansCalibration))
            .ToList();
        // Only one beat of the group has to be hit: a held one if there is one, otherwise one that was there before.
        BeatOneshot? hittable = null;
        foreach (var friend in all)
        {
            if (isHeldClap)
                hittable = this;
            else if (friend.isHeldClap)
                hittable = friend;
            else
                hittable ??= friend;
            friend.subdivCount = subdivCount;
            friend.subdivIndex = subdivIndex;
            friend.friendGroup.friends ??= [friend];
            friendGroup = friend.friendGroup;
        }
        if (freezeshot)
        {
            friendGroup.hasFreezeshot = true;
            friendGroup.delay = delay;
        }
        else if (friendGroup.hasFreezeshot)
        {
            // The wave of this beat rushes to the end together with that of the freezeshot.
            rushAnimDuration = MathF.Min(MaxRushSeconds, conductor.DurationBeatsToTime(boom, tick - friendGroup.delay) / 2);
            rushTime = undelayedHit - conductor.DurationBeatsToTime(boom, friendGroup.delay) - rushAnimDuration;
            rushTimeAbs = conductor.startOfNextBar + rushTime;
        }
        if (all.Count == 0)
            return;
        foreach (var friend in all)
        {
            if (!game.currentLevel.oldSubdivFriendBehavior && friend.waveOffset != waveOffset)
            {
                if (waveOffset == 0)
                    waveOffset = friend.waveOffset;
                else if (friend.waveOffset == 0)
                    friend.waveOffset = waveOffset;
            }
            friend.unhittable = friend != hittable;
        }
        unhittable = this != hittable;
        friendGroup.friends!.Add(this);
    }
}
