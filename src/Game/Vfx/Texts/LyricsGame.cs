using System.Text;

namespace Zomvara;

/// <summary>Shows lines piece by piece: each time more of one, which then fades until the next piece is asked for.</summary>
public sealed class LyricsGame : ZVBase
{
    public const char LyricsSeparator = '/';
    public const char LyricsSeparatorCJK = '／';

    private const string ColorEnds = "</color>";
    private const char Escape = '\\';

    public Text textDisplay = null!;
    public FourSidedOutline outline = null!;
    public float fadeTime;

    /// <summary>A piece stays for the fade time and is gone at once.</summary>
    public bool suddenDisappearance;
    public Color baseColor = Color.white;
    public Color outlineColor = Color.black;

    /// <summary>The last piece may be asked for again.</summary>
    public bool dontDestroyOnComplete;

    /// <summary>The piece shown last; -1 before the first.</summary>
    public int snapshotIndex { get; private set; } = -1;

    /// <summary>Each piece shows its line up to there: whole copies of a line of many pieces would fill the memory.</summary>
    private readonly List<(string Line, int End)> textSnapshots = [];
    private Tween? delayedInstantFade;
    private Tween? outlineTween;
    private Tween? fillTween;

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

    public void LoadLines(string lines)
    {
        foreach (var line in lines.ReplaceLineEndings("\n").Split('\n'))
        {
            var (parts, end) = (SplitLyricsLines(line, useLinebreak: false), 0);
            var whole = string.Concat(parts);
            foreach (var part in parts)
                textSnapshots.Add((whole, end += part.Length));
        }
    }

    /// <summary>Shows the next piece; it fades in its own time, or in this one.</summary>
    public void AdvanceText(float? customFadeTime = null)
    {
        if (++snapshotIndex >= textSnapshots.Count)
            return;
        KillTweens();
        gameObject.SetActive(true);
        var (line, end) = textSnapshots[snapshotIndex];
        var shown = line[..end];
        textDisplay.text =
            ZVString.samuraiMode && !string.IsNullOrWhiteSpace(shown) ? ZVString.SamuraiModeText : game.currentLevel.WithValues(shown);
        if (game.currentLevel.manualLyricAlpha)
        {
            Show(0, 0);
            return;
        }
        Show(1, 1);
        var seconds = customFadeTime ?? fadeTime;
        if (suddenDisappearance)
            delayedInstantFade = Tween.Call(seconds, OnFaded, new() { target = this });
        else
            Fade(0, seconds);
    }

    public void Fade(float alpha, float duration)
    {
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
                    onComplete = OnFaded,
                }
            )
        );
    }

    /// <summary>Back to before the first piece.</summary>
    public void Reset()
    {
        KillTweens();
        Show(0, 0);
        snapshotIndex = -1;
    }

    private void OnFaded()
    {
        if (game.currentLevel.manualLyricAlpha)
            return;
        if (snapshotIndex >= textSnapshots.Count - 1 && !dontDestroyOnComplete)
            gameObject.Destroy();
        else
            gameObject.SetActive(false);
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
