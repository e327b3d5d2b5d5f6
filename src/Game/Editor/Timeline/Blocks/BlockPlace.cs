namespace Zomvara;

/// <summary>Where a block lies on the timeline: its upper left corner from bar 1, beat 1 and the first line, with y downwards.</summary>
public readonly record struct BlockPlace(float x, float y, float width, float height)
{
    public float right => x + width;
    public float bottom => y + height;
}
