using System.Numerics;

namespace Zomvara;

// What she has to say, and that she doesn't say it.
public sealed partial class Level_Diduza
{
    /// <summary>In seconds of the song, while she waits for the last press: what the Minister says, and when he presses himself.</summary>
    private static readonly double[] hurryUpTimes = [188, 195, 202, 209, 216];
    private const double PoliticianPressTime = 223;
    private const float PoliticianReachSeconds = 0.75f;

    /// <summary>The beat on which the picture is black, between the coda and the outro.</summary>
    private const float OutroBeat = 3.666f;

    /// <summary>How dark it is beside the light on her. Row and words can still be read.</summary>
    private const float BesideSpotlight = 0.2f;

    /// <summary>The light on her comes from a little further left, so that its edge doesn't run through her words.</summary>
    private const float LightBeside = 14;

    private Background hospitalBackgroundBg = null!;
    private scrQuad hospitalShadow = null!;

    private void StageCoda()
    {
        vuzuz.SetBorderColor(Color.black, outline: true, glowPower: 0);
        if (conductor.isScrubbing)
            EndVersesInJump();
        cameraContainer0.x = 540;
        doctor1RowContainer.localScale = Vector3.One;
        doctor1RowContainer.localPosition = new Vector3(545, -66, 0);
        game.rooms[0].backgroundOverlay.SetColor(Theme.Night);
        hospitalBackgroundBg = Vfx.AddBgSingle("Hospital_Background_New").SetBackgroundOrder(20);
        noBananaBeats = true;
        hospitalShadow = scrQuad.Make("Hospital_Shadow", hospitalBackgroundBg.transform);
        hospitalShadow.sprite.sortingLayer = SortingLayer.Background;
        hospitalShadow.SetSquareCenter(0, scrVfxControl.CanvasHeight, scrVfxControl.CanvasHeight, scrVfxControl.CanvasWidth, 21);
        hospitalShadow.SetColor(Theme.Night.WithAlpha(0));
        Vfx.FadeIn(1, 0);
        Vfx.DarkenBackgrounds(0, 0.5f, Dark);
        NarrateDescription("Diduza.d8");
        Vfx.SpotlightFocusIn(
            vuzuz.transform.position.X - cameraContainer0.x - LightBeside,
            animated: false,
            brightMode: true,
            playSound: false,
            1,
            1,
            ZVUtils.GetMixerGroup("FeedbackSoundsParent")
        );
        Vfx.SetSpotLightAlpha(BesideSpotlight);
        vuzuz.PlayExpression(Walking, ignoreKeep: true);
        foreach (var time in hurryUpTimes)
            scrExecuteOnCertainTime.Add(words.PlayHurryUp, time, isFromSongStart: true, divideBySpeed: true);
        scrExecuteOnCertainTime.Add(PoliticianButtonPress, PoliticianPressTime, isFromSongStart: true, divideBySpeed: true);
    }

    /// <summary>Whoever comes back to the outro has left out the verses, whose words and moves would go on.</summary>
    private void EndVersesInJump()
    {
        words.lyrics1.gameObject.SetActive(false);
        Tweens.Kill(cameraContainer0);
        Tweens.Kill(doctor1RowContainer);
    }

    /// <summary>The seventh brings the wrong chord, and the ward sinks into the dark.</summary>
    private void DimWard() => hospitalShadow.sprite.TweenAlpha(Dark, 0.3f);

    /// <summary>He can't wait any longer, and presses for her.</summary>
    private void PoliticianButtonPress()
    {
        var hands = game.handControllerOnTop;
        hands.gameObject.SetActive(true);
        hands.shouldShow = true;
        hands.Show(true, instant: true);
        hands.UpdateHandsPositions(HandUpdateType.LeftHand);
        hands.SetHandsInFront(inFront: true, beforeGameStart: false);
        hands.leftArm.SetToCharacter(Character.Politician);
        hands.leftArm.SetDefibMode(Persistence.GetDefibrillatorP1());
        AfterInLevel(
            PoliticianReachSeconds,
            () =>
            {
                vuzuzRow.playerBox.SpaceBarEvent(CPUTriggered: false);
                game.hitStripManager.FlashGroup([vuzuzRow.row], ZVPlayer.P1, isHeldBeat: false);
                hands.leftArm.Press();
            }
        );
    }

    private void StageEnd()
    {
        scrExecuteOnCertainTime.Clear();
        words.TypeLastWord();
        SetEnding(didPlayerWin: true);
        On(1, vuzuzRow.heart.Explode);
        On(2, () => NarrateDescription("Diduza.d9"));
        On(2.666f, static () => Vfx.FadeOut(1, scrVfxControl.AllRooms));
        // The Minister may just have come in.
        On(2.666f, static () => Vfx.ShowRooms("0,3d"));
        On(
            3,
            static () =>
            {
                game.gameState = GameState.Cutscene;
                game.ShowCutsceneBars(true);
            }
        );
        On(OutroBeat, StartOutro);

        Then(1.5, () => Act(vuzuz, GC.NeutralExpression));
        Then(3.5, () => Act(vuzuz, "asking"));
        Then(11.5, () => Act(zirDummy, "explainingstop"));
        Then(26.9, () => Act(vuzuz, Conversing));
        foreach (var time in (ReadOnlySpan<double>)[38.5, 38.5, 43.5, 49.5])
            Then(time, StoryStage.AdvanceRank);

        static void Then(double time, Action action) =>
            scrExecuteOnCertainTime.Add(action, time, isFromSongStart: true, divideBySpeed: true);
    }

    /// <summary>The lights are on again. She smooths a blanket, and Zir comes running.</summary>
    private void StartOutro()
    {
        const int smokePuffs = 8;
        Vfx.SetHorizontalStripsVisible(false);
        run.Show(1900);
        Vfx.FadeIn(1, scrVfxControl.AllRooms);
        hospitalBackgroundBg.gameObject.SetActive(false);
        vuzuzRow.FadeOutRowExceptChar(1, 0);
        Vfx.DarkenBackgrounds(0, 1, Dusk);
        TweenForegroundColor(Color.Rgb(0xd5dcec), 1);
        Vfx.SpotlightOpenAllTheWay(0, playSwitchSound: false, ZVUtils.GetMixerGroup("FeedbackSoundsParent"));
        ToggleAllLamps(true);
        doctor1RowContainer.localPosition = new Vector3(623, -23, 0);
        words.StartOutro();

        mrRizodovozDummy.x = -50;
        longBed.transform.y = BedTop + 4;
        longBed.SetActive(true);
        ShowDummy(1, 0);
        mrRizodovozDummy.PlayExpression("sad");
        zirDummy.gameObject.SetActive(true);
        zirDummy.PlayExpression("running");
        zirDummy.transform.TweenLocalX(776, 3, new() { ease = Ease.Linear, onComplete = () => zirDummy.PlayExpression("explaining") });
        for (var i = 0; i < smokePuffs; i++)
            On(OutroBeat + i * Triplet, () => Smoke.Add(zirDummy.x, zirDummy.y - 13, Vector2.One, 100));

        On(9, () => Act(vuzuz, GC.NeutralExpression));
        On(21, () => Act(zirDummy, "sighing"));
        On(32, () => cameraContainer0.TweenLocalX(-106, 15, new() { ease = Ease.InOutQuad }));
        On(43, words.TurnOffAutoNarration);
        On(45, () => NarrateDescription("Diduza.d10"));
        On(63, () => words.lyricsOutroDoctor1!.gameObject.SetActive(false));
        On(70, static () => Vfx.FadeOut(4, scrVfxControl.AllRooms));
    }

    private static void On(float beat, Action action) => scrExecuteOnCertainBeat.Add(action, beat);

    private static void Act(scrChar who, string expression) => who.PlayExpression(expression, disableOverride: true, ignoreKeep: true);
}
