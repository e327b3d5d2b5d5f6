using System.Numerics;

namespace Zomvara;

/// <summary>
/// After a click on one of many things in a row, another one lies under the pointer, and the second click of a double click isn't meant for it.
/// Whoever clicks there once more goes through the row, and from then on, each click counts.
/// </summary>
public sealed class QuickClicks
{
    /// <summary>A double click and another one.</summary>
    private const double SecondsOfThreeClicks = 2 * EventSystem.DoubleClickSeconds;

    /// <summary>Where the clicks are, and when the last one came.</summary>
    private Vector2 place;
    private double lastAt = double.MinValue;

    /// <summary>The last click was just now, and the pointer is still there.</summary>
    public bool goOn => CameWithin(SecondsOfThreeClicks);

    /// <summary>A click now would make a double click with the last one.</summary>
    public bool areDouble => CameWithin(EventSystem.DoubleClickSeconds);

    public double secondsUntilNext => goOn ? 0 : EventSystem.DoubleClickSeconds;

    public void Note() => Note(Time.unscaledTime);

    /// <param name="time">When the button went down. Some hold it for long.</param>
    public void Note(double time)
    {
        place = Engine.Input.mousePosition;
        lastAt = time;
    }

    public void NoteAtSamePlace() => lastAt = Time.unscaledTime;

    private bool CameWithin(double seconds) =>
        Time.unscaledTime - lastAt < seconds && Vector2.Distance(Engine.Input.mousePosition, place) < EventSystem.DragThresholdPixels;
}
