namespace Zomvara;

/// <summary>The second boss: Zureda chases her counter through the ward, and Zadi catches what falls.</summary>
public sealed class Level_Boss2(ZVLevelData data) : CounterAttack(data)
{
    /// <summary>
    /// A chart that goes on in its middle after a restart can set it. Until another level begins, the hearts are then partly broken. This one
    /// begins with its first bar, and with whole hearts.
    /// </summary>
    [LevelCall]
    public static bool passedCheckpoint;

    /// <summary>The beat of the last press.</summary>
    public BeatOneshot? lastOneshot;

    /// <summary>A miss in both rows at once cracks one heart.</summary>
    public override double minSecondsBetweenCracks => 0.02;

    protected override bool HasPassedCheckpoint => passedCheckpoint;
    protected override string GameOverDescription => "Boss2.GameOver";
    protected override bool WardScrolls => mainWard.gameObject.activeSelf;

    internal static new void ResetStatics() => passedCheckpoint = false;

    public override void Init()
    {
        base.Init();
        wonBar = 106;
        bossText.gameObject.SetActive(false);
        bars.At(3, () => game.hpController.bossHP.SetMaxHP(CountHits(), compensateMisses: true));
    }

    /// <summary>Two presses for one cue hurt the boss once.</summary>
    public override void OnHit(HitType hitType, Beat beat)
    {
        if (beat is not BeatOneshot oneshot)
            return;
        if (lastOneshot?.boomTimeAbs != oneshot.boomTimeAbs)
            game.hpController.bossHP.DealDamage(hitType, 1, instant: false);
        lastOneshot = oneshot;
    }

    protected override void DressWard()
    {
        mainWard.ToggleSeamless(true);
        mainWard.ToggleLamps(on: false, lightFxToo: true);
    }
}
