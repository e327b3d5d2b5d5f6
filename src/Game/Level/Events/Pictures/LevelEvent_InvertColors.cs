/*
 * Switches the inversion of colours on or off in the listed rooms on the beat; the same flag picks
 * the tooltip.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Inverts all colours.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.VisualFX])]
public sealed class LevelEvent_InvertColors : LevelEvent_Base
{
    [JsonProperty(customLocalizationKey: "editor.InvertColors.enable"), ToggleGroup]
    public bool enable { get; set; } = true;

    public override string GetTooltipText() => ZVString.Get(enable ? "editor.InvertColors.enable.on" : "editor.InvertColors.enable.off");

    /// <summary>
    /// Sets a state instead of toggling it, so running the event twice has the same result as once.
    /// </summary>
    public override void Run() => RunOnBeatInRooms(room => Vfx.InvertScreenColors(enable, room));
}
