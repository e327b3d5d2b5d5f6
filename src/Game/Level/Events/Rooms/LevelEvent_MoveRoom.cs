/*
 * Tweens the position, scale, angle and pivot of the room on whose line the event lies. Each value
 * can be null, and the pairs can also have a single half in use; what isn't used keeps its current
 * state and its running tween. Run first limits the values, then stores each target on the room
 * and starts its tween in a slot of the room's quad. Each axis has its own slot, so an event for x
 * leaves an earlier one for y running. At the end it marks the room as moved.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, scales and rotates one room on the screen.</summary>
[LevelEventInfo(block: "Room")]
public sealed class LevelEvent_MoveRoom : LevelEvent_Base, IDurationHaver
{
    private const int Farthest = 10000;
    private const int MaxDegrees = 9999;
    /// <summary>
    /// From version 64 on, the two halves of a pivot count separately.
    /// </summary>
    private const int LastVersionWithWholePivots = 63;

    [JsonProperty, Float2Info(-10000, -10000, 10000, 10000), PositionPicker]
    public Float2? roomPosition { get; set; } = new Float2(50, 50);

    [JsonProperty, PositionPicker, Off]
    public Float2? scale { get; set; } = new Float2(100, 100);

    [JsonProperty, FloatInfo(-9999, 9999), InputField("º"), Off]
    public float? angle { get; set; } = 0;

    [JsonProperty, PositionPicker(crosshair: true), Off]
    public Float2? pivot { get; set; } = new Float2(50, 50);

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            TooltipText.Named("editor.MoveRoom.roomPosition", roomPosition),
            TooltipText.Named("editor.MoveRoom.scale", scale),
            TooltipText.Named("editor.MoveRoom.angle", angle),
            TooltipText.Named("editor.MoveRoom.pivot", pivot)
        );

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rooms.ElementAtOrDefault(y) is not { renderQuad: { } quad } room)
                return;
            // Limits the position again at run time and writes it back to the event: an x of 12000
            // becomes 10000.
            if (roomPosition is { } wished)
                roomPosition = wished with { x = Math.Clamp(wished.x, -Farthest, Farthest), y = Math.Clamp(wished.y, -Farthest, Farthest) };
            if (angle is { } turned)
                angle = Math.Clamp(turned, -MaxDegrees, MaxDegrees);
            var options = new TweenOptions { ease = ease };
            var seconds = Seconds(duration);
            // Position and scale are tweened on the pivot's transform, the pivot's offset on that
            // of the quad itself, so they don't write to the same values.
            var place = room.quad.renderQuadPivot;
            var image = quad.transform;

            if (roomPosition is { xUsed: true } across)
            {
                room.moveRoomPositionXUsed = true;
                // Positions are percent of the canvas, with 50 in the middle: 50 gives 0, and 100
                // gives half the canvas width.
                room.quad.moveRoomPosition.X = Wide(across.x / 100 - 0.5f);
                Tween.Replace(ref room.quad.positionTweenX, place.TweenLocalX(room.quad.moveRoomPosition.X, seconds, options));
            }
            if (roomPosition is { yUsed: true } up)
            {
                room.moveRoomPositionYUsed = true;
                room.quad.moveRoomPosition.Y = High(up.y / 100 - 0.5f);
                Tween.Replace(ref room.quad.positionTweenY, place.TweenLocalY(room.quad.moveRoomPosition.Y, seconds, options));
            }
            if (scale is { xUsed: true } wide)
            {
                room.moveRoomScaleXUsed = true;
                // Percent become a factor, so 100 is the normal size.
                room.quad.moveRoomScale.X = wide.x / 100;
                Tween.Replace(ref room.quad.scaleTweenX, place.TweenScaleX(room.quad.moveRoomScale.X, seconds, options));
            }
            if (scale is { yUsed: true } high)
            {
                room.moveRoomScaleYUsed = true;
                room.quad.moveRoomScale.Y = high.y / 100;
                Tween.Replace(ref room.quad.scaleTweenY, place.TweenScaleY(room.quad.moveRoomScale.Y, seconds, options));
            }
            if (angle is { } degrees)
            {
                room.moveRoomAngleUsed = true;
                room.moveRoomAngle = degrees;
                room.quad.Rotate(degrees, seconds, ease);
            }
            if (pivot is { } point)
            {
                // Up to version 63 a pivot moves on both axes, even if one half is unused. Without
                // level data the comparison with null is false, so the halves count separately.
                var whole = game.currentLevel.data?.settings.version <= LastVersionWithWholePivots;
                room.moveRoomPivotUsed = true;
                if (whole || point.xUsed)
                {
                    // The sign is the reverse of the position's, because the image moves and not
                    // the point: a pivot of 0 shifts it by half the width, 50 leaves it centred.
                    room.quad.moveRoomPivot.X = Wide(0.5f - point.x / 100);
                    Tween.Replace(ref room.quad.pivotTweenX, image.TweenLocalX(room.quad.moveRoomPivot.X, seconds, options));
                }
                if (whole || point.yUsed)
                {
                    room.quad.moveRoomPivot.Y = High(0.5f - point.y / 100);
                    Tween.Replace(ref room.quad.pivotTweenY, image.TweenLocalY(room.quad.moveRoomPivot.Y, seconds, options));
                }
            }
            // Only ever switches the flag on, so an event that changes nothing doesn't clear what
            // an earlier one set. A scale with both halves unused doesn't count, but a pivot
            // counts as soon as it isn't null.
            room.customTransform |=
                roomPosition is { xUsed: true } or { yUsed: true }
                || scale is { xUsed: true } or { yUsed: true }
                || angle is not null
                || pivot is not null;
            room.roomMovedByLevelEvent |= room.customTransform;
        });

    /// <summary>
    /// Turns a share of the canvas into its units; High does the same for the height.
    /// </summary>
    private static float Wide(float share) => share * scrVfxControl.CanvasWidth;

    private static float High(float share) => share * scrVfxControl.CanvasHeight;
}
