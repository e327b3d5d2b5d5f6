namespace Zomvara;

/// <summary>
/// A single large button for each player, as the game has them at fairs. The button sends a key, which can be set in the preferences.
/// </summary>
public sealed class ZVInputType_CustomButton(int schemeIndex) : ZVInputType_Keyboard(schemeIndex)
{
    public const string CustomButtonNameP1 = "P1";
    public const string CustomButtonNameP2 = "P2";

    public string currentButtonName => schemeIndex == 0 ? CustomButtonNameP1 : CustomButtonNameP2;

    /// <summary>The key that the button sends. It is set by the preference "button P1" or "button P2".</summary>
    private Key key => ZVUtils.ParseEnum(Preferences.GetString("button " + currentButtonName), schemeIndex == 0 ? Key.Digit1 : Key.Digit2);

    public override bool Main(ZVButtonState state) => ZVInput.CheckForStateInKey(key, state);

    public override uint MainKeys(ZVButtonState state) => Main(state) ? 1u : 0;

    public override double TimeOf(int key, bool release) => Engine.Input.TimeOfKey(this.key, release);
}
