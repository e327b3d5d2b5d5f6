namespace Zomvara;

/// <summary>The pads of one player, read as if they were a single one.</summary>
public sealed class PadPlayer
{
    /// <summary>A stick that is pushed further than this counts as a pressed button.</summary>
    private const float StickPoint = 0.5f;

    /// <summary>A stick that is pushed less than this counts as untouched, because no stick rests exactly in the middle.</summary>
    private const float DeadZone = 0.2f;

    private const uint Sticks = ~0u << PadLayouts.LeftStickBit;

    internal readonly List<Pad> pads = [];

    private uint held;
    private uint up;

    public PadLayout layout { get; internal set; }

    /// <summary>The buttons that went down in this frame, one bit each. Pushed sticks count as buttons.</summary>
    public uint buttonsDown { get; private set; }

    /// <summary>A stick was pushed in this frame.</summary>
    public bool pushedStick => (buttonsDown & Sticks) != 0;

    /// <summary>For the state "not held", none of the buttons for this action may be held.</summary>
    public bool Is(PadAction action, ZVButtonState state) =>
        state == ZVButtonState.IsUp ? Buttons(action, ZVButtonState.IsDown) == 0 : Buttons(action, state) != 0;

    /// <summary>The buttons for this action that are in this state, one bit each.</summary>
    public uint Buttons(PadAction action, ZVButtonState state) =>
        PadLayouts.Buttons(layout, action)
        & state switch
        {
            ZVButtonState.WentDown => buttonsDown,
            ZVButtonState.WentUp => up,
            ZVButtonState.IsDown => held,
            _ => ~held,
        };

    /// <summary>When the button went down in this frame (or up), on the clock of the sound. The buttons of a lost pad go up with the frame.</summary>
    public double TimeOf(PadButton button, bool release)
    {
        foreach (var pad in pads)
            if (release ? pad.GetUp(button) : pad.GetDown(button))
                return pad.TimeOf(button, release);
        return Audio.Time;
    }

    /// <summary>How far the player pushes in the direction of this action: up to 1 for a stick, 0 or 1 for a button.</summary>
    public float Axis(PadAction action)
    {
        var vertical = action is PadAction.up or PadAction.down;
        var ends = vertical ? (PadAction.down, PadAction.up) : (PadAction.left, PadAction.right);
        var positive = action is PadAction.up or PadAction.right;
        var (x, y) = layout == PadLayout.SplitRight ? (PadAxis.RightX, PadAxis.RightY) : (PadAxis.LeftX, PadAxis.LeftY);
        var axis = vertical ? y : x;
        var value = 0f;
        foreach (var pad in pads)
            if (MathF.Abs(pad.GetAxis(axis)) is var far and > DeadZone && far > MathF.Abs(value))
                value = pad.GetAxis(axis);
        if (value == 0)
            value = (Is(ends.Item2, ZVButtonState.IsDown) ? 1 : 0) - (Is(ends.Item1, ZVButtonState.IsDown) ? 1 : 0);
        // Each action reports its own direction only, so that callers can add up two opposite ones.
        return positive ? MathF.Max(value, 0) : MathF.Max(-value, 0);
    }

    /// <summary>Reads the player's pads. Runs once in each frame.</summary>
    internal void Read()
    {
        var before = held;
        held = buttonsDown = up = 0;
        foreach (var pad in pads)
        {
            for (var b = PadButton.South; b <= PadButton.RightTrigger; b++)
            {
                var bit = 1u << (int)b;
                if (pad.Get(b))
                    held |= bit;
                if (pad.GetDown(b))
                    buttonsDown |= bit;
                if (pad.GetUp(b))
                    up |= bit;
            }
            held |= PadLayouts.StickBits(pad.GetAxis(PadAxis.LeftX), pad.GetAxis(PadAxis.LeftY), StickPoint) << PadLayouts.LeftStickBit;
            held |= PadLayouts.StickBits(pad.GetAxis(PadAxis.RightX), pad.GetAxis(PadAxis.RightY), StickPoint) << PadLayouts.RightStickBit;
        }
        buttonsDown |= held & ~before & Sticks;
        // When a pad is disconnected, the buttons that were held on it count as released.
        up |= before & ~held;
    }
}
