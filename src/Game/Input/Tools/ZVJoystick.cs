/*
 * Offers directions, confirming and cancelling for two players as plain properties of a single
 * component, which is created when instance is first read. Directions for both players come from
 * the two sticks of the first pad, while buttons come from the first pad for player 1 and the
 * second for player 2. Each frame, OnFrame makes centred sticks ready again, the properties are
 * read, and OnFrameEnd uses up the pushes that were read. Setup must have filled the axis arrays
 * before a direction is asked for.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>
/// Reads pads in an older way: the left half belongs to player 1, the right half to player 2. Nothing in the game uses it now.
/// </summary>
public sealed class ZVJoystick : ZVBase
{
    private static ZVJoystick? _instance;

    private static readonly PadButton[] enterButtons =
    [
        PadButton.South,
        PadButton.East,
        PadButton.West,
        PadButton.North,
        PadButton.LeftShoulder,
        PadButton.RightShoulder,
    ];
    private static readonly PadButton[] cancelButtons = [PadButton.Back, PadButton.Start, PadButton.LeftStick, PadButton.RightStick];

    private AxisControl[] xAxisControl = [];

    private AxisControl[] yAxisControl = [];

    /// <summary>
    /// Turns an axis of a stick into two buttons. Each push counts once; the stick must return to the middle before the next one.
    /// </summary>
    public sealed class AxisControl(string axisName, PadAxis padAxis)
    {
        private const float deadCenter = 0.01f;

        /// <summary>
        /// True while the stick may trigger. It is shared by both directions, so a jump from -0.5
        /// to 0.5 that is never seen in the middle doesn't count as a second push.
        /// </summary>
        private bool dead = true;

        /// <summary>
        /// Remembers that a push was read. The push is used up only at the end of the frame, so
        /// several readers in one frame get the same answer.
        /// </summary>
        private bool deadSignal;

        public string axisName { get; } = axisName;
        public float axis => Engine.Input.pads.Count > 0 ? Engine.Input.pads[0].GetAxis(padAxis) : 0;
        public bool negativeTrigger => Triggered(axis < -deadCenter);
        public bool positiveTrigger => Triggered(axis > deadCenter);

        public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{axisName}: {axis}");

        internal void Frame()
        {
            // At 0.5 a push is read once and dead becomes false. At 0.3 nothing happens yet, and
            // at 0.005 the stick is ready again. A value of exactly 0.01 neither triggers nor
            // makes it ready.
            if (!dead && MathF.Abs(axis) < deadCenter)
                dead = true;
        }

        internal void FrameEnd()
        {
            if (!deadSignal)
                return;
            dead = deadSignal = false;
        }

        /// <summary>
        /// Reading changes the state: a push that nobody reads isn't used up and can still be read
        /// in a later frame while the stick is held.
        /// </summary>
        private bool Triggered(bool beyond)
        {
            if (!beyond || !dead)
                return false;
            return deadSignal = true;
        }
    }

    public static ZVJoystick instance
    {
        get
        {
            if (_instance.Exists())
                return _instance;
            _instance = new GameObject("ZVJoystick").AddComponent<ZVJoystick>();
            _instance.Setup();
            return _instance;
        }
    }

    public bool player1Left => xAxisControl[0].negativeTrigger;
    public bool player1Right => xAxisControl[0].positiveTrigger;
    public bool player1Down => yAxisControl[0].negativeTrigger;
    public bool player1Up => yAxisControl[0].positiveTrigger;
    public bool player2Left => xAxisControl[1].negativeTrigger;
    public bool player2Right => xAxisControl[1].positiveTrigger;
    public bool player2Down => yAxisControl[1].negativeTrigger;
    public bool player2Up => yAxisControl[1].positiveTrigger;

    public bool player1Enter => Any(0, enterButtons, (pad, b) => pad.Get(b));
    public bool player2Enter => Any(1, enterButtons, (pad, b) => pad.Get(b));
    public bool player1EnterDown => Any(0, enterButtons, (pad, b) => pad.GetDown(b));
    public bool player2EnterDown => Any(1, enterButtons, (pad, b) => pad.GetDown(b));
    public bool player1EnterUp => Any(0, enterButtons, (pad, b) => pad.GetUp(b));
    public bool player2EnterUp => Any(1, enterButtons, (pad, b) => pad.GetUp(b));
    public bool player1CancelDown => Any(0, cancelButtons, (pad, b) => pad.GetDown(b));
    public bool player2CancelDown => Any(1, cancelButtons, (pad, b) => pad.GetDown(b));

    public bool axisXIsInverted => Preferences.GetInt("JoyconXFlip", 1) == -1;

    internal static void ResetStatics() => _instance = null;

    public void Setup()
    {
        // Index 0 is player 1 and index 1 is player 2, as the properties above expect.
        xAxisControl = [new("JoyConLHorizontalWin", PadAxis.LeftX), new("JoyConRHorizontalWin", PadAxis.RightX)];
        yAxisControl = [new("JoyConLVerticalWin", PadAxis.LeftY), new("JoyConRVerticalWin", PadAxis.RightY)];
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The joined array is new, but it holds the same objects, so Frame changes the controls in
        // the fields.
        foreach (var control in (AxisControl[])[.. xAxisControl, .. yAxisControl])
            control.Frame();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        foreach (var control in (AxisControl[])[.. xAxisControl, .. yAxisControl])
            control.FrameEnd();
    }

    /// <summary>
    /// The count is tested first, so with one pad connected everything asked of pad 1 is false
    /// instead of an index out of range.
    /// </summary>
    private static bool Any(int pad, PadButton[] buttons, Func<Pad, PadButton, bool> test) =>
        Engine.Input.pads.Count > pad && Array.Exists(buttons, b => test(Engine.Input.pads[pad], b));
}
