namespace Zomvara;

/// <summary>
/// A piece of the picture that sticks: what is seen from one beat on, for so many beats, is played from another beat on, so many times.
/// </summary>
public readonly record struct StutterNote(float Play, float From, float Length, int Times = 1, bool Stack = false, int Speed = 1)
{
    /// <summary>The Watchman's eyelids, in the rhythm of his song. Both of his fights have these bars.</summary>
    public static readonly StutterNote[] Flutter =
    [
        new(1.5f, 1.25f, 0.125f),
        new(1.625f, 1.5f, 0.125f),
        new(2, 1.75f, 0.125f),
        new(2.125f, 2, 0.125f),
    ];
    public static readonly StutterNote[] HiccupOne =
    [
        new(1, 1, 0.125f, 2),
        new(1.25f, 1, 0.25f, 2),
        new(2.5f, 1, 0.25f),
        new(2.75f, 1, 0.125f, 2),
        new(3.5f, 3, 0.5f),
    ];
    public static readonly StutterNote[] HiccupTwo =
    [
        new(0.5f, 0.5f, Twelfth, 3),
        new(1, 1, Twelfth, 3),
        new(1.75f, 1.75f, Twelfth, 3),
        new(2.25f, 2.25f, Twelfth, 3),
    ];
    public static readonly StutterNote[] Nod = [new(0, 0, 0.25f, 8), new(2, 2, 0.5f, 2), new(3, 3, Sixth, 3)];
    public static readonly StutterNote[] Drift =
    [
        new(1, 1, 0.0625f, 4),
        new(1.25f, 1, Twelfth, 3),
        new(1.5f, 1, 0.125f, 2),
        new(1.75f, 1, 0.25f, 3),
        new(3.5f, 1, 0.125f, 4),
    ];
    public static readonly StutterNote[] Chop =
    [
        new(0.5f, 0, 0.25f),
        new(1.25f, 0.75f, 0.75f),
        new(2, 0, 0.25f),
        new(2.25f, 0.25f, 0.25f),
        new(2.5f, 2.25f, 0.25f),
        new(2.75f, 0, 0.25f),
        new(3.5f, 0, 0.25f),
    ];
    public static readonly StutterNote[] Blink =
    [
        new(1.25f, 0, 0.5f),
        new(1.75f, 0, 0.25f),
        new(2, 0.75f, 0.25f),
        new(2.25f, 0, 0.25f),
        new(2.75f, 0, 0.25f),
        new(3, 3, 0.5f, 2),
    ];

    /// <summary>The last thing before he drops off. Of two that begin on one beat, the later one is seen.</summary>
    public static readonly StutterNote[] Burst =
    [
        new(0.5f, 0, 0.32f),
        new(0.8f, 0, 0.2f),
        new(1, 0.75f, 0.08f),
        new(1.08f, 0, 0.08f, 7),
        new(1.64f, 0, 0.16f),
        new(1.8f, 0, 0.2f),
        new(0.5f, 0, 0.08f),
        new(2.08f, 0.8f, 0.08f),
        new(2.16f, 1.4f, 0.08f),
        new(2.24f, 2, 0.08f),
        new(2.48f, 2, 0.08f),
        new(2.56f, 1.8f, 0.08f),
        new(2.64f, 1.6f, 0.08f),
        new(2.72f, 0.8f, 0.08f),
        new(2.8f, 0.3f, 0.08f),
        new(2.88f, 0, 0.08f),
        new(3.47f, 0, 0.08f),
        new(3.56f, 0.5f, 0.08f),
        new(3.63f, 1, 0.08f),
        new(2.72f, 1.5f, 0.08f),
        new(2.8f, 2, 0.08f),
        new(2.88f, 2.5f, 0.08f),
    ];

    private const float Sixth = 1 / 6f;
    private const float Twelfth = 1 / 12f;

    /// <summary>Schedules the stutters of this bar in the first room.</summary>
    public static void Schedule(StutterNote[] ofBar)
    {
        foreach (var (play, from, length, times, stack, speed) in ofBar)
            scnGame.instance.rooms[0].stutter.AddStutter(play, from, length, times, stack, speed);
    }
}
