namespace Zomvara;

/// <summary>Pauses the level when another window takes the keyboard from somebody who plays on it.</summary>
public sealed class KeyboardBreak : ZVBase
{
    /// <summary>
    /// The desktop may take the keyboard away for a moment while a level opens and hides windows of its own. It comes back by itself within
    /// this time.
    /// </summary>
    private const double SecondsForOwnWindows = 1;

    /// <summary>For each player, whether the last press came from the keyboard or the mouse, and not from a pad.</summary>
    private readonly bool[] playsOnKeyboard = new bool[2];

    /// <summary>When another window took the keyboard. Null while the game has it, and after a pause for it.</summary>
    private double? lostAt;

    protected override void OnCreate()
    {
        base.OnCreate();
        playsOnKeyboard[0] = playsOnKeyboard[1] = PadPlayers.lastActive is null;
        lostAt = App.isFocused ? null : Time.unscaledTime;
    }

    protected override void OnApplicationFocus(bool focused)
    {
        base.OnApplicationFocus(focused);
        lostAt = focused ? null : Time.unscaledTime;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        FollowPresses();
        if (lostAt is not { } start || !game.needsPlayers || game.paused || !App.isHeld && !IsMissed(start))
            return;
        game.PauseForLostDevice();
        // Whoever goes on with a pad or the mouse is not stopped again.
        if (game.paused)
            lostAt = null;
    }

    private bool IsMissed(double since)
    {
        var waits = game.windowChoreographer is RealWindowChoreographer && Time.unscaledTime - since < SecondsForOwnWindows;
        return !waits && Array.Exists(playsOnKeyboard, static plays => plays);
    }

    private void FollowPresses()
    {
        Follow(ZVPlayer.P1);
        Follow(ZVPlayer.P2);
    }

    private void Follow(ZVPlayer player)
    {
        var down = ZVInput.KeysOf(player).Down;
        if (down == 0)
            return;
        var isKeyboard = ZVInput.SourceOf((int)UInt128.TrailingZeroCount(down)) is ZVInputType_Keyboard;
        playsOnKeyboard[(int)player] = isKeyboard;
        // Alone, a player has the keys of both.
        if (!GC.twoPlayerMode)
            playsOnKeyboard[0] = playsOnKeyboard[1] = isKeyboard;
    }
}
