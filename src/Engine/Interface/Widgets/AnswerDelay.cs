using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The time for which a new question takes no answer yet. Otherwise the second click of a double click answers what the first one asked,
/// and so does a key that is pressed twice.
/// </summary>
public struct AnswerDelay
{
    private const double SecondsUntilClicks = 0.5;
    private const double SecondsUntilKeys = 0.35;
    private const double SecondsUntilErasing = 1;

    /// <summary>
    /// When an entry is removed and the next one takes its place, the delay is shorter: whoever removes one after the other is fast on purpose.
    /// </summary>
    public const double SecondsUntilNext = 0.25;

    /// <summary>Null until the first question.</summary>
    private double? askedAt;
    private Vector2 askedFrom;

    public readonly bool isOverForClicks => IsOver(SecondsUntilClicks);
    public readonly bool isOverForKeys => IsOver(SecondsUntilKeys);
    public readonly bool isOverForNext => IsOver(SecondsUntilNext);

    /// <summary>The pointer is no longer where it was when the question appeared.</summary>
    public readonly bool hasPointerMoved => Vector2.Distance(Input.mousePosition, askedFrom) > EventSystem.DragThresholdPixels;

    /// <summary>
    /// For the click on an answer that erases something. If it appeared under the pointer, this may be the second click of slow hands.
    /// </summary>
    public readonly bool isOverForErasing => IsOver(SecondsUntilErasing) || hasPointerMoved;

    /// <summary>
    /// Whether a click of this frame may answer. One that may not starts the time again: whoever clicks on and on hasn't read the question.
    /// </summary>
    public bool TakesClick()
    {
        if (isOverForClicks)
            return true;
        askedAt = Time.unscaledTime;
        return false;
    }

    /// <summary>The question appears in this frame.</summary>
    public void Start() => (askedAt, askedFrom) = (Time.unscaledTime, Input.mousePosition);

    private readonly bool IsOver(double seconds) => askedAt is not { } start || Time.unscaledTime - start >= seconds;
}
