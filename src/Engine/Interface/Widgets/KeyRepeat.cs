/*
 * Polls keys against unscaled time and keeps one state for all callers, so a newly pressed key
 * ends the repeats of the one before.
 */
namespace Zomvara.Engine;

/// <summary>Repeats keys while they are held, as in every text field.</summary>
internal static class KeyRepeat
{
    private const double FirstSeconds = .4;
    private const double NextSeconds = .04;

    private static Key repeated;
    private static double next;
    private static int counted;

    public static bool Pressed(Key key)
    {
        if (Input.GetKeyDown(key))
        {
            repeated = key;
            next = Time.unscaledTime + FirstSeconds;
            counted = Time.frameCount;
            return true;
        }
        if (key != repeated || !Input.GetKey(key))
            return false;
        // Further calls in the same frame get the same answer, although next has already moved on.
        if (counted == Time.frameCount)
            return true;
        if (Time.unscaledTime < next)
            return false;
        // Counts from now, so a frame of .2 seconds gives one repeat, not five.
        next = Time.unscaledTime + NextSeconds;
        counted = Time.frameCount;
        return true;
    }

    internal static void ResetStatics()
    {
        repeated = Key.None;
        next = 0;
        counted = 0;
    }
}
