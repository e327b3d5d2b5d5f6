namespace Zomvara;

/// <summary>One of the Farmer's beans got out. In the alley two neon signs say "get" and "set".</summary>
public sealed class Level_Boss2Hard : LevelBase
{
    private const float BPM = 155;
    private const int Row = 1;
    private const int Loop = 1;
    private const float RowY = 52;
    private const float Sixth = 2 / 3f;

    /// <summary>After "ready", "get" and "set" at that pace, the next bar begins.</summary>
    private const float BeforeSixths = 4 - 4 * Sixth;

    // Where the bean runs to and fro while there are presses, and where it sits while there are none.
    private const float KerbX = 66;
    private const float KerbY = 64;
    private const int HopsToCorner = 15;
    private const float WashingLineY = 12;
    private const float FirstShirtX = 172;
    private const float SecondShirtX = 206;
    private const float SocksX = 236;
    private const float HatX = 29;
    private const float HatY = 62;

    private const float NeonAlpha = 0.14f;
    private const float NeonSeconds = 0.25f;

    /// <summary>
    /// Where the pace changes: the count-in begins on the given beat of the bar, and two ticks after "get" the oneshots come at the new pace.
    /// </summary>
    private static readonly (int[] Bars, float StartBeat, float Tick, bool SayReady, bool SayGo)[] changes =
    [
        ([5, 65, 73, 81, 83, 85, 89, 91, 93], 2, 0.5f, true, true),
        ([9], 0, 2, false, true),
        ([24, 62, 96], 0, 4, false, true),
        ([33, 53, 57, 71, 79, 88], 0, 2, false, true),
        ([48], 0, 2, true, false),
        ([51, 69, 77], 0, 1, true, true),
        ([56, 87], 2, 0.5f, true, false),
        ([60], BeforeSixths, Sixth, true, false),
        ([61], 0, 2, false, false),
        ([66, 74, 82, 84, 86, 90, 92], 2, 1, false, true),
        ([67, 75], BeforeSixths, Sixth, true, true),
    ];

    /// <summary>The lamp flickers at three of its 26 steps.</summary>
    private static readonly int[] lampFlicker = [.. Enumerable.Range(1, 26).Select(static step => step is 9 or 20 or 22 ? 1 : 0)];

    /// <summary>Of the two signs.</summary>
    private static readonly Color[] neon = [RXUtils.HexToColor("f45aa5"), RXUtils.HexToColor("ff7d26")];

    private readonly BarTable bars = new();

    /// <summary>The signs when they are lit.</summary>
    private Background mClubSignOn = null!;
    private Background mCafeSignOn = null!;

    private Background yard = null!;
    private Background lamp = null!;
    private HoppingBean bean = null!;
    private Tween? neonFade;
    private int hops;

    public override void Init()
    {
        rankLowerBounds = [100, 50, 35, 25, 8, 0];
        songsUsed = ["sndBoss2"];
        // With a place for the second player, the bed would move up and hide the bean.
        dontAddEmptyStripsForPlayers = true;
        bars.Before(1, SetUp);
        bars.Before(2, () => PlayMusic(songsUsed![0]));
        foreach (var (changed, startBeat, tick, sayReady, sayGo) in changes)
            bars.Before(changed, () => game.ChangeLoopOneshotSimple(Loop, startBeat, tick, sayReady, sayGo));
        bars.Before(9, () => game.KillOneshot(Loop, 0.02f));
        bars.Before([18, 42, 101], () => game.KillOneshot(Loop, 0));
        bars.At(1, () => NarrateDescription("Boss2Hard.desc"));
        bars.At(2, () => TellWhoPlays(Lesson.ForPlayerOne(ZVString.Get("status.OneshotHitOnTheClap"))));
        // Nobody presses in these bars. It tries on what hangs on the line, piece by piece.
        bars.At([18, 42], 1, () => bean.HopTo(FirstShirtX, WashingLineY));
        bars.At([22, 44], () => bean.HopTo(SecondShirtX, WashingLineY));
        bars.At(46, () => bean.HopTo(SocksX, WashingLineY));
        bars.At(48, LeaveLine);
        bars.At([18, 66], () => AddThemeFX(ZVThemeFX.Rain, 0, effectIntensity: 1));
        bars.At([27, 94], () => DisableThemeFX(ZVThemeFX.Rain, 0));
        // It runs on into the yard behind the alley, and comes back for the end.
        bars.At(50, () => ShowYard(true));
        bars.At(82, () => ShowYard(false));
        // It has run far enough, and comes home on the hat.
        bars.At(101, 1, () => bean.HopTo(HatX, HatY));
        bars.At([102, 102, 103], StoryStage.AdvanceRank);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        Vfx.AddBgSingle("Boss2_Background");
        Vfx.AddBgSingle("Boss2_Windows_and_Reflection", [0, 1, 2], 0.25f);
        float[] clouds = [0.1f, 0.5f, 0.2f, 0.3f];
        for (var i = 0; i < clouds.Length; i++)
            Vfx.AddBg($"Boss2_Cloud_{i + 1}", clouds[i], 0).SetTileType(TileType.Horizontal);
        Vfx.AddBgSingle("Boss2_Foreground");
        yard = Vfx.AddBgSingle("Boss2_Yard").SetAlphaWithoutCoroutine(0);
        Vfx.AddBgSingle("Boss2_Club_Sign/1");
        Vfx.AddBgSingle("Boss2_Cafe_Sign/1");
        lamp = Vfx.AddBgSingle("Boss2_Lamppost_Glow", lampFlicker, 9);
        mClubSignOn = Vfx.AddBgSingle("Boss2_Club_Sign/0").SetAlphaWithoutCoroutine(0);
        mCafeSignOn = Vfx.AddBgSingle("Boss2_Cafe_Sign/0").SetAlphaWithoutCoroutine(0);
        for (var i = 0; i < Vfx.backgrounds.Count; i++)
            Vfx.backgrounds[i].SetBackgroundOrder(i);
        bean = new HoppingBean(Vfx.backgrounds.Count, KerbX, KerbY);
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (hitType != HitType.Hit)
            return;
        hops = (hops + 1) % (2 * HopsToCorner);
        HopOnKerb();
    }

    // The signs take the place of spotlights

    public override void BeepGet(float beepPeriod, bool fromTop = false, int[]? rooms = null)
    {
        mClubSignOn.SetAlphaWithoutCoroutine(1);
        mClubSignOn.SetAdditiveColor(new Color(0, 0.2f, 0.1f, 0.5f));
    }

    public override void BeepSet(float beepPeriod, bool fromTop = false, int[]? rooms = null)
    {
        mCafeSignOn.SetAlphaWithoutCoroutine(1);
        mClubSignOn.SetAdditiveColor(new Color(0.2f, 0.1f, 0, 0.5f));
    }

    public override void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null)
    {
        mClubSignOn.SetAlphaWithoutCoroutine(0);
        mCafeSignOn.SetAlphaWithoutCoroutine(0);
        mClubSignOn.SetAdditiveColor(Color.clear);
    }

    private void SetUp()
    {
        conductor.SetBPM(BPM);
        conductor.crotchetsPerBar = 4;
        conductor.PlayNoSong();
        var row = game.MakeRow(RowType.Oneshot, Row, 1, Character.Farmer).ent!;
        row.oneshotRowController.waveManager.waveType = WaveType.BoomAndRush;
        row.transform.y = RowY;
        game.OnBeatOneshotAndBeep(Loop, Row, 4, 1, sayReady: true);
        LightAlley();
        scrVolumeTracker.Add(static loudness => Vfx.SetVignetteAlpha(1 - loudness, 0), 0, 1);
        scrExecuteOnHit.Add(FlashNeon, HitType.Hit, persistent: true);
    }

    /// <summary>It goes on where it turns back, at the end of the kerb.</summary>
    private void LeaveLine()
    {
        hops = HopsToCorner;
        HopOnKerb();
    }

    private void HopOnKerb() => bean.HopTo(KerbX + Math.Min(hops, 2 * HopsToCorner - hops) * HoppingBean.HopWidth, KerbY);

    private void ShowYard(bool show)
    {
        yard.SetAlphaWithoutCoroutine(show ? 1 : 0);
        lamp.SetAlphaWithoutCoroutine(show ? 0 : 1);
    }

    /// <summary>The signs light up the street in turn, but not who lies in it: the colours of beds and faces stay.</summary>
    private void FlashNeon()
    {
        if (game.reducedFlash)
            return;
        var light = neon[hops % neon.Length];
        Tween.Replace(ref neonFade, Tween.Run(NeonSeconds, passed => LightStreet(light.WithAlpha(NeonAlpha * (1 - passed)))));
    }

    private void LightStreet(Color light)
    {
        foreach (var layer in Vfx.backgrounds)
            if (layer != mClubSignOn && layer != mCafeSignOn)
                layer.SetAdditiveColor(light);
    }

    private static void LightAlley()
    {
        Vfx.GetCamera(0).GetFilter("ColourCurves").enabled = true;
        Vfx.spriteGlowColor = Color.white;
        Vfx.spriteGlowPower = 0.75f;
        StoryStage.Glow(0, 0xee95e1ff, 0.24f, 0.94f, 42.9f, 1.9f);
        Vfx.GetCamera(0).bloom.LargeKernelScale = 3.8f;
        Vfx.SetVignette(true, 0);
    }
}
