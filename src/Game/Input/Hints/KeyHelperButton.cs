/*
 * Draws one cap of an input hint and swaps its sprite while the player presses. Make builds the
 * objects but leaves the cap without a sprite and the label empty. UpdateControllerType picks the
 * look for the device in KeyHelper.currentInfo, which must be set by then, and Show stores that
 * sprite together with its pressed twin. OnFrame works out the press from the input and only
 * chooses between the two stored sprites, so a change of device shows up after
 * UpdateControllerType has run again.
 */
namespace Zomvara;

/// <summary>One button of a hint. It looks pressed while the player presses it.</summary>
public sealed class KeyHelperButton : ZVBase
{
    private const float joystickWidth = 9;
    private const float smallWidth = 12;
    private const float normalHeight = 10;
    private const float pressedHeight = 9;

    public ZVInputAction inputAction = ZVInputAction.None;

    /// <summary>The key that is drawn when the player uses the keyboard.</summary>
    public Key keyCode;

    /// <summary>While one of these keys is down, the hint doesn't show a press.</summary>
    public Key[] ignoreKeys = [];

    public RectTransform rect = null!;
    public Image background = null!;
    public Text label = null!;
    /// <summary>
    /// Carries over between frames, because OnFrame has cases that keep the last value.
    /// </summary>
    public bool pressed;

    private Sprite? released;
    private Sprite? held;

    /// <summary>The current device has a sprite for this button.</summary>
    public bool foundTypeInfo { get; private set; }

    public static KeyHelperButton Make(Transform parent, ZVInputAction action, Key key)
    {
        var rect = RectTransform.Make("Key " + KeyNames.Of(key), parent);
        rect.Put(TextAnchor.LowerLeft, 0, 0, smallWidth, normalHeight);
        var ground = Image.Make(rect, "Cap", null, ImageType.Sliced);
        ground.rectTransform.Fill();
        var letters = UI.Label(rect, "", TextAnchor.MiddleCenter);
        letters.font = Fonts.Small;
        letters.rectTransform.Fill(0, 1);
        return rect.gameObject.AddComponent<KeyHelperButton>(b =>
        {
            b.inputAction = action;
            b.keyCode = key;
            b.rect = rect;
            b.background = ground;
            b.label = letters;
        });
    }

    public void UpdateControllerType()
    {
        var info = KeyHelper.currentInfo!;
        // The guarded Cancel case has to stand before the plain one, which would take every
        // Cancel. On a keyboard all entries are the same blank cap, so leftAction serves for any
        // key. On a pad, actions such as Skip or None get no sprite, and foundTypeInfo becomes
        // false.
        var button = inputAction switch
        {
            ZVInputAction.Main => info.bottomAction,
            ZVInputAction.Cancel when ZVInput.context.padPauses => info.pauseAction,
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
            background.color = button.color;
        if (info.type == ControllerType.Keyboard)
        {
            UpdateKeyboardLabels();
            return;
        }
        if (foundTypeInfo)
            Show(button.sprite);
        label.gameObject.SetActive(false);
        rect.SetSize(joystickWidth);
    }

    /// <summary>Some keys have a picture of their own. All others are a blank key with a name.</summary>
    public void UpdateKeyboardLabels()
    {
        var name = KeyNames.Of(keyCode);
        var picture = KeyHelperInfo.Picture("key_" + name);
        // Digit1, for example, is named Alpha1. If the sheet has no key_Alpha1, it becomes the
        // blank cap, 12 wide, with the label "1". Key.None without a picture stays unlabelled and
        // is 9 wide.
        Show(picture ?? KeyHelperInfo.Picture(KeyHelperInfo.BlankKey));
        label.text = picture is null && keyCode != Key.None ? name.Replace("Alpha", "") : "";
        label.gameObject.SetActive(label.text.Length > 0);
        rect.SetSize(picture?.width ?? (keyCode == Key.None ? joystickWidth : smallWidth));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // While the check of ignoreKeys holds, Main keeps its last value instead of turning false,
        // so a press that already shows stays visible.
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
        background.sprite = pressed ? held : released;
    }

    private void Show(Sprite? picture)
    {
        released = picture;
        // The twin of key_Blank12 is key_Blank12_pressed. Without a twin the same sprite serves
        // for both states, and only the height shows the press.
        held = KeyHelperInfo.Picture(picture?.name + "_pressed") ?? picture;
        background.sprite = pressed ? held : released;
    }
}
