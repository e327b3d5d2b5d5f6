namespace Zomvara.Bench;

/// <summary>Presses a key on every beat of one player, as exactly as it is told.</summary>
/// <param name="error">How many seconds the next press (true) or release is off.</param>
public sealed class BeatPlayer(ZVPlayer who, Key key, Func<bool, double> error)
{
    private const double SecondsHeld = 0.06;

    private readonly HashSet<Beat> seen = [];

    /// <summary>Beats of several rows at the same time need one press.</summary>
    private readonly HashSet<double> pressed = [];
    private readonly PriorityQueue<bool, double> keys = new();

    /// <summary>All presses for the beats that are known so far are over.</summary>
    public bool isIdle => keys.Count == 0;

    /// <summary>Call it before each frame.</summary>
    public void Play(scnGame scene, double secondsAFrame)
    {
        foreach (var beat in scene.beats)
            if (beat.player == who && !beat.unhittable && seen.Add(beat) && pressed.Add(Math.Round(beat.inputTime, 2)))
            {
                var press = beat.inputTime + error(true);
                keys.Enqueue(true, press);
                keys.Enqueue(false, beat.isHeldClap ? beat.releaseTime + error(false) : press + SecondsHeld);
            }
        while (keys.TryPeek(out var down, out var time) && time <= Audio.Time + secondsAFrame)
        {
            keys.Dequeue();
            Game.Tests.Runtime.Play.Move(key, down, time);
        }
    }
}
