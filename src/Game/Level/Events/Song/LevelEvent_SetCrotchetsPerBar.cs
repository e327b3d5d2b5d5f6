/*
 * Sets the conductor's number of beats in a bar and its visual beat length, both at once and
 * without waiting for a beat, since the event has none.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes how many beats a bar has, and how long a beat looks.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    usesBeat: false,
    actsOnItsOwnBar: true,
    changesTiming: true,
    categories: [EventCategory.Song]
)]
public sealed class LevelEvent_SetCrotchetsPerBar : LevelEvent_Base
{
    [JsonProperty, IntInfo(1)]
    public int crotchetsPerBar { get; set; } = 8;

    [JsonProperty, FloatInfo(0)]
    public float visualBeatMultiplier { get; set; } = 1;

    /// <summary>
    /// The bar length gets a line only from 10 beats up: 12 shows "12/4", while 8 leaves just the
    /// line of the multiplier.
    /// </summary>
    public override string GetTooltipText() =>
        TooltipText.Lines(
            crotchetsPerBar >= 10 ? $"{crotchetsPerBar}/4" : null,
            $"{ZVString.Get("editor.SetCrotchetsPerBar.visualBeatMultiplier")}{ZVString.colon}{visualBeatMultiplier}"
        );

    public override void Run()
    {
        conductor.crotchetsPerBar = crotchetsPerBar;
        conductor.visualBeatLengthMultiplier = visualBeatMultiplier;
    }
}
