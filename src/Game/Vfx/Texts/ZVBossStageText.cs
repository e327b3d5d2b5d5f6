using System.Numerics;

namespace Zomvara;

/// <summary>
/// The title before a boss fight: two words that slide in from both sides and out again. In its glitch variant the game seems to crash while
/// they come in.
/// </summary>
public sealed class ZVBossStageText : ZVBase
{
    /// <summary>How far from its place each word starts.</summary>
    public const float distance = 200;

    private const string TemplateName = "Levels/ZVBossStageText/ZVBossStageText";
    private const float EnterSeconds = 1.3f;
    private const float ExitSeconds = 1.3f;
    private const float ExitPlace = 800;

    /// <summary>Whoever believes that the game has crashed, or only hears it, needn't press a key.</summary>
    private const float LongestCrash = 10;
    private const int LetterSize = 40;
    private const int Order = 160;

    /// <summary>What is printed under each word, from back to front: a solid shadow, and a rim of paper.</summary>
    private static readonly (float X, float Y, Color Ink)[] underprint =
    [
        (5, -5, Theme.Ink),
        (4, -4, Theme.Ink),
        (3, -3, Theme.Ink),
        (2, -2, Theme.Ink),
        (-2, 0, Theme.Ink),
        (0, 2, Theme.Ink),
        (-1, 1, Theme.Paper),
        (1, 1, Theme.Paper),
        (-1, -1, Theme.Paper),
        (1, -1, Theme.Paper),
    ];

    public TextMesh upperText = null!;
    public TextMesh lowerText = null!;

    /// <summary>Set before <see cref="Play"/>.</summary>
    public bool glitchMode;
    public bool noFlash;

    /// <summary>Called when both words have left the picture.</summary>
    public Action? onComplete;

    /// <summary>1 while the game waits for a key, 2 after it.</summary>
    public int glitchPhase;
    private double goesOnAt;

    /// <summary>Whoever believes the crash and looks for help in another window must not miss the fight.</summary>
    private bool hasWaitedLong => GC.gameHasFocus && Time.unscaledTime > goesOnAt;

    private float centerPositionBossText;
    private float centerPositionStageText;

    internal static void Register() => Templates.Register(TemplateName, Build);

    /// <summary>Makes one for a level file. Null if too many things are there.</summary>
    public static ZVBossStageText? Make() => Vfx.MakeForLevel(TemplateName)?.GetComponent<ZVBossStageText>();

    public void SetColor(Color col)
    {
        upperText.color = col;
        lowerText.color = col;
    }

    public void Play(float enterSpeed, float waitSpeed, float exitSpeed)
    {
        ShowWords(true);
        if (glitchMode)
        {
            StartRoutine(Crash());
            return;
        }
        Narrate("status.bossStage", NarrationCategory.Notification);
        StartRoutine(SlideThrough(EnterSeconds / enterSpeed, 1 / waitSpeed, ExitSeconds / exitSpeed));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        centerPositionBossText = upperText.transform.x;
        centerPositionStageText = lowerText.transform.x;
        upperText.transform.x -= distance;
        lowerText.transform.x += distance;
        // Long words would reach into the picture even there.
        ShowWords(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (glitchMode && glitchPhase == 1 && (scnBase.isBooth || ZVInput.anyKeyDown || hasWaitedLong))
            StartRoutine(ShowLoading());
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // The dots of the print move with the letters.
        foreach (var word in (ReadOnlySpan<TextMesh>)[upperText, lowerText])
            word.material!.SetVector("_Middle", new Vector4(word.transform.position, 0));
    }

    private void ShowWords(bool show)
    {
        upperText.gameObject.SetActive(show);
        lowerText.gameObject.SetActive(show);
    }

    private IEnumerator<Wait> SlideThrough(float enter, float wait, float exit)
    {
        upperText.transform.TweenLocalX(centerPositionBossText, enter);
        lowerText.transform.TweenLocalX(centerPositionStageText, enter);
        yield return Wait.Seconds(enter);
        if (!noFlash && game is not { reducedFlash: true })
            Vfx.Flash(scrVfxControl.TopCameraIndex, 0.5f, 1);
        yield return Wait.Seconds(wait);
        upperText.transform.TweenLocalX(ExitPlace, exit);
        lowerText.transform.TweenLocalX(-ExitPlace, exit);
        yield return Wait.Seconds(exit);
        gameObject.SetActive(false);
        onComplete?.Invoke();
    }

    /// <summary>The words come in on the beats, jump back, and everything stands still.</summary>
    private IEnumerator<Wait> Crash()
    {
        const float shareOfWayBack = 0.6f;
        var beat = conductor.unscaledCrotchet;
        yield return Wait.Seconds(3 * beat);
        Narrate("status.bossStage", NarrationCategory.Notification);
        var upperStop = float.Lerp(centerPositionBossText, upperText.transform.x, shareOfWayBack);
        var lowerStop = float.Lerp(centerPositionStageText, lowerText.transform.x, shareOfWayBack);
        upperText.transform.TweenLocalX(centerPositionBossText, 2 * beat, new() { ease = Ease.InQuad });
        lowerText.transform.TweenLocalX(centerPositionStageText, 2 * beat, new() { ease = Ease.InQuad });
        yield return Wait.Seconds(5 * beat - 0.5f);
        upperText.transform.x = upperStop;
        lowerText.transform.x = lowerStop;
        yield return Wait.Seconds(0.6f);
        conductor.Pause(true);
        scnGame.pauseBlocked = true;
        goesOnAt = Time.unscaledTime + LongestCrash;
        glitchPhase = 1;
    }

    private IEnumerator<Wait> ShowLoading()
    {
        const float turnSeconds = 1;
        glitchPhase = 2;
        scrConductor.PlayImmediately("sndInsomniacError", 1, ZVUtils.GetMixerGroup("LevelCutscene"), ignoreListenerPause: true);
        game.frontOfAllOverlay.gameObject.SetActive(true);
        game.frontOfAllOverlay.color = Color.white.WithAlpha(0);
        game.frontOfAllOverlay.TweenAlpha(0.5f, 1.5f);
        yield return Wait.Seconds(0.5f);
        Narrate("status.loading", NarrationCategory.Notification);
        yield return Wait.Seconds(1);
        game.activityIndicator.gameObject.SetActive(true);
        yield return Wait.Seconds(scnBase.isBooth ? 1 : 3);
        game.activityIndicatorPivot.TweenRotateBy(-360, turnSeconds, new() { ease = Ease.Linear, loops = -1 });
        Narrate("InsomniacHard.desc1", NarrationCategory.Description);
        yield return Wait.Seconds(0.5f);
        conductor.Pause(false);
    }

    private static void Narrate(string key, NarrationCategory category) => Narration.Say(ZVString.Get(key), category);

    private static void Build(GameObject root)
    {
        var title = root.AddComponent<ZVBossStageText>();
        title.upperText = Word("UpperText", "bossStage.upper", -28, 20);
        title.lowerText = Word("LowerText", "bossStage.lower", 28, -20);

        TextMesh Word(string name, string key, float x, float y)
        {
            var words = ZVString.Get(key);
            var word = Letters(root.transform, name, words, Order + underprint.Length);
            word.transform.localPosition = new Vector3(x, y, 0);
            word.color = Theme.Red;
            word.material = new Material("Poster");
            for (var i = 0; i < underprint.Length; i++)
            {
                var (right, up, ink) = underprint[i];
                var under = Letters(word.transform, "Underprint", words, Order + i);
                under.transform.localPosition = new Vector3(right, up, 0);
                under.color = ink;
            }
            return word;
        }

        static TextMesh Letters(Transform parent, string name, string words, int order)
        {
            var letters = TextMesh.Make(parent, name, words, TextAnchor.MiddleCenter);
            letters.font = ZVString.GetAppropiateFlashFontForString(words);
            letters.fontSize = LetterSize;
            letters.sortingLayer = SortingLayer.Foreground;
            letters.sortingOrder = order;
            return letters;
        }
    }
}
