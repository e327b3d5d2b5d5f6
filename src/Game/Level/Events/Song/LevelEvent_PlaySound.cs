/*
 * Plays a chosen sound on the event's beat, or when its tag is triggered. Decode fills the sound
 * from the file, Prepare converts it into played, and both Run and TaggedActionVariant take the
 * sound from played, so Prepare has to come before them. The sound type picks the mixer group and
 * decides whether the pitch follows the level's speed.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Which volume of the player's settings a sound follows.</summary>
public enum CustomSoundType
{
    MusicSound,
    BeatSound,
    HitSound,
    CueSound,
    OtherSound,
}

/// <summary>Plays one sound.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, sortOffset: -9, categories: [EventCategory.Sounds])]
public sealed class LevelEvent_PlaySound : LevelEvent_Base
{
    [JsonProperty, Sound(optionsMethod: nameof(SoundOptions))]
    public SoundDataStruct sound { get; set; } = new("Shaker");

    [JsonProperty]
    public CustomSoundType customSoundType { get; set; } = CustomSoundType.CueSound;

    public List<string> SoundOptions() =>
        SoundChoices.Names(
            ZVEditorConstants.BeatSounds,
            ZVEditorConstants.ClapSoundsP1,
            ZVEditorConstants.ClapSoundsP2,
            ZVEditorConstants.ClapSoundsCPU,
            ZVEditorConstants.PlaySounds
        );

    public override string GetTooltipText() => $"{sound.LocalizedName()}\n{sound.GetTooltip()}";

    protected override void Decode(EventFields fields)
    {
        // Read before the base decodes but applied after it, so that a loose sound wins over
        // whatever the base left in sound. Null keeps the base's value.
        var loose = fields.TakeLooseSound(nameof(sound));
        base.Decode(fields);
        sound = loose ?? sound;
    }

    private SoundData played = new();

    public override bool hasTaggedSpecialMethod => true;
    public override TaggedEventType partsInTag => TaggedEventType.OnlySound;

    /// <summary>
    /// The member's name is part of the group's name, CueSound giving "CustomCueSound", so renaming
    /// a member changes which group is looked up.
    /// </summary>
    private AudioGroup? Group => ZVUtils.GetMixerGroup($"Custom{customSoundType}");

    /// <summary>The pitch of music follows the speed of the level. Cues keep theirs.</summary>
    private float Pitch => played.pitchPercentage * (customSoundType == CustomSoundType.MusicSound ? ZVTime.speed : 1);

    public override IEnumerator<Wait> Prepare()
    {
        played = sound.ToSoundData();
        return PrepareSounds(played);
    }

    public override void Run() =>
        RunOnBeat(() =>
            conductor.PlayBeat(played.conductorFilename, SoundTime, played.volumePercentage, Group, Pitch, Pitch, played.panPercentage)
        );

    public override void TaggedActionVariant() =>
        conductor.PlayWhenDue(played.conductorFilename, played.volumePercentage, Group, Pitch, played.panPercentage);
}
