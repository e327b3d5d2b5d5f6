/*
 * Starts tweens that carry a room's corners from where they stand to the places set in percent.
 * Each axis of each corner has a tween slot of its own, and UpdateVertices follows once all the
 * tweens are started.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetRoomPerspective
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rooms.ElementAtOrDefault(y) is not { renderQuad: not null } room)
                return;
            var options = new TweenOptions { ease = ease, target = room };
            var seconds = Seconds(duration);
            var corners = room.currentVertexPositions;
            for (var i = 0; i < corners.Length; i++)
            {
                if (!cornersUsed[i])
                    continue;
                // The lambdas run after the loop has moved on, and a for loop has one shared i, so
                // they need their own copy of the index.
                var (corner, to) = (i, cornerPositions[i]);
                if (to.xUsed)
                    Tween.Replace(
                        ref room.vertexTweensX[i],
                        Tween.To(() => corners[corner].X, v => corners[corner].X = v, to.x / 100 - 0.5f, seconds, options)
                    );
                if (to.yUsed)
                    Tween.Replace(
                        ref room.vertexTweensY[i],
                        Tween.To(() => corners[corner].Y, v => corners[corner].Y = v, to.y / 100 - 0.5f, seconds, options)
                    );
                if (to.xUsed || to.yUsed)
                    room.customTransform = true;
            }
            room.UpdateVertices();
        });
}
