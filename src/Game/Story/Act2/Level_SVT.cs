/*
 * Steers the picture of one level from two sides. Init fills a bar table, stepped through by
 * preactions and actions, which sets beat length, kaleidoscope speed and hit slowdown at fixed
 * bars. The methods marked LevelCall change tiling, colours, rotation and row waves whenever the
 * chart asks. Both sides meet in the rotation fields: chart methods set _kre and kaleidoRotSpeed,
 * and Spin, which SetUp registers at bar 1, reads them to turn the camera. Nothing turns before
 * SetUp has run.
 */
namespace Zomvara;

/// <summary>The Minister's speech: his rosette spins behind him, faster with each new pace.</summary>
public sealed class Level_SVT(ZVLevelData data) : LevelBase(data)
{
    private const string Story = "diaSVT";
    private const float DegreesASecond = 25;
    private const float GentleDegreesASecond = 10;
    private const float EaseSeconds = 2;

    /// <summary>So many ribbons come with each unit that the kaleidoscope moves. The rosette stays as full when it gets faster.</summary>
    private const float RibbonsPerUnit = 0.2f;

    private static readonly Color rose = new(1, 0, 0.4f);
    private static readonly Color azure = new(0, 0.4f, 1);

    /// <summary>The line of each wave mode, and how much larger it is than usual.</summary>
    private static readonly (WaveType Wave, float Size)[] waveModes =
    [
        (WaveType.BoomAndRush, 1),
        (WaveType.Spring, 1),
        (WaveType.Spring, 1.5f),
        (WaveType.Spike, 1),
    ];

    private readonly BarTable bars = new();
    private scrExecuteOnHit? slowdown;
    private Tween? currentTween;
    private bool _kre;
    private float kaleidoAngle;
    private float kaleidoRotSpeed = DegreesASecond;
    /// <summary>
    /// Kept apart from the mode, so that changing either one applies both again.
    /// </summary>
    private float wMult = 1;
    private int wMode;

    public RowEntity? oneshotRow => game.rows[0].ent;
    public RowEntity? oneshotRowP2 => game.rows.ElementAtOrDefault(1)?.ent;

    /// <summary>The kaleidoscope turns.</summary>
    public bool kaleidoRotEnabled
    {
        get => _kre;
        set
        {
            // Only switching off moves the camera, back to angle 0. kaleidoAngle stays as it was,
            // so a later start goes on from there unless DisableKaleidoRot has cleared it.
            _kre = value;
            if (!value)
                Turn(0);
        }
    }

    private static ZVRoom room => game.rooms[0];

    public override void Init()
    {
        bars.Before(1, () => conductor.visualBeatLengthMultiplier = 4);
        bars.Before(1, StartGlow);
        // The handle is null until SetUp adds the callback at bar 1. Slowdown is off from bar 9
        // until 12, and from 16 until 19.
        bars.Before([9, 16], () => slowdown?.enabled = false);
        bars.Before([12, 19], () => slowdown?.enabled = true);

        bars.At(1, SetUp);
        // Speed factors multiply what is already there. From a starting speed s, bar 9 gives 2s,
        // 13 gives s, 15 gives 2s, 17 gives 4s, and 19 brings it back to s. Changing one factor
        // shifts all later bars.
        bars.At(5, () => SetPace(2));
        bars.At(9, () => SetPace(1, speed: 2));
        bars.At([9, 11], () => Vfx.ShakeCam(20, 10, 0));
        bars.At(13, () => SetPace(2, speed: 0.5f));
        bars.At(13, () => ink.Run("Interlude"));
        bars.At(15, () => SetPace(2, speed: 2));
        bars.At(17, () => SetPace(1, speed: 2));
        bars.At(18, () => SetPace(0.5f));
        bars.At(19, () => SpinFaster(0.25f));
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        isOneRowButNotBoss = true;
        room.kaleidoscopeMode = true;
        ink.Load(Story);
        ink.SetPanelSide(PanelSide.Bottom);
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    public override void BeepGet(float beepPeriod, bool fromTop = false, int[]? rooms = null)
    {
        base.BeepGet(beepPeriod);
        Vfx.oneshotSpotlights.Show(0, fromTop: false);
    }

    public override void BeepSet(float beepPeriod, bool fromTop = false, int[]? rooms = null)
    {
        base.BeepSet(beepPeriod);
        Vfx.oneshotSpotlights.Show(1, fromTop: false);
    }

    public override void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null) => Vfx.oneshotSpotlights.Hide(fromTop: false);

    // What the chart calls

    /// <summary>Repeats the picture by chance up to four times each way, and mirrors it by chance.</summary>
    [LevelCall]
    public void randombeatfn()
    {
        zoomout();
        RepeatByChance(4);
        Vfx.SetFlipScreenX(RXRandom.Share() < 0.5f, scrVfxControl.TopCameraIndex);
        Vfx.SetFlipScreenY(RXRandom.Share() < 0.5f, scrVfxControl.TopCameraIndex);
    }

    /// <summary>Repeats the picture by chance up to three times each way.</summary>
    [LevelCall]
    public void randombeattame() => RepeatByChance(3);

    /// <summary>
    /// Clears the repeats and mirroring left by the random beats before zooming. zoomout undoes
    /// only the zoom, so the tiling outlasts it.
    /// </summary>
    [LevelCall]
    public void zoomin()
    {
        Vfx.SetTileScreen(1, 1, scrVfxControl.TopCameraIndex);
        Vfx.SetFlipScreenX(false, scrVfxControl.TopCameraIndex);
        Vfx.SetFlipScreenY(false, scrVfxControl.TopCameraIndex);
        Vfx.ZoomScreen(2, 0.47f, 0.23f, scrVfxControl.TopCameraIndex);
    }

    [LevelCall]
    public void zoomout() => Vfx.ZoomBackToNormal();

    [LevelCall]
    public void WhiteKaleidoscope() => SetColors(Color.white, Color.white);

    [LevelCall]
    public void NormalKaleidoscope() => SetColors(rose, azure);

    /// <param name="mode">0 changes both colours, 1 the first, 2 the second.</param>
    [LevelCall]
    public void ColorKaleidoscope(float r, float g, float b, int mode)
    {
        var color = new Color(r, g, b);
        // Null keeps the present colour, so a mode other than 0, 1 or 2 changes nothing.
        SetColors(mode is 0 or 1 ? color : null, mode is 0 or 2 ? color : null);
    }

    [LevelCall]
    public void EnableKaleidoRot() => _kre = true;

    [LevelCall]
    public void EaseKaleidoRot()
    {
        // Starts from rest and reaches 10 degrees a second after two seconds. The speed then stays
        // at 10 even for a later EnableKaleidoRot, which doesn't set it.
        kaleidoRotSpeed = 0;
        _kre = true;
        Tween.To(() => kaleidoRotSpeed, v => kaleidoRotSpeed = v, GentleDegreesASecond, EaseSeconds, new() { target = game });
    }

    [LevelCall]
    public void DisableKaleidoRot()
    {
        // Cleared first, so that the next start begins upright instead of jumping to the old
        // angle.
        kaleidoAngle = 0;
        kaleidoRotEnabled = false;
    }

    [LevelCall]
    public void SetWaveMult(float mult)
    {
        wMult = mult;
        SetWaveMode(wMode);
    }

    [LevelCall]
    public void SetWaveMode(int waveMode)
    {
        // An unknown mode leaves the waves and the remembered mode alone.
        if (waveMode < 0 || waveMode >= waveModes.Length)
            return;
        wMode = waveMode;
        var (wave, size) = waveModes[waveMode];
        foreach (var row in (ReadOnlySpan<RowEntity?>)[oneshotRow, oneshotRowP2])
        {
            if (!row.Exists())
                continue;
            row.oneshotRowController.waveManager.waveType = wave;
            // Height and width grow alike: a multiplier of 2 with mode 2, whose size is 1.5, gives
            // 3.
            row.oneshotRowController.waveHeightMultiplier = row.oneshotRowController.waveWidthMultiplier = wMult * size;
        }
    }

    private void StartGlow()
    {
        var glow = new LoudnessGlow(this) { includesHands = true };
        // Take copes with a level that has a single row.
        glow.rows.AddRange(game.rows.Take(2));
        glow.Start();
    }

    private void SetUp()
    {
        room.kaleidoscopeMode = true;
        Vfx.spriteGlowColor = Color.white;
        Vfx.spriteGlowPower = 1;
        slowdown = scrExecuteOnHit.Add(SlowDown, HitType.Hit, persistent: true);
        scrExecuteOnUpdate.Add(Spin);
        // Goes through the property, not the field, so that the camera is also set to angle 0.
        kaleidoRotEnabled = false;
    }

    /// <param name="speed">Multiplies that of the kaleidoscope.</param>
    private static void SetPace(float visualBeat, float speed = 1)
    {
        conductor.visualBeatLengthMultiplier = visualBeat;
        SpinFaster(speed);
    }

    private static void SpinFaster(float times)
    {
        room.kaleidoscopeSpeed *= times;
        // Derived from the new speed each time, so bar 5 with factor 1 still matters: it sets the
        // rate without changing the speed.
        room.kaleidoscopeEmissionRate = room.kaleidoscopeSpeed * RibbonsPerUnit;
    }

    /// <summary>For a moment everything moves slowly. The song doesn't, so at other speeds it would be in the way.</summary>
    private void SlowDown()
    {
        if (ZVTime.speed != 1)
            return;
        // Hits may come before the last slowdown is over. The old tween is ended first, so that
        // two don't pull at the same multiplier.
        currentTween?.Kill(complete: true);
        currentTween = Tween.To(
            () => game.oneshotSlowdownMultiplier,
            game.SetSlowdown,
            gc.svt_slowDownTo,
            gc.svt_slowDownDuration,
            new()
            {
                ease = gc.svt_ease,
                target = game,
                onComplete = () => game.SetSlowdown(1),
            }
        );
    }

    private void Spin()
    {
        if (!_kre)
            return;
        // Scaled by frame time, so the pace doesn't depend on the frame rate: a full turn takes
        // 14.4 seconds at 25 degrees a second, and 36 at 10.
        kaleidoAngle += Time.deltaTime * kaleidoRotSpeed;
        Turn(kaleidoAngle);
    }

    private static void Turn(float angle) => room.kaleidoscope?.kaleidoCam.transform.angle = angle;

    private static void SetColors(Color? a, Color? b)
    {
        if (room.kaleidoscope is not { } shown)
            return;
        shown.colorA = a ?? shown.colorA;
        shown.colorB = b ?? shown.colorB;
    }

    private static void RepeatByChance(int most)
    {
        // At least once: a chance of exactly 0 would leave no picture.
        var times = Math.Max(1, MathF.Ceiling(RXRandom.Share() * most));
        // The same count goes both ways, which keeps the picture's proportions. With most at 4, a
        // share of 0.3 gives 1.2, rounded up to 2.
        Vfx.SetTileScreen(times, times, scrVfxControl.TopCameraIndex);
    }
}
