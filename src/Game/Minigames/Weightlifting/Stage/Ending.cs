/*
 * Runs two timed scenes on one page that Build lays out in advance with its later parts hidden.
 * ShowScoreboard fills the rows, finds the player's rank and plays the sequence that Compose puts
 * together. ShowReward reads that rank to choose picture, words and sounds, so it must come
 * second. Both scenes end in ShowDownArrow, and IsRewardShown tells a caller whether the second
 * one has reached its picture.
 */
using System.Numerics;

namespace Zomvara.RozezoZideruzedori;

/// <summary>
/// The end of the championship: first the scoreboard with the player's place, then a reward for it. Positions count from the upper edge.
/// </summary>
public sealed class Ending : ZVBase
{
    /// <summary>
    /// Negative values lie below the upper edge, so the title falls from 30 to -73 and the panel
    /// rises from -173 to -44.
    /// </summary>
    public const float titleYStart = 30;
    public const float minTitleY = -73;
    public const float titleAndResultsYDistance = 30;
    public const float resultsPanelYStart = -173;
    public const float resultsPanelYEnd = -44;

    /// <summary>
    /// The number of cells that Build makes. ShowScoreboard fills one for each entry, so the scores
    /// must not have more entries than this.
    /// </summary>
    private const int Rows = 7;
    private const float RowStep = 18;
    private const float AsideX = 250;
    /// <summary>
    /// The pause before the picture and again before each line of the text.
    /// </summary>
    private const float ArtSeconds = 2;

    public RectTransform endingContainer = null!;
    public RectTransform titleContainer = null!;
    public RectTransform resultsPanel = null!;
    public Text titleText = null!;
    public ScoreEntryCell[] scoreEntryCells = [];
    public GameObject endingDownArrow = null!;
    public Sequence? highScoreSequence;
    public Image resultArt = null!;
    public Text resultDescription = null!;

    /// <summary>The player's place, from 1; 0 until the scores are compared.</summary>
    public int playerHighScoreRank;

    private Image descriptionPlate = null!;

    public static Ending Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var container = MenuStage.Page(parent, "Ending");
            var ending = container.gameObject.AddComponent<Ending>();
            ending.endingContainer = container;
            ending.Build();
            return ending;
        });

    public void ShowScoreboard(int playerScore)
    {
        // The order of the entries is taken as the ranking. One of them must belong to the
        // Athlete, since a rank left at 0 would look for a cell at index -1 below.
        var entries = HighScores.With(playerScore);
        for (var i = 0; i < entries.Length; i++)
        {
            var isPlayer = entries[i].character == Character.Athlete;
            scoreEntryCells[i].Setup(isPlayer, i + 1, entries[i]);
            if (isPlayer)
                playerHighScoreRank = i + 1;
        }
        titleContainer.gameObject.SetActive(true);
        // Its upper edge would already be seen at the bottom of the screen.
        resultsPanel.gameObject.SetActive(false);
        endingDownArrow.SetActive(false);
        titleContainer.anchoredY = titleYStart;
        resultsPanel.anchoredY = resultsPanelYStart;
        // The sentence is put together now but spoken only after the player's row has blinked. Its
        // [zirScore] is the score of the first row, whoever holds it.
        var result = ZVString
            .Get("narration.rozezoZideruzedori." + (playerHighScoreRank == 1 ? "scoreboardWin" : "scoreboardLose"))
            .Replace("[score]", playerScore.ToString())
            .Replace("[zirScore]", entries[0].score.ToString())
            .Replace("[place]", playerHighScoreRank.ToString());
        highScoreSequence = Sequence.Play(s => Compose(s, scoreEntryCells[playerHighScoreRank - 1], result), new() { target = this });
    }

    /// <summary>The first press after the scoreboard leads here.</summary>
    public void ShowReward()
    {
        // The grade becomes part of text keys, the picture's path and a sound's name, so a new
        // grade needs all of these. With seven rows, places 4 to 7 are Bad.
        var grade = playerHighScoreRank switch
        {
            1 => "Best",
            2 or 3 => "Good",
            _ => "Bad",
        };
        var words = ZVString.Get("rozezoZideruzedori.endingResult" + grade);
        var lines = words.Split('\n');
        resultArt.sprite = Resources.LoadSprite($"Menus/{LiftingArt.Folder}RWL_ending_{grade}/0");
        // The whole text chooses the font; its lines then come one by one.
        MenuWords.Set(resultDescription, words);
        resultDescription.text = "";
        endingDownArrow.SetActive(false);
        Sequence.Play(
            s =>
            {
                s.Callback(() => RWPlaySound("sndChampionshipResultsExit"));
                // Title and panel leave at the same time to opposite sides, because Join starts
                // the second move together with the first.
                s.Append(titleContainer.TweenAnchoredX(-AsideX, 0.7f, new() { ease = Ease.InCubic }));
                s.Join(resultsPanel.TweenAnchoredX(AsideX, 0.7f, new() { ease = Ease.InCubic }));
                s.Interval(ArtSeconds);
                // Runs 2.7 s after the start: 0.7 s for the way out and 2 s of pause.
                s.Callback(() =>
                {
                    resultArt.gameObject.SetActive(true);
                    descriptionPlate.gameObject.SetActive(true);
                    RWPlaySound("sndChampionshipEnding" + grade);
                    Narration.Say(ZVString.Get("narration.rozezoZideruzedori.ending" + grade), NarrationCategory.Description);
                    Narration.Say(ZVString.Get("narration.rozezoZideruzedori.endingTextPrefix"), NarrationCategory.Description);
                });
                for (var i = 0; i < lines.Length; i++)
                {
                    // A copy for each turn. The callbacks run long after the loop has ended and
                    // would otherwise all see the last value of i.
                    var line = i;
                    s.Interval(ArtSeconds);
                    s.Callback(() =>
                    {
                        resultDescription.text = string.Join('\n', lines[..(line + 1)]);
                        // The sound is numbered by the line from 0, so a text with more lines
                        // needs more of these sounds.
                        RWPlaySound($"sndChampionshipDialogue_{line}");
                        Narration.Say(lines[line], NarrationCategory.Notification);
                    });
                }
                s.Callback(ShowDownArrow);
            },
            new() { target = this }
        );
    }

    /// <summary>Invites the player to go on.</summary>
    public void ShowDownArrow()
    {
        // Keeps the sound from playing again while the arrow is already visible.
        if (endingDownArrow.activeSelf)
            return;
        endingDownArrow.SetActive(true);
        // The sound stands in for the arrow for players who rely on the narration.
        if (Narration.IsEnabled)
            PlaySound("sndPressToContinue", 1, ZVUtils.GetMixerGroup(MixerPath.Interface));
    }

    /// <summary>
    /// Turns true only when the picture appears, not when ShowReward is called. Nothing in this
    /// class hides the picture again.
    /// </summary>
    public bool IsRewardShown => resultArt.gameObject.activeSelf;

    /// <summary>
    /// Gives the sounds of this scene a common mixer group. The cue for the arrow goes through the
    /// Interface group instead.
    /// </summary>
    public static void RWPlaySound(string sound, float volume = 1, float pitch = 1) =>
        scrConductor.PlayImmediately(sound, volume, ZVUtils.GetMixerGroup(MixerPath.ZirDesktop), pitch);

    /// <summary>
    /// Only lines up the steps; they run later, one after the other. The arrow comes after 10.3 s
    /// in all.
    /// </summary>
    private void Compose(Sequence s, ScoreEntryCell player, string result)
    {
        s.Interval(0.5f);
        s.Callback(() => RWPlaySound("sndChampionshipTitleFall"));
        s.Append(titleContainer.TweenAnchoredY(minTitleY, 0.4f, new() { ease = Ease.InQuad }));
        s.Callback(() =>
        {
            Narration.Say(titleText.text, NarrationCategory.Notification);
            RWPlaySound("sndChampionshipTitleLand");
        });
        // The title springs up by 10 and then by 2, with a quieter landing each time.
        Bounce(minTitleY + 10, 0.2f, 0.25f);
        Bounce(minTitleY + 2, 0.1f, 0.2f);
        s.Interval(1.5f);
        s.Callback(() =>
        {
            resultsPanel.gameObject.SetActive(true);
            RWPlaySound("sndChampionshipResultsEnter");
        });
        // The title has no move of its own here: each update of the panel calls LiftTitle.
        s.Append(resultsPanel.TweenAnchoredY(resultsPanelYEnd, 1, new() { ease = Ease.OutQuart, onUpdate = LiftTitle }));
        s.Callback(() => Narration.Say(ZVString.Get("narration.rozezoZideruzedori.scoreboard"), NarrationCategory.Description));
        s.Interval(1);
        s.Callback(() => RWPlaySound("sndChampionshipEntryExpand"));
        // The player's row grows first and blinks only at full size; the result is spoken once its
        // foreground has faded.
        s.Append(
            player.background.rectTransform.TweenSize(
                new Vector2(ScoreEntryCell.Width, ScoreEntryCell.PlayerBackgroundHeight),
                0.3f,
                new() { ease = Ease.OutBack }
            )
        );
        s.Callback(() =>
        {
            player.PlayBlink();
            RWPlaySound("sndChampionshipEntryBlink");
        });
        s.Append(player.foreground.TweenAlpha(0, 1.5f, new() { ease = Ease.InQuad }));
        s.Callback(() => Narration.Say(result, NarrationCategory.Description));
        s.Interval(3.5f);
        s.Callback(ShowDownArrow);

        // Adds a way up that slows down and a way down that speeds up, so one bounce takes twice
        // the given seconds.
        void Bounce(float top, float seconds, float volume)
        {
            s.Append(titleContainer.TweenAnchoredY(top, seconds, new() { ease = Ease.OutQuad }));
            s.Append(titleContainer.TweenAnchoredY(minTitleY, seconds, new() { ease = Ease.InQuad }));
            s.Callback(() => RWPlaySound("sndChampionshipTitleLand", volume, 0.98f));
        }
    }

    /// <summary>The panel pushes the title up.</summary>
    private void LiftTitle() =>
        titleContainer.anchoredY = Math.Max(titleContainer.anchoredY, resultsPanel.anchoredY + titleAndResultsYDistance);

    private void Build()
    {
        resultsPanel = UI.Panel(transform, "Results", "panel").rectTransform;
        resultsPanel.Put(TextAnchor.UpperCenter, 0, resultsPanelYStart, 200, 142);
        scoreEntryCells = new ScoreEntryCell[Rows];
        // The rows start at 8, 26 and so on down to 116.
        for (var i = 0; i < Rows; i++)
            scoreEntryCells[i] = ScoreEntryCell.Make(resultsPanel, 8 + i * RowStep);
        titleContainer = UI.Panel(transform, "Title", "name_red").rectTransform;
        titleContainer.Put(TextAnchor.UpperCenter, 0, titleYStart, 190, 22);
        titleText = MenuWords.Make(titleContainer, "Words", 4, 8, 182, Theme.Paper);
        MenuWords.Set(titleText, ZVString.Get("rozezoZideruzedori.championship"));

        resultArt = MenuStage.Picture(transform, "Art", LiftingArt.Sprite("RWL_ending_Best"), 48, 14);
        resultArt.gameObject.SetActive(false);
        descriptionPlate = UI.Panel(transform, "Plate", "panel");
        descriptionPlate.rectTransform.Put(TextAnchor.UpperLeft, 48, -122, 256, 58);
        descriptionPlate.gameObject.SetActive(false);
        // The text is a child of the plate and so appears together with it.
        resultDescription = MenuWords.Make(descriptionPlate.transform, "Words", 10, 10, 236, Theme.Ink, TextAnchor.UpperCenter, height: 42);

        var key = UI.Panel(transform, "Arrow", "panel_flat");
        key.rectTransform.Put(TextAnchor.LowerRight, -53, 23, 19, 17);
        var arrow = Image.Make(key.transform, "Picture", Theme.Frame("more_1"));
        arrow.SetNativeSize();
        arrow.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, arrow.rectTransform.width, arrow.rectTransform.height);
        endingDownArrow = key.gameObject;
        endingDownArrow.SetActive(false);
    }
}
