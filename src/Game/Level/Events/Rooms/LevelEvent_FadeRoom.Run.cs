/*
 * Fades the room's material to the event's opacity on the beat, replacing its earlier fade; a
 * missing room is passed over.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_FadeRoom
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rooms.ElementAtOrDefault(y) is not { quadMaterial: { } material } room)
                return;
            Tween.Replace(ref room.opacityTween, material.TweenFloat("_Opacity", opacity / 100f, Seconds(duration), new() { ease = ease }));
        });
}
