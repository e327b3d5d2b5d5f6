/*
 * Feeds HeldPress with the keys of one frame after another and checks in which frame it says that
 * a press has ended. The theory turns words into key bits, and the fact covers keys that vanish
 * without an up event.
 */
using Xunit;

namespace Zomvara.Game.Tests.Hub;

public class HeldPressTests
{
    /// <summary>
    /// Each word is a frame: "j" goes down, "J" goes up. The press begins with the first j, and "!" marks the frame in which it has to end.
    /// </summary>
    [Theory]
    [InlineData("j - J!", "alone")]
    [InlineData("jJ!", "a tap within one frame")]
    [InlineData("j k K J!", "another key taps meanwhile")]
    [InlineData("j k J K!", "another finger takes over")]
    [InlineData("k j K J!", "a key was down before")]
    [InlineData("k j J! K", "a key from before stays down")]
    [InlineData("k Kj J!", "a key from before goes up in the same frame")]
    [InlineData("j Jj J!", "the key bounces")]
    public void A_press_ends_with_the_last_key_that_came_with_it_or_after_it(string frames, string because)
    {
        var press = new HeldPress();
        var held = 0;
        var hasBegun = false;
        foreach (var frame in frames.Split(' '))
        {
            var (down, up) = (Keys(frame, "jk"), Keys(frame, "JK"));
            // In "Jj" the key is down again at the end of the frame, so held stays; the formula
            // would give (1 | 1) & ~1 = 0.
            held = frame == "Jj" ? held : (held | down) & ~up;
            var begins = !hasBegun && frame.Contains('j');
            hasBegun |= begins;
            var ends = press.Follow(new MainKeys((UInt128)down, (UInt128)held, (UInt128)up), begins);
            if (hasBegun)
                Assert.True(ends == frame.EndsWith('!'), $"{because}: {frame}");
            if (ends)
                return;
        }

        // The place in names is the bit: "Kj" gives 1 for "jk" and 2 for "JK".
        static int Keys(string frame, string names) => names.Select((name, i) => frame.Contains(name) ? 1 << i : 0).Sum();
    }

    [Fact]
    public void A_key_that_went_up_in_a_pause_is_known_until_the_next_press()
    {
        var press = new HeldPress();
        press.Follow(new MainKeys(Down: 1, Held: 1, Up: 0), begins: true);
        Assert.False(press.wentUpUnseen);
        Assert.True(press.Follow(default, begins: false));
        // The end is told once: the same empty frame again gives false.
        Assert.False(press.Follow(default, begins: false));
        Assert.True(press.wentUpUnseen);
        press.Follow(new MainKeys(Down: 2, Held: 2, Up: 0), begins: false);
        Assert.False(press.wentUpUnseen);
    }
}
