using Xunit;

namespace Zomvara.Engine.Tests;

public class WindowsTimesTests
{
    private const ulong Millisecond = 1_000_000;
    private const ulong Now = 100_000 * Millisecond;

    [Theory]
    [InlineData(true, 59, 18, 18)] // After an hour, SDL's time is 41 ms too early.
    [InlineData(false, 59, 18, 18)]
    [InlineData(true, 3, 18, 18)] // SDL's first offset is too large.
    [InlineData(false, 0, 2000, 0)] // A release that SDL has noticed by itself, long after the last message
    [InlineData(true, 7, uint.MaxValue, 7)] // The message seems to come from the future.
    [InlineData(true, 7, 6000, 7)]
    public void A_press_on_Windows_has_the_time_of_its_message(bool isPress, uint toldAge, uint messageAge, uint expectedAge) =>
        Assert.Equal(Now - expectedAge * Millisecond, WindowsTimes.TimeOf(isPress, Now - toldAge * Millisecond, Now, messageAge));
}
