using System.Globalization;
using System.Numerics;
using System.Text;

namespace Zomvara;

/// <summary>What a text is still good for. The first ones make room for others first.</summary>
internal enum TextUse
{
    Faded,
    Waits,
    Seen,
}

/// <summary>
/// Shows lines piece by piece: each time more of one, which then fades. The pieces come with the song, or when somebody asks for them.
/// </summary>
public sealed class LyricsGame : ZVBase
{
    public const char LyricsSeparator = '/';

    /// <summary>Stands before the times, where a text has both. Times may be pasted with it.</summary>
    public const string TimesStartTag = "-Times-";
    public const char LyricsSeparatorCJK = '／';

    private const string ColorEnds = "</color>";
    private const string LineBreakInPiece = "[linebreak]";
    private const char Escape = '\\';

    /// <summary>Lyrics that say the same within this time are heard once.</summary>
    private const double SyncLeniencySeconds = 0.5;

    /// <summary>A line that should have begun longer ago isn't spoken any more.</summary>
    private const double SkipLeniencySeconds = 0.5;
    private const float AnsweredFadeSeconds = 0.3f;

    /// <summary>So many pieces take as much memory as a letter that was drawn.</summary>
    private const int PiecesAsALetter = 100;

    public Text textDisplay = null!;
    public FourSidedOutline outline = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>Seconds that are added to the time of the song.</summary>
    public float offset;

    /// <summary>The pieces don't come with the song.</summary>
    public bool manualAdvance;
    public float fadeTime;

    /// <summary>If it is longer, a line fades in this time while pieces of it are still to come.</summary>
    public float unfinishedFadeTime;

    /// <summary>A piece stays for the fade time and is gone at once.</summary>
    public bool suddenDisappearance;
    public Color baseColor = Color.white;
    public Color outlineColor = Color.black;

    /// <summary>The last piece may be asked for again.</summary>
    public bool dontDestroyOnComplete;

    /// <summary>Each line is spoken when its first piece shows.</summary>
    public bool autoNarration;

    /// <summary>From this one's first piece on, only its lines are spoken: one voice can't read for several who sing at once.</summary>
    public LyricsGame? leadingVoice;

    /// <summary>The other one in a talk: what was said there fades as soon as this one says something.</summary>
    public LyricsGame? answers;

    /// <summary>Lyrics that are sung at the same time.</summary>
    public List<LyricsGame> syncedLyrics = [];

    /// <summary>Texts with a higher number lie over those with a lower one.</summary>
    public int layer;

    /// <summary>What it keeps in memory, counted in letters.</summary>
    internal int letters;

    /// <summary>Texts with a higher number showed their last piece later.</summary>
    internal int turn;

    /// <summary>The piece shown last; -1 before the first.</summary>
    public int snapshotIndex { get; private set; } = -1;

    /// <summary>The time of each piece in seconds.</summary>
    public IReadOnlyList<double> timeSnapshots => times;
    public IReadOnlyList<string> narrationText => spoken;

    /// <summary>The first piece of each spoken line.</summary>
    public IReadOnlyList<int> narrationTimeIndex => spokenFrom;

    /// <summary>Each piece shows its line up to there: whole copies of a line of many pieces would fill the memory.</summary>
    private readonly List<(string Line, int End)> textSnapshots = [];
    private readonly List<double> times = [];
    private readonly List<string> spoken = [];
    private readonly List<int> spokenFrom = [];
    private int lastLineIndexNarrated = -1;
    private int frameOfPiece;
    private Tween? delayedInstantFade;
    private Tween? outlineTween;
    private Tween? fillTween;

    internal TextUse use
    {
        get
        {
            if (canvasGroup.alpha > 0 && (textDisplay.color.a > 0 || outline.effectColor.a > 0))
                return TextUse.Seen;
            return snapshotIndex < textSnapshots.Count - 1 ? TextUse.Waits : TextUse.Faded;
        }
    }

    private static bool levelSetsAlpha => game is { currentLevel.manualLyricAlpha: true };

    /// <summary>What one piece after the other adds to a line. The mark with a backslash before it is a letter like others.</summary>
    public static List<string> SplitLyricsLines(string line, bool useLinebreak)
    {
        var (parts, part) = (new List<string>(), new StringBuilder());
        for (var i = 0; i < line.Length; i++)
        {
            var next = i + 1 < line.Length ? line[i + 1] : default;
            if (line.AsSpan(i).StartsWith(ColorEnds))
            {
                part.Append(ColorEnds);
                i += ColorEnds.Length - 1;
            }
            else if (line[i] == Escape && (IsSeparator(next) || next == 'n'))
                part.Append(line[++i] == 'n' ? '\n' : next);
            else if (IsSeparator(line[i]) || useLinebreak && line[i] == '\n')
            {
                parts.Add(part.ToString());
                part.Clear();
            }
            else
                part.Append(line[i]);
        }
        parts.Add(part.ToString());
        return parts;
    }

    /// <summary>The words that belong to a file of times: "SONG_lyrics_SINGER".</summary>
    public static string WordsOf(string lyricsFileName)
    {
        var parts = lyricsFileName.Split('_');
        return ZVString.Get((parts is [_, "dog", ..] ? "level.ZomvaDog." : "level.Diduza.") + parts[^1]);
    }

    /// <summary>Loads the words and times of a song, by the name of their file.</summary>
    public void Setup(string lyricsFileName, bool multilineMode, float offset)
    {
        this.offset = offset;
        name = "Lyrics " + lyricsFileName.Split('_')[^1];
        LoadLinesAndTimes(WordsOf(lyricsFileName), Resources.LoadText("Lyrics/" + lyricsFileName), multilineMode);
    }

    /// <param name="timesString">Seconds, one number a line.</param>
    /// <param name="multilineMode">Earlier lines stay while later ones appear.</param>
    public void LoadLinesAndTimes(string linesString, string? timesString, bool multilineMode)
    {
        linesString = linesString.ReplaceLineEndings("\n");
        if (multilineMode)
            AddPages(linesString);
        else
            foreach (var line in linesString.Split('\n'))
            {
                spokenFrom.Add(textSnapshots.Count);
                spoken.Add(AddPieces(SplitLyricsLines(line, useLinebreak: false)));
            }
        foreach (var time in timesString?.ReplaceLineEndings("\n").Split('\n', StringSplitOptions.RemoveEmptyEntries) ?? [])
            if (time != TimesStartTag)
                times.Add(double.Parse(time, CultureInfo.InvariantCulture));
    }

    /// <summary>Moves with the picture of a room; -1 for the whole screen.</summary>
    public void SetupFollowCam(int roomIndex)
    {
        transform.SetParent(Vfx.GetCamera(roomIndex).transform);
        transform.localPosition = new Vector3(0, 0, 1);
    }

    /// <summary>Shows the next piece; it fades in its own time, or in this one.</summary>
    public void AdvanceText(float? customFadeTime = null)
    {
        if (++snapshotIndex >= textSnapshots.Count)
            return;
        KillTweens();
        frameOfPiece = Time.frameCount;
        var (line, end) = textSnapshots[snapshotIndex];
        var isNewLine = snapshotIndex == 0 || textSnapshots[snapshotIndex - 1].Line != line;
        if (isNewLine && answers is { snapshotIndex: >= 0 } other)
            // After a jump of the song, what was said before the answer comes in the same frame. Nobody has seen it yet.
            other.Fade(0, other.frameOfPiece == Time.frameCount ? 0 : AnsweredFadeSeconds);
        var shown = line[..end];
        if (ZVString.samuraiMode && !string.IsNullOrWhiteSpace(shown))
            shown = ZVString.SamuraiModeText;
        if (game is { currentLevel: { } level })
        {
            shown = level.WithValues(shown);
            Vfx.MakeRoomFor(this, shown.Length + textSnapshots.Count / PiecesAsALetter);
        }
        textDisplay.text = shown;
        canvasGroup.alpha = 1;
        if (levelSetsAlpha)
        {
            Show(0, 0);
            return;
        }
        // The outline lies behind the letters and would shine through pale ones.
        Show(1, outlineColor.a * baseColor.a * baseColor.a);
        var seconds = customFadeTime ?? (end < line.Length ? Math.Max(fadeTime, unfinishedFadeTime) : fadeTime);
        if (suddenDisappearance)
            delayedInstantFade = Tween.Call(seconds, Vanish, new() { target = this });
        else
            Fade(0, seconds);
        if (autoNarration)
            Narrate();
    }

    public void Fade(float alpha, float duration)
    {
        canvasGroup.alpha = 1;
        Tween.Replace(
            ref fillTween,
            Tween.To(
                () => Share(textDisplay.color, baseColor),
                v => textDisplay.color = baseColor.WithAlpha(baseColor.a * v),
                alpha,
                duration,
                new() { ease = Ease.InSine, target = this }
            )
        );
        Tween.Replace(
            ref outlineTween,
            Tween.To(
                () => Share(outline.effectColor, outlineColor),
                v => outline.effectColor = outlineColor.WithAlpha(outlineColor.a * v),
                alpha,
                duration,
                new()
                {
                    ease = Ease.OutQuad,
                    target = this,
                    // A text that has faded in must stay.
                    onComplete = alpha > 0 ? null : Vanish,
                }
            )
        );
    }

    /// <summary>Shows nothing until the next piece.</summary>
    public void SetBlank() => textDisplay.color = textDisplay.color.WithAlpha(0);

    /// <summary>Back to before the first piece.</summary>
    public void Reset()
    {
        KillTweens();
        Show(0, 0);
        snapshotIndex = -1;
        lastLineIndexNarrated = -1;
    }

    /// <summary>Forgets all pieces, so that others can be loaded.</summary>
    public void ResetSnapshots()
    {
        textSnapshots.Clear();
        times.Clear();
        spoken.Clear();
        spokenFrom.Clear();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        canvasGroup = gameObject.GetOrAddComponent<CanvasGroup>();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (manualAdvance)
            return;
        while (snapshotIndex < times.Count - 1 && times[snapshotIndex + 1] < SongTime + offset)
            AdvanceText();
    }

    private static double SongTime => conductor.songFileTimeVisual * ZVTime.speed;

    /// <summary>All lines form one text that grows. A line is spoken when its end is known.</summary>
    private void AddPages(string text)
    {
        const string inPiece = "\u0001";
        text = text.Replace(LineBreakInPiece + "\n", inPiece).Replace(LineBreakInPiece, inPiece);
        var parts = SplitLyricsLines(text.Replace("\n", "\n" + LyricsSeparator).Replace(inPiece, "\n"), useLinebreak: false);
        var (first, line) = (textSnapshots.Count, new StringBuilder());
        spokenFrom.Add(first);
        for (var i = 0; i < parts.Count; i++)
        {
            line.Append(parts[i]);
            if (!parts[i].EndsWith('\n'))
                continue;
            spoken.Add(line.ToString());
            spokenFrom.Add(first + i + 1);
            line.Clear();
        }
        AddPieces(parts);
    }

    private string AddPieces(List<string> parts)
    {
        var (whole, end) = (string.Concat(parts), 0);
        foreach (var part in parts)
            textSnapshots.Add((whole, end += part.Length));
        return whole;
    }

    private void Narrate()
    {
        var next = lastLineIndexNarrated + 1;
        if (next >= spokenFrom.Count || spokenFrom[next] != snapshotIndex)
            return;
        lastLineIndexNarrated = next;
        if (next >= spoken.Count)
            return;
        var time = times.ElementAtOrDefault(snapshotIndex);
        var isLate = time != 0 && SongTime + offset > time + SkipLeniencySeconds;
        if (
            !isLate
            && leadingVoice is not { snapshotIndex: >= 0 }
            && !syncedLyrics.Exists(other => other != this && other.HasJustSaid(spoken[next], time))
        )
            Narration.Say(spoken[next].Trim(), NarrationCategory.Subtitles);
    }

    private bool HasJustSaid(string line, double time) =>
        lastLineIndexNarrated >= 0
        && spoken.ElementAtOrDefault(lastLineIndexNarrated) == line
        && Math.Abs(time - times.ElementAtOrDefault(snapshotIndex)) < SyncLeniencySeconds;

    private void Vanish()
    {
        if (levelSetsAlpha)
            return;
        // The object stays active, because the next piece may come by its time.
        if (snapshotIndex >= textSnapshots.Count - 1 && !dontDestroyOnComplete)
            gameObject.Destroy();
        else
            canvasGroup.alpha = 0;
    }

    private void Show(float fill, float border)
    {
        textDisplay.color = baseColor.WithAlpha(baseColor.a * fill);
        outline.effectColor = outlineColor.WithAlpha(outlineColor.a * border);
    }

    private void KillTweens()
    {
        delayedInstantFade?.Kill();
        outlineTween?.Kill();
        fillTween?.Kill();
    }

    private static float Share(Color color, Color whole) => whole.a == 0 ? 0 : color.a / whole.a;

    private static bool IsSeparator(char c) => c is LyricsSeparator or LyricsSeparatorCJK;
}
