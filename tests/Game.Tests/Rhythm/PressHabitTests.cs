using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

/// <summary>When the game tells a player that he always presses too early or too late.</summary>
public sealed class PressHabitTests
{
    private const int Unpressed = 400;

    /// <summary>How late each press was, in milliseconds. Presses up to 80 ms beside the beat are hits.</summary>
    [Theory]
    [InlineData("90 100 110 90 100 60 70 110", 91)]
    [InlineData("-250 -260 -250 -240 -250 -250", -250)]
    [InlineData("90 100 110 90", 0)]
    [InlineData("90 -100 110 -90 100 -110 90 -100 110 -90", 0)]
    [InlineData("0 0 10 -10 0 0 0 0 0 0 100 90 90 100 100", 0)]
    [InlineData("200 210 200 190 200 400 400 400 400 400 400", 0)]
    [InlineData("400 400 400 400 400 400 400", 0)]
    public void Only_mistakes_on_one_side_of_the_beats_are_a_habit(string presses, int habit)
    {
        var mistakes = new MistakesManager();
        foreach (var late in presses.Split(' ').Select(int.Parse))
        {
            if (Math.Abs(late) >= 80)
                mistakes.AddMistake(ZVPlayer.P1, late / 1000f, 1);
            if (late < Unpressed)
                mistakes.AddAbsoluteMistake(ZVPlayer.P1, (int)MathF.Round(late * 0.06f));
        }
        Assert.Equal(habit / 1000f, mistakes.GetHabit(leastMistakes: 5), 0.005);
    }
}
