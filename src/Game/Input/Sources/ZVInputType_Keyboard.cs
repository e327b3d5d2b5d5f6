namespace Zomvara;

/// <summary>One half of the keyboard. Where the scene allows it, the mouse button on the same side presses too.</summary>
public class ZVInputType_Keyboard(int schemeIndex) : ZVInputType(schemeIndex)
{
    private const int LeftMouseButton = 0;
    private const int RightMouseButton = 1;

    /// <summary>The number of the mouse button among the keys of this source.</summary>
    public const int MouseBit = 31;

    public static readonly Key[] MainScheme1 =
    [
        Key.Y,
        Key.U,
        Key.I,
        Key.O,
        Key.P,
        Key.LeftBracket,
        Key.RightBracket,
        Key.H,
        Key.J,
        Key.K,
        Key.L,
        Key.Semicolon,
        Key.Quote,
        Key.N,
        Key.M,
        Key.Comma,
        Key.Period,
        Key.Slash,
        Key.RightShift,
        Key.Return,
        Key.Space,
    ];

    public static readonly Key[] MainScheme2 =
    [
        Key.Q,
        Key.W,
        Key.E,
        Key.R,
        Key.T,
        Key.CapsLock,
        Key.A,
        Key.S,
        Key.D,
        Key.F,
        Key.G,
        Key.LeftShift,
        Key.Z,
        Key.X,
        Key.C,
        Key.V,
        Key.B,
    ];

    public static readonly Key[] FinerControlKeys = [Key.LeftShift, Key.RightShift];

    /// <summary>In the editor these letters are shortcuts and don't press.</summary>
    public static readonly Key[] EditorKeys = [Key.F, Key.A, Key.M, Key.N, Key.O, Key.S, Key.P];

    /// <summary>Opens the search among the levels of players.</summary>
    public const Key SearchKey = Key.S;

    /// <summary>Opens the import of levels at the entrance of the browser.</summary>
    public const Key ImportKey = Key.I;

    public Key[] currentMainKeys => schemeIndex == 0 ? MainScheme1 : MainScheme2;
    public int currentMouseKey => schemeIndex == 0 ? LeftMouseButton : RightMouseButton;

    public bool mouseButtonsAvailable => ZVInput.context.mousePresses;

    /// <summary>The mouse button went down on the corner button, where a click doesn't press. What began elsewhere may end there.</summary>
    private bool clicksCorner;

    /// <summary>The key for an action that has only one. Narration names these keys to the player.</summary>
    public static Key KeyOf(ZVInputAction action) =>
        action switch
        {
            ZVInputAction.Cancel => Key.Escape,
            ZVInputAction.Left => Key.Left,
            ZVInputAction.Right => Key.Right,
            ZVInputAction.Up => Key.Up,
            ZVInputAction.Down => Key.Down,
            ZVInputAction.Skip => Key.S,
            ZVInputAction.Restart => Key.R,
            ZVInputAction.Quit => Key.Q,
            ZVInputAction.FaceLeft => Key.A,
            _ => Key.None,
        };

    public override bool Main(ZVButtonState state) =>
        !(ZVInput.context.hasShortcuts && ZVInput.CheckForStateInKeys(EditorKeys, state)) && MainKeys(state) != 0;

    public override uint MainKeys(ZVButtonState state)
    {
        if (Engine.Input.GetMouseButtonDown(currentMouseKey))
            clicksCorner = CornerButton.isPointed;
        var bits = IsMouseButton(state) && mouseButtonsAvailable && !clicksCorner ? 1u << MouseBit : 0;
        var hasShortcuts = ZVInput.context.hasShortcuts;
        var keys = currentMainKeys;
        for (var i = 0; i < keys.Length; i++)
            if (IsMainKey(OnThisLayout(keys[i]), state) && !(hasShortcuts && EditorKeys.Contains(keys[i])))
                bits |= 1u << i;
        return bits;
    }

    public override double TimeOf(int key, bool release) =>
        key == MouseBit
            ? Engine.Input.TimeOfMouseButton(currentMouseKey, release)
            : Engine.Input.TimeOfKey(OnThisLayout(currentMainKeys[key]), release);

    public override bool Cancel(ZVButtonState state) => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Cancel), state);

    public override bool Skip() => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Skip), ZVButtonState.WentDown);

    public override bool Restart() => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Restart), ZVButtonState.WentDown);

    public override bool Quit() => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Quit), ZVButtonState.WentDown);

    public override bool Left(ZVButtonState state) => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Left), state);

    public override bool Right(ZVButtonState state) => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Right), state);

    public override bool Up(ZVButtonState state) => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Up), state);

    public override bool Down(ZVButtonState state) => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.Down), state);

    public override bool FinerControl(ZVButtonState state) => ZVInput.CheckForStateInKeys(FinerControlKeys, state);

    public override bool FaceLeft(ZVButtonState state) => ZVInput.CheckForStateInKey(KeyOf(ZVInputAction.FaceLeft), state);

    public override bool FaceUp(ZVButtonState state) => false;

    public override bool Select(ZVButtonState state) => false;

    /// <summary>Each player has one half of the keyboard, and only these two letters change their half with the layout.</summary>
    private static Key OnThisLayout(Key key) =>
        key switch
        {
            Key.Y when Engine.Input.hasYOnTheLeft => Key.Z,
            Key.Z when Engine.Input.hasYOnTheLeft => Key.Y,
            _ => key,
        };

    /// <summary>
    /// With Control, one of the letters changes the size of the window. With the system's key, Shift takes a picture of the screen. Neither
    /// presses.
    /// </summary>
    private static bool IsMainKey(Key key, ZVButtonState state) =>
        ZVInput.CheckForStateInKey(key, state)
        && !(key == scrVfxControl.WindowSizeKey && Engine.Input.control)
        && !(state == ZVButtonState.WentDown && key is Key.LeftShift or Key.RightShift && Engine.Input.command);

    private bool IsMouseButton(ZVButtonState state) =>
        state switch
        {
            ZVButtonState.WentDown => Engine.Input.GetMouseButtonDown(currentMouseKey),
            ZVButtonState.WentUp => Engine.Input.GetMouseButtonUp(currentMouseKey),
            ZVButtonState.IsDown => Engine.Input.GetMouseButton(currentMouseKey),
            _ => false,
        };
}
