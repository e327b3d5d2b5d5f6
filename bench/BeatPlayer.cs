using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>Presses a key on every beat of one player, as exactly as it is told.</summary>
/// <param name="error">How many seconds the next press (true) or release is off.</param>
public sealed class BeatPlayer(ZVPlayer who, Key key, Func<bool, double> error)
{
    private const double SecondsHeld = 0.06;
    private const double SecondsBetweenAnswers = 1;

    private readonly HashSet<Beat> seen = [];

    /// <summary>Beats of several rows at the same time need one press.</summary>
    private readonly HashSet<double> pressed = [];
    private readonly PriorityQueue<bool, double> keys = new();
    private double nextAnswer;

    /// <summary>All presses for the beats that are known so far are over.</summary>
    public bool isIdle => keys.Count == 0;

    /// <summary>When the key last went down, on the clock of the sound.</summary>
    public double lastPress { get; private set; } = double.MinValue;

    /// <summary>When it will go down next, if its beat is known.</summary>
    public double nextPress =>
        keys.UnorderedItems.Where(static k => k.Element).Select(static k => k.Priority).DefaultIfEmpty(double.MaxValue).Min();

    /// <summary>Call it before each frame.</summary>
    public void Play(scnGame scene, double secondsAFrame)
    {
        foreach (var beat in scene.beats)
            if (
                beat.player == who
                && beat is { unhittable: false, bomb: false }
                && seen.Add(beat)
                && pressed.Add(Math.Round(beat.inputTime, 2))
            )
            {
                var press = beat.inputTime + error(true);
                keys.Enqueue(true, press);
                keys.Enqueue(false, beat.isHeldClap ? beat.releaseTime + error(false) : press + SecondsHeld);
            }
        while (keys.TryPeek(out var down, out var time) && time <= Audio.Time + secondsAFrame)
        {
            keys.Dequeue();
            Game.Tests.Runtime.Play.Move(key, down, time);
            if (down)
                lastPress = time;
        }
    }

    /// <summary>Presses if the game waits for an answer, as at the end of a line or of the level.</summary>
    public void Answer(Play play)
    {
        if (!isIdle || play.Now <= nextAnswer || !Game.Tests.Runtime.Play.IsAsked)
            return;
        play.Tap(key);
        nextAnswer = play.Now + SecondsBetweenAnswers;
    }
}
