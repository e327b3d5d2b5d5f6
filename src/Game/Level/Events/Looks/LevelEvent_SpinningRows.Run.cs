/*
 * Connects rows to a main row's controller and steers their rotation on the beat. Connect creates
 * that controller when needed; the other actions find it through the row's target character and do
 * nothing if it is missing. Turn handles all rotating actions and defers a merge until the motion
 * has ended.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SpinningRows
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rows.ElementAtOrDefault(row)?.ent is not { } shown)
                return;
            // Handled first because a row being connected need not have a controller yet; the one
            // used belongs to toRow.
            if (action == SpinningRowsAction.Connect)
            {
                if (game.rows.ElementAtOrDefault(toRow)?.ent is { } main)
                    ControllerOf(main).Connect(shown);
                return;
            }
            if (shown.targetCharacterRowEnt.spinningRowsController is not { } controller)
                return;
            if (action == SpinningRowsAction.Disconnect)
                controller.Disconnect(shown);
            else if (controller.spinningRows.TryGetValue(shown, out var spin))
                Turn(controller, shown, spin, Seconds(duration));
        });

    /// <summary>
    /// Created on the first connection and stored on the main row, so later rows join the same
    /// controller.
    /// </summary>
    private static SpinningRows ControllerOf(RowEntity main) =>
        main.spinningRowsController ??= new GameObject("Spinning Rows Controller", main.transform).AddComponent<SpinningRows>().Setup(main);

    private void Turn(SpinningRows controller, RowEntity shown, SpinningRowData spin, float seconds)
    {
        switch (action)
        {
            case SpinningRowsAction.ConstantRotation:
                // The angle is per beat, so dividing by the crotchet makes it a speed: 90 at a
                // crotchet of 0.5 gives 180.
                spin.SetConstantRotation(angle / conductor.crotchet, seconds, ease);
                return;
            case SpinningRowsAction.WavyRotation:
                if (amplitude is { } wide)
                    spin.SetWavyAmpltiude(wide, seconds, ease);
                // Converts swings per beat through the length of one swing: 0.5 per beat is 2
                // beats, and if those last 1 second, the result is 1. Zero is kept apart to avoid
                // dividing by it.
                if (frequency is { } often)
                    spin.SetWavyFrequency(often == 0 ? 0 : 1 / conductor.DurationBeatsToTime(1 / often), seconds, ease);
                return;
        }
        // Rotate, Split and Merge all start with this turn.
        spin.Rotate(angle, seconds, ease);
        if (action == SpinningRowsAction.Split)
            controller.Split(shown);
        if (action != SpinningRowsAction.Merge || !controller.spinningRows.TryGetValue(controller.mainRow, out var main))
            return;
        // The main row makes the same turn, and both waves fade to zero, so the rows are aligned
        // when they merge.
        main.Rotate(angle, seconds, ease);
        main.SetWavyAmpltiude(0, seconds, ease);
        spin.SetWavyAmpltiude(0, seconds, ease);
        // Waits as long as the tweens above.
        Tween.Call(seconds, () => controller.Merge(shown, doEffects), new() { unscaled = true, target = controller });
    }
}
