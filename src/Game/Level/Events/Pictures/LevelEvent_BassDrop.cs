/*
 * Distorts the listed rooms on the beat, with a fixed timing and an intensity looked up from the
 * chosen strength.
 */
namespace ZVLevelEditor;

/// <summary>
/// The values serve as indexes into intensities, so both must keep the same order and length.
/// </summary>
public enum StrengthLevel
{
    Low,
    Medium,
    High,
}

/// <summary>Distorts the screen for a drop of the bass.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.VisualFX])]
public sealed class LevelEvent_BassDrop : LevelEvent_Base
{
    private const float AberrationSeconds = 0.35f;
    private const float BlurSeconds = 0.5f;
    private const int Vibrato = 14;
    /// <summary>
    /// Low, Medium and High in turn; a level without an entry here would throw when the event runs.
    /// </summary>
    private static readonly float[] intensities = [0.15f, 0.4f, 1];

    [JsonProperty, Description("editor.BassDrop.description")]
    public string? description => null;

    [JsonProperty, ToggleGroup(icons: true)]
    public StrengthLevel strength { get; set; } = StrengthLevel.High;

    public override void Run() =>
        RunOnBeatInRooms(room => Vfx.BassDropNew(room, intensities[(int)strength], AberrationSeconds, BlurSeconds, Vibrato));
}
