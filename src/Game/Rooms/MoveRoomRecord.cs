namespace Zomvara;

/// <summary>Where events put a room last; what they left alone is absent. Units count from the screen's middle.</summary>
public record struct MoveRoomRecord
{
    public float? X;
    public float? Y;
    public float? ScaleX;
    public float? ScaleY;
    public float? Angle;

    /// <summary>The quad's place inside its pivot.</summary>
    /// <summary>The quad's place inside its pivot.</summary>
    public float? PivotX;

    /// <summary>The quad's place inside its pivot.</summary>
    public float? PivotY;
}
