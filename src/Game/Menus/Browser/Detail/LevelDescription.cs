namespace Zomvara;

/// <summary>
/// What the author says about a level. In the menu it runs through two lines; opened, it has pages, and below them the links of the artist.
/// </summary>
public sealed class LevelDescription : ZVBase
{
    /// <summary>Two lines with the lower ends of their letters.</summary>
    public const float FoldedTextHeight = 22;

    private const int LinesPerPage = 8;
    private const int LinesPerPageInVectorFont = 7;
    private const int LinesInMenu = 2;

    /// <summary>From a page to the next one, or to the links: as much as the screen shows, so that nothing of them can be seen too early.</summary>
    private const float ScreenDistance = 88;
    private const int LinksPerScroll = 4;
    private const float LinkDistance = 20;
    private const float ScrollSeconds = 0.6f;
    private const float FoldSeconds = 0.25f;
    private const float SecondsToRead = 2;
    private const float FoldedHeight = 21;
    private const float OpenHeight = 86;
    private const int LongestWord = 60;
    private const string More = "customLevelSelect.more";

    /// <summary>The row that opens the description. It is also the first page.</summary>
    public LevelDetailOption descriptionOption = null!;
    public RectTransform descriptionContainer = null!;
    public Text descriptionText = null!;
    public RectTransform expandedDescriptionContainer = null!;
    public RectTransform optionsBelowDescriptionRect = null!;

    /// <summary>The pages and then the links.</summary>
    public List<LevelDetailOption> descriptionOptions = [];
    public List<string> descriptionPagesForNarration = [];

    private List<MediaLink> artistLinks = [];
    private string description = "";
    private int descriptionPageCount;

    /// <summary>There is something to read or to open.</summary>
    public bool canExpandDescription => description != "" || artistLinks.Count > 0;
    public bool isDescriptionExpanded { get; private set; }

    private static LevelDetail Detail => cls.detail;

    /// <summary>Shows the description of a level in the menu.</summary>
    public void Show(in ZVLevelSettings settings)
    {
        description = EndAtWord(settings.description ?? "").RemoveSizeTags();
        artistLinks = MediaLink.ReadAll(settings.artistLinks);
        StopTicker();
        descriptionOption.gameObject.SetActive(canExpandDescription);
    }

    /// <summary>Makes the pages and the rows of the links.</summary>
    public void GenerateExpandedDescription()
    {
        foreach (var option in descriptionOptions)
            if (option != descriptionOption)
                option.gameObject.Destroy();
        descriptionOptions = [];
        descriptionPagesForNarration = [];
        if (description != "")
            MakePages();
        descriptionPageCount = descriptionOptions.Count;
        for (var i = 0; i < artistLinks.Count; i++)
            descriptionOptions.Add(MakeLink(artistLinks[i], i));
    }

    /// <summary>Opens the description over the other rows, or folds it up again.</summary>
    public void ExpandDescription(bool expand)
    {
        if (isDescriptionExpanded == expand)
            return;
        isDescriptionExpanded = expand;
        Detail.CurrentOptionIndex = 0;
        Detail.currentOptionScreenName = expand ? LevelDetail.ScreenName.Description : LevelDetail.ScreenName.PlayableLevel;
        Detail.ChangeContentHeight(expand ? LevelDetail.DescriptionHeight : LevelDetail.SelectedHeight);
        StopTicker();
        var fold = BrowserTween.With(expand ? Ease.OutBack : Ease.OutSine);
        descriptionContainer.TweenSize(
            new(descriptionContainer.sizeDelta.X, expand ? OpenHeight - 1 : FoldedTextHeight),
            FoldSeconds,
            fold
        );
        descriptionOption.selectorSize = descriptionOption.selectorSize with { Y = expand ? OpenHeight : FoldedHeight };
        expandedDescriptionContainer.gameObject.SetActive(expand);
        optionsBelowDescriptionRect.gameObject.SetActive(!expand);
        Detail.ScrollOptions(0, 0);
        Detail.ShowSquares();
        Detail.CurrentOptionIndex = 0;
        Detail.StartRoutine(WaitForFold());
    }

    /// <summary>Scrolls to the page or link that is chosen.</summary>
    public void ScrollTo(int index)
    {
        var links = Math.Max(0, index - descriptionPageCount);
        Detail.ScrollOptions((Math.Min(index, descriptionPageCount) + links / LinksPerScroll) * ScreenDistance, ScrollSeconds);
    }

    public void OpenLink(int index) => artistLinks[index - descriptionPageCount].Open();

    /// <summary>A text of more than two lines runs through its place.</summary>
    public void MoveDescription()
    {
        var lines = descriptionText.layout.lines;
        var count = lines.Count;
        if (isDescriptionExpanded || count <= LinesInMenu || Detail.currentOptionScreenName != LevelDetail.ScreenName.PlayableLevel)
            return;
        var lineHeight = lines[0].topY - lines[1].topY;
        descriptionText.text = $"{description}\n\n{description}";
        // A canvas skips texts whose rectangles are far outside, so the rectangle has to reach as far as the words.
        descriptionText.rectTransform.SetSize(height: descriptionText.preferredHeight);
        descriptionText.rectTransform.TweenAnchoredY(
            lineHeight * (count + 1),
            count + 1,
            BrowserTween.With(Ease.Linear, delay: SecondsToRead) with
            {
                loops = -1,
            }
        );
    }

    /// <summary>Shows the text from its start.</summary>
    public void StopTicker()
    {
        Tweens.Kill(descriptionText.rectTransform);
        descriptionText.rectTransform.anchoredY = 0;
        MenuWords.SetInFont(descriptionText, description == "" && !isDescriptionExpanded ? ZVString.Get(More) : description);
        if (isDescriptionExpanded && descriptionPagesForNarration.Count > 0)
            descriptionText.text = descriptionPagesForNarration[0];
    }

    /// <summary>Descriptions are cut where they get too long, which is in the middle of a word or of a tag.</summary>
    internal static string EndAtWord(string text)
    {
        if (text.Length < LevelValidation.MaxDescriptionLength || char.IsPunctuation(text[^1]))
            return text;
        // Some languages have no spaces between their words.
        var end = text.AsSpan(text.Length - LongestWord).LastIndexOfAny(' ', '\n');
        if (end >= 0)
            text = text[..(text.Length - LongestWord + end)];
        else if (char.IsHighSurrogate(text[^1]))
            text = text[..^1];
        return text.TrimEnd() + " ...";
    }

    private void MakePages()
    {
        var text = descriptionText;
        MenuWords.SetInFont(text, description);
        var lines = text.layout.lines;
        var perPage = text.font == Fonts.Plain ? LinesPerPage : LinesPerPageInVectorFont;
        var openTags = new List<string>();
        for (var first = 0; first < lines.Count; first += perPage)
        {
            var start = lines[first].startCharIndex;
            var end = first + perPage < lines.Count ? lines[first + perPage].startCharIndex : description.Length;
            // A tag that is open at the end of a page begins again on the next one.
            var page = string.Concat(openTags) + description[start..end];
            for (var i = start; i < end; i++)
                if (text.layout.IsTagLetter(i) && description[i] == '<')
                    FollowTag(openTags, description[i..(description.IndexOf('>', i) + 1)]);
            descriptionPagesForNarration.Add(page);
            if (first == 0)
            {
                descriptionOptions.Add(descriptionOption);
                continue;
            }
            var row = LevelDetailBuilder.MakePage(expandedDescriptionContainer, -ScreenDistance * descriptionOptions.Count);
            row.optionSelector = descriptionOption.optionSelector;
            MenuWords.SetInFont(row.mainLabel, page);
            descriptionOptions.Add(row);
        }
    }

    private static void FollowTag(List<string> open, string tag)
    {
        if (!tag.StartsWith("</", StringComparison.Ordinal))
            open.Add(tag);
        else if (open.FindLastIndex(other => NameOf(other) == NameOf(tag)) is >= 0 and var at)
            open.RemoveRange(at, open.Count - at);

        static string NameOf(string tag) => tag.Trim('<', '/', '>').Split('=', ' ')[0];
    }

    private LevelDetailOption MakeLink(in MediaLink link, int index)
    {
        var (screen, place) = Math.DivRem(index, LinksPerScroll);
        var y = -ScreenDistance * (descriptionPageCount + screen) - LinkDistance * place;
        var row = LevelDetailBuilder.MakeRow(
            expandedDescriptionContainer,
            LevelDetail.DetailOptionName.ArtistLink,
            link.name ?? ZVString.Get("customLevelSelect.linkOther"),
            descriptionPageCount == 0 ? y - 3 : y,
            descriptionOption.optionSelector
        );
        row.backgroundImage.color = link.color;
        // The yellow of other chosen rows would change the colour of the service.
        row.selectedBackgroundSprite = row.defaultBackgroundSprite;
        row.labelIcon = MenuStage.Picture(row.contentContainer, "Icon", Resources.LoadSprite("CLS/MediaIcons", link.type.ToString()), 4, 2);
        return row;
    }

    private IEnumerator<Wait> WaitForFold()
    {
        cls.CanReceiveInput = Detail.canReceiveInputs = false;
        yield return Wait.RealSeconds(FoldSeconds);
        cls.CanReceiveInput = Detail.canReceiveInputs = true;
        if (cls.SelectedLevel)
            MoveDescription();
    }
}
