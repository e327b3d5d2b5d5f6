/*
 * Checks how ZVInput treats menu keys around a change of menus: NoteNewMenu silences the key that
 * led there for a while, and KeepMenuKeys stores presses for later frames. Press runs a frame with
 * the key down and queues its release, which the following frame reads.
 */
using Xunit;

namespace Zomvara.Game.Tests.Hub;

public sealed class MenuKeysTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Headless game;

    public MenuKeysTests() => game = folder.Play();

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    /// <summary>
    /// At 60 frames per second, 0.2 s are 12 frames and 0.4 s are 24. Escape is refused after 12
    /// and counts after 24, while another key counts after 3.
    /// </summary>
    [Theory]
    [InlineData(Key.Escape, 0.2, false)]
    [InlineData(Key.Escape, 0.4, true)]
    [InlineData(Key.Down, 0.05, true)]
    public void The_key_that_has_led_to_a_menu_counts_there_only_after_a_moment(Key next, double seconds, bool counts)
    {
        Press(Key.Escape);
        Assert.True(ZVInput.cancelPress);
        ZVInput.NoteNewMenu();
        Assert.False(ZVInput.cancelPress);
        game.Frames((int)(seconds * 60));
        Press(next);
        Assert.Equal(counts, ZVInput.cancelPress || ZVInput.downPress);
    }

    [Fact]
    public void Presses_that_a_menu_keeps_come_later_in_their_order()
    {
        foreach (var key in (Key[])[Key.Down, Key.Space, Key.Escape])
        {
            Press(key);
            ZVInput.KeepMenuKeys();
        }
        var told = "";
        // Five frames leave room for three kept presses; frames without one add nothing.
        for (var i = 0; i < 5; i++)
        {
            game.Frame();
            told +=
                ZVInput.downPress ? "down "
                : ZVInput.confirmPress ? "confirm "
                : ZVInput.cancelPress ? "cancel"
                : "";
        }
        Assert.Equal("down confirm cancel", told);
    }

    private void Press(Key key)
    {
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
    }
}
