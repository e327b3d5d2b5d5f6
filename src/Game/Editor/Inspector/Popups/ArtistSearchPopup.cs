/*
 * Filters the loaded artists by the typed text and lets the author pick one from a scrolling list
 * beside the field. ToggleArtistPopup rebuilds the lines and then opens, moves or hides the popup.
 * It also keeps the callback and any exact match in fields, which OnFrame reads in a later frame
 * when typing ends, so it has to run again after a change of the text. A click on a line and the
 * end of typing both lead to Choose, which passes on the name and opens the disclaimer.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Lists the known artists whose names contain what the author types.</summary>
public sealed class ArtistSearchPopup : EditorPopup
{
    private const int Width = 190;
    private const int LineHeight = 16;
    /// <summary>
    /// The popup stops growing at 8 lines, 8 * 16 = 128 high, and further lines are reached by
    /// scrolling.
    /// </summary>
    private const int MostLines = 8;

    private readonly List<GameObject> lines = [];
    private ScrollView list = null!;
    private Action<string>? choose;
    /// <summary>
    /// Set only if the typed text is a whole name, and null otherwise, so that half a name never
    /// chooses anybody when typing ends.
    /// </summary>
    private ArtistData? currentArtist;

    /// <summary>
    /// Without a shade nothing catches clicks elsewhere, so OnFrame has to look for them itself.
    /// </summary>
    internal override bool usesShade => false;
    protected override string openSound => "sndEditorPopupSmall";
    protected override string closeSound => "sndEditorPopdownSmall";

    /// <summary>Finds the artists whose names contain the text. The order isn't fixed.</summary>
    public static List<ArtistData> Find(ArtistData[] artists, string search)
    {
        var key = search.Trim().ToLowerInvariant();
        // A search of nothing but blanks ends here, since Contains would otherwise match every
        // name.
        if (key == "")
            return [];
        return
        [
            .. artists
                .AsParallel()
                .Where(artist =>
                    artist.approvalLevel != ApprovalLevel.Pending && artist.nameLowercase.Contains(key, StringComparison.Ordinal)
                ),
        ];
    }

    /// <param name="field">The field in which the author types.</param>
    /// <param name="search">The text in it.</param>
    /// <param name="chosen">Takes the name of the chosen artist.</param>
    public void ToggleArtistPopup(RectTransform field, string search, Action<string> chosen)
    {
        choose = chosen;
        currentArtist = null;
        foreach (var line in lines)
            line.Destroy();
        lines.Clear();
        var typed = search.Trim();
        if (EditorWebServices.artists is not { } artists || typed == "")
        {
            Hide();
            return;
        }
        foreach (var artist in Find(artists, typed))
        {
            // If several artists share the full name, the first one met is kept.
            if (artist.nameLowercase == typed.ToLowerInvariant())
                currentArtist ??= artist;
            AddLine(artist.name, artist.approvalLevel, () => Choose(artist));
        }
        // This extra line only hides the popup and doesn't call the callback. It also means that
        // there is at least one line from here on.
        if (currentArtist is null)
            AddLine(ZVString.Get("editor.LevelSettings.addArtist").Replace("[ArtistName]", typed), ApprovalLevel.Pending, Hide);
        list.content.SetSize(height: lines.Count * LineHeight);
        var height = Math.Min(lines.Count, MostLines) * LineHeight;
        ((RectTransform)list.transform).Put(Corner.UpperLeft, Margin, -Margin, Width, height);
        // An open popup is only moved and resized, as Open would replay its sound and animation
        // with each letter.
        if (isOpen)
            Place(field, Width, height);
        else
            Open(field, Width, height);
    }

    protected override void Build() => list = UI.ScrollView(panel, "Artists");

    protected override void OnFrame()
    {
        base.OnFrame();
        // The same key ends the typing, which must not choose anybody.
        if (Input.GetKeyDown(Key.Escape) || scnEditor.isPadGoingBack)
            Hide();
        var hasTyped = Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter) || Input.GetKeyDown(Key.Tab);
        var hasLeft = Input.GetMouseButtonDown(0) && !panel.ContainsScreenPoint(Input.mousePosition);
        if (!isOpen || !hasTyped && !hasLeft)
            return;
        // The end of typing takes the artist whose name is complete.
        if (currentArtist is { } artist)
            Choose(artist);
        else
            Hide();
    }

    private void Choose(ArtistData artist)
    {
        // The popup is closed before the callback runs, so isOpen is already false for whatever
        // the callback sets off.
        Hide();
        choose?.Invoke(artist.name);
        editor.popups.Get<ArtistUIDisclaimer>().SetData(artist, onlyCheckingMode: false);
    }

    private void AddLine(string text, ApprovalLevel level, Action onClick)
    {
        var button = UI.ToolButton(list.content, text, onClick);
        button.canBeSelected = false;
        // The new line isn't in the list yet, so the count is its index: the third line lies at
        // -32.
        button.rectTransform.Put(Corner.UpperLeft, 0, -lines.Count * LineHeight, Width - 13, LineHeight);
        var words = (Text)button.words!;
        words.alignment = Corner.MiddleLeft;
        ZVStringToUIText.Apply(words, changeFontForLanguage: true, isStatusText: false, 0);
        var badge = ApprovalLevelBadge.Make(button.transform);
        badge.UpdateUI(level, onlyColor: false);
        ((RectTransform)badge.transform).Put(
            Corner.MiddleRight,
            -4,
            0,
            ((RectTransform)badge.transform).width,
            ApprovalLevelBadge.Height - 2
        );
        // A hidden badge takes no room, and the words then reach to 3 from the right edge.
        var badgeWidth = badge.gameObject.activeSelf ? ((RectTransform)badge.transform).width + 4 : 0;
        words.rectTransform.Fill(5, 1, badgeWidth + 3, 1);
        words.shorten = true;
        lines.Add(button.gameObject);
    }
}
