/*
 * Feeds simulated keys and pads into a headless game and checks what ZVInput, PadPlayers and the
 * key hints make of them. Input given to InputFeed is read by the next game.Frame, so each step
 * feeds first, runs a frame and then asserts. Keys and buttons stay down until they are released,
 * and some tests build on that. P1 and P2 bundle the state of each player as press, held and
 * release.
 */
using Xunit;

namespace Zomvara.Game.Tests.Hub;

public sealed class InputHubTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Headless game;

    /// <summary>
    /// xUnit makes a new instance for each test, so each one starts a game of its own.
    /// </summary>
    public InputHubTests() => game = folder.Play();

    public void Dispose()
    {
        // The game was started from the folder, so it ends before the folder goes.
        game.Dispose();
        folder.Dispose();
    }

    private static (bool, bool, bool) P1 => (ZVInput.p1Press, ZVInput.p1IsPressed, ZVInput.p1Release);
    private static (bool, bool, bool) P2 => (ZVInput.p2Press, ZVInput.p2IsPressed, ZVInput.p2Release);

    /// <summary>
    /// The device used last decides: a button of the pad turns the answer on, and a key turns it
    /// off again.
    /// </summary>
    [Fact]
    public void WhoeverUsesAPadGetsAFileDialogThatListensToIt()
    {
        var pad = InputFeed.ConnectPad("Pad");
        InputFeed.PadDown(pad, PadButton.South);
        game.Frame();
        Assert.True(FileDialog.IsUsedByPad());
        InputFeed.KeyDown(Key.Down);
        game.Frame();
        Assert.False(FileDialog.IsUsedByPad());
    }

    [Fact]
    public void TwoPlayersShareAKeyboardAndCanChangeSides()
    {
        InputFeed.KeyDown(Key.J);
        game.Frame();
        // J belongs to player 1 and D to player 2. The press lasts for one frame, while held stays
        // true until the key goes up.
        Assert.Equal(((true, true, false), (false, false, false)), (P1, P2));
        InputFeed.KeyDown(Key.D);
        game.Frame();
        Assert.Equal(((false, true, false), (true, true, false)), (P1, P2));
        InputFeed.KeyUp(Key.J);
        game.Frame();
        Assert.Equal(((false, false, true), (false, true, false)), (P1, P2));

        ZVInput.SwapP1AndP2Controls(changePersistence: true);
        Assert.True(Persistence.GetSwapP1AndP2Controls());
        Assert.Equal(0.8f, GC.PanP2, 5);
        Assert.Equal(-GC.PanP2, GC.PanP1);
        game.Frame();
        // D is still down from before the swap, and now the same key holds for player 1.
        Assert.Equal((true, false), (ZVInput.p1IsPressed, ZVInput.p2IsPressed));
    }

    /// <summary>
    /// The Y and Z keys change places between the two layouts, so the player has to follow the
    /// place of a key and not its letter.
    /// </summary>
    [Theory]
    [InlineData(false, Key.Y, Key.Z)]
    [InlineData(true, Key.Z, Key.Y)]
    public void EachHalfOfAGermanKeyboardBelongsToOnePlayerToo(bool hasYOnTheLeft, Key right, Key left)
    {
        Engine.Input.hasYOnTheLeft = hasYOnTheLeft;
        InputFeed.KeyDown(right);
        game.Frame();
        Assert.Equal((true, false), (ZVInput.p1Press, ZVInput.p2Press));
        InputFeed.KeyDown(left);
        game.Frame();
        // The first key is still down, but its press was over after one frame, so only the second
        // player presses now.
        Assert.Equal((false, true), (ZVInput.p1Press, ZVInput.p2Press));
    }

    /// <summary>
    /// A cancel from a second device right after the first is taken for the same step. Escape
    /// counts, East one frame later does not, and once both are up Escape counts again.
    /// </summary>
    [Fact]
    public void TwoWhoGoBackTogetherGoOneStep()
    {
        var pad = InputFeed.ConnectPad("Pad", family: PadFamily.Xbox);
        game.Frame();
        Assert.True(Cancels(() => InputFeed.KeyDown(Key.Escape)));
        Assert.False(Cancels(() => InputFeed.PadDown(pad, PadButton.East)));
        // The same key again, as fast as it can be, is a second step.
        Assert.False(Cancels(() => InputFeed.KeyUp(Key.Escape)));
        Assert.False(Cancels(() => InputFeed.PadUp(pad, PadButton.East)));
        Assert.True(Cancels(() => InputFeed.KeyDown(Key.Escape)));
        // A button that something lies on doesn't lock the others.
        game.Frames(30);
        // Escape has been down for 30 frames by now, so East is no longer its echo.
        Assert.True(Cancels(() => InputFeed.PadDown(pad, PadButton.East)));

        bool Cancels(Action feed)
        {
            feed();
            game.Frame();
            return ZVInput.cancelPress;
        }
    }

    /// <summary>A state that is set in one frame counts as a press in the next one, and as held from then on.</summary>
    [Fact]
    public void AnEmulatedPressIsReadInTheNextFrame()
    {
        game.Frame();
        ZVInput.emuStates[0].SetKey(ZVInput.PlayerEmuKey.Down);
        Assert.False(ZVInput.emuStates[0].GetKey(ZVInput.PlayerEmuKey.Down));
        var seen = new List<(bool, bool, bool)>();
        // This state is set between two frames, which counts as the frame before.
        game.Frame();
        for (var i = 0; i < 3; i++)
        {
            game.Frame();
            seen.Add(P1);
        }
        // Unlike a real key, which is pressed and held in the same frame, the emulated one is held
        // only from the frame after its press.
        Assert.Equal([(true, false, false), (false, true, false), (false, true, false)], seen);
    }

    /// <summary>
    /// The inputs are never taken back, so the second frame of each round has to show false again;
    /// otherwise the next round would prove nothing about its own input.
    /// </summary>
    [Fact]
    public void AButtonOrAStickOfAPadIsAnyKey()
    {
        var pad = InputFeed.ConnectPad("One");
        game.Frame();
        foreach (
            var press in (Action[])
                [
                    () => InputFeed.PadDown(pad, PadButton.North),
                    () => InputFeed.MoveAxis(pad, PadAxis.LeftY, -1),
                    () => InputFeed.MoveAxis(pad, PadAxis.RightX, 1),
                ]
        )
        {
            press();
            game.Frame();
            Assert.True(ZVInput.anyKeyDown);
            game.Frame();
            Assert.False(ZVInput.anyKeyDown);
        }
    }

    [Fact]
    public void OnePadIsSplitAndSeveralAreSharedOut()
    {
        var first = InputFeed.ConnectPad("One");
        game.Frame();
        // With a single pad, player 1 has its right half and player 2 its left half, so Up on the
        // directional pad belongs to player 2.
        Assert.Equal((PadLayout.SplitRight, PadLayout.SplitLeft), (PadPlayers.Get(0).layout, PadPlayers.Get(1).layout));
        InputFeed.PadDown(first, PadButton.Up);
        game.Frame();
        Assert.Equal(
            (false, true),
            (
                PadPlayers.Get(0).Is(PadAction.gameplayInput, ZVButtonState.WentDown),
                PadPlayers.Get(1).Is(PadAction.gameplayInput, ZVButtonState.WentDown)
            )
        );
        // The split is for playing only: in menus the same button still means up.
        Assert.True(ZVInput.upPress);

        var second = InputFeed.ConnectPad("Two");
        game.Frame();
        // The second pad ends the split: the first player now has a whole pad, and South on the
        // second pad presses for player 2.
        Assert.Equal(PadLayout.Default, PadPlayers.Get(0).layout);
        InputFeed.PadUp(first, PadButton.Up);
        InputFeed.PadDown(second, PadButton.South);
        game.Frame();
        Assert.Equal((false, true), (ZVInput.p1Press, ZVInput.p2Press));
        Assert.True(scnBase.isGamepad);

        InputFeed.DisconnectPad(first);
        game.Frame();
        // South is still down from before, so it has to go up for a frame before it can count as a
        // new press.
        InputFeed.PadUp(second, PadButton.South);
        game.Frame();
        InputFeed.PadDown(second, PadButton.South);
        InputFeed.KeyDown(Key.F2);
        game.Frame();
        // With the first pad gone, the remaining one plays for player 1.
        Assert.True(ZVInput.p1Press);
        InputFeed.DisconnectPad(second);
        game.Frame();
        // The pad vanishes with South down, and the player gets a release instead of a press that
        // never ends.
        Assert.Equal((false, false, true), P1);
    }

    /// <summary>
    /// The pads in lost drop out in the given order but come back in the order of their players:
    /// for (1, 0), pad 0 is connected first. Their new name differs from the old one, so it can't
    /// tell whose pad it was. A spare third pad must not keep a player for itself.
    /// </summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 1)]
    [InlineData(false, 0, 1)]
    [InlineData(false, 1, 0)]
    [InlineData(true, 0)]
    [InlineData(true, 1)]
    [InlineData(true, 0, 1)]
    [InlineData(true, 1, 0)]
    public void PadsThatDropOutForAMomentGetTheirPlayersBack(bool hasSpare, params int[] lost)
    {
        Pad[] pads = [InputFeed.ConnectPad("One"), InputFeed.ConnectPad("Two")];
        if (hasSpare)
            InputFeed.ConnectPad("Spare");
        game.Frame();
        foreach (var pad in lost)
            InputFeed.DisconnectPad(pads[pad]);
        game.Frame();
        foreach (var pad in lost.Order())
            pads[pad] = InputFeed.ConnectPad("Again");
        game.Frame();
        for (var player = 0; player < 2; player++)
        {
            // The pad of player 1 stays down while player 2 presses; p1Press is false then because
            // a press lasts one frame.
            InputFeed.PadDown(pads[player], PadButton.South);
            game.Frame();
            Assert.Equal((player == 0, player == 1), (ZVInput.p1Press, ZVInput.p2Press));
        }
    }

    /// <summary>
    /// W is a key of player 2. Together with control it doesn't press, and after both were up for a
    /// frame it presses alone.
    /// </summary>
    [Fact]
    public void TheKeyThatChangesTheWindowDoesNotPress()
    {
        InputFeed.KeyDown(Key.LeftControl);
        InputFeed.KeyDown(Key.W);
        game.Frame();
        Assert.Equal((false, false, false), P2);
        InputFeed.KeyUp(Key.LeftControl);
        InputFeed.KeyUp(Key.W);
        game.Frame();
        InputFeed.KeyDown(Key.W);
        game.Frame();
        Assert.Equal((true, true, false), P2);
    }

    /// <summary>
    /// Space stays down all the time, but the press ends by itself. With frames of 0.05 s it is
    /// still held 0.2 s after the first frame and over at 0.3 s, and letting go later brings no
    /// second release.
    /// </summary>
    [Fact]
    public void WithTapsOnlyEveryPressIsAShortHold()
    {
        scnGame.tapsOnly = true;
        InputFeed.KeyDown(Key.Space);
        game.Frame(0.05);
        Assert.Equal((true, true, false), P1);
        game.Frames(4, 0.05);
        Assert.True(ZVInput.p1IsPressed);
        game.Frames(2, 0.05);
        Assert.Equal((false, false, false), P1);
        InputFeed.KeyUp(Key.Space);
        game.Frame(0.05);
        Assert.False(ZVInput.p1Release);
    }

    [Fact]
    public void HintsShowTheButtonsOfTheDeviceInUse()
    {
        var canvas = Canvas.Make("Hints");
        var hint = KeyHelper.Make(canvas.transform, "mainMenu.quit", (ZVInputAction.Cancel, Key.Escape), (ZVInputAction.None, Key.Digit2));
        game.Frames(2);
        Assert.Equal((ControllerType.Keyboard, true), (hint.currentControllerType, hint.shouldShow));
        // The first button shows a picture 23 wide and the second a text 12 wide.
        Assert.Equal(
            ("key_Escape", 23f, "2", 12f),
            (hint.buttons[0].background.sprite?.name, hint.buttons[0].rect.width, hint.buttons[1].label.text, hint.buttons[1].rect.width)
        );
        // More than the two buttons alone: at least the gap or the words between and beside them
        // need over 4 units.
        Assert.True(hint.rect.width > 23 + 12 + 4);

        var pad = InputFeed.ConnectPad("Pad", family: PadFamily.Nintendo);
        InputFeed.PadDown(pad, PadButton.East);
        game.Frame();
        Assert.Equal((ControllerType.Nintendo, false, 9f), (hint.currentControllerType, hint.shouldShow, hint.buttons[0].rect.width));
        // The hint changes to the new device in the first frame; its button shows as pressed after
        // one more, with East still down.
        game.Frame();
        Assert.True(hint.buttons[0].pressed);
    }

    [Fact]
    public void AWrongPressStartsASecretSeriesAnew()
    {
        var code = new ZVCheatCode.CheatCode([ZVInputAction.Left, ZVInputAction.Right]);
        // The second Left is wrong and isn't taken as a new beginning either, so the Right after
        // it completes nothing.
        Assert.Equal([false, false, false], Press(Key.Left, Key.Left, Key.Right));
        Assert.Equal([false, true], Press(Key.Left, Key.Right));
        Assert.Equal([false, false, false], Press(Key.Left, Key.X, Key.Right));

        bool[] Press(params Key[] keys) =>
            [
                .. keys.Select(key =>
                {
                    InputFeed.KeyDown(key);
                    game.Frame();
                    var done = code.CheckCheatCode();
                    InputFeed.KeyUp(key);
                    game.Frame();
                    // The code is checked in the frame of the release too, which must not complete
                    // a series that the press has not completed.
                    Assert.False(code.CheckCheatCode() && !done);
                    return done;
                }),
            ];
    }

    /// <summary>
    /// The same shift key presses for a player only when the system's key is not down with it.
    /// </summary>
    [Fact]
    public void ShiftWithTheSystemsKeyDoesNotPress()
    {
        InputFeed.KeyDown(Key.LeftCommand);
        game.Frame();
        InputFeed.KeyDown(Key.LeftShift);
        game.Frame();
        Assert.False(ZVInput.anyPlayerPress);
        InputFeed.KeyUp(Key.LeftShift);
        InputFeed.KeyUp(Key.LeftCommand);
        game.Frames(2);
        InputFeed.KeyDown(Key.LeftShift);
        game.Frame();
        Assert.True(ZVInput.anyPlayerPress);
    }
}
