namespace Zomvara;

/// <summary>One big button a player, as on a show floor. It reports as the keyboard's key of that player, which the settings may change.</summary>
public sealed class ZVInputType_CustomButton(int schemeIndex) : ZVInputType_Keyboard(schemeIndex)
{
    public const string CustomButtonNameP1 = "P1";
    public const string CustomButtonNameP2 = "P2";

    public string currentButtonName => schemeIndex == 0 ? CustomButtonNameP1 : CustomButtonNameP2;

    /// <summary>The preference "button P1" or "button P2" names the key that the button sends.</summary>
    private Key key => ZVUtils.ParseEnum(Preferences.GetString("button " + currentButtonName), schemeIndex == 0 ? Key.Digit1 : Key.Digit2);

    public override bool Main(ZVButtonState state) => ZVInput.CheckForStateInKey(key, state);
}
