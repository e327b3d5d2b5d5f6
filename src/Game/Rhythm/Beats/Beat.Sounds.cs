/*
 * Schedules the hit, hold and explosion sounds of a beat through the conductor, and collects their
 * sources in sounds. File and volume of a hit come from ZVGameSounds unless the row overrides
 * them. The mixer group of a hit depends on playerHitSoundsIndex, which must therefore be set
 * before the sound is scheduled. Explosions are also entered in a table on the conductor, through
 * which beats that explode together find each other.
 */
namespace Zomvara;

// The sounds of a beat. They are scheduled when the beat is made, and stop if it ends early.
public abstract partial class Beat
{
    /// <summary>
    /// Input times closer than this count as the same: 2.000 and 2.005 do, 2.000 and 2.020 don't.
    /// </summary>
    private const double SameTimeMargin = 0.01;

    protected readonly BeatSounds sounds = new();

    /// <summary>
    /// The choice follows the player the row is going to change into, not the current one. Whoever
    /// is neither P1 nor P2 gets the CPU sound.
    /// </summary>
    public virtual ZVGameSoundData hitSoundData =>
        ZVGameSounds.Get(
            row.GetPlayerWeAreGoingToChangeInto() switch
            {
                ZVPlayer.P1 => GameSoundType.ClapSoundP1Classic,
                ZVPlayer.P2 => GameSoundType.ClapSoundP2Classic,
                _ => GameSoundType.ClapSoundCPUClassic,
            }
        );

    protected virtual HoldSounds holdSounds => player == ZVPlayer.P2 ? HoldSounds.player2 : HoldSounds.player1;

    /// <summary>
    /// A row's override replaces file and volume together, while pitch and pan still come from
    /// hitSoundData.
    /// </summary>
    public string beatHitSound => row.rowSoundHitOverride != "" ? row.rowSoundHitOverride : hitSoundData.filename;
    public float beatHitSoundMultiplier => row.rowSoundHitOverride != "" ? row.rowSoundHitOverrideMultiplier : hitSoundData.volume;

    protected AudioGroup? BeatSoundMixerGroup => ZVUtils.GetMixerGroup(MixerPath.BeatsoundsRows[row.id]);
    protected static AudioGroup? SpecialOneshotCuesMixerGroup => ZVUtils.GetMixerGroup("SpecialOneshotCues");
    protected static AudioGroup? CountingVoiceMixerGroup => ZVUtils.GetMixerGroup("CountingVoice");

    protected AudioGroup? HitSoundMixerGroup =>
        ZVUtils.GetMixerGroup((player == ZVPlayer.P2 ? MixerPath.PlayerTwoHitSounds : MixerPath.PlayerOneHitSounds)[playerHitSoundsIndex]);

    /// <summary>
    /// Schedules the sound of the hit. If the same player has another beat at the same time with the same sound, it is heard only once.
    /// </summary>
    public void PlayHitSoundIfNoOthersPlaying(float time, bool fromSongStart, bool isReleaseSound)
    {
        var sound = beatHitSound;
        var plays = true;
        // The loop goes on after plays has become false, because a later beat in the list can
        // still set dontPlayMistakeSound, which matters even if this beat stays silent.
        foreach (var other in game.beats)
        {
            if (other == this || Math.Abs(other.inputTime - inputTime) >= SameTimeMargin)
                continue;
            // This compares the current players, but the test for mistakes compares the players
            // the rows are going to change into.
            if (gc.dontplaysametime && other.beatHitSound == sound && other.player == player)
                plays = false;
            // If a player misses several beats at once, only one of them makes the sound of a mistake.
            if (
                other is { isOver: false, unhittable: false }
                && other.row.GetPlayerWeAreGoingToChangeInto() == row.GetPlayerWeAreGoingToChangeInto()
            )
                dontPlayMistakeSound = true;
        }
        if (!plays || string.IsNullOrEmpty(sound))
            return;
        var data = hitSoundData;
        // PlayBeatFromSongStart is given no pitch or pan, so those of the entry have no effect on
        // that path.
        var source = fromSongStart
            ? conductor.PlayBeatFromSongStart(sound, time, beatHitSoundMultiplier, HitSoundMixerGroup)
            : conductor.PlayBeat(
                sound,
                time,
                beatHitSoundMultiplier,
                HitSoundMixerGroup,
                data.minPitch,
                data.maxPitch,
                ZVUtils.OverridePanFor2P(row, data.pan),
                isGameplayBeat: true
            );
        Keep(source);
        if (isReleaseSound && !fromSongStart)
            sounds.audsrcReleaseClap = source;
    }

    /// <summary>
    /// Schedules a roll for the time in which the beat is held, and a clap at its end. Both times are seconds from the start of the coming
    /// bar.
    /// </summary>
    public void PlayHeldClapSound(float holdStart, float holdEnd)
    {
        var (start, longEnd, shortStart, shortEnd) = holdSounds;
        // A hold shorter than the offset of the long end sound uses the short pair. With an offset
        // of 0.3, a hold from 1.0 to 1.25 is short, and one from 1.0 to 1.5 is not.
        var isShort = holdEnd - holdStart < ZVUtils.GetOffsetForSoundType(longEnd, 1);

        // PlayClap reads this index through HitSoundMixerGroup, so each value must be set before
        // its call; otherwise the roll or the clap would go to the wrong group.
        playerHitSoundsIndex = MixerPath.HoldStartIndex;
        sounds.audsrcDrumRoll = PlayClap(isShort ? shortStart : start, holdStart);
        // The source needs an absolute time: if the coming bar starts at 12.0 and holdEnd is 1.5,
        // the roll ends at 13.5.
        sounds.audsrcDrumRoll?.SetScheduledEndTime(conductor.startOfNextBar + holdEnd);
        playerHitSoundsIndex = MixerPath.HoldEndIndex;
        sounds.audsrcReleaseClap = PlayClap(isShort ? shortEnd : longEnd, holdEnd);

        AudioSource? PlayClap(GameSoundType type, float time)
        {
            // The type decides only which sound is played. Volume, pitch and pan are those of the
            // beat's hit sound, so changing that entry also changes holds.
            var data = hitSoundData;
            return Keep(
                conductor.PlayBeat(
                    type,
                    time,
                    HitSoundMixerGroup,
                    data.minPitch,
                    data.maxPitch,
                    ZVUtils.OverridePanFor2P(row, data.pan),
                    data.volume,
                    0,
                    isGameplayBeat: true
                )
            );
        }
    }

    /// <summary>Remembers a sound, so that it can be stopped with the beat.</summary>
    protected AudioSource? Keep(AudioSource? source)
    {
        // Null passes through, so a call that schedules a sound can be wrapped directly.
        if (source is not null)
            sounds.Add(source);
        return source;
    }

    protected float PanOf(float soundPan) => row.PanOf(soundPan);

    private void PlayExplosion()
    {
        // Counts the explosions already entered for this moment and stops them, so that only the
        // newest is heard. Entries whose source is gone still count. With file variations on, the
        // first explosion finds 0 and plays HeartExplosion, the second finds 1, and the third and
        // later ones play HeartExplosion3.
        var same = 0;
        foreach (var (source, time) in conductor.explosionAudioSources)
        {
            if (!ZVUtils.WithinSmallMargin(time, explodeTimeAbs))
                continue;
            if (source.Exists())
                source.Stop();
            same++;
        }
        var (type, group) = !gc.playExplosionFileVariations
            ? (GameSoundType.HeartExplosion, "HeartExplosionsParent")
            : same switch
            {
                0 => (GameSoundType.HeartExplosion, "HeartExplosion00"),
                1 => (GameSoundType.HeartExplosion2, "HeartExplosion01"),
                _ => (GameSoundType.HeartExplosion3, "HeartExplosion02"),
            };
        var data = ZVGameSounds.Get(type);
        var played = conductor.PlayAbs(
            data.filename,
            explodeTimeAbs,
            data.volume * game.currentLevel.heartExplodeMultiplier,
            isBeatSound: true,
            ZVUtils.GetMixerGroup(group),
            data.maxPitch,
            data.pan
        );
        if (played is null)
            return;
        sounds.Add(played);
        // Scales the pitch the source already has instead of replacing it.
        if (gc.playExplosionPitchVariations)
            played.pitch *= row.rowExplosionPitch;
        // Entered only after the loop above, which would otherwise stop and count this beat's own
        // sound.
        conductor.explosionAudioSources[played] = explodeTimeAbs;
    }
}
