/*
 * Checks that a room can repeat, freeze or reverse pictures it showed earlier. BeatShown paints
 * the room in a grey made from the current beat, plays frames up to a given beat and turns the
 * grey in the camera's target back into a beat. A result equal to the present beat means a live
 * picture, and another one tells which recorded moment is on show. As time runs forwards, calls to
 * BeatShown must come in rising order of beats.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rooms;

/// <summary>The room is painted in a grey that tells the beat, so its picture tells which beat it shows. A beat lasts half a second.</summary>
public class StutterTests
{
    private const double Beat = 0.5;
    /// <summary>
    /// Beats in a bar. Greys repeat after this many, so beat 10.5 is read as 2.5.
    /// </summary>
    private const double Bar = 8;

    private static Play Begin(params string[] events) =>
        new Play(
            GameStart.Options with
            {
                width = 352,
                height = 198,
            },
            RoomLevel.Text([0], events),
            pictures: true,
            AudioMode.NotesOnly,
            []
        ).Begin();

    private static double BeatNow(Play play) => play.Now / Beat % Bar;

    /// <summary>
    /// Beat 2.5 becomes the grey 2.5 / 8 = 0.3125, which is stored as about 80 of 255 and read back
    /// as 2.51. One step of grey is about 0.03 beats and a frame about 0.07, so the tests allow
    /// 0.2. If the beat has already passed, no frame is played and the present picture is read.
    /// </summary>
    private static double BeatShown(Play play, double at)
    {
        var room = play.Scene.rooms[0];
        while (play.Now < at * Beat)
        {
            var grey = (float)(BeatNow(play) / Bar);
            room.overlay.SetColor(new Color(grey, grey, grey));
            play.Frame(1 / 30.0);
        }
        return GraphicsDevice.ReadBack(room.camera.target!)[0] / 255.0 * Bar;
    }

    [Fact]
    public void A_span_is_shown_again_on_the_event_s_beat_so_many_times()
    {
        using var play = Begin(
            "\"bar\": 2, \"beat\": 4, \"y\": 0, \"type\": \"Stutter\", \"rooms\": [0], \"sourceBeat\": 2, \"length\": 1, \"loops\": 2"
        );
        // Bar 2, beat 4 is beat 11 counted from 0, and source beat 2 is beat 1. From 11 to 13 the
        // span from 1 to 2 is therefore seen twice, and at 13.5 the picture is live again at 5.5.
        double[] shown = [.. new[] { 10.5, 11.3, 11.7, 12.3, 12.7, 13.5 }.Select(at => BeatShown(play, at))];
        Assert.DoesNotContain(play.Lines, static l => l.StartsWith("Error"));
        Assert.All(shown.Zip([2.5, 1.3, 1.7, 1.3, 1.7, 5.5]), pair => Assert.Equal(pair.Second, pair.First, 0.2));
    }

    [Fact]
    public void With_reduced_flashing_the_picture_stands_still_instead_of_jumping_back()
    {
        using var play = Begin(
            "\"bar\": 2, \"beat\": 4, \"y\": 0, \"type\": \"Stutter\", \"rooms\": [0], \"sourceBeat\": 2, \"length\": 1, \"loops\": 2",
            "\"bar\": 3, \"beat\": 5, \"y\": 0, \"type\": \"Stutter\", \"rooms\": [0], \"sourceBeat\": 1, \"length\": 2, \"loops\": 1"
        );
        play.Scene.reducedFlash = true;
        // The short span freezes at 3, the moment at which it began, until beat 13. The long one
        // starts at beat 20 and shows beats 0 to 2 of its bar.
        double[] shown = [.. new[] { 10.5, 11.3, 12.7, 13.5, 20.5, 21.5 }.Select(at => BeatShown(play, at))];
        // A long span, which jumps back once, is shown again all the same.
        Assert.All(shown.Zip([2.5, 3, 3, 5.5, 0.5, 1.5]), pair => Assert.Equal(pair.Second, pair.First, 0.2));
    }

    [Fact]
    public void A_recorded_span_runs_backwards_and_faster()
    {
        using var play = Begin();
        BeatShown(play, 8.2);
        var stutter = play.Scene.rooms[0].stutter;
        // Enabled at beat 8.2, before the span from 9 to 11 that is to be recorded.
        stutter.enabled = true;
        stutter.AddStutter(4, 1, 2, 2, stack: false, -2);
        // At beat 2 the span from 1 to 3 is not over, so its end could not be shown yet.
        Assert.Throws<ArgumentOutOfRangeException>(() => stutter.AddStutter(2, 1, 2, 2, stack: false, -2));
        // Backwards at double speed, a quarter of a beat after the start at 12 is half a beat
        // before the span's end at 3. One pass over two beats takes one beat, so 13.25 is in the
        // second pass and shows the same as 12.25.
        Assert.Equal(3 - 0.5, BeatShown(play, 12.25), 0.2);
        Assert.Equal(3 - 1.5, BeatShown(play, 12.75), 0.2);
        Assert.Equal(3 - 0.5, BeatShown(play, 13.25), 0.2);
        Assert.Equal(6.5, BeatShown(play, 14.5), 0.2);
        stutter.ClearStutterCache();
        Assert.Equal(0, stutter.recordedFrames.Kept);
        Assert.DoesNotContain(play.Lines, static l => l.StartsWith("Error"));
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(4, 2)]
    // It has begun already.
    [InlineData(2, 5.5)]
    [InlineData(4, 5.5)]
    public void A_jump_leaves_out_the_stutters_that_it_passes(int bar, double from)
    {
        // The first stutter would last 50 beats from beat 4, far beyond the jump. If it survived,
        // the live picture expected at 6.5 would not be seen.
        using var play = Begin(
            "\"bar\": 1, \"beat\": 5, \"y\": 0, \"type\": \"Stutter\", \"rooms\": [0], \"sourceBeat\": 4, \"length\": 1, \"loops\": 50",
            $"\"bar\": {bar}, \"beat\": 8, \"y\": 0, \"type\": \"Stutter\", \"rooms\": [0], \"sourceBeat\": 7, \"length\": 1, \"loops\": 1"
        );
        BeatShown(play, from);
        if (bar == 2)
            play.Clock.ScrubToNextBar();
        else
            play.Scene.StartRoutine(play.Clock.ScrubToBarNum(bar));
        Assert.True(play.Until(() => play.Clock.barNumber == bar && !play.Clock.isScrubbing, 5));
        Assert.Equal(6.5, BeatShown(play, 6.5), 0.2);
        // One in the bar that is reached is seen.
        var repeats = play.Since(play.Clock.coming.TimeOf(7)) / Beat + 0.5;
        Assert.Equal((repeats - 1) % Bar, BeatShown(play, repeats), 0.2);
        // Runs 0.2 beats past the end of the repeat before the cache is cleared.
        BeatShown(play, repeats + 0.7);
        var stutter = play.Scene.rooms[0].stutter;
        stutter.ClearStutterCache();
        Assert.Equal(0, stutter.recordedFrames.Kept);
    }
}
