using System.Diagnostics;

namespace Zomvara;

/// <summary>
/// Spreads what a level does at once over several frames. Thousands of events on one beat can take seconds together, and the game would stand
/// still.
/// </summary>
public sealed class FrameBudget
{
    /// <summary>So many actions run in every frame. An ordinary level never waits, even if the computer is busy for a moment.</summary>
    private const int AlwaysRun = 30;

    /// <summary>So many conditions take as long as an action. Honest events have fewer.</summary>
    private const int ConditionsAnAction = 5;

    private static readonly TimeSpan longestFrame = TimeSpan.FromSeconds(0.1);

    private int frame = -1;
    private int actions;
    private long began;

    /// <summary>Asks whether one more action can run in this frame.</summary>
    /// <param name="conditions">How many are checked for it in each frame.</param>
    public bool Take(int conditions = 0)
    {
        if (frame != Time.frameCount)
            (frame, actions, began) = (Time.frameCount, 0, Stopwatch.GetTimestamp());
        var canRun = actions < AlwaysRun || Stopwatch.GetElapsedTime(began) < longestFrame;
        actions += 1 + conditions / ConditionsAnAction;
        return canRun;
    }
}
