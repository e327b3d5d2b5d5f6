/*
 * Checks that short, early or repeated input isn't lost or misdated when a frame is long. Each
 * test feeds events through InputFeed, some with the time at which they happened, and then runs a
 * frame, after which Input and the pad report them. What can't be told within one frame is handed
 * on to the next, so some tests run further frames and look again. Times count from the start of
 * the game and grow by what is passed to game.Frame.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class InputTests
{
    [Fact]
    public void What_is_pressed_and_let_go_within_a_frame_is_still_seen()
    {
        using var game = Headless.Empty();
        var pad = InputFeed.ConnectPad("pad");
        InputFeed.KeyDown(Key.Space);
        InputFeed.KeyUp(Key.Space);
        InputFeed.PadDown(pad, PadButton.South);
        InputFeed.PadUp(pad, PadButton.South);
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Moved, TouchPhase.Ended, TouchPhase.Began })
            InputFeed.Touch(1, phase, default);

        game.Frame();
        Assert.True(Input.GetKeyDown(Key.Space) && Input.GetKeyUp(Key.Space) && !Input.GetKey(Key.Space));
        Assert.True(pad.GetDown(PadButton.South) && !pad.Get(PadButton.South));
        var phases = new List<TouchPhase>();
        // The four events come out over several frames. The move is absorbed by the first Began,
        // the end and the new beginning get a frame each, and the finger that stays is Stationary
        // in the fourth.
        for (var i = 0; i < 4; i++)
        {
            phases.AddRange(Input.touches.Select(t => t.phase));
            game.Frame();
        }
        Assert.Equal([TouchPhase.Began, TouchPhase.Ended, TouchPhase.Began, TouchPhase.Stationary], phases);
    }

    [Fact]
    public void A_press_counts_from_when_it_happened_and_not_from_the_next_frame()
    {
        using var game = Headless.Empty();
        // The lag is added to each stamped time, so a press at 1.2 is reported as 1.21.
        Input.Lag = 0.01;
        var pad = InputFeed.ConnectPad("pad");
        game.Frame(1);
        InputFeed.KeyDown(Key.A, 1.2);
        InputFeed.KeyUp(Key.A, 1.3);
        InputFeed.MouseDown(0, 1.1);
        InputFeed.PadDown(pad, PadButton.South, 1.4);
        // A trigger is an axis, but pulling it fully counts as pressing the button of the same
        // name.
        InputFeed.MoveAxis(pad, PadAxis.LeftTrigger, 1, 1.45);
        InputFeed.Touch(1, TouchPhase.Began, default, 1.15);
        InputFeed.Touch(1, TouchPhase.Moved, default, 1.25);
        // Without a time, the press counts from the frame that sees it, at 1.5.
        InputFeed.KeyDown(Key.B);
        game.Frame(0.5);
        double[] times =
        [
            Input.TimeOfKey(Key.A, release: false),
            Input.TimeOfKey(Key.A, release: true),
            Input.TimeOfMouseButton(0, release: false),
            pad.TimeOf(PadButton.South, release: false),
            pad.TimeOf(PadButton.LeftTrigger, release: false),
            Input.touches[0].time,
            Input.TimeOfKey(Key.B, release: false),
        ];
        Assert.Equal([1.21, 1.31, 1.11, 1.41, 1.46, 1.16, 1.5], times.Select(static t => Math.Round(t, 6)));
        // Key A went down at 1.21 and the frame is at 1.5, which leaves 0.29.
        Assert.Equal(0.29, Input.pressAge, 6);

        // The clock stands at 1.5 during the paused second. A press at 2.3 falls into the pause,
        // so it counts from 1.5 plus the lag.
        Audio.Paused = true;
        game.Frame(1);
        Audio.Paused = false;
        InputFeed.KeyDown(Key.C, 2.3);
        game.Frame(0.1);
        Assert.Equal(1.51, Input.TimeOfKey(Key.C, release: false), 6);
    }

    [Theory]
    [InlineData(0.1, true)]
    // The button has only lost contact.
    [InlineData(0.005, false)]
    public void Who_presses_a_button_twice_within_a_long_frame_has_pressed_twice(double secondsUp, bool countsAgain)
    {
        using var game = Headless.Empty();
        var pad = InputFeed.ConnectPad("pad");
        game.Frame(1);
        foreach (var (time, isDown) in new[] { (1.1, true), (1.2, false), (1.2 + secondsUp, true) })
            if (isDown)
            {
                InputFeed.KeyDown(Key.Space, time);
                InputFeed.PadDown(pad, PadButton.South, time);
            }
            else
            {
                InputFeed.KeyUp(Key.Space, time);
                InputFeed.PadUp(pad, PadButton.South, time);
            }

        // This frame spans 1 to 1.5 and holds both presses, but reports the first one with its
        // time of 1.1.
        game.Frame(0.5);
        Assert.True(Input.GetKeyDown(Key.Space) && pad.GetDown(PadButton.South));
        Assert.Equal(1.1, Input.TimeOfKey(Key.Space, release: false), 6);
        // The second press at 1.3 gets this frame for itself. After a gap of only 0.005 seconds,
        // it is dropped and nothing new is reported.
        game.Frame(0.1);
        Assert.Equal(countsAgain, Input.GetKeyDown(Key.Space));
        Assert.Equal(countsAgain, pad.GetDown(PadButton.South));
        if (countsAgain)
            Assert.Equal(1.2 + secondsUp, Input.TimeOfKey(Key.Space, release: false), 6);
    }

    [Fact]
    public void A_key_that_the_system_cannot_name_is_only_any_key()
    {
        using var game = Headless.Empty();
        InputFeed.KeyDown(Key.None);

        game.Frame();
        Assert.True(Input.anyKeyDown && !Input.GetKeyDown(Key.None) && !Input.GetKey(Key.None));
    }
}
