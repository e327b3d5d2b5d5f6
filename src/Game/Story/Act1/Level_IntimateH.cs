/*
 * Plays its level from a table of bars that Init writes and that preactions and actions move on.
 * LoadBigAssets builds the blue town and the telephone, SetUp starts the telephone, and the later
 * entries drive the dusk, the interruption, the skyline and the ending. The ending doesn't ask how
 * well the players did.
 */
namespace Zomvara;

/// <summary>The other end of the string: Vododi has rehearsed her answer for six hours, and says it in double time.</summary>
public sealed class Level_IntimateH(ZVLevelData data) : LevelBase(data)
{
    private readonly BarTable bars = new();
    private TinTelephone telephone = null!;
    private ZVGirlWard girlWard = null!;

    /// <summary>Her lit window, to which the wool runs from his bed on the roof. It stands in the house behind the rows.</summary>
    private Background herWindow = null!;

    public override void Init()
    {
        heartExplodeType = HeartExplodeType.GatherAndCeil;
        hideHandsAfterStart = true;
        songsUsed = [GC.twoPlayerMode ? "sndIntimate2P" : "sndIntimate"];
        WriteBars();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        girlWard = LoadLevelAsset<ZVGirlWard>();
        // These layers are handed to the telephone and get no fields here, whereas the window
        // below needs one, because the table shows it at the end.
        Background[] town =
        [
            Vfx.AddBg("Intimate_SkySS_Blue/0", gc.intimate_skyScrollX, 0),
            TinTelephone.Town("Intimate_CityBackSS_Blue/0", gc.intimate_cityBackScrollX),
            TinTelephone.Town("Intimate_CityFrontSS_Blue/0", gc.intimate_cityFrontScrollX),
        ];
        // Shares the scroll speed of the front houses, so it doesn't drift away from them.
        herWindow = TinTelephone.Town("Intimate_HerWindow/0", gc.intimate_cityFrontScrollX);
        herWindow.visible = false;
        telephone = new TinTelephone(this, girlWard.gameObject, girlWard.things, town, scrVfxControl.AllRooms);
        TinTelephone.LoadStory();
        yield break;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    public override void OnHit(HitType hitType, Beat beat) => telephone.Twang(hitType);

    [LevelCall]
    public void TransitionToSkylineBackground() => telephone.TransitionToSkylineBackground();

    private void WriteBars()
    {
        bars.Before(1, SetUp);
        bars.At(1, () => TinTelephone.Talk("IntroHard"));
        bars.Before(3, () => game.rows[1].ent!.character.PlayExpression(GC.NeutralExpression));
        bars.Before(3, () => game.gameState = GameState.Handmode);
        bars.Before(3, () => game.handControllerOnTop.SetHandsInFront(inFront: false, beforeGameStart: false));
        bars.Before(3, () => game.handControllerOnTop.Show(true));

        bars.At(9, () => telephone.FallDusk(bars: 2));
        bars.At(14, () => girlWard.BoyRun());
        bars.At(14, 6, Interrupt);
        bars.At(14, TransitionToSkylineBackground);
        // Interrupt gives its dialogue no callback, so this entry ends the cutscene state that was
        // set in bar 14. It comes at a fixed bar and doesn't ask whether the dialogue has
        // finished.
        bars.At(16, () => game.gameState = GameState.Handmode);

        bars.At(26, () => telephone.FillTheHole());
        bars.Before(TinTelephone.EndBar, TinTelephone.EndRows);
        bars.Before(TinTelephone.EndBar, () => herWindow.visible = true);
        // Three advances, one for each bar, with no question whether the players passed.
        bars.Before([28, 29, 30], StoryStage.AdvanceRank);
    }

    private void SetUp()
    {
        telephone.Begin(0.2f, 0, 1);
        Vfx.SetVignette(true, 0);
        Vfx.SetVignette(true, 1);
        game.rows[1].tick = 0.5f;
        game.rows[1].ent!.playerParticle.startColor = ZVUtils.RGBAToColor(0xe382ffe3);
        // What follows is for two players only, so a step for everybody belongs above this line.
        if (!GC.twoPlayerMode)
            return;
        game.rows[1].ent!.SetRowMarkerCorner(right: false);
        game.rows[3].ent!.SetRowMarkerCorner(right: false);
    }

    private static void Interrupt()
    {
        game.gameState = GameState.Cutscene;
        Vfx.ShoutEffect();
        ink.Run("InterruptionHard1");
    }
}
