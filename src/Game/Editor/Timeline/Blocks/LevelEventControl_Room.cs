using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event that changes one room. Each room has a line.</summary>
public sealed class LevelEventControl_Room(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    private const float SmallestScale = 0.01f;

    /// <summary>The small picture of a room, on which the pivot is marked.</summary>
    private static readonly Vector2 roomSize = new(10.8f, 5.8f);

    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        var icon = on.AddIcon(Icon());
        if (levelEvent is not LevelEvent_MoveRoom move)
            return;
        if (move.scale is { } scale)
        {
            var (x, y) = (Math.Max(scale.x, SmallestScale), Math.Max(scale.y, SmallestScale));
            var flatness = Math.Min(x, y) / Math.Max(x, y);
            icon.rectTransform.localScale *= x < y ? new Vector3(flatness, 1, 1) : new Vector3(1, flatness, 1);
        }
        icon.rectTransform.angle = move.angle ?? 0;
        if (move.pivot is not { } pivot)
            return;
        var size = on.rectTransform.size;
        var part = Math.Min(1, Math.Min(size.X, size.Y) / IconCell);
        var at = new Vector2(pivot.x, 100 - pivot.y) / 100 * roomSize * part;
        var corner = (size - roomSize * part) / 2;
        // A pivot far outside the room is marked at its edge.
        at = Vector2.Clamp(at, Vector2.Zero, roomSize * part);
        on.drawing.Add(MathF.Round(corner.X + at.X) - 1, MathF.Round(corner.Y + at.Y) - 1, 2, 2, Theme.Yellow);
    }
}
