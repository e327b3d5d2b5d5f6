using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Buttons of game pads by their position, whatever is printed on them.</summary>
public enum PadButton
{
    South,
    East,
    West,
    North,
    Back,
    Guide,
    Start,
    LeftStick,
    RightStick,
    LeftShoulder,
    RightShoulder,
    Up,
    Down,
    Left,
    Right,
    LeftTrigger,
    RightTrigger,
}

public enum PadAxis
{
    LeftX,
    LeftY,
    RightX,
    RightY,
    LeftTrigger,
    RightTrigger,
}

public enum PadFamily
{
    Unknown,
    Xbox,
    Dualshock,
    Dualsense,
    Nintendo,
}

/// <summary>A game pad, with its identity and the state of its buttons and axes in this frame.</summary>
public sealed class Pad(int id, string name, string guid, PadFamily family)
{
    /// <summary>The value from which a trigger counts as pressed.</summary>
    private const float TriggerPoint = .5f;

    private readonly float[] axes = new float[6];
    internal readonly ButtonStates Buttons = new(17);

    /// <summary>A number that is new each time a pad is connected.</summary>
    public int id { get; } = id;
    public string name { get; } = name;

    /// <summary>The model's identifier, which is the same for pads of the same model.</summary>
    public string guid { get; } = guid;
    public PadFamily family { get; } = family;
    public bool isConnected { get; internal set; } = true;

    /// <summary>The real time (<see cref="Time.unscaledTime"/>) of the last button or push of a stick. Negative until then.</summary>
    public double lastUsed { get; internal set; } = double.NegativeInfinity;

    public bool Get(PadButton b) => Buttons.Held((int)b);

    public bool GetDown(PadButton b) => Buttons.Down((int)b);

    public bool GetUp(PadButton b) => Buttons.Up((int)b);

    /// <summary>When this button was first pressed in this frame, or last released, on the clock of the sound.</summary>
    public double TimeOf(PadButton b, bool release) => Buttons.TimeOf((int)b, release);

    /// <summary>The value of an axis from -1 to 1, where right and up are positive. Triggers go from 0 to 1.</summary>
    public float GetAxis(PadAxis axis) => Input.IsListening ? axes[(int)axis] : 0;

    public Vector2 leftStick => new(GetAxis(PadAxis.LeftX), GetAxis(PadAxis.LeftY));
    public Vector2 rightStick => new(GetAxis(PadAxis.RightX), GetAxis(PadAxis.RightY));
    public bool anyButtonDown => Buttons.AnyDown;

    internal void SetAxis(PadAxis axis, float value, double? at)
    {
        axes[(int)axis] = value;
        if (axis == PadAxis.LeftTrigger)
            Buttons.Set((int)PadButton.LeftTrigger, value >= TriggerPoint, at);
        if (axis == PadAxis.RightTrigger)
            Buttons.Set((int)PadButton.RightTrigger, value >= TriggerPoint, at);
    }
}
