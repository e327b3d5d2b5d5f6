namespace Zomvara;

/// <summary>One button of a hint. It looks pressed while the player presses it.</summary>
public sealed class KeyHelperButton : ZVBase
{
    private const float joystickWidth = 9;
    private const float smallWidth = 12;
    private const float bigWidth = 23;
    private const float normalHeight = 10;
    private const float pressedHeight = 9;

    public ZVInputAction inputAction = ZVInputAction.None;

    /// <summary>The key that is drawn when the player uses the keyboard.</summary>
    public Key keyCode;

    /// <summary>While one of these keys is down, the hint doesn't show a press.</summary>
    public Key[] ignoreKeys = [];

    public RectTransform rect = null!;
    public Image background = null!;
    public Image icon = null!;
    public Text label = null!;
    public bool pressed;

    /// <summary>The current device has a sprite for this button.</summary>
    public bool foundTypeInfo { get; private set; }

    public static KeyHelperButton Make(Transform parent, ZVInputAction action, Key key)
    {
        var rect = RectTransform.Make("Key " + KeyNames.Of(key), parent);
        rect.Put(TextAnchor.LowerLeft, 0, 0, smallWidth, normalHeight);
        var ground = Image.Make(rect, "Cap", null, ImageType.Sliced);
        ground.rectTransform.Fill();
        var picture = Image.Make(rect, "Icon");
        picture.rectTransform.Fill();
        var letters = UI.Label(rect, "", TextAnchor.MiddleCenter, Color.Rgb(0x2a1240));
        letters.rectTransform.Fill(0, 1);
        return rect.gameObject.AddComponent<KeyHelperButton>(b =>
        {
            b.inputAction = action;
            b.keyCode = key;
            b.rect = rect;
            b.background = ground;
            b.icon = picture;
            b.label = letters;
        });
    }

    public void UpdateControllerType()
    {
        var info = KeyHelper.currentInfo!;
        var button = inputAction switch
        {
            ZVInputAction.Main => info.bottomAction,
            ZVInputAction.Cancel => info.rightAction,
            ZVInputAction.Left => info.leftDirection,
            ZVInputAction.Right => info.rightDirection,
            ZVInputAction.Up => info.upDirection,
            ZVInputAction.Down => info.downDirection,
            // Keys that stand for no action exist on keyboards only.
            _ => info.type == ControllerType.Keyboard ? info.leftAction : default,
        };
        foundTypeInfo = button.sprite is not null;
        if (foundTypeInfo)
        {
            background.sprite = button.sprite;
            background.color = button.color;
        }
        if (info.type == ControllerType.Keyboard)
            UpdateKeyboardLabels();
        else
        {
            label.gameObject.SetActive(false);
            icon.gameObject.SetActive(false);
            rect.SetSize(joystickWidth);
        }
    }

    public void UpdateKeyboardLabels()
    {
        var (words, width, drawn) = keyCode switch
        {
            Key.None => ("", joystickWidth, false),
            Key.Tab => ("tab", smallWidth, false),
            Key.Return or Key.Space => ("", bigWidth, true),
            Key.Escape => ("esc", bigWidth, false),
            Key.Up or Key.Down => ("", smallWidth, true),
            Key.Right => ("→", smallWidth, false),
            Key.Left => ("←", smallWidth, false),
            _ => (KeyNames.Of(keyCode).Replace("Alpha", ""), smallWidth, false),
        };
        label.text = words;
        label.gameObject.SetActive(words.Length > 0);
        if (drawn)
            icon.sprite = Resources.FindSheet("UI/Keys")?.Find("key_" + KeyNames.Of(keyCode));
        icon.gameObject.SetActive(drawn);
        rect.SetSize(width);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        pressed = inputAction switch
        {
            ZVInputAction.Main => ZVInput.CheckForStateInKeys(ignoreKeys, ZVButtonState.IsDown) ? pressed : ZVInput.anyPlayerIsPressed,
            ZVInputAction.Cancel => ZVInput.cancelIsPressed,
            ZVInputAction.Left => ZVInput.leftIsPressed,
            ZVInputAction.Right => ZVInput.rightIsPressed,
            ZVInputAction.Up => ZVInput.upIsPressed,
            ZVInputAction.Down => ZVInput.downIsPressed,
            ZVInputAction.Skip => ZVInput.skipPressed,
            ZVInputAction.Restart => ZVInput.restartPressed,
            ZVInputAction.Quit => ZVInput.quitPressed,
            ZVInputAction.None => Engine.Input.GetKey(keyCode),
            _ => pressed,
        };
        rect.SetSize(height: pressed ? pressedHeight : normalHeight);
    }
}
