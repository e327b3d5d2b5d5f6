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
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, sortOffset: -9)]
public sealed partial class LevelEvent_PlaySound : LevelEvent_Base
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

    protected override void Decode(EventFields fields)
    {
        var loose = fields.TakeLooseSound(nameof(sound));
        base.Decode(fields);
        sound = loose ?? sound;
    }
}
