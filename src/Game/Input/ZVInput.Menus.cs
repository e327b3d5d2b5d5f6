namespace Zomvara;

/// <summary>
/// The keys of menus, popups and questions. A press is meant for what the player saw when the finger moved, whatever opens and closes
/// meanwhile. What the players press in levels doesn't pass here.
/// </summary>
public static partial class ZVInput
{
    /// <summary>The second press of a double one comes within this time.</summary>
    private const double SecondsOfDoublePress = 0.3;

    /// <summary>A menu that opens later than this after a press was not opened by it.</summary>
    private const double SecondsUntilMenu = 1;

    /// <summary>Whoever hammers on a key presses again within this time.</summary>
    private const double SecondsBetweenHammering = 0.6;

    /// <summary>The next scene is dark at first. Then, hammering goes on for so long until the player sees where it has led to.</summary>
    private const double SecondsOfHammering = 2;

    /// <summary>A player whose finger is about to press on a beat notices so late that there is a menu.</summary>
    private const double SecondsToNotice = 0.5;

    /// <summary>The set of all actions and buttons.</summary>
    private const long AnyPress = -1;

    /// <summary>The bits of a press from here on are the buttons of pads. Those before are its actions.</summary>
    private const int FirstButtonBit = 32;

    /// <summary>Some key that confirms in menus went down: any with which players press, or Enter on the number pad.</summary>
    public static bool confirmPress;

    /// <summary>Some key that confirms went down, also if a menu keeps the press or takes it. Dialogues ask for this.</summary>
    public static bool confirmWentDown => anyPlayerPress || selectPress || Engine.Input.GetKeyDown(Key.KeypadEnter);

    /// <summary>Some key that confirms in menus is down.</summary>
    public static bool confirmIsPressed => anyPlayerIsPressed || selectIsPressed || Engine.Input.GetKey(Key.KeypadEnter);

    /// <summary>Somebody still hammers on a key or the mouse button since the last level. Clicks don't count yet either.</summary>
    public static bool isHammering => openingPress != 0 && Time.unscaledTime < openedAt;

    /// <summary>Presses that a menu has kept until it is ready, oldest first.</summary>
    private static readonly List<long> keptPresses = [];

    /// <summary>What menus are told in this frame.</summary>
    private static long menuPress;
    private static long lastPress;
    private static double lastPressAt;

    /// <summary>The press that has brought the menu which the player sees now, and when it came.</summary>
    private static long openingPress;
    private static double openedAt;

    /// <summary>
    /// Must be called when the keys get a new meaning, because a menu opens or closes or shows another page. A double press is one press: the
    /// key that has led here counts again only after a moment.
    /// </summary>
    public static void NoteNewMenu()
    {
        NoteTaken();
        openingPress = Time.unscaledTime - lastPressAt < SecondsUntilMenu ? lastPress : 0;
        openedAt = Time.unscaledTime;
        TellMenus(WithoutOpening(menuPress));
        keptPresses.RemoveAll(static press => (press & openingPress) != 0);
    }

    /// <summary>Must be called when a level is left by its result. Whoever still hammers on a key then opens nothing in the next scene.</summary>
    public static void NoteEndOfLevel()
    {
        NoteNewMenu();
        if (Time.unscaledTime - lastPressAt < SecondsBetweenHammering)
            openedAt += SecondsOfHammering;
    }

    /// <summary>Must be called when a menu opens that no player has asked for. Whoever is in the middle of playing chooses nothing in it.</summary>
    public static void NoteUnexpectedMenu() => (openingPress, openedAt) = (AnyPress, Time.unscaledTime + SecondsToNotice);

    /// <summary>
    /// A question that nobody can have read yet calls this in each frame: whoever wants to get out of it does so as soon as he can, and other
    /// keys are no answer.
    /// </summary>
    public static void KeepCancel()
    {
        if (cancelPress)
            KeepMenuKeys();
    }

    /// <summary>What lies over a menu calls this after it has read the keys, so that the menu doesn't get them too.</summary>
    public static void TakeMenuKeys()
    {
        NoteTaken();
        TellMenus(0);
    }

    /// <summary>
    /// A menu that isn't ready yet calls this in each frame, before others read the keys. All presses come again, one a frame, as soon as it no
    /// longer does.
    /// </summary>
    public static void KeepMenuKeys()
    {
        if (menuPress != 0)
            keptPresses.Insert(0, menuPress);
        TellMenus(0);
    }

    /// <summary>A click has confirmed something in a menu. If that opens another menu, the second click of a double click counts no more than a second press.</summary>
    public static void NoteClick() =>
        (lastPress, lastPressAt, openingPress) = (Bit(ZVInputAction.Main, isDown: true), Time.unscaledTime, 0);

    /// <summary>A click confirms what a menu shows, although the menu isn't ready yet.</summary>
    public static void KeepConfirmation()
    {
        var press = Bit(ZVInputAction.Main, isDown: true);
        if ((press & openingPress) == 0 || Time.unscaledTime - openedAt >= SecondsOfDoublePress)
            keptPresses.Add(press);
    }

    /// <summary>Returns true if the next press that a menu has kept confirms, and forgets it.</summary>
    public static bool TakeConfirmation()
    {
        if (keptPresses is not [var first, ..] || (first & Bit(ZVInputAction.Main, isDown: true)) == 0)
            return false;
        keptPresses.RemoveAt(0);
        return true;
    }

    /// <summary>Whatever was pressed until now is meant for nothing that follows.</summary>
    public static void ForgetMenuKeys() => keptPresses.Clear();

    private static void UpdateMenuKeys()
    {
        NoteTaken();
        var press = Down();
        // The window for files has all keys for itself, so nobody knows which one has closed it.
        if (FileDialog.isOpen)
            (openingPress, openedAt) = (AnyPress, Time.unscaledTime);
        if (Time.unscaledTime - openedAt < SecondsOfDoublePress)
            press = WithoutOpening(press);
        // Whoever has moved on since then means the next press.
        if (press != 0)
            openingPress = 0;
        if (keptPresses.Count > 0)
        {
            if (press != 0)
                keptPresses.Add(press);
            press = keptPresses[0];
            keptPresses.RemoveAt(0);
        }
        TellMenus(press);
    }

    /// <summary>No menu has kept the last press, so it has had its effect.</summary>
    private static void NoteTaken()
    {
        if (menuPress != 0)
            (lastPress, lastPressAt) = (menuPress, Time.unscaledTime);
    }

    /// <summary>What went down in this frame: its actions, and the buttons of pads behind them.</summary>
    private static long Down() => Actions() is not 0 and var actions ? actions | (long)PadPlayers.buttonsDown << FirstButtonBit : 0;

    /// <summary>
    /// A press without the one that has brought the menu. A button of a pad may mean something else in the menu than before, so it is left out
    /// with all its meanings.
    /// </summary>
    private static long WithoutOpening(long press) => (press & openingPress) >> FirstButtonBit != 0 ? 0 : press & ~openingPress;

    private static long Actions() =>
        Bit(ZVInputAction.Main, confirmWentDown)
        // On a pad, the button that pauses a level also leads back to it.
        | Bit(ZVInputAction.Cancel, cancelPress || PadPlayers.PauseButtonDown && scnGame.instance is { paused: true })
        | Bit(ZVInputAction.Left, leftPress)
        | Bit(ZVInputAction.Right, rightPress)
        | Bit(ZVInputAction.Up, upPress)
        | Bit(ZVInputAction.Down, downPress)
        | Bit(ZVInputAction.Skip, skipPressed)
        | Bit(ZVInputAction.Restart, restartPressed)
        | Bit(ZVInputAction.Quit, quitPressed);

    private static void TellMenus(long press)
    {
        menuPress = press;
        confirmPress = Has(ZVInputAction.Main);
        cancelPress = Has(ZVInputAction.Cancel);
        leftPress = Has(ZVInputAction.Left);
        rightPress = Has(ZVInputAction.Right);
        upPress = Has(ZVInputAction.Up);
        downPress = Has(ZVInputAction.Down);
        skipPressed = Has(ZVInputAction.Skip);
        restartPressed = Has(ZVInputAction.Restart);
        quitPressed = Has(ZVInputAction.Quit);

        bool Has(ZVInputAction action) => (press & Bit(action, isDown: true)) != 0;
    }

    private static long Bit(ZVInputAction action, bool isDown) => isDown ? 1L << (int)action : 0;
}
