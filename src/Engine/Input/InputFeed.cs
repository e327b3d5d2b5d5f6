using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Takes all input, from the system or from tests. It takes effect at the start of the next frame. Whoever knows when a press or release
/// happened (as <see cref="Time.realtimeSinceStartup"/>) passes that time, because the frame may have been long.
/// </summary>
public static class InputFeed
{
    private enum Kind : byte
    {
        Key,
        Text,
        Composition,
        MouseMove,
        MouseLeave,
        MouseButton,
        Wheel,
        Touch,
        PadConnect,
        PadDisconnect,
        PadButton,
        PadAxis,
        Drop,
        ReleaseKeys,
        Release,
        GiveTo,
    }

    private readonly record struct Change(
        Kind kind,
        int code = 0,
        bool on = false,
        Vector2 at = default,
        object? what = null,
        long finger = 0,
        double? time = null
    );

    private static List<Change> waiting = [];
    private static List<Change> current = [];
    private static int lastPadId;

    public static void KeyDown(Key key, double? time = null) => waiting.Add(new(Kind.Key, (int)key, on: true, time: time));

    public static void KeyUp(Key key, double? time = null) => waiting.Add(new(Kind.Key, (int)key, time: time));

    /// <summary>Takes back a press that no frame has seen yet. False: there is none.</summary>
    internal static bool TakeBack(Key key) => waiting.RemoveAll(c => c is { kind: Kind.Key, on: true } && c.code == (int)key) > 0;

    public static void Text(string text) => waiting.Add(new(Kind.Text, what: text));

    public static void Composition(string text, int cursor) => waiting.Add(new(Kind.Composition, cursor, what: text));

    public static void MouseMove(Vector2 position) => waiting.Add(new(Kind.MouseMove, at: position));

    public static void MouseLeave() => waiting.Add(new(Kind.MouseLeave));

    public static void MouseDown(int button, double? time = null) => waiting.Add(new(Kind.MouseButton, button, on: true, time: time));

    public static void MouseUp(int button, double? time = null) => waiting.Add(new(Kind.MouseButton, button, time: time));

    public static void Wheel(Vector2 turns) => waiting.Add(new(Kind.Wheel, at: turns));

    public static void Touch(long finger, TouchPhase phase, Vector2 position, double? time = null) =>
        waiting.Add(new(Kind.Touch, (int)phase, at: position, finger: finger, time: time));

    public static Pad ConnectPad(string name, string guid = "", PadFamily family = PadFamily.Unknown)
    {
        var pad = new Pad(++lastPadId, name, guid, family);
        waiting.Add(new(Kind.PadConnect, what: pad));
        return pad;
    }

    public static void DisconnectPad(Pad pad) => waiting.Add(new(Kind.PadDisconnect, what: pad));

    public static void PadDown(Pad pad, PadButton button, double? time = null) =>
        waiting.Add(new(Kind.PadButton, (int)button, on: true, what: pad, time: time));

    public static void PadUp(Pad pad, PadButton button, double? time = null) =>
        waiting.Add(new(Kind.PadButton, (int)button, what: pad, time: time));

    public static void MoveAxis(Pad pad, PadAxis axis, float value, double? time = null) =>
        waiting.Add(new(Kind.PadAxis, (int)axis, at: new Vector2(value, 0), what: pad, time: time));

    public static void DropFiles(params string[] paths) => waiting.Add(new(Kind.Drop, what: paths));

    /// <summary>Releases all keys and mouse buttons, because the window lost the focus.</summary>
    public static void ReleaseKeys() => waiting.Add(new(Kind.ReleaseKeys));

    /// <summary>
    /// Gives all input to one scene, or to all for null, from the next frame but one. In the frame between, everything that is held is
    /// released, so that no key stays pressed for scenes that lose the input, and none is pressed for those that get it.
    /// </summary>
    internal static void GiveTo(Scene? listener) => waiting.Add(new(Kind.Release, what: listener));

    internal static void Apply()
    {
        Input.NewFrame();
        (waiting, current) = (current, waiting);
        for (var i = 0; i < current.Count; i++)
        {
            if (IsPressedAgain(current[i]) || MustWait(i))
            {
                waiting.AddRange(current[i..]);
                break;
            }
            try
            {
                Apply(current[i]);
            }
            catch (Exception e)
            {
                Log.Exception(e, "Input");
            }
        }
        current.Clear();
    }

    internal static void Reset()
    {
        waiting.Clear();
        lastPadId = 0;
    }

    /// <summary>In a long frame, a player can press a button twice. The second press gets a frame of its own, so that both count.</summary>
    private static bool IsPressedAgain(in Change c)
    {
        var buttons = c.kind switch
        {
            Kind.Key => Input.Keys,
            Kind.MouseButton => Input.Mouse,
            Kind.PadButton => ((Pad)c.what!).Buttons,
            _ => null,
        };
        return c.on && buttons?.WasPressedBefore(c.code, c.time) == true;
    }

    /// <summary>
    /// While a text is edited, each press has a frame of its own, however long it was. Only letters share one. Else keys would act in another
    /// order than they were pressed in, and a Tab would end the editing before the letters ahead of it are read.
    /// </summary>
    private static bool MustWait(int i)
    {
        if (current[i] is not { kind: Kind.Key or Kind.MouseButton, on: true } || !Input.anyKeyDown || !EventSystem.isTyping)
            return false;
        var types = i + 1 < current.Count && current[i + 1].kind == Kind.Text;
        return !types || Input.Typed.Length == 0;
    }

    private static void Apply(in Change c)
    {
        switch (c.kind)
        {
            case Kind.Key:
                Input.Keys.Set(c.code, c.on, c.time);
                break;
            case Kind.Text:
                Input.Typed += (string)c.what!;
                break;
            case Kind.Composition:
                Input.composition = (string)c.what!;
                Input.compositionCursor = c.code;
                break;
            case Kind.MouseMove:
                Input.mousePosition = c.at;
                Input.isPointerInside = true;
                break;
            case Kind.MouseLeave:
                Input.isPointerInside = false;
                break;
            case Kind.MouseButton:
                Input.Mouse.Set(c.code, c.on, c.time);
                break;
            case Kind.Wheel:
                Input.Scrolled += c.at;
                break;
            case Kind.Touch:
                // A tap that begins and ends within one frame is spread over two.
                if (IsDelayed(c.finger) || ComesTooSoon(c.finger, (TouchPhase)c.code))
                    waiting.Add(c);
                else
                    SetTouch(new Touch(c.finger, (TouchPhase)c.code, c.at, c.time));
                break;
            case Kind.PadConnect:
                Connect((Pad)c.what!);
                break;
            case Kind.PadDisconnect:
                Disconnect((Pad)c.what!);
                break;
            case Kind.PadButton:
                ((Pad)c.what!).Buttons.Set(c.code, c.on, c.time);
                NoteUse((Pad)c.what);
                break;
            case Kind.PadAxis:
                ((Pad)c.what!).SetAxis((PadAxis)c.code, c.at.X, c.time);
                // Small movements of a stick don't make its pad the active one.
                if (MathF.Abs(c.at.X) > .5f)
                    NoteUse((Pad)c.what);
                break;
            case Kind.Drop:
                Input.TellDropped((string[])c.what!);
                break;
            case Kind.ReleaseKeys:
                Input.ReleaseAll();
                break;
            case Kind.Release:
                Input.ReleaseAll();
                foreach (var pad in Input.PadList)
                    pad.Buttons.ReleaseAll();
                waiting.Add(c with { kind = Kind.GiveTo });
                break;
            case Kind.GiveTo:
                Input.Listener = (Scene?)c.what;
                break;
        }
    }

    private static bool IsDelayed(long finger) => waiting.Exists(w => w.kind == Kind.Touch && w.finger == finger);

    private static bool ComesTooSoon(long finger, TouchPhase next) =>
        Input.TouchList.Exists(t =>
            t.fingerId == finger && (t.phase >= TouchPhase.Ended || t.phase == TouchPhase.Began && next >= TouchPhase.Ended)
        );

    private static void SetTouch(Touch touch)
    {
        var i = Input.TouchList.FindIndex(t => t.fingerId == touch.fingerId);
        if (touch.phase == TouchPhase.Began)
            Input.NotePress(touch.at);
        if (i < 0)
            Input.TouchList.Add(touch);
        // A touch that began in this frame keeps the phase "Began" even if it moves.
        else if (Input.TouchList[i].phase == TouchPhase.Began && touch.phase == TouchPhase.Moved)
            Input.TouchList[i] = Input.TouchList[i] with { position = touch.position };
        else
            Input.TouchList[i] = touch;
    }

    private static void NoteUse(Pad pad)
    {
        Input.lastActivePad = pad;
        pad.lastUsed = Time.unscaledTime;
    }

    private static void Connect(Pad pad)
    {
        Input.PadList.Add(pad);
        Input.Tell(pad, connected: true);
    }

    private static void Disconnect(Pad pad)
    {
        if (!Input.PadList.Remove(pad))
            return;
        pad.isConnected = false;
        if (Input.lastActivePad == pad)
            Input.lastActivePad = null;
        Input.Tell(pad, connected: false);
    }
}
