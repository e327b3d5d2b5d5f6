/*
 * Checks which player a key, pad button or mouse press counts for when two people play, and how
 * the mistakes of both add up to one count. The input tests start a Play with switcherTwoPlayer=1,
 * change the fed input through Hold or InputFeed, run a frame and read p1Press and p2Press through
 * WhoPresses. Those flags tell of presses in the frame just run, so the order feed, Frame, read
 * has to be kept. The two fight tests leave devices out and hand their answers to Play.Answer,
 * then compare MistakesAgainst with hand-counted sums.
 */
using Xunit;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>Two people take whatever lies there. They hold one button each to begin, and both play from then on.</summary>
public class TwoPlayersTests
{
    private const string Level = nameof(Zomvara.Level.OrientalTechno);

    [Theory]
    [InlineData("South", "L", 1)]
    [InlineData("South", "Space", 1)]
    [InlineData("South", "A", 1)]
    [InlineData("Up", "A", 1)]
    [InlineData("Up", "Space", 1)]
    [InlineData("South", "L", 2)]
    [InlineData("Up", "A", 2)]
    [InlineData("South", "Mouse", 1)]
    [InlineData("Mouse", "Space", 0)]
    [InlineData("Mouse", "A", 0)]
    public void Two_devices_begin_the_level_and_each_plays_for_the_one_who_took_it(string one, string other, int pads)
    {
        // Both orders run in a Play of their own, because the row only says which devices begin,
        // not who presses first.
        foreach (var (first, second) in new[] { (one, other), (other, one) })
        {
            using var play = new Play(Level, settings: "switcherTwoPlayer=1");
            for (var pad = 0; pad < pads; pad++)
                InputFeed.ConnectPad($"Pad {pad}");
            play.Frame();
            var request = play.Scene.statusText.text;
            // Five taps with the first device and five with the second, none overlapping, must
            // leave the request on screen. Presses that follow one another don't begin the level.
            for (var i = 0; i < 4; i++)
                Tap(play, first);
            Tap(play, second);
            for (var i = 0; i < 4; i++)
                Tap(play, second);
            Assert.Equal(request, play.Scene.statusText.text);
            // From here the first button stays down while the second is pressed. The player is
            // read from the first press instead of being fixed, so the test only demands that the
            // second device gets the other one.
            Hold(first, down: true);
            play.Frame();
            var player = WhoPresses();
            play.Frame();
            Hold(second, down: true);
            play.Frame();
            // The first button is still held here, and WhoPresses fails if both flags are set.
            // This therefore also shows that holding on doesn't count as a new press.
            Assert.Equal(Other(player), WhoPresses());
            play.Frame();
            Assert.True(play.Scene.startTheGameCalled);
            // Both must be up for a frame before the taps below, or a key that is still held could
            // not be pressed anew.
            Hold(first, down: false);
            Hold(second, down: false);
            play.Frame();
            // With a device each, both halves belong to the same player. For South and L, Up and
            // both shoulder buttons go with South, while A and Space go with L.
            foreach (var key in KeysBeside(first))
                Assert.Equal(player, Tap(play, key));
            foreach (var key in KeysBeside(second))
                Assert.Equal(Other(player), Tap(play, key));
        }
    }

    [Theory]
    [InlineData("A", "L", 0)]
    [InlineData("A", "L", 1)]
    [InlineData("Up", "South", 1)]
    public void Two_on_one_device_have_a_half_each_also_after_they_had_one_each(string left, string right, int pads)
    {
        using var play = new Play(Level, settings: "switcherTwoPlayer=1");
        var pad = InputFeed.ConnectPad("Pad");
        play.Frame();
        // The level first begins with pad and keyboard, one each, so that the restart has an
        // earlier division to get rid of.
        Hold("South", down: true);
        Hold("Space", down: true);
        play.Frame();
        Hold("South", down: false);
        Hold("Space", down: false);
        play.Frame();
        // Without the pad the keyboard has to be shared. In the other rows the pad stays connected
        // and the pair still chooses a single device.
        if (pads == 0)
            InputFeed.DisconnectPad(pad);
        play.Scene.Restart();
        Assert.True(play.WaitForLevel());
        // A condition that is never met makes Until run for its full two seconds. Its result is
        // ignored, since it can't succeed.
        play.Until(static () => false, 2);
        Hold(left, down: true);
        play.Frame();
        Hold(right, down: true);
        play.Frame();
        play.Frame();
        Assert.True(play.Scene.startTheGameCalled);
        Hold(left, down: false);
        Hold(right, down: false);
        play.Frame();
        // On a shared device the half decides and not the order of pressing: left is P2 and right
        // is P1.
        Assert.Equal((ZVPlayer.P2, ZVPlayer.P1), (Tap(play, left), Tap(play, right)));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0, 2)]
    [InlineData(2, 0)]
    [InlineData(2, 1)]
    public void Two_of_three_pads_begin_the_level(int first, int second)
    {
        using var play = new Play(Level, settings: "switcherTwoPlayer=1");
        Pad[] pads = [InputFeed.ConnectPad("One"), InputFeed.ConnectPad("Two"), InputFeed.ConnectPad("Three")];
        play.Frame();
        // Hold only reaches the first pad, so the pads are fed directly here. The first one isn't
        // released, which makes the two presses overlap.
        InputFeed.PadDown(pads[first], PadButton.South);
        play.Frame();
        var player = WhoPresses();
        play.Frame();
        InputFeed.PadDown(pads[second], PadButton.South);
        play.Frame();
        Assert.Equal(Other(player), WhoPresses());
        play.Frame();
        Assert.True(play.Scene.startTheGameCalled);
    }

    [Fact]
    public void A_pad_beside_the_keyboard_that_drops_out_comes_back_to_its_player()
    {
        using var play = new Play(Level, settings: "switcherTwoPlayer=1");
        var pad = InputFeed.ConnectPad("Pad");
        play.Frame();
        Hold("Space", down: true);
        play.Frame();
        Hold("South", down: true);
        play.Frame();
        play.Frame();
        Hold("Space", down: false);
        Hold("South", down: false);
        play.RunTo(1);
        // A lies on the half that P2 has on a shared keyboard. That it answers for P1 here shows
        // that the whole keyboard is his.
        Assert.Equal((ZVPlayer.P1, ZVPlayer.P2), (Tap(play, "A"), Tap(play, "South")));
        InputFeed.DisconnectPad(pad);
        // Losing the pad has to pause the game without a key press. Until stops waiting after a
        // second, and the assertion after it reports the failure.
        play.Until(() => play.Scene.paused, 1);
        Assert.True(play.Scene.paused);
        // Whoever goes on without it shares the keyboard.
        play.Scene.TogglePauseGame();
        play.Until(static () => false, 0.5);
        Assert.Equal(ZVString.Get("status.sharedKeyboard"), play.Scene.statusText.text);
        // A has changed from P1 to P2 now that the keyboard is divided, and L has become the key
        // of P1.
        Assert.Equal((ZVPlayer.P2, ZVPlayer.P1), (Tap(play, "A"), Tap(play, "L")));
        // A single frame after a pad is connected again, the whole keyboard is back with P1 and
        // the pad with P2, without a restart or a new start by both.
        InputFeed.ConnectPad("Pad");
        play.Frame();
        Assert.Equal((ZVPlayer.P1, ZVPlayer.P2), (Tap(play, "A"), Tap(play, "South")));
    }

    [Fact]
    public void Whoever_comes_back_to_a_fight_does_not_lose_it_by_what_was_missed_meanwhile()
    {
        const float limit = 40;
        using var play = new Play(nameof(Zomvara.Level.Montage), settings: "switcherTwoPlayer=1");
        var level = play.Scene.currentLevel;
        level.missesToCrackHeart = limit;
        play.Answer(ZVPlayer.P1, OffsetType.VeryLate, 14);
        // Only the first three beats of an empty seat count.
        play.Answer(ZVPlayer.P2, OffsetType.Missed, 30);
        Assert.Equal(14 + 3, level.MistakesAgainst(limit));
        // A late press counts in full even after a long absence: 14 and 3 become 14 and 4, and the
        // 27 other missed beats stay uncounted.
        play.Answer(ZVPlayer.P2, OffsetType.VeryLate, 1);
        Assert.Equal(14 + 4, level.MistakesAgainst(limit));
        // Taking back all mistakes of one player leaves those of the other.
        level.MistakeOrHealP2Silent(-31);
        Assert.Equal(14, level.MistakesAgainst(limit));
        // Two who are both away lose.
        for (var i = 0; i < limit; i++)
        {
            // The misses alternate, so both players are away at once. The count must pass 40 here,
            // which it could not if only three misses of each were counted.
            play.Answer(ZVPlayer.P1, OffsetType.Missed, 1);
            play.Answer(ZVPlayer.P2, OffsetType.Missed, 1);
        }
        Assert.True(level.MistakesAgainst(limit) > limit);
        level.ClearMistakes();
        Assert.Equal(0, level.MistakesAgainst(limit));
    }

    [Fact]
    public void No_mistake_of_two_players_heals_a_heart()
    {
        const float limit = 40;
        // The fixed seed gives the same fights in each run, so a failure can be repeated.
        var random = new Random(1);
        using var play = new Play(nameof(Zomvara.Level.Montage), settings: "switcherTwoPlayer=1");
        var level = play.Scene.currentLevel;
        // No fight ends before its last beat.
        level.missesToCrackHeart = float.MaxValue;
        // The absences and the last count start afresh together with the level's mistakes,
        // otherwise the first beat of a fight would be compared with the end of the one before.
        for (var fight = 0; fight < 100; fight++)
        {
            level.ClearMistakes();
            var isAway = new bool[2];
            var before = 0f;
            for (var beat = 0; beat < 200; beat++)
            {
                // Only one of the two answers a beat, so their runs of misses interleave at
                // random.
                var player = random.Next(2);
                // Players come and go.
                isAway[player] ^= random.Next(10) == 0;
                // Both kinds of answer are mistakes, so the count may stay the same or grow. A
                // drop would mean that a return or an absence had taken counted mistakes back.
                play.Answer((ZVPlayer)player, isAway[player] ? OffsetType.Missed : OffsetType.VeryLate, 1);
                var now = level.MistakesAgainst(limit);
                Assert.True(now >= before, $"{before} mistakes became {now}");
                before = now;
            }
        }
    }

    private static ZVPlayer Other(ZVPlayer player) => player == ZVPlayer.P1 ? ZVPlayer.P2 : ZVPlayer.P1;

    /// <summary>Keys of the same device, on both of its halves.</summary>
    private static string[] KeysBeside(string key) =>
        key switch
        {
            "Mouse" => ["Mouse"],
            "South" or "Up" => ["South", "Up", "LeftShoulder", "RightShoulder"],
            _ => ["A", "L", "Space"],
        };

    /// <summary>
    /// Fails if nobody or both pressed in the last frame. After that, p1Press alone is enough to
    /// tell who it was.
    /// </summary>
    private static ZVPlayer WhoPresses()
    {
        Assert.NotEqual(ZVInput.p1Press, ZVInput.p2Press);
        return ZVInput.p1Press ? ZVPlayer.P1 : ZVPlayer.P2;
    }

    /// <summary>
    /// Reads the player while the key is down, then releases it and runs another frame, so that the
    /// next tap is a new press. It can't be used for a press that should count for nobody, as
    /// WhoPresses would fail.
    /// </summary>
    private static ZVPlayer Tap(Play play, string key)
    {
        Hold(key, down: true);
        play.Frame();
        var player = WhoPresses();
        Hold(key, down: false);
        play.Frame();
        return player;
    }

    /// <summary>A key, a button of the first pad, or the left mouse button.</summary>
    private static void Hold(string name, bool down)
    {
        // The mouse is sorted out first, then names of pad buttons, and what remains is parsed as
        // a key. A name that is both button and key goes to the pad, and the pad must be connected
        // before it is named.
        if (name == "Mouse" && down)
            InputFeed.MouseDown(0);
        else if (name == "Mouse")
            InputFeed.MouseUp(0);
        else if (Enum.TryParse<PadButton>(name, out var button) && down)
            InputFeed.PadDown(Engine.Input.pads[0], button);
        else if (Enum.TryParse(name, out button))
            InputFeed.PadUp(Engine.Input.pads[0], button);
        else if (down)
            InputFeed.KeyDown(Enum.Parse<Key>(name));
        else
            InputFeed.KeyUp(Enum.Parse<Key>(name));
    }
}
