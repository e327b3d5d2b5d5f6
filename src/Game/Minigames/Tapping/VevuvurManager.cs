using System.Globalization;
using System.Numerics;

namespace Zomvara;

/// <summary>
/// The tapping game: a row of bars, one tap for each, and every tap slower than the last. On the lock screen it is the password. On the
/// desktop it is a game for the shortest time.
/// </summary>
public sealed class VevuvurManager : ZVBase
{
    public const int Bars = 7;
    private const float SecondsBeforeResult = 1;
    private const float SecondsBetweenBars = 1 / 20f;
    private const float FirstSuccessFadeSeconds = 0.6f;

    /// <summary>How far to the left and right the sounds of the bars are spread.</summary>
    private const float PanWidth = 0.6f;

    // Looks and pace of the row
    public TapBar[] bars = [];
    public Color defaultColor = Color.Rgb(0x8F95C6);
    public Color succeededColor = Theme.Yellow;
    public Color firstSuccessColor = Theme.Paper;
    public float barSpacing = 22;
    public Vector2 startSize = new(14, 28);
    public float startScaleTime = 0.5f;
    public Ease startScaleEase = Ease.OutBack;
    public Vector2 tapSize = new(18, 42);
    public float tapTime = 0.35f;
    public Ease tapEase = Ease.OutCubic;
    public float changeColorTime = 0.4f;
    public Ease changeColorEase = Ease.OutQuad;
    public Ease firstSuccessEase = Ease.InBack;
    public Ease freeplaySuccessEase = Ease.InOutCubic;
    public Vector2 succeededAllMinSize = new(14, 4);
    public Vector2 succeededAllMaxSize = new(14, 64);
    public float suceededAllTime = 0.6f;
    public float restartTime = 0.5f;
    public float automaticRestartThreshold = 0.8f;
    public Ease moveRestartEase = Ease.OutCubic;
    public Ease scaleRestartEase = Ease.OutCubic;
    public Ease colorRestartEase = Ease.OutQuad;

    public Text scoreText = null!;
    public Text bestText = null!;

    /// <summary>The computer on which the game runs.</summary>
    public scnZirDesktop? zirDesktop;
    public bool initalized;
    public bool freeplay;

    /// <summary>The desktop passes taps on only while this is set.</summary>
    public bool enableInput;
    public TapRow row = new(Bars);
    public double tapButtonPressedTime;
    public bool isRestarting;
    public AudioSource? restartSound;
    public bool currentGameHasFinished;

    /// <summary>A developer has skipped the rule. The game then sets no best time.</summary>
    public bool cheated;

    public int tapCount => row.tapCount;

    /// <summary>When the player tapped, as game time. That was before this frame began.</summary>
    private static double TapTime => Time.time - Engine.Input.pressAge;

    protected override void OnCreate()
    {
        base.OnCreate();
        scrConductor.LoadSavedAudioSettings();
    }

    protected override void OnStart()
    {
        base.OnStart();
        scoreText.text = bestText.text = "";
        PreInitializeBars();
        initalized = true;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isRestarting)
            return;
        // Whoever only taps can't hold, so one tap is enough.
        var held = HeldAnswer.onlyTaps || ZVInput.anyPlayerIsPressed || Engine.Input.GetMouseButton(0);
        if (held && Time.time - tapButtonPressedTime > restartTime * automaticRestartThreshold)
            Restart();
        else if (!held)
            StartRoutine(Revert());
    }

    public void PreInitializeBars()
    {
        foreach (var bar in bars)
            bar.PreInitialize();
    }

    public void InitializeBars()
    {
        foreach (var bar in bars)
            bar.Initialize();
    }

    public void CancelAnimations()
    {
        foreach (var bar in bars)
            bar.CancelAnimations();
    }

    public void Tap()
    {
        if (currentGameHasFinished)
        {
            BeginRestart();
            return;
        }
        var slowEnough = row.IsSlowEnough(TapTime);
        if (!slowEnough && isDev && ZVInput.controlIsPressed)
            cheated = slowEnough = true;
        PlaySound((slowEnough ? "sndVevuvur_Hit" : "sndVevuvur_Fail") + tapCount, panByBarPosition: true);
        if (slowEnough)
            LightBar();
        else if (freeplay)
            EndTooEarly();
        else
            StartRoutine(ResetLogin());
    }

    /// <summary>Goes back to a row of which no bar is lit.</summary>
    public void Restart()
    {
        isRestarting = false;
        scoreText.text = "";
        ShowResult(on: false);
        currentGameHasFinished = false;
        foreach (var bar in bars)
            bar.SetColor(defaultColor, restartTime * (1 - automaticRestartThreshold), colorRestartEase);
        row.Clear();
        cheated = false;
    }

    public AudioSource? PlaySound(string soundName, bool panByBarPosition)
    {
        var pan = panByBarPosition ? Math.Clamp((tapCount + 0.5f) / bars.Length, 0, 1) * PanWidth - PanWidth / 2 : 0;
        return scrConductor.PlayImmediately(soundName, 1, ZVUtils.GetMixerGroup(MixerPath.ZirDesktop), 1, pan);
    }

    /// <summary>Gives a bar of the chart a height by the time before its tap.</summary>
    public void ScaleBarRelativeToOthers(TapBar bar, double maxTimeLength, float duration, Ease ease)
    {
        var height = succeededAllMinSize.Y + (succeededAllMaxSize.Y - succeededAllMinSize.Y) * row.ShareOf(bar.index, maxTimeLength);
        bar.Scale(new Vector2(succeededAllMaxSize.X, height), duration, ease);
    }

    public static string FormatScore(float score) => score.ToString("F3", CultureInfo.InvariantCulture);

    private void LightBar()
    {
        var bar = bars[tapCount];
        bar.SetColor(succeededColor, 0, Ease.Linear);
        bar.ScaleInstant(tapSize);
        bar.Scale(startSize, tapTime, tapEase);
        row.Light(TapTime);
        if (row.isFull)
            StartRoutine(Win());
    }

    private IEnumerator<Wait> ResetLogin()
    {
        enableInput = false;
        for (var i = 0; i < tapCount; i++)
            bars[i].SetColor(defaultColor, changeColorTime, changeColorEase);
        row.Clear();
        yield return Wait.RealSeconds(changeColorTime);
        enableInput = true;
    }

    private void EndTooEarly()
    {
        currentGameHasFinished = true;
        row.Fail(TapTime);
        MenuWords.Set(bestText, ZVString.Get("vevuvur.tooSoon"));
        ShowResult(on: true);
        StartRoutine(ShowChart(tapCount, tapCount + 1));
    }

    private IEnumerator<Wait> Win()
    {
        enableInput = false;
        currentGameHasFinished = true;
        // The time is saved at once, because the player may close the window before the result is shown.
        var time = (float)row.length;
        var best = Persistence.GetVevuvurScore();
        var isBest = !cheated && (best <= 0 || time < best);
        if (isBest)
        {
            Persistence.SetVevuvurScore(time);
            Persistence.SaveCurrentSlot();
        }
        yield return Wait.RealSeconds(SecondsBeforeResult);
        PlaySound("sndVevuvur_Win", panByBarPosition: false);
        if (!freeplay)
        {
            LetRowFall();
            zirDesktop?.StartLoginAnimation();
            yield break;
        }
        MenuWords.Set(bestText, BestLine(isBest, best));
        MenuWords.Set(scoreText, FormatScore(time), scale: 2);
        ShowResult(on: true);
        yield return Wait.For(StartRoutine(ShowChart(tapCount, tapCount)));
    }

    private static string BestLine(bool isBest, float best)
    {
        if (isBest)
            return ZVString.Get("vevuvur.newBest");
        return best <= 0 ? "" : ZVString.Get("vevuvur.hiScore").Replace("[score]", FormatScore(best));
    }

    private void LetRowFall()
    {
        foreach (var bar in bars)
        {
            bar.Scale(startSize with { Y = 0 }, suceededAllTime * 0.5f, firstSuccessEase, bar.index * SecondsBetweenBars);
            bar.SetColor(firstSuccessColor, FirstSuccessFadeSeconds, changeColorEase);
        }
    }

    /// <summary>Turns the row into a chart of the times between the taps.</summary>
    /// <param name="longest">The bar with the longest time, which is the scale of the others.</param>
    /// <param name="last">The last bar that has a time.</param>
    private IEnumerator<Wait> ShowChart(int longest, int last)
    {
        enableInput = false;
        ScaleToChart(longest, last, suceededAllTime, freeplaySuccessEase);
        yield return Wait.RealSeconds(suceededAllTime);
        enableInput = true;
    }

    private void ScaleToChart(int longest, int last, float seconds, Ease ease)
    {
        foreach (var bar in bars)
        {
            bar.AnimateAnchorY(bottom: true, seconds, ease);
            if (bar.index == longest)
                bar.Scale(succeededAllMaxSize, seconds, ease);
            else if (bar.index == 0 || bar.index > last)
                bar.Scale(succeededAllMinSize, seconds, ease);
            else
                ScaleBarRelativeToOthers(bar, row.lastInterval, seconds, ease);
        }
    }

    /// <summary>A finished game starts again when the player holds the press for long enough.</summary>
    private void BeginRestart()
    {
        restartSound = PlaySound("sndVevuvur_Restart", panByBarPosition: false);
        tapButtonPressedTime = Time.time;
        isRestarting = true;
        foreach (var bar in bars)
        {
            bar.AnimateAnchorY(bottom: false, restartTime, moveRestartEase);
            bar.Scale(startSize, restartTime, scaleRestartEase);
        }
    }

    /// <summary>The player let go too early: the chart comes back.</summary>
    private IEnumerator<Wait> Revert()
    {
        isRestarting = false;
        var seconds = (float)(Time.time - tapButtonPressedTime);
        CancelAnimations();
        if (restartSound.Exists())
            restartSound.DOFadeStop(seconds);
        yield return Wait.Frame;
        bars[tapCount].SetColor(succeededColor, 0, Ease.Linear);
        ScaleToChart(tapCount, row.isFull ? tapCount : tapCount + 1, seconds, scaleRestartEase);
    }

    private void ShowResult(bool on)
    {
        scoreText.gameObject.SetActive(on);
        bestText.gameObject.SetActive(on);
        if (on)
            Narration.Say(Narration.AddPause(scoreText.text, Narration.ShortPause) + bestText.text, NarrationCategory.Notification);
    }
}
