namespace Zomvara;

/// <summary>Says one thing on phones and another elsewhere.</summary>
public sealed class scrTextMobileDesktopSwitch : ZVBase
{
    public string mobileText = "";
    public string desktopText = "";

    protected override void OnStart()
    {
        base.OnStart();
        GetComponent<Text>()!.text = scnBase.isMobile ? mobileText : desktopText;
    }
}
