/*
 * Flashes the listed rooms on the beat for one of three fixed lengths, which duration translates
 * into beats.
 */
namespace ZVLevelEditor;

/// <summary>
/// Starts at 1, so the number 0 names no length; the duration falls back to one beat for it.
/// </summary>
public enum SimpleDuration
{
    Short = 1,
    Medium,
    Long,
}

/// <summary>Flashes rooms white.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.VisualFX, EventCategory.Environment])]
public sealed class LevelEvent_Flash : LevelEvent_Base, IDurationHaver
{
    [JsonProperty("duration"), ToggleGroup]
    public SimpleDuration simpleDuration { get; set; } = SimpleDuration.Short;

    /// <summary>The duration in beats that belongs to the chosen length.</summary>
    public float duration
    {
        // The enum's number isn't the length: Long is 3 but lasts 4 beats.
        get =>
            simpleDuration switch
            {
                SimpleDuration.Medium => 2,
                SimpleDuration.Long => 4,
                _ => 1,
            };
        // The length can only be changed through simpleDuration.
        set => throw new NotSupportedException("A flash is short, medium or long.");
    }

    public override void Run()
    {
        var seconds = Seconds(duration);
        RunOnBeatInRooms(room => Vfx.Flash(room, seconds, 1));
    }
}
