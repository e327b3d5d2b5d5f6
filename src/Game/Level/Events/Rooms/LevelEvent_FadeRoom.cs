/*
 * Fades the room on whose line the event lies to a given opacity, starting on the event's beat.
 */
namespace ZVLevelEditor;

/// <summary>Changes the opacity of a room.</summary>
[LevelEventInfo(block: "Room")]
public sealed class LevelEvent_FadeRoom : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, IntInfo(0, 100), SliderAlpha]
    public int opacity { get; set; } = 100;

    [JsonProperty, InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public override string GetTooltipText() => $"{opacity}%";

    public override void Run() =>
        RunOnBeat(() =>
        {
            // Without a room of that number, or without a material on it, there is nothing to
            // fade.
            if (game.rooms.ElementAtOrDefault(y) is not { quadMaterial: { } material } room)
                return;
            // The slot belongs to the room, so fades of different rooms don't replace each other.
            // An opacity of 50 becomes 0.5.
            Tween.Replace(
                ref room.quad.opacityTween,
                material.TweenFloat("_Opacity", opacity / 100f, Seconds(duration), new() { ease = ease })
            );
        });
}
