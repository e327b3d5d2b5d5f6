/*
 * Schedules what is heard of each pulse of a classic beat, before the pulse is due.
 * Add7BeatsFreetimeFlexible fills the list of pulses and sets the flags for bombs, holds and
 * player timing, then calls SchedulePulse once per pulse in order, up to a pulse that ends the
 * beat. SchedulePulse drops late or hidden pulses and picks a plain sound or a held pair; a
 * counting voice and a syncopation cue may come on top. Times passed as arguments count from the
 * start of the bar, while those stored in the pulses are absolute.
 */
namespace Zomvara;

// The sounds of a classic beat. All of them are scheduled when the beat is made.
public sealed partial class BeatClassic
{
    private const float SyncoPitchBefore = 0.8333f;
    private const float SyncoPitchAfter = 1.2233f;

    /// <summary>A tag can place a beat of which some pulses are over. These are silent: otherwise, they would all sound at once.</summary>
    private const double SecondsUntilOver = 0.15;

    private readonly record struct HeldPulseSounds(GameSoundType Start, GameSoundType End, GameSoundType ShortEnd);

    // The sounds of held pulses. Player 2 has sounds of its own, and every second pulse sounds different.
    private static readonly HeldPulseSounds[] heldPulseSounds =
    [
        new(GameSoundType.PulseSoundHoldStart, GameSoundType.PulseSoundHoldEnd, GameSoundType.PulseSoundHoldShortEnd),
        new(GameSoundType.PulseSoundHoldStartAlt, GameSoundType.PulseSoundHoldEndAlt, GameSoundType.PulseSoundHoldShortEndAlt),
        new(GameSoundType.PulseSoundHoldStartP2, GameSoundType.PulseSoundHoldEndP2, GameSoundType.PulseSoundHoldShortEndP2),
        new(GameSoundType.PulseSoundHoldStartAltP2, GameSoundType.PulseSoundHoldEndAltP2, GameSoundType.PulseSoundHoldShortEndAltP2),
    ];

    /// <summary>Every second pulse sounds a little lower. The player can set how much.</summary>
    public static float GetAlternatingBeatPitchMultiplier(int i) =>
        i % 2 == 1 != scrConductor.BeatsoundPitchMode ? scrConductor.BeatsoundPitchVarianceMultiplier : 1;

    /// <summary>
    /// The index i is the position in the beat and beatNumber is the box, which differ in short
    /// beats: with five pulses, i = 0 is box 3 and i = 4 is box 7. Alternating pitch follows i, the
    /// choice of sound follows beatNumber.
    /// </summary>
    public void MakeNonHeldBeatSound(
        float[] times,
        int i,
        int beatNumber,
        float gainMultiplier,
        SoundData? customBeatsound,
        float syncoPitch
    )
    {
        var sound = customBeatsound ?? row.pulseSounds[beatNumber - 1];
        var pitch = GetAlternatingBeatPitchMultiplier(i) * syncoPitch;
        var source = Keep(
            conductor.PlayBeat(
                sound.conductorFilename,
                times[i],
                sound.volumePercentage * gainMultiplier,
                BeatSoundMixerGroup,
                sound.minPitchPercentage * pitch,
                sound.maxPitchPercentage * pitch,
                PanOf(sound.panPercentage),
                isGameplayBeat: true
            )
        );
        if (source is null)
            return;
        // FreeTimeEventAllows later mutes the pulse through this reference if the event's
        // conditions fail.
        beats[i].audioSource = source;
        // This tests the position, so in a short beat the raised pulse is the first one placed,
        // whatever its box.
        if (gc.beatSoundMode == BeatSoundMode.HighPitchOnFirstBeat && i == 0)
        {
            source.pitch *= gc.beat_firstBeatPitch;
            source.volume *= gc.beat_firstBeatVolume;
        }
        else if (gc.beatSoundMode == BeatSoundMode.CustomPitchForEachBeat)
        {
            source.pitch *= gc.beat_customBeatPitches[beatNumber - 1];
            source.volume *= gc.beat_customBeatVolumes[beatNumber - 1];
        }
    }

    private void SchedulePulse(int k, float[] times, float[] releases, int syncoBeat, SoundData? customBeatsound)
    {
        // Leaving here also drops the count and the cue of the pulse.
        if (conductor.visualPos - beats[k].timeAbs > SecondsUntilOver)
            return;
        var number = beats[k].beatboxNumber;
        // The hit is heard unless the player decides its time, since that time isn't known yet.
        // The other pulses follow the row's pattern, and a bomb silences them all.
        var isHeard = !bomb && (number == HitNumber ? !playerDrives7thBeat : row.show[number - 1]);
        if (!isHeard)
        {
            // With this setting, a hidden pulse still sounds at its own gain, but without
            // syncopation pitch, count or cue.
            if (!hasHeldPulses && Persistence.GetAudibleSkipBeats())
                MakeNonHeldBeatSound(times, k, number, gc.beat_audibleSkipBeatGainMultiplier, customBeatsound, 1);
            return;
        }
        var synco = syncoBeat is >= 0 and < Row.BeatboxCount;
        var syncoPitch = 1f;
        // With syncoBeat 2, pulses 0 to 2 sound lower and pulses 3 to 6 higher. Only beats without
        // held pulses use this pitch.
        if (synco && game.currentLevel.useSyncoPitchShift)
            syncoPitch = k <= syncoBeat ? SyncoPitchBefore : SyncoPitchAfter;
        // A held hit makes no pulse sound below; ScheduleHit deals with it.
        var held = !ZVUtils.WithinSmallMargin(times[k], releases[k]);
        if (!hasHeldPulses)
            MakeNonHeldBeatSound(times, k, number, 1, customBeatsound, syncoPitch);
        else if (!held)
        {
            // A short pulse among held ones uses the row's own sound, even if a custom one was
            // given.
            var sound = row.pulseSounds[number - 1];
            var pitch = GetAlternatingBeatPitchMultiplier(k);
            Keep(
                conductor.PlayBeat(
                    sound.conductorFilename,
                    times[k],
                    sound.volumePercentage,
                    BeatSoundMixerGroup,
                    sound.minPitchPercentage * pitch,
                    sound.maxPitchPercentage * pitch,
                    sound.panPercentage,
                    isGameplayBeat: true
                )
            );
        }
        else if (number != HitNumber)
            PlayHeldPulse(k, times[k], releases[k]);
        if (game.nurseCount || row.rowCountingVoiceEnabled)
            Count(number, times[k]);
        if (synco)
            PlaySyncoCue(k, times[k], syncoBeat);
    }

    private void PlayHeldPulse(int k, float time, float release)
    {
        // The alternation restarts with the first pulse and then flips on each call, so it counts
        // the held pulses that are played, not positions.
        if (k == 0)
            shouldHeldbeatPulseBeAlt = scrConductor.BeatsoundPitchMode;
        var secondPlayer = row.GetPlayerWeAreGoingToChangeInto() == ZVPlayer.P2;
        // Player 1 uses entries 0 and 1, player 2 entries 2 and 3; the odd ones are the
        // alternates.
        var types = heldPulseSounds[(secondPlayer ? 2 : 0) + (shouldHeldbeatPulseBeAlt ? 1 : 0)];
        // The square root makes the shift milder than for plain pulses: a multiplier of 0.81
        // becomes 0.9.
        var pitch = shouldHeldbeatPulseBeAlt ? MathF.Sqrt(scrConductor.BeatsoundPitchVarianceMultiplier) : 1;
        shouldHeldbeatPulseBeAlt = !shouldHeldbeatPulseBeAlt;
        // A hold shorter than the offset of the normal end sound gets the short ending instead.
        var isShort =
            release - time
            < ZVUtils.GetOffsetForSoundType(secondPlayer ? GameSoundType.PulseSoundHoldEndP2 : GameSoundType.PulseSoundHoldEnd, 1);

        var start = Play(types.Start, time);
        // The end time must be absolute, so it comes from the stored pulse and not from the
        // release argument.
        start?.SetScheduledEndTime(beats[k].timeReleaseAbs);
        Play(isShort ? types.ShortEnd : types.End, release);

        AudioSource? Play(GameSoundType type, float at)
        {
            var source = Keep(
                conductor.PlayBeat(
                    type,
                    at,
                    BeatSoundMixerGroup,
                    row.rowSoundMinPitch * pitch,
                    row.rowSoundMaxPitch * pitch,
                    PanOf(ZVGameSounds.Get(type).pan),
                    row.rowSoundVolMultiplier,
                    0,
                    isGameplayBeat: true
                )
            );
            if (source is not null)
                sounds.AddHeldPulse(source);
            return source;
        }
    }

    private void Count(int number, float time)
    {
        if (game.nurseCount)
            row.SetCountingSounds(CountingVoiceSource.QoruCount, 1);
        // A number for which the row has no counting sound stays silent.
        if (row.countingSounds.ElementAtOrDefault(number - 1) is not { } sound)
            return;
        // A pan of zero counts as unset and gives way to the row's pan.
        var pan = sound.panPercentage != 0 ? sound.panPercentage : row.rowSoundPanAdjustedFor2P;
        Keep(
            conductor.PlayBeat(
                sound.conductorFilename,
                time,
                sound.volumePercentage,
                CountingVoiceMixerGroup,
                sound.minPitchPercentage,
                sound.maxPitchPercentage,
                pan,
                isGameplayBeat: true
            )
        );
    }

    private void PlaySyncoCue(int k, float time, int syncoBeat)
    {
        var cue = row.syncoStyle == SyncoStyle.Chirp ? ChirpCue(k, syncoBeat) : BeepCue(k, syncoBeat);
        if (cue is null)
            return;
        Keep(
            conductor.PlayBeat(
                cue,
                time,
                row.rowSoundVolMultiplier * row.syncoVolume,
                ZVUtils.GetMixerGroup("CuesoundsParent"),
                row.syncoPitch,
                row.syncoPitch,
                row.rowSoundPanAdjustedFor2P,
                isGameplayBeat: true
            )
        );
    }

    private static string? ChirpCue(int pulse, int syncoBeat)
    {
        // This test comes first, so if the syncopation is on pulse 0, the pull sound replaces the
        // first-pulse sound.
        if (pulse == syncoBeat)
            return GC.SyncoPullSound;
        if (pulse == syncoBeat + 1)
            return GC.SyncoReleaseSound;
        return pulse == 0 ? GC.SyncoFirstPulseSound : null;
    }

    private static string? BeepCue(int pulse, int syncoBeat)
    {
        // Position 6 is the seventh pulse. It is tested first, so with syncoBeat 5 the high beep
        // wins over the middle one.
        if (pulse == HitNumber - 1)
            return GC.SyncopationBeepHighSound;
        if (pulse == syncoBeat + 1)
            return GC.SyncopationBeepMidSound;
        // With syncoBeat 3, the low beep comes on pulses 0 and 2, the middle one on 4 and the high
        // one on 6.
        return pulse % 2 == 0 && pulse <= syncoBeat ? GC.SyncopationBeepLowSound : null;
    }
}
