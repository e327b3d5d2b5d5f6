namespace Zomvara;

/// <summary>The sprites of the buttons of one family of devices.</summary>
public sealed class KeyHelperInfo
{
    public const string BlankKey = "key_Blank12";
    private const string Sheet = "UI/Keys";

    public ControllerType type;

    /// <summary>The identifiers by which pads of this family report themselves.</summary>
    public string[] guids = [];

    public ButtonInfo bottomAction;

    public ButtonInfo leftAction;

    public ButtonInfo topAction;

    public ButtonInfo rightAction;

    /// <summary>Pauses a level. Its sign is the same on all pads, because each make calls it something else.</summary>
    public ButtonInfo pauseAction;
    public ButtonInfo upDirection;
    public ButtonInfo downDirection;
    public ButtonInfo leftDirection;
    public ButtonInfo rightDirection;

    /// <summary>
    /// Each hint puts its own key in place of the blank one of the keyboard. Pads differ in the signs on their four main buttons.
    /// </summary>
    public static KeyHelperInfo[] All() =>
        [
            Keyboard(),
            Pad(ControllerType.SonyDualshock, "shapes"),
            Pad(ControllerType.SonyDualsense, "shapes"),
            Pad(ControllerType.Nintendo, "turned"),
            Pad(ControllerType.Xbox, "letters"),
            Pad(ControllerType.Steam, "letters"),
        ];

    /// <summary>Finds the picture of a key or a button.</summary>
    public static Sprite? Picture(string name) => Resources.FindSheet(Sheet)?.Find(name);

    private static KeyHelperInfo Keyboard()
    {
        var cap = Button(BlankKey);
        return new KeyHelperInfo
        {
            type = ControllerType.Keyboard,
            bottomAction = cap,
            leftAction = cap,
            topAction = cap,
            rightAction = cap,
            pauseAction = cap,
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
            pauseAction = Button("pad_pause"),
            upDirection = Button("pad_up"),
            downDirection = Button("pad_down"),
            leftDirection = Button("pad_left"),
            rightDirection = Button("pad_right"),
        };

    private static ButtonInfo Button(string name) => new(Picture(name), Color.white);
}
