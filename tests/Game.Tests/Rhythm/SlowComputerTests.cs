using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rhythm;

public class SlowComputerTests
{
    private const double LongestLevelSeconds = 400;
    private const double Late = 0.06;
    private const double Held = 0.06;
    private const double SlowFrame = 1 / 30.0;
    private const double Stall = 0.2;

    /// <summary>The level has held beats, so a long frame can contain a release and the next press.</summary>
    [Fact]
    public void Who_is_a_little_late_makes_no_mistake_when_frames_are_long()
    {
        using var play = new Play(nameof(Level.Heldbeats), settings: "switcherTwoPlayer=0").Begin();
        var scene = play.Scene;
        var keys = new PriorityQueue<bool, double>();
        var seen = new HashSet<Beat>();
        var times = new HashSet<double>();
        for (var frame = 0; SpeedrunValues.currentGameState != GameState.RankShown && play.Now < LongestLevelSeconds; frame++)
        {
            foreach (var beat in scene.beats)
                if (beat.player == ZVPlayer.P1 && !beat.unhittable && seen.Add(beat) && times.Add(Math.Round(beat.inputTime, 2)))
                {
                    keys.Enqueue(true, beat.inputTime + Late);
                    keys.Enqueue(false, Late + (beat.isHeldClap ? beat.releaseTime : beat.inputTime + Held));
                }
            var seconds = frame % 10 == 0 ? Stall : SlowFrame;
            while (keys.TryPeek(out var down, out var time) && time <= Audio.Time + seconds)
            {
                keys.Dequeue();
                Play.Move(Play.P1, down, time);
            }
            play.Frame(seconds);
        }
        Assert.True(times.Count > 30);
        Assert.Equal(0, play.Mistakes);
    }
}
