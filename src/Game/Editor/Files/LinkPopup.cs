/*
 * Takes a link in a small popup and hands it to editor.links, which does the download and holds
 * its state. The popup keeps no state of its own about that: OnFrame reads openingLevel each time
 * and sets the field and the download button by it. Hiding the popup also cancels a link that is
 * still being opened.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Asks for the link to a package.</summary>
public sealed class LinkPopup : EditorPopup
{
    private const int Width = 220;
    private const int Height = 62;

    private InputField urlInput = null!;
    private Button downloadButton = null!;
    private Button cancelButton = null!;

    internal override bool asksForText => true;
    protected override string openSound => "sndEditorPopupSmall";
    protected override string closeSound => "sndEditorPopdownSmall";

    public void Show()
    {
        urlInput.text = "";
        OpenInMiddle(Width, Height);
        EventSystem.selected = urlInput.gameObject;
    }

    /// <summary>
    /// The popup stays open during the download. An empty link, or a second one while the first is
    /// being opened, is ignored by OpenUrl.
    /// </summary>
    protected internal override void Accept() => editor.links.OpenUrl(urlInput.text.Trim());

    protected override void Build()
    {
        var title = UI.Label(panel, ZVString.Get("editor.menu.openFromLink"), bold: true);
        title.rectTransform.Put(TextAnchor.UpperLeft, Margin, -Margin, Width, 13);
        urlInput = UI.Field(panel, "Url", placeholder: "https://");
        urlInput.rectTransform.Put(TextAnchor.UpperLeft, Margin, -Margin - 17, Width, UI.FieldHeight);
        downloadButton = UI.Button(panel, ZVString.Get("editor.openURL.download"), Accept);
        downloadButton.rectTransform.Put(TextAnchor.UpperLeft, Margin, -Margin - 38, 110, UI.ButtonHeight);
        cancelButton = UI.Button(panel, ZVString.Get("editor.dialog.cancel"), Cancel);
        // The first click may end a download. The second one would close the popup, and the link would be lost.
        cancelButton.secondsUntilNextClick = EventSystem.DoubleClickSeconds;
        cancelButton.rectTransform.Put(TextAnchor.UpperLeft, Margin + 118, -Margin - 38, 100, UI.ButtonHeight);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var isOpening = editor.links.openingLevel;
        urlInput.interactable = downloadButton.interactable = !isOpening;
        ((Text)downloadButton.words!).text = ZVString.Get(isOpening ? "editor.openURL.downloading" : "editor.openURL.download");
    }

    protected override void OnHide()
    {
        base.OnHide();
        // Does nothing if no link is being opened. After a success the opener has cleared that
        // state before it hides the popup.
        editor.links.CancelOpeningUrl();
    }

    private void Cancel()
    {
        // While a link is being opened, this ends only the download and keeps the popup with its
        // text. Otherwise it closes the popup.
        if (editor.links.openingLevel)
            editor.links.CancelOpeningUrl();
        else
            Hide();
    }
}
