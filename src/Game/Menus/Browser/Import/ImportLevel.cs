namespace Zomvara;

/// <summary>A line in the lists of the import panel: a package that waits, is being installed, is installed, or was refused.</summary>
public sealed class ImportLevel : ZVBase
{
    private const int SmallFontSize = 6;

    // The second line of a package says where it came from, or what is wrong. Both fit if they stand close together, but in fonts with
    // outlines, lines as close as those of the pixel font would touch.
    private const float PixelLineSpacing = 0.7f;
    private const float SmallLineSpacing = 0.85f;

    /// <summary>The package's file or link. Once it is installed, the level's folder.</summary>
    public string path = "";

    /// <summary>The package has to be downloaded first.</summary>
    public bool isUrl;
    public Text infoText = null!;

    /// <summary>Seen while the package is on its way.</summary>
    public GameObject progressText = null!;
    public Text progress = null!;

    /// <summary>Seen while something is done with the package.</summary>
    public GameObject progressImage = null!;
    public Button? checkIssuesButton;
    public CustomLevelData? customLevel;
    public ZVLevelSettings settings;
    public List<LevelErrorName> errorsName = [];

    /// <summary>Why the package was refused, as a text for the player.</summary>
    public string errorToken = "";
    public bool canToggleRemoveButton;
    public bool canToggleCheckIssuesButton;

    protected override void OnCreate()
    {
        base.OnCreate();
        progress = progressText.GetComponent<Text>()!;
    }

    protected override void OnStart()
    {
        base.OnStart();
        canToggleRemoveButton = true;
        if (ZVString.isCJK || Persistence.GetReducePixelFontUsage())
            infoText.fontSize = SmallFontSize;
    }

    /// <summary>Shows a text of up to two lines. Its letters decide about the font, and not the player's language.</summary>
    public void SetInfo(string text)
    {
        MenuWords.SetInFont(infoText, text);
        var isPixelFont = infoText.font == ZVConstants.data.latinFontPack.pixelFont.font;
        infoText.lineSpacing = isPixelFont ? PixelLineSpacing : SmallLineSpacing;
        if (!isPixelFont)
            infoText.fontSize = SmallFontSize;
    }
}
