using Zomvara.Game.Tests.Rhythm;

namespace Zomvara.Bench;

/// <summary>
/// Plays ten thousand beats with a press at each beat's exact time. A press is judged in the frame after it, so it is never early and at
/// most one frame late.
/// </summary>
public static class RhythmPresses
{
    private const int Presses = 10_000;
    private const int BeatsABar = 16;
    private const float BPM = 120;

    /// <summary>The tempos from a quarter, a half and three quarters of the level on. They change in the middle of a bar.</summary>
    private static readonly float[] tempos = [150, 90, 170.5f];

    public static void Run()
    {
        foreach (var speed in (ReadOnlySpan<float>)[0.5f, 1, 1.5f])
            Play(speed);
    }

    private static void Play(float speed)
    {
        using var played = new PlayedRows(BPM);
        ZVTime.speed = speed;
        played.Clock.SetBPM(BPM);
        DebugSettings.instance.Auto = false;
        var game = played.Game;
        var due = new Queue<double>();
        const int Bars = Presses / BeatsABar;
        game.PreBar = bar =>
        {
            if (bar > Bars)
                return;
            if (bar % (Bars / 4) == 0 && bar / (Bars / 4) is var change and <= 3)
                played.Clock.AddBPMChange(3.3f, tempos[change - 1]);
            for (var i = 0; i < BeatsABar; i++)
                due.Enqueue(game.AddBeat(0, i / 2f, length: 1)!.inputTime);
        };
        played.Start();
        while (scnGame.p1HitTimes.Count < Presses && game.Bars.Count < Bars + 3)
        {
            if (due.TryPeek(out var time) && played.Now + PlayedRows.Step >= time)
            {
                game.PressNow = true;
                due.Dequeue();
            }
            played.Frame();
        }
        var offsets = scnGame.p1HitTimes;
        var name = FormattableString.Invariant($"rhythm presses at speed {speed}");
        Figure.AtLeast(name + ", judged as hits", offsets.Count, Presses, "");
        Figure.AtLeast(name + ", earliest", offsets.Min() * 1000, 0, "ms");
        Figure.AtMost(name + ", latest", offsets.Max() * 1000, PlayedRows.Step * 1000, "ms");
    }
}
