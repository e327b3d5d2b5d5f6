namespace Zomvara.Game.Tests.Rhythm;

/// <summary>
/// A gameplay scene without a level file. The test makes the beats when a bar is prepared, and moves the clock. The latency is 0.6 s, no
/// offsets are set, and sounds are only written down.
/// </summary>
public sealed class PlayedRows : IDisposable
{
    public const double Step = 1 / 120.0;
    private const string Scene = "Rhythm";

    private readonly Headless headless;

    public PlayedRows(
        float bpm = 120,
        int rows = 1,
        RowType type = RowType.Classic,
        ZVPlayer player = ZVPlayer.P1,
        bool pictures = false,
        AudioMode sound = AudioMode.NotesOnly,
        Action<LevelBase>? level = null
    )
    {
        TestGame.Level = new LevelBase();
        level?.Invoke(TestGame.Level);
        headless = new Headless(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
                start = () =>
                {
                    Conventions.ResetAll();
                    Conventions.RegisterAll();
                    ZVStartup.Setup();
                    Scenes.Register(Scene, static () => GameplayScene.Build<TestGame>());
                    Scenes.LoadNow(Scene);
                },
            },
            pictures,
            sound
        );
        ZVCalibration.latency = 0.6f;
        ZVCalibration.calibration_v = 0;
        ZVCalibration.calibration_i = 0;
        ZVCalibration.calibration_i_P2_internal = 0;
        Clock.SetBPM(bpm);
        for (var i = 0; i < rows; i++)
            Game.MakeRow(type, i, 1, Character.Samurai + i, player, player, animate: false);
        Game.gameState = GameState.Handmode;
        headless.Frame(Step);
    }

    public TestGame Game => (TestGame)scnGame.instance;
    public scrConductor Clock => scrConductor.instance;
    public double Now => Audio.Time;
    public IReadOnlyList<string> Lines => headless.Lines;

    /// <summary>The samples of the left and the right side in turn, if the test renders the sound.</summary>
    public IReadOnlyList<float> Sound => headless.Sound;

    /// <summary>Starts the bars without a song. The first bar begins after the latency.</summary>
    public void Start() => Clock.OnPreBar();

    /// <param name="firstBar">Makes the beats of the first bar.</param>
    public void Start(Action firstBar)
    {
        Game.PreBar = bar =>
        {
            if (bar == 1)
                firstBar();
        };
        Start();
    }

    public void Frame(double seconds = Step) => headless.Frame(seconds);

    public void RunTo(double time, double step = Step)
    {
        while (Now < time - 1e-9)
            Frame(Math.Min(step, time - Now));
    }

    /// <summary>Player 1 presses in the next frame, which ends at this time.</summary>
    public void PressAt(double time)
    {
        RunTo(time - Step);
        Game.PressNow = true;
        Frame(time - Now);
    }

    public void ReleaseAt(double time)
    {
        RunTo(time - Step);
        Game.ReleaseNow = true;
        Frame(time - Now);
    }

    public void Dispose() => headless.Dispose();
}

/// <summary>A gameplay scene in which the test makes the beats.</summary>
public sealed class TestGame : scnGame
{
    public static LevelBase Level = new();

    public Action<int>? PreBar;

    public Action<int>? AfterPreBar;
    public Action<int>? NewBar;
    public List<(int Bar, double Time)> Bars = [];
    public List<double> Beats = [];
    public bool PressNow;
    public bool ReleaseNow;

    protected override void OnCreate()
    {
        base.OnCreate();
        currentLevel = Level;
        MakeRooms();
    }

    /// <summary>There is no level to load.</summary>
    protected override void Load() { }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PressNow || ReleaseNow)
            UpdateGameplayInput(ZVPlayer.P1, PressNow, ReleaseNow);
        PressNow = ReleaseNow = false;
    }

    public override void OnPreBar()
    {
        if (!conductor.songStarted)
            conductor.PlayNoSong();
        PreBar?.Invoke(conductor.barNumber);
        base.OnPreBar();
        AfterPreBar?.Invoke(conductor.barNumber);
    }

    public override void OnNewBar()
    {
        base.OnNewBar();
        Bars.Add((conductor.barNumber, Audio.Time));
        NewBar?.Invoke(conductor.barNumber);
    }

    public override void OnBeat()
    {
        base.OnBeat();
        Beats.Add(Audio.Time);
    }
}
