/*
 * Lays out and plays the pictures up to the verdict. LoadBigAssets builds the wards, cards and
 * fire in advance, and MakeExtras, called from SetUp before bar 1, adds what stands in room 0 and
 * looks up that room's containers. WriteScenes plays nothing itself: it enters each scene in the
 * bar table, which calls it when the song gets there. The scenes rely on their order, since many
 * take back or carry on what an earlier one left: poses, tweens, veils, the Long Bed. The coda
 * goes on with the same fields.
 */
using System.Numerics;

namespace Zomvara;

// What is seen. Each singer has a room of their own, and the rooms lie in strips above each other.
public sealed partial class Level_Diduza
{
    private const string Singing = "singing";
    private const string Walking = "walking";
    private const string Conversing = "conversing";
    private const string GettingUp = "gettingup";

    /// <summary>The middle of the picture, on which the rooms' cameras look.</summary>
    private const int MiddleY = 99;
    private const float Dark = 0.25f;

    /// <summary>How dark it gets while people talk: white words need no more.</summary>
    private const float Dusk = 0.12f;

    /// <summary>How much light there is in the strip of somebody who waits.</summary>
    private const float Dim = 0.3f;

    /// <summary>Where the Long Bed's upper edge lies when people talk, and the middle of somebody who stands behind it.</summary>
    private const float BedTop = 64;
    private const float BehindBed = 86;
    /// <summary>
    /// Places for room 0's camera. She moves towards smaller x: from 1247 in the office to 1163,
    /// then 531 for the meeting and 501 for the race.
    /// </summary>
    private const float OfficeX = 1247;
    private const float FireplaceX = 1163;
    /// <summary>
    /// The border on her when she calls for help. It fades to and from this same colour at alpha 0,
    /// so that only its strength changes and not its hue.
    /// </summary>
    private static readonly Color flare = Color.Rgb(0xeadb10);

    private readonly ZVMainWard[] wards = new ZVMainWard[3];
    private Background bgHelpSpotlight = null!;
    /// <summary>
    /// Both cards exist only in dog mode and are null otherwise, so check dogMode or use a null
    /// test before touching them.
    /// </summary>
    private Background? zomvaDogBg;
    private Background? dogCreditBg;
    private GameObject vuzuzFire = null!;
    /// <summary>
    /// Null until bar 26. Every later entry in the table that uses it counts on that.
    /// </summary>
    private LargeScissors? scissors;

    /// <summary>What all this is about. Whoever talks stands behind it.</summary>
    private GameObject longBed = null!;
    private Transform cameraContainer0 = null!;
    private Transform doctor1RowContainer = null!;

    private ZVMainWard mainWard0 => wards[0];

    /// <summary>
    /// Reads dogMode, which Init sets, so Init has to come first. The wards must all be in the
    /// array before ToggleAllLamps goes through it at the end.
    /// </summary>
    public override IEnumerator<Wait> LoadBigAssets()
    {
        bossActNum = 3;
        ReadOnlySpan<Vector3> places = [new(1598, 108, 0), new(4696, MiddleY, 0), new(7835, MiddleY, 0)];
        for (var i = 0; i < wards.Length; i++)
        {
            wards[i] = LoadLevelAsset<ZVMainWard>();
            wards[i].name = "mainWard" + i;
            wards[i].keepsLeftEnd = true;
            wards[i].ShowVendingMachine(false);
            wards[i].dogMode = dogMode;
            wards[i].svtBlockage.SetActive(false);
            wards[i].transform.localPosition = places[i];
        }
        bgHelpSpotlight = Vfx.AddBgSingle("DidUzaSpotlight264", isForeground: true).SetFixedPosition(true).SetAlpha(0);
        Vfx.SetOverlayToAlpha(1, 0);
        Vfx.AddBgSingle("PoliticianBackground", [0, 1], 0, room: 3).SetBackgroundOrder(10).SetFollowBeat(FollowBeatType.HeadbobStyle);
        if (dogMode)
        {
            // The first card is seen from the start, and the second waits hidden until ShowCredit
            // swaps them.
            zomvaDogBg = MakeCard("zdog_a");
            dogCreditBg = MakeCard("zdog_b");
            dogCreditBg.visible = false;
        }
        vuzuzFire = gc.vuzuzFire.Make(gm.parentContainer);
        vuzuzFire.SetActive(false);
        game.handControllerOnTop.shouldShow = false;
        ToggleAllLamps(false);
        yield break;
    }

    /// <summary>
    /// A name stands for three pictures: "zdog_a" loads "zdog_a1", "zdog_a2" and "zdog_a3".
    /// </summary>
    private static Background MakeCard(string name) =>
        Vfx.AddBg([name + 1, name + 2, name + 3], 6.6666665f, 0, 0, isForeground: true).SetTileType(TileType.None).SetBackgroundOrder(301);

    /// <summary>Two who stand beside the rows: the liftman in the talk, and Zir at the end.</summary>
    private void MakeExtras()
    {
        // The scenes and the coda move room 0 through these two, so they have to be set before
        // OpenOnLiftman runs at bar 1.
        cameraContainer0 = game.rooms[0].cameraContainer;
        doctor1RowContainer = game.rooms[0].rowContainer;
        mrRizodovozDummy = scrChar.Create(dogMode ? Character.MrStevendog : Character.MrRizodovoz);
        mrRizodovozDummy.transform.localPosition = new Vector3(637, BehindBed, 0);
        mrRizodovozDummy.SetBorderType(outline: true);
        // He is hidden by opacity and stays active, so that ShowDummy can fade him in. Zir is
        // switched off altogether until the outro.
        ShowDummy(0, 0);
        zirDummy = scrChar.Create(Character.Zir, "explaining");
        zirDummy.transform.localPosition = new Vector3(950, BehindBed, 0);
        zirDummy.transform.localScale = new Vector3(-1, 1, 1);
        zirDummy.gameObject.SetActive(false);
        MakeLongBed();
    }

    private void MakeLongBed()
    {
        // Without its round end, it repeats.
        const int legs = 64;
        var whole = Resources.LoadSprite(PlaceBuilder.Folder + "Basement_LongBed");
        longBed = new GameObject("LongBed", game.rooms[0].transform) { transform = { localPosition = new Vector3(-3 * legs, BedTop, 0) } };
        var drawn = longBed.AddComponent<SheetSprite>();
        // A sprite of its own over the same texture, so that the cut leaves the loaded one as it
        // is. With 64 to the unit, it takes 512 pixels from 32 pixels in, and the tiled size of
        // 1280 shows that piece two and a half times.
        drawn.sprite = new Sprite
        {
            name = whole.name,
            texture = whole.texture,
            x = whole.x + legs / 2,
            y = whole.y,
            width = 8 * legs,
            height = whole.height,
        };
        drawn.mode = SpriteMode.Tiled;
        drawn.size = new Vector2(20 * legs, whole.height);
        drawn.sortingLayer = SortingLayer.Foreground;
        longBed.SetActive(false);
    }

    /// <summary>
    /// Body and border are separate tweens and must get the same opacity and time, or an outline
    /// would be left standing without him. With 0 seconds it is done at once.
    /// </summary>
    private void ShowDummy(float opacity, float seconds)
    {
        mrRizodovozDummy.TweenOpacity(opacity, seconds);
        mrRizodovozDummy.TweenColor(Color.black.WithAlpha(opacity), Color.clear, seconds);
    }

    /// <summary>
    /// Runs once, from Init, before there are any rows. Whatever needs a row, a singer or the
    /// scissors must therefore stay inside the callbacks, which look it up when their beat comes.
    /// Beats count from 0.
    /// </summary>
    private void WriteScenes()
    {
        bars.At(1, OpenOnLiftman);
        bars.At(2, ShowCredit);
        bars.At(2, 7, () => Connect(2));
        bars.At(3, TakeHandAway);
        bars.At(6, 7, () => Connect(1));
        bars.At(7, EnterVuzuz);
        bars.At(9, () => Wear(vuzuz, Singing, GC.HappyExpression, GC.MissedExpression));
        bars.At(11, 4, static () => Light(1, 1));
        bars.At(11, 6, static () => Light(1, Dim));
        bars.At(13, 1, static () => Light(1, 1));
        bars.At(13, MeetLiftman);
        bars.At(15, StartTalk);

        bars.At(22, LieDown);
        bars.At(23, StartRunning);
        bars.At(24, 6, () => Vfx.ShowRooms("2d,1,0"));
        bars.At(25, 1, () => Vfx.ShowRooms("2,1d,0"));
        bars.At(25, 7, () => Connect(4));
        bars.At(26, () => Vfx.ShowRooms("2,0d,3"));
        // Has to come before the first Reach and Snap, which fall on the same beat of bar 26 and
        // use the scissors without a null test.
        bars.At(26, () => scissors = LargeScissors.Make(game.rows[4].ent!));
        // One call for each step in the scissors' own list: 91 from the button at bar 26, then 78,
        // 65 and 52 at bar 29. A fifth call would stay at 52.
        bars.At([26, 27, 28, 29], () => scissors!.Reach());
        for (var beat = 0; beat < 8; beat++)
            bars.At([26, 27, 28, 29], beat, () => scissors!.Snap());
        bars.At(26, 6.2f, () => Vfx.ShowRooms("2,0,3d"));
        bars.At(27, () => run.runningSpeed = RunningWard.FastRunningSpeed);
        bars.At(27, () => ShakeWithHeart(2, 1, 2, 3));
        bars.At(27, () => ShakeWithHeart(3, 2, 2, 3));
        bars.At(27, 2.8f, () => Vfx.ShowRooms("2,1,0d,3", [0.25f, 0.25f, 0, 0.5f]));
        bars.At(28, 3.2f, () => Vfx.ShowRooms("2,1,0,3d", [0.25f, 0.25f, 0.5f, 0]));
        bars.At(28, 5, CallForHelp);
        bars.At(29, () => Vfx.ShakeCam(40, 3, 0));
        bars.At(29, () => FlashRoom(0));
        bars.At(29, 0.5f, () => Vfx.ShowRooms("0,3"));
        bars.At(29, 3.2f, () => Vfx.ShowRooms("2,1,0,3"));
        bars.At(30, () => vuzuzFire.SetActive(false));
        for (var i = 1; i <= 3; i++)
        {
            // The copy is needed: all callbacks would share the loop's own variable and find 4 in
            // it by the time they run. Room 1 goes dark at beat 4, room 2 at about 4.67 and room 3
            // at about 5.33.
            var room = i;
            bars.At(30, 4 + (room - 1) * 2 * Triplet, () => Vfx.FadeOut(0.4f, room));
        }
        // He has sung his last word, and the light in his strip is still on.
        bars.At(30, 3.5f, () => scissors!.PutDown());
        bars.At(30, 4, () => words.LeaveSolo());
        bars.At(30, 6, () => Vfx.ShowRooms("2d,1d,0,3d"));
        bars.At(30, 8, () => FlashRoom(0));
        // A bar has eight beats here, so beats 8 and 9 lie past the end of bar 30. The verdict
        // still comes ahead of ChooseEnding, which is entered before bar 32.
        bars.At(30, 9, GiveVerdict);

        // For winners outside dog mode. ChooseEnding sends everybody else to RankBar, where the
        // rank steps below are waiting.
        bars.At(32, StageCoda);
        bars.At(OutroBar, StageEnd);
        // The last step stays until a press.
        bars.At([RankBar, RankBar, RankBar + 1], StoryStage.AdvanceRank);

        // The first number ends the text's key, so (2, 7, 5) narrates "Diduza.d2" at bar 7, beat
        // 5. The variables are new in each round, and the callback can hold them without a copy.
        // The later texts are narrated by the scenes themselves.
        foreach (
            var (text, bar, beat) in (ReadOnlySpan<(int, int, float)>)
                [(1, 1, 0), (2, 7, 5), (3, 12, 6.5f), (4, 22, 0.5f), (5, 23, 7.5f), (6, 25, 7.5f)]
        )
            bars.At(bar, beat, () => NarrateDescription("Diduza.d" + text));
    }

    private static void Connect(int row) =>
        Narration.NarrateRowInfo(game.rows[row], NarrateInfoType.Connect, soundOnly: true, narrateSkipBeats: false);

    /// <summary>
    /// Each call adds one more shake, which goes on until StartCoda clears the list. Row and room
    /// are different numbers: row 4 shakes room 3.
    /// </summary>
    private static void ShakeWithHeart(int row, int room, int count, int amount) =>
        scrExecuteOnEveryHB.Add(() => Vfx.ShakeCam(count, amount, room), row);

    private static void FlashRoom(int room)
    {
        if (!game.reducedFlash)
            Vfx.Flash(room, 0.5f, 1);
    }

    /// <summary>Slowly changes how bright a room is.</summary>
    private static void Light(int room, float share)
    {
        var veil = Vfx.GetRoomOverlay(room).sprite;
        // Only the colour is set at once. The veil keeps the alpha it has, so the tween starts
        // from what is seen and nothing jumps. The share is turned round into alpha: Dim, 0.3,
        // ends as a veil of 0.7.
        veil.color = Theme.Night.WithAlpha(veil.color.a);
        veil.TweenAlpha(1 - share, 2);
    }

    /// <summary>Gives somebody other faces, and shows the calm one.</summary>
    private static void Wear(scrChar who, string neutral, string happy, string missed)
    {
        (who.neutralAnimName, who.happyAnimName) = (neutral, happy);
        who.barelyAnimName = who.missedAnimName = missed;
        // Comes after the names are set, so that the calm face is looked up under its new name.
        who.PlayExpression(GC.NeutralExpression);
    }

    private void ToggleAllLamps(bool on)
    {
        foreach (var ward in wards)
            ward.ToggleLamps(on);
    }

    private void TweenForegroundColor(Color color, float duration)
    {
        foreach (var ward in wards)
            Tween.To(
                () => ward.foregroundTintColor,
                c => ward.foregroundTintColor = c,
                color,
                duration,
                new() { unscaled = true, target = ward }
            );
    }

    /// <summary>Lights the ward, from 0, which is black, to 1.</summary>
    private static void SetWardAlpha(ZVMainWard ward, float alpha)
    {
        // Darkens by colour and leaves alpha at 1, so the ward turns black and not see-through:
        // 0.5 gives half grey. Only direct children with a SheetSprite are reached, not what hangs
        // below them.
        var tone = Math.Clamp(alpha, 0, 1);
        foreach (var part in (ReadOnlySpan<GameObject>)[ward.leftEnd, ward.seamless])
            for (var i = 0; i < part.transform.childCount; i++)
                if (part.transform.GetChild(i).gameObject.GetComponent<SheetSprite>() is { } sprite)
                    sprite.color = new Color(tone, tone, tone, 1);
    }

    // The first verses: he comes from the lift, she from her office, and they pass each other.

    private void OpenOnLiftman()
    {
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.Outline, Color.black, scrVfxControl.AllRooms, 1, resetOverrides: false);
        // With no duration the strips jump to their first sizes, one of them filling the picture.
        // Then they slide to half each within a second. In dog mode that slide is left to
        // ShowCredit, after the cards.
        Vfx.roomsAnimationDuration = 0;
        Vfx.ShowRooms("1,0", [0, 1]);
        if (!dogMode)
        {
            Vfx.roomsAnimationDuration = 1;
            Vfx.ShowRooms("1,0", [0.5f, 0.5f]);
        }
        game.rooms[1].rowContainer.x = 633;
        foreach (var room in (ReadOnlySpan<ZVRoom>)[game.rooms[1], game.rooms[2], game.rooms[3]])
            room.SetRowContainerY(-26, scrVfxControl.CanvasHeight);
        // Below him she lies in her office, in the dark, until it is her turn. Her row runs from right to left.
        cameraContainer0.x = OfficeX;
        doctor1RowContainer.x = 1503;
        game.rooms[0].SetRowContainerY(-27, scrVfxControl.CanvasHeight);
        doctor1RowContainer.localScale = new Vector3(-1, 1, 1);
        // Undone by EnterVuzuz, which gives her the light and dims his strip instead.
        Light(0, Dim);
        game.rooms[1].cameraContainer.x = 531;
        game.rooms[1].cameraContainer.TweenLocalX(631, 10, new() { snap = true });
        game.handControllerOnTop.HideInstant();
    }

    private void ShowCredit()
    {
        if (!dogMode)
            return;
        zomvaDogBg!.visible = false;
        dogCreditBg!.visible = true;
        scrExecuteOnCertainBeat.Add(
            static () =>
            {
                Vfx.roomsAnimationDuration = 1;
                Vfx.ShowRooms("1,0", [0.5f, 0.5f]);
            },
            4 * conductor.crotchet
        );
    }

    private void TakeHandAway()
    {
        dogCreditBg?.FadeOut(conductor.unscaledCrotchet);
        // Stays off until the Minister presses in the coda, where PoliticianButtonPress has to
        // switch it on again.
        game.handControllerOnTop.gameObject.SetActive(false);
        game.gameState = GameState.Handmode;
    }

    private void EnterVuzuz()
    {
        vuzuz.happyAnimName = "";
        Light(0, 1);
        Light(1, Dim);
        cameraContainer0.TweenLocalX(FireplaceX, 10, new() { snap = true });
    }

    private void MeetLiftman()
    {
        Wear(vuzuz, Walking, "", "");
        doctor1RowContainer.TweenLocalX(841, 12);
        // Twelve seconds are longer than the two bars until the talk, 16 beats or 9.6 seconds at
        // 100 BPM, so both are still gliding when it begins.
        cameraContainer0.TweenLocalX(531, 12);
    }

    /// <summary>
    /// LieDown takes back what is changed here: game state, bed, liftman, row, darkness, tint and
    /// strips. Something added here for the talk needs its counterpart there, or it stays on during
    /// the race.
    /// </summary>
    private void StartTalk()
    {
        alwaysSkippableCutscene = true;
        SetSkippableLabelAnchor(nameof(TextAnchor.LowerRight));
        game.gameState = GameState.CutsceneSkippable;
        Vfx.ShowRooms("1d,0");
        // The first words of the talk stand where her last line still fades.
        words.lyrics1.Fade(0, 0.3f);
        vuzuz.PlayExpression(Conversing);
        ShowDummy(1, 0.5f);
        longBed.SetActive(true);
        vuzuzRow.FadeOutRowExceptChar(1, 0.5f);
        game.rooms[0].backgroundOverlay.SetColor(Theme.Night.WithAlpha(0));
        Vfx.DarkenBackgrounds(0, 2, Dusk);
        TweenForegroundColor(Color.Rgb(0xd5dcec), 2);
        Vfx.SetHorizontalStripsVisible(false);
    }

    // The race: four strips, each with somebody who wants to be first.

    private void LieDown()
    {
        Vfx.SetHorizontalStripsVisible(true);
        vuzuz.PlayExpression(GC.NeutralExpression, disableOverride: true);
        words.EndTalk();
        ShowDummy(0, 0.5f);
        longBed.SetActive(false);
        game.gameState = GameState.Handmode;
        TweenForegroundColor(Color.white, 0.5f);
        Vfx.LightenBackgrounds(0, 0.5f);
        // Her ward stays black until StartRunning lights it together with the flash.
        SetWardAlpha(wards[2], 0);
        vuzuzRow.FadeInRow(0.5f);
        Vfx.ShowRooms("2,0");
        if (!dogMode)
        {
            patient2.PlayExpression("lyingdown");
            // Set after the pose, to hold it. StartRunning lets go before it has her get up, and
            // that order matters too.
            patient2.keepAnimation = true;
        }
        // Puts the camera at the end of its last move, should that still be running, so that two
        // tweens don't pull at it and the new one starts from 531.
        Tweens.Complete(cameraContainer0);
        cameraContainer0.TweenLocalX(501, 3);
        Connect(3);
    }

    private void StartRunning()
    {
        // This is the row's own Wear, not the one above that changes faces.
        game.rows[3].ent!.Wear(null);
        game.rows[3].ent!.FlashChildren(2, 1);
        FlashRoom(2);
        SetWardAlpha(wards[2], 1);
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.Outline, Color.black, scrVfxControl.AllRooms, 1, resetOverrides: false);
        Vfx.roomsAnimationDuration = 1;
        patient2.keepAnimation = false;
        if (!dogMode)
            patient2.PlayExpression(GettingUp);
        Wear(vuzuz, Walking, "happywalking", GC.MissedExpression);
        ShakeWithHeart(1, 0, 2, 2);
        ShakeWithHeart(4, 3, 3, 2);
        run.Start(mainWard0, vuzuz, row: 1);
    }

    private void CallForHelp()
    {
        Vfx.ShowRooms("2d,1d,0");
        // The pose is played past any hold and then held itself. Whatever she shows next must pass
        // ignoreKeep, as the verdict and the coda do.
        vuzuz.PlayExpression("needsomehelp", disableOverride: true, ignoreKeep: true);
        vuzuz.keepAnimation = true;
        vuzuzFire.SetActive(!dogMode);
        // Starts from the same colour without alpha, so that the border glows up and doesn't
        // change over from black.
        vuzuz.SetBorderColor(flare.WithAlpha(0));
        vuzuz.TweenBorder(flare, 1);
        scrExecuteOnHit.Clear();
        run.Stop();
        bgHelpSpotlight.FadeIn(1);
        TweenForegroundColor(Color.Rgb(0xbdbdbd), 1);
    }

    /// <summary>Whoever missed too often sees her stop for breath.</summary>
    private void GiveVerdict()
    {
        // ChooseEnding asks isLost again before bar 32, and both have to agree: here is only the
        // picture, there the song is sent on. A lost run in dog mode just loses the glow.
        if (isLost)
        {
            vuzuz.TweenBorder(flare.WithAlpha(0), 0.7f);
            if (dogMode)
                return;
            NarrateDescription("Diduza.GameOver");
            vuzuz.PlayExpression("gameover", ignoreKeep: true);
            return;
        }
        // Room 0 goes black at once, which hides the removal of the spotlight and the rebuilding
        // for the coda, until StageCoda fades it in again.
        Vfx.FadeOut(0, 0);
        NarrateDescription("Diduza.d7");
        bgHelpSpotlight.SetAlphaWithoutCoroutine(0);
    }
}
