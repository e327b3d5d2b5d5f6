/*
 * Plays a single sound in one of two ways, both from the data that Prepare stores in played. Run
 * schedules it for the event's beat, while TaggedActionVariant plays it immediately.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_PlaySound
{
    private SoundData played = new();

    public override bool hasTaggedSpecialMethod => true;

    /// <summary>
    /// The mixer group's name is built from the sound type, so each type needs a group called
    /// "Custom" plus its enum name.
    /// </summary>
    private AudioGroup? Group => ZVUtils.GetMixerGroup($"Custom{customSoundType}");

    /// <summary>Music follows the speed of the level; cues keep their pitch.</summary>
    private float Pitch => played.pitchPercentage * (customSoundType == CustomSoundType.MusicSound ? ZVTime.speed : 1);

    public override IEnumerator<Wait> Prepare()
    {
        played = sound.ToSoundData();
        return PrepareSounds(played);
    }

    /// <summary>
    /// Beats count from 1 in the event but from 0 in BeatToTime, so beat 1 becomes 0.
    /// </summary>
    public override void Run() =>
        RunOnBeat(() =>
            conductor.PlayBeat(
                played.conductorFilename,
                conductor.BeatToTime(beat - 1),
                played.volumePercentage,
                Group,
                Pitch,
                Pitch,
                played.panPercentage
            )
        );

    /// <summary>The tag runs when the sound is due.</summary>
    public override void TaggedActionVariant() =>
        scrConductor.PlayImmediately(played.conductorFilename, played.volumePercentage, Group, Pitch, played.panPercentage);
}
