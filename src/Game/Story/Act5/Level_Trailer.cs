namespace Zomvara;

/// <summary>A round through the house for shows: six places, first for one player and then for two.</summary>
public sealed class Level_Trailer(ZVLevelData data) : RooftopLevel(data)
{
    private const int BallRoom = 1;
    private const int FightRoom = 2;
    private const int FirstBarOfFight = 24;
    private const int LastBarOfFight = 27;

    /// <summary>Lucky, and after him Zadi, whom the second player has.</summary>
    private const int LuckyRow = 4;

    private readonly BarTable bars = new();
    private readonly VoxelBaseball baseball = new(BallRoom);
    private readonly int[] hits = new int[2];

    private static ZVAthleteWard? stadium => game.rooms[BallRoom].athleteWard;

    public override void Init()
    {
        // It always begins alone, also when it is restarted after the second player has come. The scene was still made for two.
        GC.twoPlayerMode = false;
        ZVGameSounds.SetPan(GameSoundType.Hand1PopSound, 0);
        bars.At(26, StartFight);
        bars.At(27, () => flashTextEnabled = false);
        bars.At(28, () => ShowBars(false, false, false));
        bars.At(29, () => stadium?.ToggleScoreboardLights(true));
        bars.At(29, ShowHits);
        bars.At(40, 1, () => SetZoom(true));
        bars.At(40, 2, () => SetZoom(false));
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        baseball.Preload();
        return base.LoadBigAssets();
    }

    public override void actions() => bars.StartBar();

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (conductor.barNumber is >= FirstBarOfFight and <= LastBarOfFight)
            game.hpController.bossHP.DealDamage(hitType, 1, instant: false);
        var player = beat.rowID - LuckyRow;
        if (hitType != HitType.Hit || player < 0 || player >= hits.Length)
            return;
        hits[player]++;
        ShowHits();
    }

    [LevelCall]
    public void ToggleBaseball(bool on) => baseball.ToggleBaseball(on);

    [LevelCall]
    public void ToggleFallingBaseballs(bool on) => baseball.ToggleFallingBaseballs(on);

    [LevelCall]
    public void SetFallingBaseballsSpeed(float spdPercent) => baseball.SetFallingBaseballsSpeed(spdPercent);

    [LevelCall]
    public void TriggerTwoPlayer()
    {
        GC.twoPlayerMode = !GC.twoPlayerMode;
        game.EnsureSwitchPlayersState();
        game.OnChangedPlayerMode();
        game.handControllerOnTop.SlideIn();
    }

    /// <summary>The upper line of the scoreboard is for the first player, the lower one for the second.</summary>
    private void ShowHits()
    {
        stadium?.SetScoreboardLightsWithString(home: true, $"{hits[0]:00}");
        stadium?.SetScoreboardLightsWithString(home: false, $"{hits[1]:00}");
    }

    private void StartFight()
    {
        ShowBars(true, GC.twoPlayerMode, true);
        game.hpController.Show(true, 1);
        game.hpController.bossHP.SetMaxHP(CountHits(), compensateMisses: true);
        SetUpFlashMarginFeedback(RowType.Oneshot, 1, flash: false);
        marginFeedback.onlyRoom = FightRoom;
    }

    private static void SetZoom(bool on)
    {
        Vfx.infiniteZoom = on;
        ShowBars(on, false, on);
    }

    private static void ShowBars(bool first, bool second, bool boss)
    {
        game.hpController.player1HP.gameObject.SetActive(first);
        game.hpController.player2HP.gameObject.SetActive(second);
        game.hpController.bossHP.gameObject.SetActive(boss);
    }
}
