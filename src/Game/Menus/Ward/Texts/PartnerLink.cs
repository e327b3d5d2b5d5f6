namespace Zomvara;

/// <summary>Patients who are visitors from another game have a button that opens its page, while their details are read.</summary>
public sealed class PartnerLink : ZVBase
{
    /// <summary>The setting with the address of the page. Without one there is no button.</summary>
    private const string AddressKey = "partner.";
    private const float X = 8;
    private const float Y = 176;

    /// <summary>Which game the patient of a day level comes from. Three of them are from the same.</summary>
    private static readonly Dictionary<Level, string> partners = new()
    {
        [Level.Undaunted] = nameof(Level.Undaunted),
        [Level.BlackestLuxuryCar] = nameof(Level.BlackestLuxuryCar),
        [Level.TapeStopNight] = nameof(Level.BlackestLuxuryCar),
        [Level.The90sDecision] = nameof(Level.BlackestLuxuryCar),
        [Level.MeetAndTweet] = nameof(Level.MeetAndTweet),
        [Level.BrightStillness] = nameof(Level.BrightStillness),
        [Level.SparkLine] = nameof(Level.SparkLine),
        [Level.Pulsebrick] = nameof(Level.Pulsebrick),
    };

    private string address = "";

    public static PartnerLink Make(Transform canvas) =>
        GameObject.Assemble(() =>
        {
            PartnerLink? link = null;
            var button = UI.Button(canvas, ZVString.Get("levelSelect.partner"), () => App.OpenAddress(link!.address), "PartnerLink");
            button.rectTransform.Put(TextAnchor.UpperLeft, X, -Y, button.rectTransform.width, UI.ButtonHeight);
            button.gameObject.SetActive(false);
            return link = button.gameObject.AddComponent<PartnerLink>();
        });

    public void Show(Level dayLevel)
    {
        address = partners.TryGetValue(dayLevel, out var partner) ? Preferences.GetString(AddressKey + partner, "") : "";
        gameObject.SetActive(address != "");
    }

    public void Hide() => gameObject.SetActive(false);
}
