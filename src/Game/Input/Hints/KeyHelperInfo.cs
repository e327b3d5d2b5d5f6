namespace Zomvara;

/// <summary>The pictures of one family's buttons.</summary>
public sealed class KeyHelperInfo
{
    private const string Sheet = "UI/Keys";

    public ControllerType type;

    /// <summary>Pads of this family, as they name their make.</summary>
    public string[] guids = [];

    public ButtonInfo bottomAction;

    public ButtonInfo leftAction;

    public ButtonInfo topAction;

    public ButtonInfo rightAction;
    public ButtonInfo upDirection;
    public ButtonInfo downDirection;
    public ButtonInfo leftDirection;
    public ButtonInfo rightDirection;

    /// <summary>Keys are drawn with their letters, so a keyboard has blank caps; pads differ in what stands on their four buttons.</summary>
    public static KeyHelperInfo[] All() =>
        [
            Keyboard(),
            Pad(ControllerType.SonyDualshock, "shapes"),
            Pad(ControllerType.SonyDualsense, "shapes"),
            Pad(ControllerType.Nintendo, "turned"),
            Pad(ControllerType.Xbox, "letters"),
            Pad(ControllerType.Steam, "letters"),
        ];

    private static KeyHelperInfo Keyboard()
    {
        var cap = Button("key_Blank12");
        return new KeyHelperInfo
        {
            type = ControllerType.Keyboard,
            bottomAction = Button("key_Blank23"),
            leftAction = cap,
            topAction = cap,
            rightAction = Button("key_Blank23"),
            upDirection = cap,
            downDirection = cap,
            leftDirection = cap,
            rightDirection = cap,
        };
    }

    private static KeyHelperInfo Pad(ControllerType type, string marks) =>
        new()
        {
            type = type,
            bottomAction = Button($"pad_{marks}_bottom"),
            leftAction = Button($"pad_{marks}_left"),
            topAction = Button($"pad_{marks}_top"),
            rightAction = Button($"pad_{marks}_right"),
            upDirection = Button("pad_up"),
            downDirection = Button("pad_down"),
            leftDirection = Button("pad_left"),
            rightDirection = Button("pad_right"),
        };

    private static ButtonInfo Button(string frame) => new(Resources.FindSheet(Sheet)?.Find(frame), Color.white);
}
