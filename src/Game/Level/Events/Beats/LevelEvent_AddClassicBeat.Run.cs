/*
 * Turns a classic beat event into beats of the game. Prepare settles the numbers and builds the
 * sound and the pattern of a hold; Run then adds a hold or an ordinary beat to each row that plays
 * the event.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_AddClassicBeat
{
    private SoundData? ownSound;

    /// <summary>The pattern of a hold, which the file does not hold.</summary>
    public LevelEvent_SetRowXs? linkedSetRowXs;

    private SwingBeatType SwingType =>
        swing == 0 ? SwingBeatType.Normal
        : legacy ? SwingBeatType.SwingCustom
        : SwingBeatType.SwingCustomNew;

    public override IEnumerator<Wait> Prepare()
    {
        Validate();
        if (hold != 0 && setXs != SetXs.NoChange)
            linkedSetRowXs = new LevelEvent_SetRowXs
            {
                bar = bar,
                beat = beat,
                row = row,
                pattern = setXs == SetXs.ThreeBeat ? "-xx-xx" : "-x-x-x",
                prepared = true,
            };
        // Run reads this field, so Prepare has to come first.
        ownSound = sound?.ToSoundData();
        return PrepareSounds(ownSound);
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            var pulses = length ?? FullLength;
            foreach (var r in game.currentLevel.RowsWithBeatsOf(this))
            {
                // Rows that copy this one keep their own sound.
                var pulse = r.id == row ? ownSound : null;
                // The event counts beats from 1, so beat 1 is passed as 0. Swing plays no part in
                // a hold.
                if (hold != 0)
                    game.AddBeatHold(r.id, beat - 1, tick, hold, pulses, pulse);
                else
                    game.AddBeat(r.id, beat - 1, tick, SwingType, swing, 0, pulses, pulse);
            }
        });
}
