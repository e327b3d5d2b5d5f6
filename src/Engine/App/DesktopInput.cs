using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>Passes the system's events of keyboard, mouse, touch screen and game pads to <see cref="InputFeed"/>.</summary>
internal static unsafe class DesktopInput
{
    /// <summary>
    /// A mouse button that goes down so soon after its release is ignored, because some window managers repeat a short click. The
    /// repeated click has the time of the first one, and so seems to begin before its release.
    /// </summary>
    private const long RepeatedClickNanoseconds = 15_000_000;
    private const double NanosecondsASecond = 1e9;

    private static readonly Dictionary<uint, (Pad Pad, nint Handle)> pads = [];
    private static readonly List<string> dropped = [];

    /// <summary>The keys that are down. A change of the layout, or the end of Control, doesn't make them other keys.</summary>
    private static readonly Dictionary<SDL_Scancode, Key> pressedKeys = [];
    private static (byte Button, ulong At) released;
    private static ulong readingBegan;

    public static bool isKeyDown => pressedKeys.Count > 0;

    /// <summary>When the events were read the last time but one. Whatever happened earlier was read then.</summary>
    public static ulong earliest { get; private set; }

    /// <summary>Must be called before the events of a frame are read.</summary>
    public static void BeginReading()
    {
        earliest = readingBegan;
        readingBegan = SDL_GetTicksNS();
        Input.hasYOnTheLeft = SignOn(SDL_Scancode.SDL_SCANCODE_Z) == 'y';
    }

    public static void Handle(in SDL_Event e)
    {
        var at = Time.realtimeSinceStartup - (SDL_GetTicksNS() - e.common.timestamp) / NanosecondsASecond;
        // Some pads are only asked for their state now, so nobody knows when it changed.
        double? padAt = e.common.timestamp < readingBegan ? at : null;
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                if (!e.key.repeat && !IsAltEnter(e.key))
                    InputFeed.KeyDown(pressedKeys[e.key.scancode] = KeyOf(e.key), at);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                InputFeed.KeyUp(pressedKeys.Remove(e.key.scancode, out var key) ? key : KeyOf(e.key), at);
                if (!isKeyDown)
                    App.window?.KeysReleased();
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                InputFeed.Text(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                InputFeed.Composition(e.edit.GetText() ?? "", e.edit.start);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                if (e.motion.xrel != 0 || e.motion.yrel != 0)
                    Pointer.isResting = false;
                InputFeed.MouseMove(Desktop.OnPicture(e.motion.windowID, e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                InputFeed.MouseLeave();
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                if (e.button.button == released.Button && (long)(e.button.timestamp - released.At) < RepeatedClickNanoseconds)
                    break;
                Pointer.isResting = false;
                if (!App.isFocused)
                    App.window!.Raise();
                InputFeed.MouseMove(Desktop.OnPicture(e.button.windowID, e.button.x, e.button.y));
                InputFeed.MouseDown(ButtonOf(e.button.button), at);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                InputFeed.MouseUp(ButtonOf(e.button.button), at);
                released = (e.button.button, e.button.timestamp);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                InputFeed.Wheel(new Vector2(e.wheel.x, e.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN
            or SDL_EventType.SDL_EVENT_FINGER_MOTION
            or SDL_EventType.SDL_EVENT_FINGER_UP
            or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                InputFeed.Touch(
                    (long)e.tfinger.fingerID,
                    PhaseOf(e.Type),
                    Desktop.OnPicture(e.tfinger.x * App.window!.size.X, e.tfinger.y * App.window.size.Y),
                    at
                );
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                Connect(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                if (pads.Remove((uint)e.gdevice.which, out var gone))
                {
                    InputFeed.DisconnectPad(gone.Pad);
                    SDL_CloseGamepad((SDL_Gamepad*)gone.Handle);
                }
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                if (!pads.TryGetValue((uint)e.gbutton.which, out var pressed) || e.gbutton.button > (int)PadButton.Right)
                    break;
                if (e.Type == SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN)
                {
                    Pointer.isResting = true;
                    InputFeed.PadDown(pressed.Pad, (PadButton)e.gbutton.button, padAt);
                }
                else
                    InputFeed.PadUp(pressed.Pad, (PadButton)e.gbutton.button, padAt);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                if (!pads.TryGetValue((uint)e.gaxis.which, out var moved) || e.gaxis.axis > (int)PadAxis.RightTrigger)
                    break;
                var axis = (PadAxis)e.gaxis.axis;
                var value = Math.Max(-1, e.gaxis.value / 32767f);
                InputFeed.MoveAxis(moved.Pad, axis, axis is PadAxis.LeftY or PadAxis.RightY ? -value : value, padAt);
                break;
            case SDL_EventType.SDL_EVENT_DROP_FILE:
                if (e.drop.GetData() is { } path)
                    dropped.Add(path);
                break;
            case SDL_EventType.SDL_EVENT_DROP_COMPLETE:
                if (dropped.Count > 0)
                    InputFeed.DropFiles([.. dropped]);
                dropped.Clear();
                break;
        }
    }

    public static bool IsPress(SDL_EventType type) =>
        type
            is SDL_EventType.SDL_EVENT_KEY_DOWN
                or SDL_EventType.SDL_EVENT_TEXT_INPUT
                or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN
                or SDL_EventType.SDL_EVENT_FINGER_DOWN
                or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN;

    /// <summary>True for what has a time that the system tells: presses and releases of keys, mouse buttons and fingers.</summary>
    public static bool HasTime(SDL_EventType type) =>
        type
            is SDL_EventType.SDL_EVENT_KEY_DOWN
                or SDL_EventType.SDL_EVENT_KEY_UP
                or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN
                or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                or SDL_EventType.SDL_EVENT_FINGER_DOWN
                or SDL_EventType.SDL_EVENT_FINGER_UP;

    public static void Stop()
    {
        foreach (var (_, handle) in pads.Values)
            SDL_CloseGamepad((SDL_Gamepad*)handle);
        pads.Clear();
        pressedKeys.Clear();
    }

    private static void Connect(SDL_JoystickID id)
    {
        if (pads.ContainsKey((uint)id))
            return;
        var handle = SDL_OpenGamepad(id);
        if (handle == null)
            return;
        var family = SDL_GetGamepadType(handle) switch
        {
            SDL_GamepadType.SDL_GAMEPAD_TYPE_XBOX360 or SDL_GamepadType.SDL_GAMEPAD_TYPE_XBOXONE => PadFamily.Xbox,
            SDL_GamepadType.SDL_GAMEPAD_TYPE_PS3 or SDL_GamepadType.SDL_GAMEPAD_TYPE_PS4 => PadFamily.Dualshock,
            SDL_GamepadType.SDL_GAMEPAD_TYPE_PS5 => PadFamily.Dualsense,
            >= SDL_GamepadType.SDL_GAMEPAD_TYPE_NINTENDO_SWITCH_PRO and <= SDL_GamepadType.SDL_GAMEPAD_TYPE_NINTENDO_SWITCH_JOYCON_PAIR =>
                PadFamily.Nintendo,
            _ => PadFamily.Unknown,
        };
        var guid = stackalloc byte[33];
        SDL_GUIDToString(SDL_GetGamepadGUIDForID(id), guid, 33);
        pads[(uint)id] = (
            InputFeed.ConnectPad(SDL_GetGamepadName(handle) ?? "", Marshal.PtrToStringUTF8((nint)guid) ?? "", family),
            (nint)handle
        );
    }

    private static int ButtonOf(byte button) =>
        button switch
        {
            1 => 0,
            3 => 1,
            2 => 2,
            _ => button - 1,
        };

    private static TouchPhase PhaseOf(SDL_EventType type) =>
        type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => TouchPhase.Moved,
            SDL_EventType.SDL_EVENT_FINGER_UP => TouchPhase.Ended,
            _ => TouchPhase.Canceled,
        };

    /// <summary>In many games this combination switches to the full screen, so players try it anywhere. It must not press.</summary>
    private static bool IsAltEnter(in SDL_KeyboardEvent e) =>
        (e.mod & SDL_Keymod.SDL_KMOD_ALT) != 0 && e.scancode is SDL_Scancode.SDL_SCANCODE_RETURN or SDL_Scancode.SDL_SCANCODE_KP_ENTER;

    /// <summary>Finds letters by the character on the key, and all other keys by their position.</summary>
    private static Key KeyOf(in SDL_KeyboardEvent e)
    {
        var (code, place) = ((uint)e.key, (Key)e.scancode);
        if ((e.mod & SDL_Keymod.SDL_KMOD_CTRL) != 0 && ZoomKeyOf(e.scancode) is { } zoom)
            return zoom;
        if (code is >= 'a' and <= 'z')
            return Key.A + (int)(code - 'a');
        // The position of a letter may carry another sign: the French keyboard has the comma where others have M.
        var sign = place is >= Key.A and <= Key.Z && code < 128 ? "-=[]\\#;'`,./".IndexOf((char)code) : -1;
        return sign >= 0 ? Key.Minus + sign : place;
    }

    /// <summary>With Control, plus and minus make things larger and smaller. Each layout has them on other keys, some beside digits.</summary>
    private static Key? ZoomKeyOf(SDL_Scancode place) =>
        SignOn(place) switch
        {
            '+' or '=' => Key.Equals,
            '-' => Key.Minus,
            _ => null,
        };

    /// <summary>What the player's layout has on a key without Shift.</summary>
    private static uint SignOn(SDL_Scancode place) => (uint)SDL_GetKeyFromScancode(place, SDL_Keymod.SDL_KMOD_NONE, false);
}
