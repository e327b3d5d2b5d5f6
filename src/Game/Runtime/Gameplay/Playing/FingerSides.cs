namespace Zomvara;

/// <summary>Two players share the screen of a phone: each has one half, and the first finger on it presses.</summary>
public sealed class FingerSides
{
    public const long None = -1;

    /// <summary>The finger on the left half of the screen.</summary>
    public long left = None;
    public long right = None;

    /// <summary>Runs before the presses of the frame are read, so that a finger counts in the frame in which it comes down.</summary>
    public void Update()
    {
        // A finger that was lifted keeps its half for one frame, in which its release is read.
        left = IsOnScreen(left) ? left : None;
        right = IsOnScreen(right) ? right : None;
        foreach (var touch in Engine.Input.touches)
        {
            if (touch.phase != TouchPhase.Began)
                continue;
            ref var half = ref touch.position.X < Screen.width / 2f ? ref left : ref right;
            if (!IsDown(half))
                half = touch.fingerId;
        }
    }

    private static bool IsOnScreen(long finger) => Find(finger) is not null;

    private static bool IsDown(long finger) => Find(finger) is { phase: < TouchPhase.Ended };

    private static Touch? Find(long finger)
    {
        foreach (var touch in Engine.Input.touches)
            if (touch.fingerId == finger)
                return touch;
        return null;
    }
}
