namespace Zomvara;

/// <summary>Where events put a room last; what they left alone is absent. Units count from the screen's middle.</summary>
public record struct MoveRoomRecord
{
    public float? X,
        Y,
        ScaleX,
        ScaleY,
        Angle;

    /// <summary>The quad's place inside its pivot.</summary>
    public float? PivotX,
        PivotY;
}
