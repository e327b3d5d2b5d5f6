using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The player's input at the start of this frame. All of it comes through <see cref="InputFeed"/>, from the system or from a test.
/// </summary>
public static class Input
{
    /// <summary>Nobody presses again so soon after a release: the button has only lost contact.</summary>
    public const double BounceSeconds = 0.02;

    private const int KeyCount = 256;
    private const int MouseButtons = 8;

    internal static readonly ButtonStates Keys = new(KeyCount);
    internal static readonly ButtonStates Mouse = new(MouseButtons);
    internal static readonly List<Pad> PadList = [];
    internal static readonly List<Touch> TouchList = [];

    /// <summary>The only scene that gets input, for example while a dialog is open. Null for all scenes.</summary>
    internal static Scene? Listener { get; set; }

    internal static bool IsListening => Listener is null || Listener == Scenes.Current;

    /// <summary>The text typed in this frame, whichever scene gets it.</summary>
    internal static string Typed = "";
    internal static Vector2 Scrolled;

    private static bool hasPress;
    private static double? firstPressAt;

    /// <summary>
    /// Seconds by which presses and releases count later than they happened. It is for games whose calibration assumes that a press waits for
    /// the next frame.
    /// </summary>
    public static double Lag { get; set; }

    public static bool anyKey => Keys.AnyHeld || Mouse.AnyHeld;
    public static bool anyKeyDown => Keys.AnyDown || Mouse.AnyDown;

    /// <summary>The pointer's position in window pixels from the lower left.</summary>
    public static Vector2 mousePosition { get; internal set; }

    /// <summary>False from when the pointer leaves the window until it moves there again.</summary>
    public static bool isPointerInside { get; internal set; } = true;

    /// <summary>The turns of the mouse wheel in this frame. Up and right are positive.</summary>
    public static Vector2 mouseScroll => IsListening ? Scrolled : default;

    /// <summary>The text typed in this frame, by keyboard or input method.</summary>
    public static string typedText => IsListening ? Typed : "";

    /// <summary>The text that an input method is composing. <see cref="compositionCursor"/> is its cursor.</summary>
    public static string composition { get; internal set; } = "";
    public static int compositionCursor { get; internal set; }

    /// <summary>How many seconds before this frame its first press counts, whichever device it came from.</summary>
    public static double pressAge => hasPress ? Audio.Time - CountedTime(firstPressAt) : 0;

    /// <summary>The German keyboard and its relatives have Y on the left and Z on the right, where others have them the other way round.</summary>
    public static bool hasYOnTheLeft { get; set; }

    public static IReadOnlyList<Touch> touches => IsListening ? TouchList : [];
    public static IReadOnlyList<Pad> pads => PadList;

    /// <summary>The pad that was used last, if it is still connected.</summary>
    public static Pad? lastActivePad { get; internal set; }

    public static event Action<Pad>? PadConnected;
    public static event Action<Pad>? PadDisconnected;

    /// <summary>Raised when files are dropped on a window.</summary>
    public static event Action<IReadOnlyList<string>>? FilesDropped;

    // The system reports every key that it can't name as None, and commands without a key ask for that.
    public static bool GetKey(Key key) => key != Key.None && Keys.Held((int)key);

    public static bool GetKeyDown(Key key) => key != Key.None && Keys.Down((int)key);

    public static bool GetKeyUp(Key key) => key != Key.None && Keys.Up((int)key);

    /// <summary>When this key was first pressed in this frame, or last released, on the clock of the sound.</summary>
    public static double TimeOfKey(Key key, bool release) => Keys.TimeOf((int)key, release);

    public static double TimeOfMouseButton(int button, bool release) => Mouse.TimeOf(button, release);

    /// <summary>True while a mouse button is held: 0 is left, 1 right, 2 middle.</summary>
    public static bool GetMouseButton(int button) => Mouse.Held(button);

    public static bool GetMouseButtonDown(int button) => Mouse.Down(button);

    public static bool GetMouseButtonUp(int button) => Mouse.Up(button);

    public static bool shift => IsWith(Key.LeftShift) || IsWith(Key.RightShift);
    public static bool control => IsWith(Key.LeftControl) || IsWith(Key.RightControl);
    public static bool alt => IsWith(Key.LeftAlt) || IsWith(Key.RightAlt);
    public static bool command => IsWith(Key.LeftCommand) || IsWith(Key.RightCommand);

    /// <summary>
    /// True if a modifier key is held or was released in this frame. Screen keyboards press and release a whole combination within one
    /// frame.
    /// </summary>
    private static bool IsWith(Key key) => GetKey(key) || GetKeyUp(key);

    /// <summary>
    /// Turns the real time of a press into that of the sound, whose clock is read only once a frame. What has no time of its own happens when
    /// the clock is read.
    /// </summary>
    internal static double CountedTime(double? at) => at is { } moment ? Audio.TimeAt(moment) + Lag : Audio.Time;

    internal static void NotePress(double? at)
    {
        if (!hasPress)
            firstPressAt = at;
        hasPress = true;
    }

    internal static void NewFrame()
    {
        hasPress = false;
        Keys.NewFrame();
        Mouse.NewFrame();
        foreach (var pad in PadList)
            pad.Buttons.NewFrame();
        Scrolled = default;
        Typed = "";
        for (var i = TouchList.Count - 1; i >= 0; i--)
            if (TouchList[i].phase >= TouchPhase.Ended)
                TouchList.RemoveAt(i);
            else
                TouchList[i] = TouchList[i] with { phase = TouchPhase.Stationary };
    }

    internal static void ReleaseAll()
    {
        Keys.ReleaseAll();
        Mouse.ReleaseAll();
    }

    internal static void Reset()
    {
        Listener = null;
        Lag = 0;
        ReleaseAll();
        PadList.Clear();
        TouchList.Clear();
        NewFrame();
        mousePosition = default;
        isPointerInside = true;
        hasYOnTheLeft = false;
        composition = "";
        lastActivePad = null;
        PadConnected = PadDisconnected = null;
        FilesDropped = null;
    }

    internal static void Tell(Pad pad, bool connected) => (connected ? PadConnected : PadDisconnected)?.Invoke(pad);

    internal static void TellDropped(IReadOnlyList<string> paths) => FilesDropped?.Invoke(paths);
}
