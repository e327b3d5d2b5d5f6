namespace Zomvara.Engine;

/// <summary>
/// The time for which a new question takes no answer yet. Otherwise the second click of a double click answers what the first one asked,
/// and so does a key that is pressed twice.
/// </summary>
public struct AnswerDelay
{
    private const double SecondsUntilClicks = 0.5;
    private const double SecondsUntilKeys = 0.35;
    private const double SecondsUntilRestingClicks = 1;

    /// <summary>
    /// When an entry is removed and the next one takes its place, the delay is shorter: whoever removes one after the other is fast on purpose.
    /// </summary>
    public const double SecondsUntilNext = 0.25;

    private double askedAt;

    public readonly bool isOverForClicks => Time.unscaledTime - askedAt >= SecondsUntilClicks;
    public readonly bool isOverForKeys => Time.unscaledTime - askedAt >= SecondsUntilKeys;

    /// <summary>
    /// For an answer that erases something and appears under the pointer. The second click of slow hands comes later than others'.
    /// </summary>
    public readonly bool isOverForRestingClicks => Time.unscaledTime - askedAt >= SecondsUntilRestingClicks;
    public readonly bool isOverForNext => Time.unscaledTime - askedAt >= SecondsUntilNext;

    /// <summary>
    /// Whether a click of this frame may answer. One that may not starts the time again: whoever clicks on and on hasn't read the question.
    /// </summary>
    public bool TakesClick()
    {
        if (isOverForClicks)
            return true;
        Start();
        return false;
    }

    /// <summary>The question appears in this frame.</summary>
    public void Start() => askedAt = Time.unscaledTime;
}
