namespace Zomvara;

/// <summary>
/// A hint that shows which keys or buttons do something, with a word for it. It shows the buttons of the device that was used last.
/// </summary>
public sealed class KeyHelper : ZVBase
{
    private const float buttonSpacing = 2;
    private const float SpaceAfterText = 2;

    /// <summary>Puts capitals beside the middle of the keys.</summary>
    private const float TextY = 1;

    public static KeyHelperInfo? currentInfo { get; private set; }

    private static bool setDefaultKeyHelperInfo;
    private static ControllerType lastControllerType = ControllerType.None;

    public RectTransform rect = null!;
    public Text text = null!;
    public string localizationKey = "";
    public KeyHelperButton[] buttons = [];

    private bool enabledOnce;

    /// <summary>On a pad, another button leads back while all of them press.</summary>
    private bool padPauses;

    public ControllerType currentControllerType { get; private set; } = ControllerType.None;

    /// <summary>False if this device lacks one of the buttons: the hint would be wrong then.</summary>
    public bool shouldShow => Array.TrueForAll(buttons, b => b.foundTypeInfo);

    internal static void ResetStatics()
    {
        currentInfo = null;
        setDefaultKeyHelperInfo = false;
        lastControllerType = ControllerType.None;
    }

    /// <summary>Makes a hint from a list of buttons and the key of its text.</summary>
    public static KeyHelper Make(Transform parent, string localizationKey, params (ZVInputAction action, Key key)[] keys) =>
        GameObject.Assemble(() =>
        {
            var row = RectTransform.Make("KeyHelper", parent);
            row.SetSize(40, 10);
            var made = new KeyHelperButton[keys.Length];
            for (var i = 0; i < keys.Length; i++)
                made[i] = KeyHelperButton.Make(row, keys[i].action, keys[i].key);
            var label = UI.Label(row, "", TextAnchor.MiddleLeft);
            label.wrap = false;
            label.rectTransform.Put(TextAnchor.LowerLeft, 0, TextY, 100, 10);
            return row.gameObject.AddComponent<KeyHelper>(hint =>
            {
                hint.rect = row;
                hint.text = label;
                hint.localizationKey = localizationKey;
                hint.buttons = made;
            });
        });

    /// <summary>
    /// Chooses the sprites of the device that was used last. Null stands for keyboard and mouse. Called in every frame, so it allocates
    /// nothing.
    /// </summary>
    public static void UpdateCurrentInfo(Pad? controller)
    {
        if (DebugSettings.instance.RunningOnSteamDeck)
            currentInfo = Find(ControllerType.Steam);
        else if (controller is null)
            currentInfo = Find(ControllerType.Keyboard);
        else
            currentInfo = FindByMake(controller.guid) ?? Find(TypeOf(controller.family));
        if (!KeyInfoPanel.instance.Exists() || lastControllerType == currentInfo.type)
            return;
        lastControllerType = currentInfo.type;
        KeyInfoPanel.instance.UpdateShortcutsRow(null);
    }

    public static bool FindGuid(string[] guids, string targetGuid) => Array.IndexOf(guids, targetGuid) >= 0;

    public void ControllerTypeWasUpdated()
    {
        if (currentInfo is null)
            return;
        currentControllerType = currentInfo.type;
        padPauses = ZVInput.context.padPauses;
        foreach (var button in buttons)
            button.UpdateControllerType();
        LayOut();
    }

    /// <summary>Shows the word in the player's language.</summary>
    public void Localize()
    {
        if (localizationKey.Length == 0)
            return;
        text.text = ZVString.Get(localizationKey);
        text.font = ZVString.GetAppropiateFontForString(text.text);
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, isStatusText: false, 0);
        LayOut();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!setDefaultKeyHelperInfo)
        {
            // At first no device has been used. If a pad is connected, the player will probably use it.
            UpdateCurrentInfo(Engine.Input.pads.Count > 0 ? Engine.Input.pads[0] : null);
            setDefaultKeyHelperInfo = true;
        }
        Localize();
    }

    protected override void OnStart()
    {
        base.OnStart();
        ControllerTypeWasUpdated();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (padPauses != ZVInput.context.padPauses || currentInfo is { } device && device.type != currentControllerType)
            ControllerTypeWasUpdated();
        if (!enabledOnce)
            LayOut();
    }

    /// <summary>Places the buttons from left to right, and the word behind them.</summary>
    private void LayOut()
    {
        var x = 0f;
        foreach (var button in buttons)
        {
            button.rect.anchoredPosition = new(x, 0);
            x += button.rect.width + buttonSpacing;
        }
        text.rectTransform.anchoredPosition = new(x, TextY);
        rect.SetSize(text.preferredWidth + x + SpaceAfterText);
        enabledOnce = text.text.Length > 0 || localizationKey.Length == 0;
    }

    private static KeyHelperInfo Find(ControllerType type)
    {
        var all = ZVC.data.keyHelperInfos;
        foreach (var info in all)
            if (info.type == type)
                return info;
        return all[0];
    }

    private static KeyHelperInfo? FindByMake(string guid)
    {
        foreach (var info in ZVC.data.keyHelperInfos)
            if (info.type is not (ControllerType.Keyboard or ControllerType.Xbox or ControllerType.Steam) && FindGuid(info.guids, guid))
                return info;
        return null;
    }

    private static ControllerType TypeOf(PadFamily family) =>
        family switch
        {
            PadFamily.Dualshock => ControllerType.SonyDualshock,
            PadFamily.Dualsense => ControllerType.SonyDualsense,
            PadFamily.Nintendo => ControllerType.Nintendo,
            _ => ControllerType.Xbox,
        };
}
