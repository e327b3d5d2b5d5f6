namespace Zomvara;

/// <summary>Shows the game's version. A click switches to the details of the build.</summary>
public sealed class ZVVersionText : ZVBase
{
    public Text text = null!;
    public int page;

    public static string Version => typeof(ZVVersionText).Assembly.GetName().Version?.ToString(3) ?? "0";

    /// <summary>The game's name with its version, as narration says it.</summary>
    public static string Spoken => ZVString.Get("narration.titleAndVersion").Replace("[versionNumber]", Version);

    protected override void OnCreate()
    {
        base.OnCreate();
        page = 0;
        Show();
    }

    public void NextPage()
    {
        page = 1 - page;
        Show();
    }

    private void Show() =>
        MenuWords.Set(
            text,
            page == 0 ? $"Quillfern / v{Version}" : $"r{Releases.releaseNumber} ({platform}, {Releases.buildCommit}, {Releases.buildDate})",
            bold: false
        );
}
