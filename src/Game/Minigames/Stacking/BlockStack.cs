namespace Zomvara;

/// <summary>
/// The rules of the stacking game. A block slides along a lane above the stack, once a beat. What leaves the lane on the right comes back
/// on the left. When the player drops it, only the part above the top block stays. All lengths are whole units.
/// </summary>
public sealed class BlockStack
{
    private readonly int firstX;
    private readonly int firstWidth;
    private readonly int laneWidth;
    private readonly float timingLeniency;

    /// <param name="timingLeniency">The largest overhang that still counts as an exact hit.</param>
    public BlockStack(int firstX, int firstWidth, int laneWidth, float timingLeniency)
    {
        this.firstX = firstX;
        this.firstWidth = firstWidth;
        this.laneWidth = laneWidth;
        this.timingLeniency = timingLeniency;
        Clear();
    }

    /// <summary>The left edge of the top block.</summary>
    public int topX { get; private set; }

    public int topWidth { get; private set; }

    /// <summary>The left edge of the lane, whose middle lies above the middle of the top block.</summary>
    public int laneX => (int)MathF.Round(topX + topWidth / 2f - laneWidth / 2f);

    public int score { get; private set; }

    /// <summary>
    /// The left edge of the sliding block. On the beat it lies exactly above the top block. The part that has left the lane is one lane
    /// width further left.
    /// </summary>
    /// <param name="share">How much of the beat has passed, from 0 to 1.</param>
    public int BlockX(float share) => (int)MathF.Round(topX + laneWidth * share);

    /// <summary>Drops the block. Null means that it missed the stack, which ends the game.</summary>
    public StackDrop? Drop(float share)
    {
        var right = BlockX(share);
        var left = right - laneWidth;
        StackDrop drop;
        if (LiesOnTop(right))
            drop = new StackDrop(right, topX + topWidth - right, right - topX, isEarly: false, topX + topWidth, right - topX);
        else if (LiesOnTop(left))
            drop = new StackDrop(topX, left + topWidth - topX, topX - left, isEarly: true, left, topX - left);
        else
            return null;
        if (drop.overhang <= timingLeniency)
            drop = drop with { x = topX, width = topWidth, cutWidth = 0 };
        score++;
        topX = drop.x;
        topWidth = drop.width;
        return drop;
    }

    public void Clear()
    {
        topX = firstX;
        topWidth = firstWidth;
        score = 0;
    }

    private bool LiesOnTop(int x) => x < topX + topWidth && x + topWidth > topX;
}
