/*
 * Shows one place of the scoreboard and lets the words of the player's own row blink for a while.
 * Make builds an empty row, Setup fills it with an entry, and PlayBlink starts a countdown that
 * OnFrameEnd runs down. Only a row that Setup marked as the player's reacts to the countdown.
 */
namespace Zomvara.RozezoZideruzedori;

/// <summary>A row of the scoreboard. That of the player blinks.</summary>
public sealed class ScoreEntryCell : ZVBase
{
    public const float Width = 188;
    public const float PlayerBackgroundHeight = 13;

    private const float BlinkSeconds = 4.5f;
    /// <summary>
    /// One dark and one coloured half of 0.125 seconds each, so the 4.5 seconds hold 18 blinks.
    /// </summary>
    private const float BlinkPeriod = 0.25f;
    private static readonly Color blinkColor = Color.Rgb(0x7C7AF7);

    public Image background = null!;
    public Image foreground = null!;
    public Text rank = null!;
    public Text initials = null!;
    public Text score = null!;
    public Image icon = null!;
    public bool isPlayer;
    public float blinkingTime;

    public static ScoreEntryCell Make(Transform parent, float y)
    {
        var row = RectTransform.Make("Row", parent).Put(TextAnchor.UpperLeft, 6, -y, Width, PlayerBackgroundHeight + 4);
        var cell = row.gameObject.AddComponent<ScoreEntryCell>();
        cell.background = MenuStage.Block(row, "Background", Theme.Yellow, 0, 0, Width, 0);
        // The bar has no height yet and can't be seen, even after Setup activates it, until
        // something gives it one.
        cell.background.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, Width, 0);
        cell.rank = MenuWords.Make(row, "Rank", 6, 5, 20, Theme.Ink, TextAnchor.MiddleLeft);
        cell.icon = MenuStage.Picture(row, "Icon", null, 28, 1);
        cell.initials = MenuWords.Make(row, "Initials", 56, 5, 70, Theme.Ink, TextAnchor.MiddleLeft);
        cell.score = MenuWords.Make(row, "Score", 126, 5, 56, Theme.Ink, TextAnchor.MiddleRight);
        // Made last so that it lies over the words. With 13 of the row's 17 pixels it leaves 2
        // free above and below.
        cell.foreground = MenuStage.Block(row, "Foreground", Theme.Yellow, 0, 2, Width, PlayerBackgroundHeight);
        cell.foreground.gameObject.SetActive(false);
        return cell;
    }

    public void Setup(bool isPlayer, int rank, ScoreEntry scoreEntry)
    {
        this.isPlayer = isPlayer;
        MenuWords.Set(this.rank, $"{rank}.");
        icon.sprite = Resources.LoadSprite($"Menus/{LiftingArt.Folder}RWL_icon_{scoreEntry.character}/0");
        icon.rectTransform.sizeDelta = new(22, 15);
        MenuWords.Set(initials, ZVString.Get(scoreEntry.initialsKey));
        MenuWords.Set(score, scoreEntry.score.ToString());
        background.gameObject.SetActive(isPlayer);
        foreground.gameObject.SetActive(isPlayer);
    }

    public void PlayBlink() => blinkingTime = BlinkSeconds;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!isPlayer || blinkingTime <= 0)
            return;
        // Subtracting before choosing the colour makes the last frame end dark, and later frames
        // return early and leave it so. Unscaled time keeps the blinking going when the game's
        // time stands still.
        blinkingTime -= Time.unscaledDeltaTime;
        // In the end the words stay dark, because the other colour is hard to read on yellow.
        var isDark = blinkingTime <= 0 || Time.unscaledTime % BlinkPeriod < BlinkPeriod / 2;
        score.color = initials.color = rank.color = isDark ? Color.black : blinkColor;
    }
}
