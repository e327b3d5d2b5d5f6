/*
 * Shows an artist's approval level, conditions and links, and asks for a tick before the author
 * can confirm. SetData is the way in: it stores the artist, rebuilds the links, fills the texts,
 * picks the buttons that fit and opens the popup in the middle. Build makes the widgets once, and
 * they are reused for each artist, so SetData has to reset whatever the last one left behind. The
 * tick box and the confirm button are tied together by a handler, on which Accept relies too.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Says under which conditions the songs of an artist may be used. The level names the artist already.</summary>
public sealed class ArtistUIDisclaimer : EditorPopup
{
    private const string Prefix = "editor.ArtistDisclaimer";
    private const int Width = 230;
    private const int Height = 146;
    private const int LineHeight = 14;
    private const int LinkHeight = 15;
    private const int MostLinks = 3;

    /// <summary>The setting with the address of the artists' pages, to which an artist's number is added.</summary>
    private const string PageKey = "artists.page";

    private Text selectedArtistText = null!;
    private Text approvalLevelText = null!;
    private Text conditionText = null!;
    private Text conditionDescriptionText = null!;
    private Toggle conditionCheckToggle = null!;
    private Button confirm = null!;
    private Button cancel = null!;
    private Button close = null!;
    private RectTransform linkLine = null!;
    private ArtistData currentArtistData = null!;

    /// <param name="data">The artist.</param>
    /// <param name="onlyCheckingMode">The level names the artist already, and nothing changes.</param>
    public void SetData(ArtistData data, bool onlyCheckingMode)
    {
        // This comes first because ShowLinks reads the field, and so does the page link when it is
        // clicked later.
        currentArtistData = data;
        var hasLinks = ShowLinks();
        var isDeclined = data.approvalLevel == ApprovalLevel.Declined;
        var description = hasLinks ? ".conditionDescription" : ".conditionUnlinked";
        selectedArtistText.text = TextOf(".selected", data);
        approvalLevelText.text = ZVString.Get($"{Prefix}.{data.approvalLevel}");
        conditionText.text = TextOf(".condition", data);
        // A declined artist gets the same description with or without links.
        conditionDescriptionText.text = TextOf(isDeclined ? ".conditionDeclinedDescription" : description, data);
        // A tick left from the artist before must go, and the confirm button is locked again below
        // to match.
        conditionCheckToggle.SetSilently(false);
        // There is something to agree to only if the artist isn't declined and the author isn't
        // just looking.
        conditionCheckToggle.gameObject.SetActive(!isDeclined && !onlyCheckingMode);
        confirm.gameObject.SetActive(conditionCheckToggle.gameObject.activeSelf);
        confirm.interactable = false;
        cancel.gameObject.SetActive(!isDeclined && !onlyCheckingMode);
        // The exact opposite of the condition for cancel. Both buttons have the same place, so
        // just one of them may be visible.
        close.gameObject.SetActive(isDeclined || onlyCheckingMode);
        OpenInMiddle(Width, Height);
    }

    /// <summary>Opens the artist's page in the browser. The conditions stand there.</summary>
    public void ShowArtistDisclaimer() => App.OpenAddress(Preferences.GetString(PageKey, "") + currentArtistData.id);

    /// <summary>The first press ticks the box, and the next one confirms.</summary>
    protected internal override void Accept()
    {
        // Ticking the box runs the handler that unlocks confirm, so the next press gets to Hide.
        // Where no consent is asked, confirm is inactive and the first press closes the popup.
        if (confirm.gameObject.activeSelf && !confirm.interactable)
            conditionCheckToggle.isOn = true;
        else
            Hide();
    }

    protected override void Build()
    {
        var title = Line(0, Theme.Ink);
        title.text = ZVString.Get(Prefix);
        title.font = Fonts.Bold;
        selectedArtistText = Line(16, Theme.Ink);
        approvalLevelText = Line(30, Theme.Plum);
        conditionText = Line(46, Theme.Ink);
        conditionDescriptionText = Line(59, Theme.Ink);
        conditionDescriptionText.wrap = true;
        // Two lines reach from 59 to 87, just above the links at 88.
        conditionDescriptionText.rectTransform.SetSize(height: 2 * LineHeight);
        conditionCheckToggle = UI.CheckBox(panel, ZVString.Get(Prefix + ".conditionCheck"));
        conditionCheckToggle.rectTransform.Put(Corner.UpperLeft, Margin, -Margin - 106, Width, UI.FieldHeight);
        linkLine = RectTransform.Make("Links", panel);
        linkLine.Put(Corner.UpperLeft, Margin, -Margin - 88, Width, LinkHeight);
        // The handler reads the confirm field when it runs, so it can be set before that button is
        // made.
        conditionCheckToggle.onValueChanged = isOn => confirm.interactable = isOn;
        confirm = Choice(".confirm", Width - 104);
        cancel = Choice(".cancel", Width - 50);
        close = Choice(".close", Width - 50);
    }

    /// <summary>Offers the artist's page, and the addresses from the list of artists. False if there are none.</summary>
    private bool ShowLinks()
    {
        // SetData calls this before the popup opens, so the old buttons can be inactive and would
        // be missed without includeInactive.
        foreach (var old in linkLine.GetComponentsInChildren<Button>(includeInactive: true))
            old.gameObject.Destroy();
        var links = new List<(string Text, Action Open)>();
        if (Preferences.GetString(PageKey, "") != "")
            links.Add((ZVString.Get(Prefix + ".page"), ShowArtistDisclaimer));
        // Repeated addresses are offered once. Missing or malformed ones fail TryCreate, and those
        // without a host, such as a file path, would have no label.
        foreach (var address in currentArtistData.evidenceURLs.Append(currentArtistData.link1).Append(currentArtistData.link2).Distinct())
            if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Host != "")
                links.Add((uri.Host.Replace("www.", ""), () => App.OpenAddress(uri.AbsoluteUri)));
        // Whole-number division gives 230 / 3 = 76, so the buttons start at 0, 76 and 152 and are
        // 73 wide, which leaves a gap of 3.
        const int Step = Width / MostLinks;
        for (var i = 0; i < Math.Min(links.Count, MostLinks); i++)
        {
            var button = UI.ToolButton(linkLine, links[i].Text, links[i].Open);
            button.rectTransform.Put(Corner.UpperLeft, i * Step, 0, Step - 3, LinkHeight);
            ((Text)button.words!).shorten = true;
        }
        // Counts the links that were found, even those beyond the three that are shown. SetData
        // picks the description by it.
        return links.Count > 0;
    }

    /// <summary>Names of artists can be long, and end in dots then.</summary>
    private Text Line(int y, Color color)
    {
        var line = Text.Make(panel, "Line", "", Corner.UpperLeft, color);
        line.rectTransform.Put(Corner.UpperLeft, Margin, -Margin - y, Width, LineHeight);
        line.wrap = false;
        line.shorten = true;
        return line;
    }

    private Button Choice(string key, float x)
    {
        var button = UI.ToolButton(panel, ZVString.Get(Prefix + key), Hide);
        // The button is 18 high and starts 18 above the end of the contents, so it ends exactly at
        // Height.
        button.rectTransform.Put(Corner.UpperLeft, Margin + x, -Margin - Height + 18, 50, 18);
        return button;
    }

    private static string TextOf(string key, ArtistData data) => ZVString.Get(Prefix + key).Replace("[artist]", data.name);
}
