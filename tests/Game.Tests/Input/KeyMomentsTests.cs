using Xunit;

namespace Zomvara.Game.Tests.Hub;

public class KeyMomentsTests
{
    /// <summary>
    /// "j" goes down and "J" goes up, each at its time in ms. A frame ends at 100, with the given keys held. Each moment is written as the
    /// changes and, in brackets, what is held after them.
    /// </summary>
    [Theory]
    [InlineData("", "j", "(j)", "nothing changes")]
    [InlineData("j20 J70", "", "j(j) J() ()", "a tap")]
    [InlineData("J20 j70", "j", "J() j(j) (j)", "a release, and the next press")]
    [InlineData("J20 j30", "j", "jJ(j) (j)", "the key bounces")]
    [InlineData("J20 k50 K80", "", "J() k(k) K() ()", "another finger taps after a release")]
    [InlineData("j100 K100", "j", "jK(j)", "keys without times of their own")]
    public void A_long_frame_is_followed_moment_by_moment(string changes, string held, string expected, string because)
    {
        var times = changes
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .ToDictionary(static c => c[0], static c => int.Parse(c[1..]) / 1000.0);
        var keys = new MainKeys(Keys("jk"), (UInt128)held.Select(static c => c == 'j' ? 1 : 2).Sum(), Keys("JK"));
        var moments = new KeyMoments().Divide(keys, 0.1, (bit, release) => times[(release ? "JK" : "jk")[bit]]);
        Assert.True(expected == string.Join(' ', moments.Select(static m => Write(m.Keys))), because);

        UInt128 Keys(string names) => (UInt128)names.Select((name, i) => times.ContainsKey(name) ? 1 << i : 0).Sum();
    }

    private static string Write(MainKeys keys) => $"{Names(keys.Down, "jk")}{Names(keys.Up, "JK")}({Names(keys.Held, "jk")})";

    private static string Names(UInt128 keys, string names) => string.Concat(names.Where((_, i) => (keys >> i & 1) != 0));
}
