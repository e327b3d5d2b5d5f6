using Zomvara;
using Zomvara.Engine;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_AddClassicBeat
{
    private SoundData? ownSound;

    /// <summary>The pattern of a hold, which the file does not hold.</summary>
    public LevelEvent_SetRowXs? linkedSetRowXs;

    public override IEnumerator<Wait> Prepare()
    {
        Validate();
        if (hold != 0 && setXs != SetXs.NoChange)
            linkedSetRowXs = new LevelEvent_SetRowXs { bar = bar, beat = beat, row = row, pattern = setXs == SetXs.ThreeBeat ? "-xx-xx" : "-x-x-x", prepared = true };
        if (sound is { } chosen)
        {
            ownSound = chosen.ToSoundData();
            for (var loading = ownSound.Prepare(); loading.MoveNext();) yield return loading.Current;
        }
        prepared = true;
    }

    public override void Run() => RunOnBeat(() =>
    {
        for (var r = 0; r < game.rows.Length; r++)
        {
            if (!game.currentLevel.RowGetsBeat(row, r, tag)) continue;
            var pulse = r == row ? ownSound : null;
            var pulses = length ?? FullLength;
            if (hold != 0) game.AddBeatHold(r, beat - 1, tick, hold, pulses, pulse);
            else game.AddBeat(r, beat - 1, tick, swing == 0 ? SwingBeatType.Normal : legacy ? SwingBeatType.SwingCustom : SwingBeatType.SwingCustomNew, swing, 0, pulses, pulse);
        }
    });
}
