/*
 * Defines the kinds of shake and an event that shakes its rooms with preset numbers. Run picks a
 * preset by shakeLevel, lets the level's settings replace a Normal shake, and then calls the
 * matching shake for each room on the beat.
 */
namespace ZVLevelEditor;

public enum EditorShakeType
{
    Normal,
    Smooth,
    Rotate,
    BassDrop,
}

/// <summary>Shakes rooms, with one of three strengths.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.CamFX])]
public sealed class LevelEvent_ShakeScreen : LevelEvent_Base
{
    private const int Jitters = 15;
    /// <summary>
    /// One entry for each StrengthLevel, in the enum's order, since Run uses its number as the
    /// index.
    /// </summary>
    private static readonly (int Amount, float Seconds, float Strength)[] levels = [(5, 0.3f, 2), (10, 0.6f, 3), (20, 1, 4)];

    [JsonProperty, ToggleGroup(icons: true)]
    public StrengthLevel shakeLevel { get; set; } = StrengthLevel.Medium;

    /// <summary>
    /// BassDrop is not offered here; Run would treat it as an ordinary shake.
    /// </summary>
    [JsonProperty, ToggleGroup(options: [nameof(EditorShakeType.Normal), nameof(EditorShakeType.Smooth), nameof(EditorShakeType.Rotate)])]
    public EditorShakeType shakeType { get; set; }

    public override void Run()
    {
        var (amount, seconds, strength) = levels[(int)shakeLevel];
        // Only Normal gives way to the level, so a kind chosen in the event stays. The change is
        // written to the property and lasts.
        if (shakeType == EditorShakeType.Normal && game.currentLevel.smoothShake)
            shakeType = EditorShakeType.Smooth;
        else if (shakeType == EditorShakeType.Normal && game.currentLevel.rotateShake)
            shakeType = EditorShakeType.Rotate;
        RunOnBeatInRooms(room =>
        {
            if (shakeType == EditorShakeType.Smooth)
                Vfx.ShakeCamSmooth(seconds, strength, room);
            else if (shakeType == EditorShakeType.Rotate)
                Vfx.ShakeCamRotate(seconds, strength, room);
            else
                Vfx.ShakeCam(Jitters, amount, room);
        });
    }
}
