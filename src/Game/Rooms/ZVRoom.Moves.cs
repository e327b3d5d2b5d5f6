using System.Numerics;

namespace Zomvara;

// Where events put the room last. A clock that jumps puts it there again. Only what was used counts.
public sealed partial class ZVRoom
{
    [LevelCall]
    public bool moveRoomPositionXUsed;

    [LevelCall]
    public bool moveRoomPositionYUsed;

    [LevelCall]
    public bool moveRoomScaleXUsed;

    [LevelCall]
    public bool moveRoomScaleYUsed;

    [LevelCall]
    public bool moveRoomAngleUsed;

    [LevelCall]
    public bool moveRoomPivotUsed;

    /// <summary>In units from the middle of the screen.</summary>
    public Vector2 moveRoomPosition;
    public Vector2 moveRoomScale;

    [LevelCall]
    public float moveRoomAngle;

    /// <summary>The place of the picture inside its pivot.</summary>
    public Vector2 moveRoomPivot;

    public readonly bool[] perspectiveRoomCornersUsed = new bool[4];

    /// <summary>In the order and the units of <see cref="currentVertexPositions"/>.</summary>
    public readonly Vector3[] perspectiveRoomCorners = [.. squareCorners];

    /// <summary>The angle to which the room turns, or has turned.</summary>
    [LevelCall]
    public float finalAngle;

    /// <summary>Puts the room where the last events wanted it.</summary>
    [LevelCall]
    public void SetMoveRoomEnd()
    {
        if (renderQuad is null)
            return;
        StopMoving();
        if (moveRoomPositionXUsed)
            renderQuadPivot.x = moveRoomPosition.X;
        if (moveRoomPositionYUsed)
            renderQuadPivot.y = moveRoomPosition.Y;
        var scale = renderQuadPivot.localScale;
        renderQuadPivot.localScale = new Vector3(
            moveRoomScaleXUsed ? moveRoomScale.X : scale.X,
            moveRoomScaleYUsed ? moveRoomScale.Y : scale.Y,
            1
        );
        if (moveRoomAngleUsed)
            Rotate(moveRoomAngle, 0, Ease.Linear);
        if (moveRoomPivotUsed)
            renderQuad.transform.localPosition = new Vector3(moveRoomPivot, 0);
        for (var i = 0; i < currentVertexPositions.Length; i++)
        {
            if (!perspectiveRoomCornersUsed[i])
                continue;
            vertexTweensX[i]?.Kill();
            vertexTweensY[i]?.Kill();
            currentVertexPositions[i] = perspectiveRoomCorners[i];
        }
        UpdateVertices();
    }

    [LevelCall]
    public void ResetMoveRoomProperties()
    {
        moveRoomPositionXUsed = moveRoomPositionYUsed = false;
        moveRoomScaleXUsed = moveRoomScaleYUsed = false;
        moveRoomAngleUsed = moveRoomPivotUsed = false;
    }
}
