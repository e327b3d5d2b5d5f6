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
        for (var i = 0; i < 4; i++)
        {
            phases.AddRange(Input.touches.Select(t => t.phase));
            game.Frame();
        }
        Assert.Equal([TouchPhase.Began, TouchPhase.Ended, TouchPhase.Began, TouchPhase.Stationary], phases);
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
