/*
 * Gives a row its counting voice, or only switches it off, leaving its sounds and offset as they
 * were. Prepare builds the custom sounds that Run hands over, so it has to come first.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetCountingSound
{
    private SoundData[] ownSounds = [];

    public override IEnumerator<Wait> Prepare()
    {
        // Both volumes are percentages: 50 here and 80 on the sound make 50 * 80 / 100 = 40.
        if (voiceSource == CountingVoiceSource.Custom)
            ownSounds = Array.ConvertAll(sounds, s => s.WithNewVolume(volume * s.volume / 100).Validated().ToSoundData());
        return PrepareSounds(ownSounds);
    }

    public override void Run()
    {
        var counted = game.rows[row];
        counted.rowCountingVoiceEnabled = enabled;
        if (!enabled)
            return;
        // Oneshots are counted quickly: that voice has no short words for it.
        if (counted.rowType == RowType.Oneshot && voiceSource == CountingVoiceSource.QoruCount)
            voiceSource = CountingVoiceSource.QoruCountEnglish;
        // Custom sounds already carry the volume from Prepare; the other voices get it here as a
        // factor.
        if (voiceSource == CountingVoiceSource.Custom)
            counted.countingSounds = [.. ownSounds];
        else
            counted.SetCountingSounds(voiceSource, volume / 100f);
        counted.rowCountingVoiceSubdivOffset = subdivOffset;
    }
}
