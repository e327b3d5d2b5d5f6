namespace Zomvara.Engine;

/// <summary>Lets all pads press keys, so that whoever has only a pad can use a dialog that is made for the keyboard.</summary>
internal sealed class PadKeys
{
    private const float StickPoint = .5f;

    private static readonly (Key Key, PadButton Button)[] keys =
    [
        (Key.Return, PadButton.South),
        (Key.Escape, PadButton.East),
        (Key.Up, PadButton.Up),
        (Key.Down, PadButton.Down),
        (Key.Left, PadButton.Left),
        (Key.Right, PadButton.Right),
    ];

    private readonly HashSet<Key> held = [];

    /// <summary>Must be called once a frame. The keys are pressed and released in the next one.</summary>
    public void Update()
    {
        foreach (var (key, button) in keys)
        {
            var isPressed = Input.PadList.Exists(pad => pad.Get(button) || pad.GetDown(button) || IsPushed(pad, key));
            if (isPressed && held.Add(key))
                InputFeed.KeyDown(key);
            else if (!isPressed && held.Remove(key))
                InputFeed.KeyUp(key);
        }
    }

    private static bool IsPushed(Pad pad, Key way) =>
        way switch
        {
            Key.Up => pad.leftStick.Y > StickPoint,
            Key.Down => pad.leftStick.Y < -StickPoint,
            Key.Left => pad.leftStick.X < -StickPoint,
            Key.Right => pad.leftStick.X > StickPoint,
            _ => false,
        };
}
