/*
 * Plays a level from a table of bars: Init writes what happens in which bar, and preactions and
 * actions move the table on. LoadBigAssets makes the layers of the town and hands them to a
 * TinTelephone, which the entries then call for the dusk, the skyline and more. StartEnding
 * decides once whether the players passed, and isPassed then steers the final animation, the call
 * across the town and the bars in which the rank advances.
 */
namespace Zomvara;

/// <summary>
/// Rozuv loses two beats whenever Vododi goes by. His row is the string of a tin telephone, and runs out over the town to her window.
/// </summary>
public sealed class Level_Intimate(ZVLevelData data) : LevelBase(data)
{
    /// <summary>The couple waits so far below the picture.</summary>
    private const float CoupleBelow = 300;

    /// <summary>In the end, the roofs stand behind the two.</summary>
    private const float TownSinks = 62;

    private readonly BarTable bars = new();
    private TinTelephone telephone = null!;
    private Background sky = null!;
    private Background cityBack = null!;
    private Background cityFront = null!;
    private Background herWindow = null!;
    private Background couple = null!;
    private Background shadow = null!;
    private ZVBoyWard boyWard = null!;

    /// <summary>The ending that has begun. In a fast level, the last press can still be missed after that.</summary>
    private bool isPassed;

    public override void Init()
    {
        heartExplodeType = HeartExplodeType.GatherAndCeil;
        heartExplodeMultiplier = 0.5f;
        hideHandsAfterStart = true;
        songsUsed = ["sndIntimateExtended"];
        WriteBars();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        sky = Vfx.AddBg("Intimate_SkySS", gc.intimate_skyScrollX, 0);
        cityBack = TinTelephone.Town("Intimate_CityBackSS", gc.intimate_cityBackScrollX);
        cityFront = TinTelephone.Town("Intimate_CityFrontSS", gc.intimate_cityFrontScrollX);
        // Scrolls as fast as the front houses, so it keeps its place among them. StartEnding shows
        // it, and only after a failure.
        herWindow = TinTelephone.Town("Intimate_HerWindow/1", gc.intimate_cityFrontScrollX);
        herWindow.visible = false;
        SetLight("_Violet/0");
        couple = Vfx.AddBgSingle("Intimate_CoupleSS", [0, 1], 1.5f);
        shadow = Vfx.AddBgSingle("Intimate_Lighting_ShadowSS");
        shadow.SetAlphaWithoutCoroutine(0);
        boyWard = LoadLevelAsset<ZVBoyWard>();
        telephone = new TinTelephone(this, boyWard.gameObject, boyWard.things, [sky, cityBack, cityFront, couple, shadow], flashedRoom: 0);
        TinTelephone.LoadStory();
        yield break;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    public override void OnHit(HitType hitType, Beat beat) => telephone.Twang(hitType);

    /// <summary>
    /// The table calls it in bar 15. With two players it also moves the marker of row 1 to the
    /// right, after SetUp had put it left.
    /// </summary>
    [LevelCall]
    public void TransitionToSkylineBackground()
    {
        telephone.TransitionToSkylineBackground();
        if (GC.twoPlayerMode)
            scrExecuteOnCertainBeat.Add(() => game.rows[1].ent!.SetRowMarkerCorner(right: true), 6);
    }

    /// <summary>
    /// Entries that use telephone or boyWard are lambdas, so that the fields are read when the bar
    /// comes. Passing telephone.FillTheHole itself would bind the object while Init runs, which
    /// fails as long as LoadBigAssets hasn't filled the field.
    /// </summary>
    private void WriteBars()
    {
        bars.Before(1, SetUp);
        bars.At(1, () => game.handControllerOnTop.SetHandsInFront(inFront: false, beforeGameStart: false));
        bars.At(1, () => TinTelephone.Talk("Intro"));
        bars.Before(3, () => game.rows[1].ent!.character.PlayExpression(GC.NeutralExpression));
        bars.Before(3, () => game.gameState = GameState.Handmode);
        bars.Before(3, () => game.RepositionRowsAndStrips());
        bars.Before(3, () => game.handControllerOnTop.Show(true));

        bars.At(9, () => telephone.FallDusk(bars: 2));
        bars.At(14, () => boyWard.GirlRun());
        bars.At(14, 6, Interrupt);
        bars.At(15, TransitionToSkylineBackground);
        bars.Before([15, 16], () => conductor.crotchetsPerBar = DefaultCrotchetsPerBar);
        bars.Before(15, () => game.ChangeRowPlayers(singleplayer: false, [ZVPlayer.P1]));
        bars.Before(16, () => game.rows[2].cpuCharacter = Character.Vuzuz);
        bars.Before(16, () => game.ChangeRowPlayers(singleplayer: true, [ZVPlayer.P1, ZVPlayer.CPU], 7));

        bars.At(20, () => Vfx.Flash(0, 0.5f, 1));
        bars.At(20, () => SetLight(""));
        bars.At(26, () => telephone.FillTheHole());
        bars.Before(TinTelephone.EndBar, TinTelephone.EndRows);
        bars.Before(TinTelephone.EndBar, StartEnding);
        bars.At(29, CallAcrossTown);
        // Both endings advance the rank three times: after a pass before bars 30, 31 and 32, after
        // a failure once in StartEnding and then before 38 and 39. The lambdas matter, because
        // isPassed is still false while the table is written.
        bars.Before([30, 31, 32], () => AdvanceRankIf(isPassed));
        bars.Before([38, 39], () => AdvanceRankIf(!isPassed));
    }

    /// <summary>The town is violet in the first rain, until the sun comes through under the clouds.</summary>
    private void SetLight(string light)
    {
        // The light is a suffix: "_Violet/0" gives "Intimate_SkySS_Violet/0". A new light needs a
        // picture for all three layers.
        sky.SetSprite("Intimate_SkySS" + light);
        cityBack.SetSprite("Intimate_CityBackSS" + light);
        cityFront.SetSprite("Intimate_CityFrontSS" + light);
    }

    private void SetUp()
    {
        telephone.Begin(0.3f, 0);
        couple.transform.y -= CoupleBelow;
        if (GC.twoPlayerMode)
            game.rows[1].ent!.SetRowMarkerCorner(right: false);
        else
            SetHandToVuzuz(scrHandController.OnTopRoomIndex, rightHand: false);
        // With debugging on, the 1 key plays the final animation at any time; isPassed and the
        // rank stay as they are.
        if (debugSettings.Debug)
            scrExecuteOnUpdate.Add(() =>
            {
                if (Engine.Input.GetKeyDown(Key.Digit1))
                    game.StartRoutine(PlayFinalAnimation());
            });
    }

    /// <summary>
    /// The state set here lasts until the dialogue calls back: only the callback brings hand mode
    /// back and has both hands placed again.
    /// </summary>
    private void Interrupt()
    {
        game.gameState = GameState.HandmodePreCutscene;
        game.rows[1].ent!.character.PlayExpression("surprised");
        Vfx.ShoutEffect();
        ink.Run(
            GC.twoPlayerMode ? "Interruption1_TwoPlayer" : "Interruption1",
            () =>
            {
                game.gameState = GameState.Handmode;
                game.handControllerOnTop.UpdateHandsPositions(HandUpdateType.BothHands);
            }
        );
    }

    // The ending: whoever passes sees the two on a roof

    private void StartEnding()
    {
        // Asked once and stored, because the later entries must agree on one ending even if
        // another miss lowers the rank.
        isPassed = IsPassingRank(Rank.B);
        if (isPassed)
        {
            game.StartRoutine(PlayFinalAnimation());
            return;
        }
        herWindow.visible = true;
        StoryStage.AdvanceRank();
    }

    /// <summary>After a failure the rank comes late, and the two go on trying meanwhile.</summary>
    private void CallAcrossTown()
    {
        if (!isPassed)
            ink.Run("NotHeard");
    }

    private static void AdvanceRankIf(bool now)
    {
        if (now)
            StoryStage.AdvanceRank();
    }

    /// <summary>
    /// Town and couple move together over 16 beats; at half a second a beat, that is 8 seconds. The
    /// front of the town sinks by 69 and the back by 62, so the front seems nearer. The couple
    /// rises to a fixed height, half the picture, while the town sinks from wherever it stands.
    /// </summary>
    private IEnumerator<Wait> PlayFinalAnimation()
    {
        cityBack.velocity = cityFront.velocity = sky.velocity = default;
        yield return Wait.Seconds(0.5f);
        game.handControllerOnTop.Show(false);
        var seconds = 16 * conductor.unscaledCrotchet;
        var home = scrVfxControl.ZVHeight / 2;
        cityBack.transform.TweenLocalY(cityBack.transform.y - TownSinks, seconds);
        cityFront.transform.TweenLocalY(cityFront.transform.y - TownSinks - 7, seconds);
        couple.transform.TweenLocalY(home, seconds, new() { ease = Ease.OutQuart });
        yield return Wait.Seconds(seconds / gc.intimate_shadowDelayDenominator);
        shadow.tiledSprite.TweenAlpha(1, 2);
    }
}
