/*
 * Runs the three gauges of a boss fight: it slides them in and out, works out the patients' damage
 * from the misses of their rows, and has the result read aloud. Make builds the bars and leaves
 * them out of view; Setup then gives them colours and narration keys. Afterwards RefreshBars pulls
 * the misses into the patients' bars and hands changed ones to NarrateHealth, which speaks or puts
 * the bar in a queue that OnFrame empties. Setup turns showingVirus on, so ShowVirus(false) has to
 * come after it and before the Show that should use it.
 */
namespace Zomvara;

/// <summary>The health bars of a boss level: one for the boss and one for each patient.</summary>
public sealed class HPBarController : ZVBase
{
    private const float WithoutVirusY = 11;
    private const float Height = 30;
    private const float PatientWidth = 112;
    private const float BossWidth = 106;
    private const float Margin = 4;

    public HPBar player1HP = null!;

    public HPBar player2HP = null!;

    public HPBar bossHP = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>The level itself decides when the bars are visible.</summary>
    public bool settingVisibilityManually;
    public bool showingVirus;
    public bool noP2BossBar;
    public bool visible;
    public HPBar? lastNarratedHPBar;

    /// <summary>Patients whose health changed while narration was busy. Only the health that they have when it is free counts.</summary>
    private readonly List<HPBar> barsToNarrate = [];
    private Tween? placeTween;
    private Tween? opacityTween;

    private bool TwoBars => GC.twoPlayerMode && !noP2BossBar;

    public float CrackCounterP1 => Cracks(ZVPlayer.P1, GC.twoPlayerMode);
    public float CrackCounterP2 => Cracks(ZVPlayer.P2, GC.twoPlayerMode);

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Makes the bars: the boss in the middle of the upper edge, the patients a little lower on both sides.</summary>
    public static HPBarController Make(Transform parent)
    {
        var place = RectTransform.Make("HealthBars", parent).Put(TextAnchor.UpperCenter, 0, Height, scrVfxControl.ZVWidth, Height);
        return place.gameObject.AddComponent<HPBarController>(bars =>
        {
            bars.canvasGroup = place.gameObject.AddComponent<CanvasGroup>();
            bars.canvasGroup.alpha = 0;
            bars.bossHP = HPBar.Make(place, "BossHP", TextAnchor.UpperCenter, 0, 0, BossWidth, virus: true);
            bars.player1HP = HPBar.Make(place, "Player1HP", TextAnchor.UpperLeft, Margin, -WithoutVirusY, PatientWidth, virus: false);
            bars.player2HP = HPBar.Make(place, "Player2HP", TextAnchor.UpperRight, -Margin, -WithoutVirusY, PatientWidth, virus: false);
        });
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (barsToNarrate.Count == 0 || game.paused || Narration.IsBusy)
            return;
        var next = barsToNarrate[0];
        // The bar leaves the queue before it is narrated, because NarrateHealth may add it again.
        // It also repeats its checks, so a bar that was hidden meanwhile is dropped silently.
        barsToNarrate.RemoveAt(0);
        // A lost level has been announced already.
        if (!game.failedLevel)
            NarrateHealth(next);
    }

    public void Setup()
    {
        bossHP.color = gc.bossHPBarColor.WithAlpha(1);
        bossHP.narrationKey = "bossHealth";
        player1HP.color = gc.player1HPBarColor;
        player1HP.narrationKey = GC.twoPlayerMode ? "patient1Health" : "patientHealth";
        player2HP.color = gc.player2HPBarColor;
        player2HP.narrationKey = "patient2Health";
        showingVirus = true;
    }

    public void Show(bool show, float beats)
    {
        if (!isActiveAndEnabled)
            return;
        visible = show;
        var duration = conductor.unscaledCrotchet * beats;
        // Tweens that still run would pull position and opacity against the new ones.
        placeTween?.Kill();
        opacityTween?.Kill();
        // Without the virus everything moves up by 11, which cancels the patients' own offset of
        // -11 and puts them right at the edge.
        var shownY = showingVirus ? 0 : WithoutVirusY;
        placeTween = rectTransform.TweenAnchoredY(show ? shownY : Height, duration, new() { snap = true });
        // Fading takes a third of the slide. With a duration of 1.5 s, showing fades in during the
        // first 0.5 s; hiding waits 1 s, so that both end together.
        opacityTween = canvasGroup.TweenAlpha(
            show ? 1 : 0,
            duration / 3,
            new() { ease = Ease.OutExpo, delay = show ? 0 : duration * 2 / 3 }
        );
        player2HP.gameObject.SetActive(TwoBars);
    }

    public void ShowVirus(bool show)
    {
        // This hides the whole boss bar, not just its virus. The patients' bars move only with the
        // next Show.
        bossHP.canvasGroup.alpha = show ? 1 : 0;
        showingVirus = show;
    }

    /// <summary>Shows the current health of the patients.</summary>
    public void RefreshBars(bool playRecoverySound)
    {
        if (!game.currentLevel.shouldMakeHealthBar || !isActiveAndEnabled)
            return;
        Refresh(player1HP, ZVPlayer.P1, CrackCounterP1);
        if (TwoBars)
            Refresh(player2HP, ZVPlayer.P2, CrackCounterP2);
    }

    public void NarrateHealth(HPBar hpBar)
    {
        // Once 0 has been spoken, a bar stays silent until its lastNarratedHealth is reset.
        if (
            !game.started
            || !hpBar.startCalled
            || hpBar == bossHP
            || hpBar.lastNarratedHealth == 0
            || !game.currentLevel.narrateHP
            || !visible
        )
            return;
        if (Narration.IsBusy)
        {
            if (!barsToNarrate.Contains(hpBar))
                barsToNarrate.Add(hpBar);
            return;
        }
        // Health follows from the damage at once, so the spoken value doesn't wait for the
        // animation. With 4 of 10 misses and nothing compensated it is 60.
        var value = Math.Max(0, (int)MathF.Round(hpBar.Health * 100));
        // A bar that spoke last says only its number; after another bar, the full sentence tells
        // whose health it is.
        var text =
            lastNarratedHPBar == hpBar
                ? value + "%"
                : ZVString
                    .Get("narration.gameplay." + hpBar.narrationKey)
                    .Replace("[percentage]", value.ToString(), StringComparison.Ordinal);
        Narration.Say(text, NarrationCategory.Notification);
        hpBar.lastNarratedHealth = value;
        lastNarratedHPBar = hpBar;
    }

    private void Refresh(HPBar bar, ZVPlayer owner, float cracks)
    {
        if (!game.rows.Any(r => r.ent is not null && (TwoBars ? r.multiplayer : r.singleplayer) == owner))
            return;
        // An unchanged count would only restart the animation and repeat the narration. With
        // useMistakes the health doesn't come from damageDealt, so comparing it would prove
        // nothing.
        if (!bar.useMistakes && bar.damageDealt == cracks)
            return;
        bar.maxHP = game.currentLevel.missesToCrackHeart;
        bar.damageDealt = cracks;
        bar.UpdateBar(instant: false);
        NarrateHealth(bar);
    }

    /// <summary>The first heart that breaks ends the fight, so the weakest one counts. Levels that decide the end themselves count all.</summary>
    private static float Cracks(ZVPlayer owner, bool twoPlayers)
    {
        // DefaultIfEmpty supplies a zero for a player without rows, since Max throws on an empty
        // sequence. Rows with 2 and 3 misses give 3, or 5 under noBossFail.
        var misses = game
            .rows.Where(r => r.ent is not null && (twoPlayers ? r.multiplayer : r.singleplayer) == owner)
            .Select(static r => r.ent!.rowMisses)
            .DefaultIfEmpty();
        return game.currentLevel.noBossFail ? misses.Sum() : misses.Max();
    }
}
