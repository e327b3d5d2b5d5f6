/*
 * Prepare converts the chosen sound once and keeps it in pulse, which Run later hands to the row.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetBeatSound
{
    private SoundData pulse = new();

    public override IEnumerator<Wait> Prepare()
    {
        pulse = sound.ToSoundData();
        return PrepareSounds(pulse);
    }

    public override void Run() => game.rows[row].SetPulseSounds(pulse);
}
