namespace Zomvara;

/// <summary>What is known about the presses of one player.</summary>
public sealed class PlayerHand
{
    /// <summary>Keys that go down within this time are one press, as when a hand slams the keyboard: nobody plays two beats so fast.</summary>
    private const double OnePressSeconds = 0.06;

    /// <summary>The keys that keep the last press down.</summary>
    public readonly HeldPress keys = new();

    /// <summary>The last beat of the player that was judged.</summary>
    public JudgedBeat lastJudged;

    /// <summary>When the last press came that meant a beat or the end of one.</summary>
    public double? pressedAt;

    /// <summary>The held beat whose keys went up unseen, as in a pause. It ends in time by itself.</summary>
    public Beat? endsByItself;

    public bool IsPartOfLastPress(double time) => pressedAt is { } last && Math.Abs(time - last) < OnePressSeconds;

    /// <summary>The song clock jumps.</summary>
    public void ForgetTimes()
    {
        lastJudged = default;
        pressedAt = null;
    }
}
