namespace Zomvara.Game.Tests;

/// <summary>How far simulated players are off, like people: mostly a little, seldom much.</summary>
public static class HumanError
{
    /// <summary>A normally distributed number with a standard deviation of 1.</summary>
    public static double Next(Random random) =>
        Math.Sqrt(-2 * Math.Log(1 - random.NextDouble())) * Math.Cos(2 * Math.PI * random.NextDouble());
}
