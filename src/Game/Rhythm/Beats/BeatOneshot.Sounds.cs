/*
 * Queues sounds with conductor.PlayBeat at the times AddBeatOneShot has worked out, and passes the
 * returned sources to Keep. PlayCue runs for every oneshot, PlayPausedHit replaces the usual hit
 * and build-up when a pause shifts the hit, and PlayHoldCue is added for a held beat. Times are
 * seconds from the start of the coming bar, so boomTime and chakTime must be final before these
 * methods run.
 */
namespace Zomvara;

// The sounds of a oneshot. All of them are scheduled when the beat is made.
public sealed partial class BeatOneshot
{
    /// <summary>
    /// How long before the undelayed hit the riser of a freezeshot starts. It is in seconds, so the
    /// tempo does not change it.
    /// </summary>
    private const float RiserSeconds = 0.74f;

    /// <summary>The low cue, the high cue, the rising sound and the cymbal of a freezeshot.</summary>
    public static ZVGameSoundData[] freezeshotSoundData =>
        Get(
            GameSoundType.FreezeshotSoundCueLow,
            GameSoundType.FreezeshotSoundCueHigh,
            GameSoundType.FreezeshotSoundRiser,
            GameSoundType.FreezeshotSoundCymbal
        );

    /// <summary>
    /// Keeps the order of freezeshotSoundData, because PlayBuildUp picks from either by index.
    /// </summary>
    public static ZVGameSoundData[] burnshotSoundData =>
        Get(
            GameSoundType.BurnshotSoundCueLow,
            GameSoundType.BurnshotSoundCueHigh,
            GameSoundType.BurnshotSoundRiser,
            GameSoundType.BurnshotSoundCymbal
        );

    /// <summary>Schedules each sound at its time. Of those that are over when a tag runs late, only the last one is heard, at once.</summary>
    public void PlayFreezeshotBurnshotSounds(ZVGameSoundData[] data, float[] soundTimes, AudioGroup? group, Row row)
    {
        // Negative while the bar is still ahead.
        var now = conductor.audioPos - conductor.startOfNextBar;
        for (var i = 0; i < data.Length; i++)
        {
            // With times 0, 1 and 2 and now at 1.2, the first sound is skipped, the second is
            // queued late and the third waits. The last entry has no successor, so it is not
            // skipped.
            if (i + 1 < data.Length && soundTimes[i] < now && soundTimes[i + 1] < now)
                continue;
            Keep(
                conductor.PlayBeat(
                    data[i].filename,
                    soundTimes[i],
                    data[i].volume * row.rowSoundVolMultiplier,
                    group,
                    data[i].minPitch,
                    data[i].maxPitch,
                    PanOf(data[i].pan)
                )
            );
        }
    }

    private static ZVGameSoundData[] Get(params ReadOnlySpan<GameSoundType> types)
    {
        var data = new ZVGameSoundData[types.Length];
        for (var i = 0; i < data.Length; i++)
            data[i] = ZVGameSounds.Get(types[i]);
        return data;
    }

    /// <summary>
    /// A custom sound still takes its volume, pitch and pan from the row.
    /// </summary>
    private void PlayCue(string customHitSound) =>
        Keep(
            conductor.PlayBeat(
                string.IsNullOrEmpty(customHitSound) ? row.rowSound : customHitSound,
                boomTime,
                row.rowSoundVolMultiplier,
                BeatSoundMixerGroup,
                row.rowSoundMinPitch,
                row.rowSoundMaxPitch,
                row.rowSoundPanAdjustedFor2P
            )
        );

    private void PlayPausedHit(float hit)
    {
        // The beat in hit leaves out the pause, while chakTime includes it: for a hit on beat 6
        // the sounds come at beats 5 and 7.
        Play("sndClapHitMassivePreEchoCut1", conductor.BeatToTime(hit - 1));
        Play("sndClapHitMassivePreEchoCut2", chakTime);

        void Play(string sound, float time) =>
            Keep(conductor.PlayBeat(sound, time, row.rowSoundVolMultiplier, HitSoundMixerGroup, 1, 1, row.rowSoundPanAdjustedFor2P));
    }

    private void PlayBuildUp(float start, float tick, float delay, float undelayedHit)
    {
        var data = freezeshot ? freezeshotSoundData : burnshotSoundData;
        // With start 0 and tick 1, a freezeshot with delay 0.5 has its second cue at beat 0.5, a
        // burnshot at beat 1.
        var second = conductor.BeatToTime(start + (freezeshot ? delay : tick));
        var third = freezeshot ? undelayedHit : boomTime;
        var riser = freezeshot ? undelayedHit - RiserSeconds : boomTime;
        // Four sounds fill six slots: low, high, high, riser, then low and cymbal together at the
        // hit. Both lists must keep the same order.
        PlayFreezeshotBurnshotSounds(
            [data[0], data[1], data[1], data[2], data[0], data[3]],
            [conductor.BeatToTime(start), second, third, riser, chakTime, chakTime],
            SpecialOneshotCuesMixerGroup,
            row
        );
    }

    private void PlayHoldCue(float time)
    {
        var data = ZVGameSounds.Get(GameSoundType.HoldshotSoundCue);
        Keep(
            conductor.PlayBeat(
                data.filename,
                time,
                data.volume * row.rowSoundVolMultiplier,
                SpecialOneshotCuesMixerGroup,
                data.minPitch,
                data.maxPitch,
                PanOf(data.pan)
            )
        );
    }
}
