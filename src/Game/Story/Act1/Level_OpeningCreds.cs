namespace Zomvara;

/// <summary>
/// The title sequence, which is played: the names are cut out of sheet music, and then one bed goes through eleven places, and everybody lies in it once.
/// </summary>
public sealed class Level_OpeningCreds(ZVLevelData data) : LevelBase(data)
{
    private const int BLNormal = 1;
    private const int BarVerse1 = 5;
    private const int BarHalftime = 13;
    private const int BarVerse2 = 25;
    private const int BarVerse2Infinite = 33;
    private const int BarGameOver = 41;
    private const float BPM = 94;

    // The studio's name is typed in three parts, of which the first two make a line.
    private const string StudioFirst = "QUI";
    private const string StudioLine = "QUILL";
    private const string StudioLast = "FERN";
    private const int StudioWidth = 10;
    private const int StudioSize = 28;
    private const int ReadySize = 32;

    /// <summary>Over what darkens the ward while the music is quiet: names are bright.</summary>
    private const int SheetMusicOrder = 2000;

    // The bed would lie right behind the letters of the title.
    private const int AboveTitle = 190;

    // His face would lie beside the heart.
    private const float FaceInHeart = 142;

    /// <summary>How bright the ward is behind the heart while the music is silent.</summary>
    private const float HeartLight = 0.9f;

    /// <summary>The band plays softly among the numbers, which would hardly be seen.</summary>
    private const float NumbersInSilence = 0.75f;

    /// <summary>The last bar has six notes: one for the title, one for each of the team.</summary>
    private const float LastNotesBeats = 0.5f;

    // While the picture zooms through itself, it stands still for the press on beat 3.
    private const float SixthBeat = 2.5f;
    private const float AfterPress = 3.4f;

    /// <summary>So low, the bed and its numbers are not covered by the small picture in the picture.</summary>
    private const int BelowSmallPicture = 72;

    /// <summary>A card stays until the next one comes.</summary>
    private const float CardSeconds = 1000;

    /// <summary>An empty text takes the mask away. This one leaves it there, without letters.</summary>
    private const string Blank = "[blank]";

    /// <summary>Bar, beat, text and size. The title has a style of its own.</summary>
    private static readonly (int Bar, float Beat, string Text, int Size)[] cards =
    [
        (1, 0, StudioFirst.PadRight(StudioWidth), StudioSize),
        (1, 0.25f, StudioFirst.PadRight(StudioWidth) + "\n", StudioSize),
        (1, 1, StudioLine + "\n", StudioSize),
        (1, 1.75f, StudioLine + "\n" + StudioLast, StudioSize),
        (1, 2.5f, "PRESENT", 15),
        (2, 0, Title, 48),
        (3, 0, "", StudioSize),
        (4, 0, "GET\n", ReadySize),
        (4, 0.5f, "GET\n", ReadySize),
        (4, 1.5f, Ready, ReadySize),
        (4, 2, Ready, ReadySize),
        (4, 3, Ready, ReadySize),
        (4, 3.05f, Blank, ReadySize),
        (4, 3.25f, Ready, ReadySize),
        (4, 3.3f, Blank, ReadySize),
        (4, 3.5f, Ready, ReadySize),
        (4, 3.55f, Blank, ReadySize),
        (4, 3.75f, Ready, ReadySize),
        (4, 3.8f, Blank, ReadySize),
        (4, 4, "", StudioSize),
    ];

    private const string Title = "ZOMVARA";
    private const string Ready = "GET\nREADY";

    /// <summary>The journey of the bed: the place, and who lies in it from then on. None is whoever lies there already.</summary>
    private static readonly (int Bar, float Beat, ZVTheme Place, Character Patient)[] journey =
    [
        (5, 0, ZVTheme.CrossesStraight, Character.None),
        (9, 0, ZVTheme.CubesFallingNiceBlue, Character.None),
        (13, 0, ZVTheme.Matrix, Character.None),
        (15, 0, ZVTheme.None, Character.Barista),
        (17, 0, ZVTheme.Rooftop, Character.Vuzuz),
        (19, 0, ZVTheme.InsomniacNight, Character.SamuraiBoss),
        (21, 0, ZVTheme.OrientalTechno, Character.Samurai),
        (22, 0, ZVTheme.PoliticiansRally, Character.Politician),
        (23, 0, ZVTheme.Intimate, Character.Boy),
        (24, 0, ZVTheme.NeonMuseum, Character.HoodieBoy),
        (24, 2, ZVTheme.InsomniacDay, Character.SamuraiBoss),
        (25, 0, ZVTheme.CrossesFalling, Character.Samurai),
        // All the others who are going to need it
        (26, 0, ZVTheme.None, Character.Farmer),
        (27, 0, ZVTheme.None, Character.Girl),
        (28, 0, ZVTheme.None, Character.Politician),
        (29, 0, ZVTheme.None, Character.Rodney),
        (30, 0, ZVTheme.None, Character.HoodieBoy),
        (31, 0, ZVTheme.None, Character.MrsRizodovoz),
        (32, 0, ZVTheme.None, Character.Boy),
        (BarVerse2Infinite, 0, ZVTheme.None, Character.Samurai),
    ];

    /// <summary>While one patient after the other lies down among the crosses, each has a ground that suits his bed.</summary>
    private static readonly (int Bar, uint Color)[] grounds =
    [
        (26, 0xf45aa5),
        (27, 0x9a62ea),
        (28, 0xffc629),
        (29, 0xff7d26),
        (30, 0x1fc4a0),
        (31, 0x4fae3d),
        (32, 0xee3350),
        (BarVerse2Infinite, 0x3566ee),
        (35, 0x1fc4a0),
        (37, 0xffc629),
        (39, 0x9a62ea),
        (40, 0xf45aa5),
        (BarGameOver, 0xff7d26),
    ];

    /// <summary>Meanwhile the hem of each blanket, much enlarged, is a landscape behind the bed. These are its colours, a bar each.</summary>
    private static readonly uint[] hemColors = [0xff7d26, 0x9a62ea, 0x3566ee, 0xff7d26, 0xee3350, 0x0b6a78, 0x1fc4a0, 0xf45aa5];

    private static readonly ZVTheme[] preloaded =
    [
        ZVTheme.Rooftop,
        ZVTheme.InsomniacNight,
        ZVTheme.Intimate,
        ZVTheme.NeonMuseum,
        ZVTheme.Matrix,
        ZVTheme.OrientalTechno,
        ZVTheme.InsomniacDay,
        ZVTheme.PoliticiansRally,
    ];

    private readonly BarTable bars = new();
    private Background noise = null!;

    /// <summary>What is seen through the names.</summary>
    private Background sheetMusic = null!;

    /// <summary>The roofs over which Rozuv's string runs. The place itself has only their light and the rain.</summary>
    private Background town = null!;
    private SpriteRenderer hem = null!;
    private ZVCreditsNames credits = null!;
    private scrVolumeTracker volTracker1 = null!;

    private static ZVRoom room => game.rooms[0];
    private static scrChar patient => game.rows[1].ent!.character;

    /// <summary>Whoever can't see the row might take the titles for a film.</summary>
    public override string instructions =>
        ZVString.Get("OpeningCreds.help").Replace("[key]", ButtonNames.Of("P1ControlName"), StringComparison.Ordinal);

    public override void Init()
    {
        songsUsed = ["sndOpeningCredits"];
        fullResolutionRenderTextures = true;
        heartExplodeType = HeartExplodeType.GatherAndCeil;
        isOneRowButNotBoss = true;
        // The names below the row stay sharp, too.
        sharpBand = 0.4f;
        WriteChart();
        WriteCards();
        WriteScenes();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        room.PreloadFX();
        noise = Vfx.AddBgSingle("Noise", [0, 1, 2, 3], 60, isForeground: true);
        noise.visible = false;
        sheetMusic = Vfx.AddBg("many_notes_tile_filled", -0.3f, -0.3f).SetForeground(true).SetBackgroundOrder(SheetMusicOrder);
        sheetMusic.visible = false;
        town = Vfx.AddBg("Intimate_CityFrontSS", -0.3f, 0);
        town.visible = false;
        Vfx.spriteGlowColor = Color.white;
        Vfx.spriteGlowPower = 0.75f;
        room.LoadLightStrip();
        foreach (var theme in preloaded)
            room.PreloadTheme(theme);
        // The crosses fall in front of it.
        room.PreloadTheme(ZVTheme.CrossesFalling);
        hem = BackdropCamera.AddGround(room.mKaleidoscopeCross!.transform, "OpeningCreds_Hem");
        hem.visible = false;
        credits = LoadLevelAsset<ZVCreditsNames>();
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    /// <summary>Nobody gets a rank for the titles.</summary>
    [LevelCall]
    public void FinishOpeningCreds()
    {
        Vfx.FadeOut(0.5f, scrVfxControl.AllRooms);
        AfterInLevel(
            1,
            () =>
            {
                game.mistakesManager.SaveMistakesData();
                scnBase.GoToLevelSelect();
            }
        );
    }

    // The beats: sevens at three speeds

    private void WriteChart()
    {
        bars.Before(1, SetUp);
        bars.Before(
            BarVerse1,
            () =>
            {
                ZVGameSounds.Set(GameSoundType.ClapSoundP1Classic, "sndReverbClap");
                game.OnBeatClassic(BLNormal, 1, 0, 0.5f);
            }
        );
        bars.At(BarVerse1, static () => TellWhoPlays(ZVString.Get("status.onlyPlayerOne")));
        bars.Before([BarHalftime, BarGameOver], () => game.OffBeat(BLNormal));
        bars.Before([BarHalftime, 15, 17, 19], () => game.AddBeat(1, 0, 1));
        bars.Before([21, 22, 23], () => game.AddBeat(1, 0, 0.5f));
        bars.Before(24, () => game.AddBeat(1, 0, 0.25f));
        bars.Before(24, () => game.AddBeat(1, 2, 0.25f));
        bars.Before(BarVerse2, () => game.OnBeat(BLNormal));
    }

    private void SetUp()
    {
        room.overlay.SetColor(Color.black);
        volTracker1 = scrVolumeTracker.Add(static v => room.overlay.SetColor(Color.black.WithAlpha(1 - v)), 0.5f, 1);
        scrVolumeTracker.Add(static v => room.SetVignetteAlpha(1 - v), 0, 1);
        noise.visible = true;
        room.SetVignette(true);
        room.showTextAboveBeatboxes = true;
        game.textMaskTexture.picture = room.renderTexture;
        // The room is only seen through letters, also before the first ones.
        Vfx.ShowMaskedText(Blank, StudioSize, CardSeconds, ZVoc: false);

        conductor.SetBPM(BPM);
        PlayMusic(songsUsed![0]);
        conductor.crotchetsPerBar = 4;
        var row = game.MakeRow(RowType.Classic, 1, 0.5f);
        conductor.visualBeatLengthMultiplier = 1;
        row.rowSound = "sndShaker";
        scrVolumeTracker.Add(static v => Vfx.scrollYMultiplier = v, 0.1f, 6);
        scrVolumeTracker.Add(v => noise.SetAlphaWithoutCoroutine(gc.noiseMultiplier * v), 0, 5);
    }

    private void WriteCards()
    {
        foreach (var (bar, beat, text, size) in cards)
            bars.At(bar, beat, () => Vfx.ShowMaskedText(text, size, CardSeconds, ZVoc: text == Title));
    }

    // The scenes

    private void WriteScenes()
    {
        bars.At(
            1,
            () =>
            {
                PutBed(AboveTitle);
                sheetMusic.visible = true;
            }
        );
        bars.At(
            3,
            () =>
            {
                PutBed(scrVfxControl.CanvasHeight / 2);
                sheetMusic.visible = false;
                ShowHeart();
            }
        );
        // He is about to sneeze, and then he sees who looks in.
        bars.At(3, 1, static () => patient.PlayExpression(GC.PrehitExpression));
        bars.At(3, 2.5f, static () => patient.PlayExpression(GC.HappyExpression));
        bars.At(
            4,
            () =>
            {
                room.SetRowContainerX(0);
                sheetMusic.visible = true;
            }
        );
        bars.At(
            4,
            () => Narration.Say(ZVString.Get("status.starting") + Narration.LongPause + instructions, NarrationCategory.Notification)
        );
        bars.At(BarVerse1, () => sheetMusic.visible = false);
        foreach (var (bar, beat, place, patient) in journey)
            bars.At(bar, beat, () => Travel(place, patient));
        bars.At(23, () => town.visible = true);
        bars.At(24, () => town.visible = false);
        foreach (var (bar, color) in grounds)
            bars.At(bar, () => Vfx.BgColor(Color.Rgb(color), 0));
        for (var i = 0; i < hemColors.Length; i++)
        {
            var next = i;
            bars.At(BarVerse2 + i, () => ShowHem(next));
        }
        bars.At(BarVerse2Infinite, () => hem.visible = false);
        bars.At([BarVerse1, BarHalftime, 17, BarVerse2, BarVerse2Infinite, 37, BarGameOver], StoryStage.FlashAlways);

        bars.At(BarVerse1, LiftCurtain);
        bars.At([9, 17], EndGlow);
        bars.At(BarHalftime, StartHalftime);
        // After the journey has arrived there
        bars.At(BarHalftime, 0, static () => room.volTrackerMatrix!.minValue = NumbersInSilence);
        bars.At(17, 0, RaiseRoof);

        bars.At(BarVerse1, PlaceCredits);
        (int Bar, int Name)[] names = [(17, 0), (19, 1), (21, 2), (22, 3), (24, 4)];
        foreach (var (bar, name) in names)
            bars.At(bar, () => credits.ShowThis(credits.portraits[name]));
        bars.At(23, () => credits.HideAll());
        bars.At(24, 2, () => credits.HideAll());
        bars.At(24, 2, static () => room.beatboxVerticalStrip = true);
        bars.At(24, 3.5f, static () => room.beatboxVerticalStrip = false);

        bars.At(BarVerse2Infinite, () => Zoom(1, beatSynced: true));
        bars.At(BarVerse2Infinite, () => PutBed(BelowSmallPicture));
        bars.At(37, () => Zoom(2, beatSynced: false));
        bars.At([39, 40], () => Vfx.beatLegion!.speed = 3);
        bars.At([37, 39], () => game.SetVisualSpeed(2));
        bars.At(40, () => game.SetVisualSpeed(3));
        bars.At(BarGameOver, End);
        for (var i = 0; i < ZVCreditsNames.Count; i++)
        {
            var next = i;
            bars.At(BarGameOver, (next + 1) * LastNotesBeats, () => credits.AddToLine(next));
        }
        bars.At(BarGameOver + 1, FinishOpeningCreds);
    }

    /// <summary>The names stand below the row, where no hand lies, and stay there when the background moves.</summary>
    private void PlaceCredits()
    {
        credits.transform.SetParent(room.spriteContainer);
        credits.transform.localPosition = new(GC.twoPlayerMode ? scrVfxControl.ZVWidth / 2 : 74, 52, 0);
    }

    /// <summary>The first patient is seen through a heart that is cut out of a sheet.</summary>
    private void ShowHeart()
    {
        room.SetRowContainerX(FaceInHeart);
        volTracker1.minValue = HeartLight;
        Vfx.AddObstruction("StarboyCutoutSpace", 0, 4);
        Vfx.currentObstruction!.SetColor(Color.black).SetForeground(true).SetBackgroundOrder(10);
    }

    private static void PutBed(int y) => game.rows[1].ent!.Reposition(y, instant: true);

    private static void Travel(ZVTheme place, Character patient)
    {
        if (place != ZVTheme.None)
            room.ShowThemeBackgrounds(place);
        if (patient != Character.None)
            game.rows[1].ent!.ChangeCharacter(patient, showParticles: false);
    }

    private void ShowHem(int index)
    {
        hem.visible = true;
        hem.sprite = Resources.LoadSprite(PlaceBuilder.Folder + "OpeningCreds_Hem", index.ToString());
        hem.color = Color.Rgb(hemColors[index]);
    }

    /// <summary>The places light the bed. This is about the player's hand and number, which keep their colours everywhere.</summary>
    private static void EndGlow() =>
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.None, Color.white, scrVfxControl.AllRooms, 1, resetOverrides: false);

    private void LiftCurtain()
    {
        noise.visible = false;
        volTracker1.Delete(1);
        Vfx.BgColor(Theme.Night, 0);
        SetUpFlashMarginFeedback(RowType.Classic, 1, flash: false);
    }

    private void StartHalftime()
    {
        AddThemeFX(ZVThemeFX.BassDropOnHit, 0);
        AddThemeFX(ZVThemeFX.ShakeOnHeartBeat, 0);
        MarginFlashFeedback(active: false, keepCompleteMiss: true);
        Vfx.BgColor(Theme.Night, 0);
        Vfx.spriteGlowColor = Color.white;
        Vfx.spriteGlowPower = 0.75f;
    }

    /// <summary>The bed hangs in the sky until town and roof have come up below it.</summary>
    private static void RaiseRoof()
    {
        const float townShare = 0.4f;
        var rooftop = room.rooftop!;
        rooftop.TweenRoof(-gc.opening_rooftopYDistance, 0, Ease.Linear);
        rooftop.TweenRoof(0, gc.opening_rooftopYDuration, gc.opening_rooftopYEase);
        rooftop.TweenSkyscraper(-gc.opening_rooftopYDistance * townShare, 0, Ease.Linear);
        rooftop.TweenSkyscraper(0, gc.opening_rooftopYDuration, gc.opening_rooftopYEase);
    }

    private static void Zoom(float speed, bool beatSynced)
    {
        Vfx.infiniteZoom = true;
        var zoom = Vfx.beatLegion!;
        zoom.beatSynced = beatSynced;
        zoom.borderOffset = -0.33f;
        zoom.factor = 5;
        zoom.speed = speed;
        zoom.rest = (SixthBeat, AfterPress);
        zoom.curve = beatSynced ? gc.curveInfiniteZoomPulse : gc.curveLinear;
    }

    /// <summary>The bed makes room for the title and the team.</summary>
    private void End()
    {
        Vfx.infiniteZoom = false;
        game.DeleteRow(1);
        credits.transform.localPosition = new(scrVfxControl.ZVWidth / 2, 58, 0);
        credits.title.gameObject.SetActive(true);
        game.SetVisualSpeed(0.5f);
    }
}
