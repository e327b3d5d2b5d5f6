using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The beat of a classic row. Its pulses light up the six boxes one after the other, and the seventh is the hit. All pulses and sounds are
/// scheduled when the bar is prepared. Later the beat tells the boxes which one is lit.
/// </summary>
public sealed partial class BeatClassic : Beat
{
    /// <summary>A pulse with this number ends the beat without a hit.</summary>
    public const int DestroyBeatNumber = -99;
    private const int HitNumber = 7;

    /// <summary>The time of the hit for beats that have none.</summary>
    private const double Never = 99999;
    private const int PauseBeat = 6;

    public float defaultTick;
    public float swing;
    public float offset;
    public float tick;
    public SwingBeatType swingType;
    public List<SingleBeat> beats = [];
    public BeatboxStatus[] beatboxStatuses = new BeatboxStatus[Row.BeatboxCount];

    /// <summary>The position of the last pulse that has passed; -1 before the first one.</summary>
    public int currentActivatedArrayPosition = -1;

    /// <summary>
    /// The number of that pulse; 0 before the first one, -1 while one is held, <see cref="DestroyBeatNumber"/> at the end.
    /// </summary>
    public int currentBeatbox;
    public bool justPulsed;
    public bool shouldHeldbeatPulseBeAlt;
    public LevelEvent_AddFreeTimeBeat? freeTimeEvent;
    public bool firstFreeTimeExecuted;
    public bool shouldCallRefresh;

    public BeatClassic(int rowID)
        : base(rowID) => specialRowToTransferHitTo = row.transferTarget;

    /// <summary>Makes pulses at equal distances. The last one is the hit, even if there are fewer than seven.</summary>
    public BeatClassic Add7BeatsClassic(
        float startbeat,
        float tick,
        SwingBeatType swingType,
        float customswing,
        float holdTimeInCrotchets,
        int syncoBeat,
        float syncoSwing,
        int length,
        SoundData? customBeatsound
    )
    {
        this.tick = defaultTick = tick;
        this.swingType = swingType;
        swing = customswing;
        offset = conductor.BeatToTime(startbeat);
        length = Math.Clamp(length, 1, HitNumber); // a level's file can ask for any number
        var numbers = new int[length];
        var times = new float[length];
        var releases = new float[length];
        for (var i = 0; i < length; i++)
        {
            var position = PulseBeat(i, startbeat, tick, swingType, swing, syncoBeat, syncoSwing);
            numbers[i] = i - length + 1 + HitNumber;
            times[i] = conductor.BeatToTime(position);
            releases[i] = conductor.BeatToTime(position + holdTimeInCrotchets);
            if (!game.currentLevel.pauseOn7thBeat || times[i] < PauseBeat * conductor.crotchet)
                continue;
            // The level pauses before the seventh beat: everything after the pause comes one beat later.
            times[i] += conductor.crotchet;
            releases[i] += conductor.crotchet;
        }
        return Add7BeatsFreetimeFlexible(
            numbers,
            times,
            releases,
            playerDrives7thBeat: false,
            isLenientMargins: false,
            syncoBeat,
            customBeatsound
        );
    }

    /// <summary>On which beat of the bar a pulse comes, from 0. The first pulse has the number 0.</summary>
    public static float PulseBeat(int i, float startbeat, float tick, SwingBeatType swingType, float swing, int syncoBeat, float syncoSwing)
    {
        var position = tick * i + startbeat;
        var nextPosition = tick * (i + 1) + startbeat;
        var odd = i % 2 == 1;
        var swung = swingType switch
        {
            SwingBeatType.SwingSimpleThird when odd => nextPosition - 1 / 3f,
            SwingBeatType.SwingSimpleQuarter when odd => nextPosition - 0.25f,
            // For older levels, the swing counts from the start of the bar and not from the first pulse.
            SwingBeatType.SwingCustom when MathF.Round(startbeat / tick + i) % 2 == 1 => nextPosition - swing,
            SwingBeatType.SwingCustomNew or SwingBeatType.SwingSimpleCustom when odd => nextPosition - swing,
            SwingBeatType.SwingCustomReverse => odd ? nextPosition : nextPosition + tick - swing,
            SwingBeatType.SwingDefineSpacing when odd => position + swing,
            _ => position,
        };
        return syncoBeat is >= 0 and < Row.BeatboxCount && i > syncoBeat ? swung - tick * (syncoSwing > 0 ? syncoSwing : 0.5f) : swung;
    }

    /// <summary>Makes seven pulses at given times, in seconds from the start of the song at normal speed.</summary>
    public BeatClassic Add7BeatsFreetime(float[] arrTimes, bool playerDrives7thBeat, bool isLenientMargins)
    {
        var barStart = conductor.startOfNextBar - conductor.startOfSong;
        var times = new float[HitNumber];
        for (var i = 0; i < HitNumber; i++)
            times[i] = (float)(arrTimes[i] / ZVTime.speed - barStart);
        return Add7BeatsFreetimeFlexible([1, 2, 3, 4, 5, 6, 7], times, null, playerDrives7thBeat, isLenientMargins, -1, null);
    }

    /// <summary>
    /// Makes any pulses at given times, in seconds from the start of the coming bar. A pulse with a release time is held until then.
    /// </summary>
    public BeatClassic Add7BeatsFreetimeFlexible(
        int[] arrBeatboxNumbers,
        float[] arrTimesFromStartOfBar,
        float[]? arrTimesReleaseFromStartOfBar,
        bool playerDrives7thBeat,
        bool isLenientMargins,
        int syncoBeat,
        SoundData? customBeatsound
    )
    {
        var level = game.currentLevel;
        var times = arrTimesFromStartOfBar;
        var releases = arrTimesReleaseFromStartOfBar ?? times;
        bomb = level.bombBeats && arrBeatboxNumbers.Length > 0 && arrBeatboxNumbers[0] == HitNumber;
        for (var k = 0; k < times.Length; k++)
        {
            // A level's file can let a hold end before it begins.
            releases[k] = MathF.Max(releases[k], times[k]);
            if (ZVUtils.WithinSmallMargin(times[k], releases[k]))
                continue;
            if (arrBeatboxNumbers[k] == HitNumber)
                isHeldClap = true;
            else
                hasHeldPulses = true;
        }
        this.playerDrives7thBeat = playerDrives7thBeat || level.playerDrives7thBeat;
        this.isLenientMargins = isLenientMargins || this.playerDrives7thBeat;
        inputTimeSansCalibration = Never;
        tick = MathF.Min(tick, 1);

        var barStart = conductor.startOfNextBar;
        for (var k = 0; k < times.Length; k++)
        {
            var last = k == times.Length - 1;
            beats.Add(
                new SingleBeat
                {
                    beatboxNumber = arrBeatboxNumbers[k],
                    timeAbs = barStart + times[k],
                    timeReleaseAbs = barStart + releases[k],
                    timeToNextBeat = last ? 0 : times[k + 1] - releases[k],
                    timeToNextBeatExcludingHold = last ? 0 : times[k + 1] - times[k],
                }
            );
        }
        BananaBeatsCalculation();
        var explosionBase = Never;
        for (var k = 0; k < times.Length; k++)
        {
            var number = arrBeatboxNumbers[k];
            if (number == DestroyBeatNumber)
                break;
            SchedulePulse(k, times, releases, syncoBeat, customBeatsound);
            if (number == HitNumber)
                explosionBase = ScheduleHit(k, times[k], releases[k]);
        }
        SetHeartExplosion(explosionBase - barStart);
        return this;
    }

    /// <summary>Sets when the heart explodes after a hit at this time, in seconds from the start of the bar.</summary>
    public void SetHeartExplosion(double hittimeFSAB)
    {
        var level = game.currentLevel;
        var time = hittimeFSAB + level.crotchetsToExplode * conductor.crotchet;
        if (level.heartExplodeType == HeartExplodeType.GatherAndCeil)
            time = ZVUtils.CeilToNearestMultiple((float)time, conductor.crotchet);
        explodeTimeAbs = conductor.startOfNextBar + time;
    }

    public override void OnFrame()
    {
        if (dead)
            return;
        if (hasHeldPulses)
            UpdateBeatboxStatuses();
        else
            UpdateCurrentBeatbox();
        base.OnFrame();
    }

    public override void OnFrameEnd()
    {
        if (shouldCallRefresh && row.ent is { } drawn)
        {
            foreach (var box in drawn.classicRowController.beatboxes)
                if (!box.beatboxRefreshedThisFrame)
                    box.RefreshPulseStatus();
            shouldCallRefresh = false;
        }
        base.OnFrameEnd();
    }

    public override void MoveBackBy(double time)
    {
        base.MoveBackBy(time);
        foreach (var pulse in beats)
        {
            pulse.timeAbs -= time;
            pulse.timeReleaseAbs -= time;
        }
    }

    protected override void ClearLook()
    {
        Array.Fill(beatboxStatuses, BeatboxStatus.Flat);
        RefreshBoxes();
    }

    private double ScheduleHit(int k, float time, float release)
    {
        inputTimeSansCalibration = beats[k].timeAbs;
        if (isHeldClap)
            releaseTimeSansCalibration = beats[k].timeReleaseAbs;
        if (GC.d_auto7th && !playerDrives7thBeat)
        {
            PlayHitSoundIfNoOthersPlaying(time, fromSongStart: false, isReleaseSound: false);
            if (isHeldClap)
                PlayHeldClapSound(time, release);
        }
        return isHeldClap ? releaseTimeSansCalibration : inputTimeSansCalibration;
    }

    private void RefreshBoxes()
    {
        if (row.ent is not { } drawn)
            return;
        foreach (var box in drawn.classicRowController.beatboxes)
            box.RefreshPulseStatus();
    }

    private void UpdateCurrentBeatbox()
    {
        if (row.id >= game.rows.Length)
            return;
        var passed = PassedPulses();
        justPulsed = passed - 1 != currentActivatedArrayPosition;
        currentActivatedArrayPosition = passed - 1;
        var boxBefore = currentBeatbox;
        currentBeatbox = passed == 0 ? 0 : beats[passed - 1].beatboxNumber;
        if (currentBeatbox == DestroyBeatNumber)
        {
            DestroyBeat(killSounds: false, evenIfHalfwayPlaying: true, cutHeldSounds: true);
            return;
        }
        // Here the press of the player lights up the seventh box, not the time.
        if (playerDrives7thBeat)
            currentBeatbox = Math.Min(currentBeatbox, Row.BeatboxCount);
        if (currentBeatbox == boxBefore && !justPulsed)
            return;
        if (freeTimeEvent is not null && !hasHeldPulses && !FreeTimeEventAllows())
            return;
        shouldCallRefresh = true;
    }

    /// <summary>How many pulses have passed. If some are held, a skipped box counts only when the next played one is reached.</summary>
    private int PassedPulses()
    {
        var now = conductor.visualPos;
        int passed = 0,
            skipped = 0;
        foreach (var pulse in beats)
        {
            if (now <= pulse.timeAbs)
                break;
            if (hasHeldPulses && IsSkipped(pulse.beatboxNumber))
                skipped++;
            else
            {
                passed = passed + skipped + 1;
                skipped = 0;
            }
        }
        return passed;
    }

    private bool IsSkipped(int number) =>
        number is >= 1 and <= Row.BeatboxCount && row.ent?.classicRowController.beatboxes[number - 1].pulseMode == 'x';

    /// <summary>An event in free time has conditions. They are checked at its own pulse, and decide whether the beat is played.</summary>
    private bool FreeTimeEventAllows()
    {
        if (firstFreeTimeExecuted && currentBeatbox != freeTimeEvent!.pulse + 1)
            return true;
        firstFreeTimeExecuted = freeTimeEvent!.CheckConditionals();
        if (firstFreeTimeExecuted)
            return true;
        foreach (var pulse in beats)
            if (pulse.audioSource.Exists())
                pulse.audioSource.volume = 0;
        DestroyBeat(killSounds: true, evenIfHalfwayPlaying: true, cutHeldSounds: true);
        return false;
    }

    private void UpdateBeatboxStatuses()
    {
        var now = conductor.visualPos;
        Span<BeatboxStatus> before = stackalloc BeatboxStatus[Row.BeatboxCount];
        beatboxStatuses.CopyTo(before);
        Array.Fill(beatboxStatuses, BeatboxStatus.Flat);
        var rolling = false;
        foreach (var pulse in beats)
        {
            if (pulse.beatboxNumber is < 1 or > Row.BeatboxCount || IsSkipped(pulse.beatboxNumber))
                continue;
            if (now <= pulse.timeAbs || now >= pulse.timeReleaseAbs)
                continue;
            beatboxStatuses[pulse.beatboxNumber - 1] = BeatboxStatus.Rolling;
            rolling = true;
        }
        if (!rolling)
        {
            // The boxes must notice the end of a held pulse, even if the number stays the same.
            if (currentBeatbox == -1)
                shouldCallRefresh = true;
            UpdateCurrentBeatbox();
            return;
        }
        currentBeatbox = -1;
        if (!before.SequenceEqual(beatboxStatuses))
            shouldCallRefresh = true;
    }

    /// <summary>Decides from the rhythm to which side each box leans.</summary>
    private void BananaBeatsCalculation()
    {
        const double SameGap = 0.01;
        if (beats.Count < 3)
            return;
        var counts = beats
            .Select(static b => Math.Round(b.timeToNextBeat, 3))
            .Where(static gap => gap != 0)
            .CountBy(static gap => gap)
            .ToList();
        if (counts.Count == 0)
            return;
        var most = counts.Max(static c => c.Value);
        var gaps = counts.Where(c => beats.Count <= 4 || c.Value == most).Select(static c => c.Key).OrderDescending().ToArray();
        var typical = gaps[gaps.Length / 2];

        int lastRelease = -1,
            evenRun = 0;
        for (var k = 0; k < beats.Count - 1; k++)
        {
            var difference = beats[k].timeToNextBeat - typical;
            if (difference > SameGap)
            {
                beats[k].bend = BananaBend.Pull;
                beats[k + 1].bend = BananaBend.Release;
                lastRelease = k + 1;
                evenRun = 0;
            }
            else if (difference < -SameGap)
            {
                beats[k].bend = BananaBend.ReleaseNoSpring;
                if (k > 0 && beats[k - 1].bend != BananaBend.ReleaseNoSpring)
                    beats[k - 1].bend = BananaBend.Pull;
                evenRun = 0;
            }
            else if (++evenRun > 1 && lastRelease >= 0)
                beats[lastRelease].bend = BananaBend.Straight;
        }
        for (var k = 1; k < beats.Count - 1; k++)
            if (beats[k].bend != (k % 2 == 1 ? BananaBend.Pull : BananaBend.Release))
                return;
        beats[0].bend = ZVUtils.WithinSmallMargin(beats[0].timeAbs, beats[0].timeReleaseAbs)
            ? BananaBend.ReleaseNoSpring
            : BananaBend.Release;
    }
}
