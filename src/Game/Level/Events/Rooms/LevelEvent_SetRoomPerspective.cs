/*
 * Holds the wanted places of a room's four corners and, when run, tweens each used axis of each
 * corner there. Run finds the room, turns beats into seconds and percent into coordinates around
 * the room's centre, and keeps each destination in perspectiveRoomCorners while the tweens write
 * to currentVertexPositions. cornersUsed and the xUsed and yUsed of a place decide what stays
 * untouched.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves the corners of a room, which distorts it.</summary>
[LevelEventInfo(block: "Room")]
public sealed class LevelEvent_SetRoomPerspective : LevelEvent_Base, IDurationHaver
{
    private const int Corners = 4;

    /// <summary>The keys of the corners' names, in their order.</summary>
    internal static readonly string[] cornerNames = ["bottomLeft", "bottomRight", "topLeft", "topRight"];

    /// <summary>
    /// Builds a new array at each read, so no two events share the default corners.
    /// </summary>
    internal static Float2[] wholeRoom => [new(0, 0), new(100, 0), new(0, 100), new(100, 100)];

    /// <summary>The corners in percent of the room: bottom left, bottom right, top left, top right.</summary>
    [JsonProperty, FixedLength(Corners), SetRoomPerspective(-10000, 10000)]
    public Float2[] cornerPositions { get; set; } = wholeRoom;

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>
    /// False leaves the corner out of Run, even if its place has used axes. The indexes match those
    /// of cornerPositions.
    /// </summary>
    public readonly bool[] cornersUsed = [true, true, true, true];

    public override string GetTooltipText() =>
        TooltipText.Lines(
            cornerPositions.Zip(cornerNames, static (place, name) => TooltipText.Named("editor.SetRoomPerspective." + name, place))
        );

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rooms.ElementAtOrDefault(y) is not { renderQuad: not null } room)
                return;
            var options = new TweenOptions { ease = ease, target = room };
            var seconds = Seconds(duration);
            var corners = room.quad.currentVertexPositions;
            for (var i = 0; i < corners.Length; i++)
            {
                if (!cornersUsed[i])
                    continue;
                // Each lambda needs an index that stays: i is shared by all passes and ends at
                // corners.Length, outside the array.
                var corner = i;
                var to = cornerPositions[i];
                // The inner assignment stores the destination at once and also passes it on as the
                // tween's end. 75 percent becomes 75 / 100 - 0.5 = 0.25, and 50 percent becomes 0,
                // the centre.
                if (to.xUsed)
                    Tween.Replace(
                        ref room.quad.vertexTweensX[i],
                        Tween.To(
                            () => corners[corner].X,
                            v => corners[corner].X = v,
                            room.quad.perspectiveRoomCorners[i].X = to.x / 100 - 0.5f,
                            seconds,
                            options
                        )
                    );
                if (to.yUsed)
                    Tween.Replace(
                        ref room.quad.vertexTweensY[i],
                        Tween.To(
                            () => corners[corner].Y,
                            v => corners[corner].Y = v,
                            room.quad.perspectiveRoomCorners[i].Y = to.y / 100 - 0.5f,
                            seconds,
                            options
                        )
                    );
                if (to.xUsed || to.yUsed)
                    room.customTransform = room.quad.perspectiveRoomCornersUsed[i] = true;
            }
            room.UpdateVertices();
        });
}
