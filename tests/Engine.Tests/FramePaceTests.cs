/*
 * Checks how FramePace spaces frames, on a simulated clock, so that ten seconds pass without
 * waiting.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class FramePaceTests
{
    private const double WorkSeconds = 0.003;

    [Theory]
    [InlineData(60)]
    [InlineData(120)]
    [InlineData(144)]
    [InlineData(240)]
    public void With_VSync_each_refresh_shows_a_new_picture(int refreshRate)
    {
        // Rates above the limit of 120 must still be reached, so the limit may add no wait here.
        // The work of 3 ms fits even into the 4.17 ms of 240 Hz.
        var pace = new FramePace { limit = 120, refreshRate = refreshRate };
        Assert.Equal(refreshRate, PicturesASecond(pace, refreshRate), 1.0);
    }

    [Theory]
    [InlineData(true, true, 144)]
    [InlineData(false, false, 144)]
    [InlineData(true, false, 0)]
    public void Frames_that_wait_for_no_display_keep_to_the_limit(bool vsync, bool isRefused, float refreshRate)
    {
        var pace = new FramePace
        {
            limit = 120,
            vsync = vsync,
            vsyncIsRefused = isRefused,
            refreshRate = refreshRate,
        };
        // After 3 ms of work, SecondsLeft has to add about 5.33 ms to fill 1/120 s.
        Assert.Equal(120, PicturesASecond(pace, waitsFor: 0), 1.0);
    }

    /// <param name="waitsFor">Refreshes a second of the display, or 0 if frames don't wait for it.</param>
    private static double PicturesASecond(FramePace pace, int waitsFor)
    {
        const int seconds = 10;
        var now = 0.0;
        var frames = 0;
        for (; now < seconds; frames++)
        {
            var began = now;
            now += WorkSeconds;
            // Goes to the next refresh: at 60 Hz, 0.003 s becomes 1/60 s. The tiny addition keeps
            // a time rounded to just below a refresh from counting as before it.
            if (waitsFor > 0)
                now = (Math.Floor(now * waitsFor + 1e-9) + 1) / waitsFor;
            now += pace.SecondsLeft(now - began);
        }
        return (double)frames / seconds;
    }
}
