/*
 * Joins rows to a main row through a SpinningRows controller, then turns, merges or splits them
 * over time. On the beat, Run looks up the entity of the event's row and stops if there is none.
 * Connect finds or makes the controller of the main row; every other action takes the one reached
 * through the row itself and does nothing without it. Turn then works on the SpinningRowData that
 * the controller holds for that row, so a row must be connected before it can rotate.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// The order matters: EnableDurationIf takes every value from Rotate on as an action with a
/// duration, so an instant action has to stand before Rotate.
/// </summary>
public enum SpinningRowsAction
{
    Connect,
    Disconnect,
    Rotate,
    ConstantRotation,
    WavyRotation,
    Merge,
    Split,
}

/// <summary>Connects rows with a main row and rotates them around it.</summary>
[LevelEventInfo(defaultRow: 0, categories: [EventCategory.RowFX])]
public sealed class LevelEvent_SpinningRows : LevelEvent_Base, IDurationHaver
{
    [JsonProperty]
    public SpinningRowsAction action { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableToRowIf)), Row]
    public int toRow { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableAngleIf)), InputField("º")]
    public float angle { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableWavyIf)), InputField("º"), Off]
    public float? amplitude { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableWavyIf)), InputField("/beat"), Off]
    public float? frequency { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableEffectsIf)), Checkbox]
    public bool doEffects { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableDurationIf)), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableDurationIf))]
    public Ease ease { get; set; } = Ease.Linear;

    public bool EnableToRowIf() => action == SpinningRowsAction.Connect;

    public bool EnableAngleIf() => EnableDurationIf() && action != SpinningRowsAction.WavyRotation;

    public bool EnableWavyIf() => action == SpinningRowsAction.WavyRotation;

    public bool EnableEffectsIf() => action == SpinningRowsAction.Merge;

    public bool EnableDurationIf() => action >= SpinningRowsAction.Rotate;

    public override string GetTooltipText()
    {
        var name = TooltipText.Row(row);
        return TooltipText.Lines([
            ZVString.GetEnumValue(action),
            .. action switch
            {
                SpinningRowsAction.Connect => (string?[])[$"{name} -> {TooltipText.Row(toRow)}"],
                SpinningRowsAction.Disconnect => [name],
                SpinningRowsAction.WavyRotation =>
                [
                    name,
                    TooltipText.Named("editor.NewWindowDance.amplitude", amplitude),
                    TooltipText.Named("editor.NewWindowDance.frequency", frequency),
                ],
                _ => [name, TooltipText.Named("editor.SpinningRows.angle", angle)],
            },
        ]);
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rows.ElementAtOrDefault(row)?.ent is not { } shown)
                return;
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
    /// Makes the controller as a child of the main row only when the row has none yet, so that
    /// several rows can share one.
    /// </summary>
    private static SpinningRows ControllerOf(RowEntity main) =>
        main.spinningRowsController ?? new GameObject("Spinning Rows Controller", main.transform).AddComponent<SpinningRows>().Setup(main);

    private void Turn(SpinningRows controller, RowEntity shown, SpinningRowData spin, float seconds)
    {
        switch (action)
        {
            case SpinningRowsAction.ConstantRotation:
                // The angle is meant per beat and is divided by the length of a beat. With beats
                // of 0.5 seconds, 90 becomes 180 per second.
                spin.SetConstantRotation(angle / Seconds(1), seconds, ease);
                return;
            case SpinningRowsAction.WavyRotation:
                // A null amplitude or frequency skips its call, so one can change without the
                // other.
                if (amplitude is { } wide)
                    spin.SetWavyAmpltiude(wide, seconds, ease);
                // Turns a rate per beat into a rate per second by way of the period: 2 per beat is
                // a period of half a beat, which is 0.25 seconds when a beat lasts 0.5, so 4 per
                // second. Zero is passed on directly because it has no period to divide by.
                if (frequency is { } often)
                    spin.SetWavyFrequency(often == 0 ? 0 : 1 / conductor.DurationBeatsToTime(1 / often), seconds, ease);
                return;
        }
        // Rotate, Merge and Split all get here and turn the row by the angle. Split then leaves
        // the controller without waiting for the turn to end.
        spin.Rotate(angle, seconds, ease);
        if (action == SpinningRowsAction.Split)
            controller.Split(shown);
        if (action != SpinningRowsAction.Merge || !controller.spinningRows.TryGetValue(controller.mainRow, out var main))
            return;
        // The main row makes the same turn and both waves go down to 0 in the same time, before
        // the delayed call merges the rows.
        main.Rotate(angle, seconds, ease);
        main.SetWavyAmpltiude(0, seconds, ease);
        spin.SetWavyAmpltiude(0, seconds, ease);
        spin.merge = Tween.Call(seconds, () => controller.Merge(shown, doEffects), new() { target = controller });
    }
}
