/*
 * Holds a target speed, a duration in beats and an ease, and hands them to the game on the event's
 * beat.
 */
namespace ZVLevelEditor;

/// <summary>Changes the speed of everything that moves on the screen.</summary>
[LevelEventInfo(categories: [EventCategory.VisualFX, EventCategory.Environment])]
public sealed class LevelEvent_SetSpeed : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, FloatInfo(0), InputField("x")]
    public float speed { get; set; } = 1;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public override string GetTooltipText() => $"{speed}";

    /// <summary>
    /// The beats are turned into seconds inside the callback, not when Run is called.
    /// </summary>
    public override void Run() => RunOnBeat(() => game.ChangeVisualSpeed(speed, Seconds(duration), ease));
}
