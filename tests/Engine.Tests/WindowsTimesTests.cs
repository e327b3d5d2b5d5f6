using Xunit;

namespace Zomvara.Engine.Tests;

public class WindowsTimesTests
{
    private const ulong Millisecond = 1_000_000;
    private const ulong Now = 100_000 * Millisecond;

    [Theory]
    [InlineData(200, 18, 18)] // In a long frame
    [InlineData(8, 16, 8)] // The clock of the messages has just made a step, longer than the frame.
    [InlineData(8, 2000, 8)] // A release that SDL has noticed by itself, long after the last message
    [InlineData(8, 200_000, 8)]
    [InlineData(8, -1, 0)] // The message seems to come from the future.
    public void A_press_on_Windows_has_the_time_of_its_message(uint ageOfEarliest, int messageAge, uint expectedAge) =>
        Assert.Equal(Now - expectedAge * Millisecond, WindowsTimes.TimeOf(Now - ageOfEarliest * Millisecond, Now, messageAge));
}
