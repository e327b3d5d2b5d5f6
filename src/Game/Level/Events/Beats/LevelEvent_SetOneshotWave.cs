/*
 * Sets the wave type, height and width of a oneshot row's line at once when its beat comes. The
 * percentages are kept as whole numbers and become factors only in Run.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes how the line of a oneshot row looks.</summary>
[LevelEventInfo(sortOffset: -1, defaultRow: 0, rowKind: RowKind.Oneshot, block: "RowAction")]
public sealed class LevelEvent_SetOneshotWave : LevelEvent_Base
{
    [JsonProperty]
    public WaveType waveType { get; set; }

    [JsonProperty, InputField("%")]
    public int height { get; set; } = 100;

    [JsonProperty, InputField("%")]
    public int width { get; set; } = 100;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            ZVString.GetEnumValue(waveType),
            TooltipText.Named("editor.SetOneshotWave.height", height, "%"),
            TooltipText.Named("editor.SetOneshotWave.width", width, "%")
        );

    public override void Run() =>
        RunOnBeat(() =>
        {
            // A row with no entity or no oneshot controller has no line to change, so nothing
            // happens.
            if (game.rows[row].ent?.oneshotRowController is not { } line)
                return;
            line.waveManager.waveType = waveType;
            // 150 becomes 1.5; dividing by a float keeps the fraction that whole-number division
            // would drop.
            line.waveHeightMultiplier = height / 100f;
            line.waveWidthMultiplier = width / 100f;
        });
}
