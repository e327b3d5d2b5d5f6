/*
 * Swaps the pulse sound of one row. Prepare turns the chosen sound into the form that the row
 * takes and passes it on for preparing; Run only hands over that result, so Prepare has to come
 * first.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes the sound of a row's pulses.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -1,
    defaultRow: 0,
    constantConditionalsOnly: true,
    actsOnItsOwnBar: true,
    categories: [EventCategory.Sounds]
)]
public sealed class LevelEvent_SetBeatSound : LevelEvent_Base
{
    [JsonProperty, Sound(optionsMethod: nameof(SoundOptions))]
    public SoundDataStruct sound { get; set; } = new("Shaker");

    /// <summary>
    /// Holds no value: it is there to carry the button, which calls CopyRowBeatSound.
    /// </summary>
    [JsonProperty, Button(nameof(CopyRowBeatSound), "editor.SetBeatSound.copyRowBeatSound")]
    public string? copyRowBeatSound => null;

    public List<string> SoundOptions() => SoundChoices.BeatSounds;

    /// <summary>A button of the editor.</summary>
    public void CopyRowBeatSound() => editor.conversions.CopyRowBeatSound(this);

    public override string? GetTooltipText() => TooltipText.OfRow(row, sound.LocalizedName(), sound.GetTooltip());

    protected override void Decode(EventFields fields)
    {
        // Taken before the base decoding; when there is one it replaces what base.Decode leaves in
        // sound.
        var loose = fields.TakeLooseSound(nameof(sound));
        base.Decode(fields);
        sound = loose ?? sound;
    }

    private SoundData pulse = new();

    public override IEnumerator<Wait> Prepare()
    {
        pulse = sound.ToSoundData();
        return PrepareSounds(pulse);
    }

    public override void Run() => game.rows[row].SetPulseSounds(pulse);
}
