namespace Zomvara.Game.Tests.Runtime;

/// <summary>
/// Plays a level from a file or a text, without a window. The test gives the times of the presses, counted from the start of the first bar,
/// and reads hits, mistakes, rank, log, sound and pictures.
/// </summary>
public sealed class Play : IDisposable
{
    public const Key P1 = Key.Space;
    public const Key P2 = Key.F;
    private const double Step = 1.0 / 60;

    private readonly PriorityQueue<(Key Key, bool Down), double> keys = new();
    private readonly string? folder;
    private readonly int linesOfStartup;
    private double firstBar;

    /// <param name="level">A file, or the text of a level.</param>
    /// <param name="settings">What "--set" says on the command line: "switcherTwoPlayer=1".</param>
    public Play(
        string level,
        bool pictures = false,
        AudioMode sound = AudioMode.NotesOnly,
        string? dataFolder = null,
        params string[] settings
    )
        : this(GameStart.Options with { dataFolder = dataFolder }, level, pictures, sound, settings) { }

    public Play(AppOptions options, string level, bool pictures, AudioMode sound, string[] settings)
    {
        if (level.StartsWith('{'))
        {
            folder = Directory.CreateTempSubdirectory("level").FullName;
            File.WriteAllText(Path.Combine(folder, "main.zvlevel"), level);
            level = Path.Combine(folder, "main.zvlevel");
        }
        var arguments = new List<string> { "--scene", GC.SceneGame, "--set", "switcherCustomLevel=" + level };
        foreach (var setting in settings)
            arguments.AddRange(["--set", setting]);
        Game = new Headless(options with { resourceFolder = BuiltContent.Folder }, pictures, sound, [.. arguments]);
        linesOfStartup = Lines.Count;
        WaitForLevel();
    }

    public Headless Game { get; }
    public scnGame Scene => scnGame.instance;
    public scrConductor Clock => scrConductor.instance;

    /// <summary>Seconds since the start of the first bar.</summary>
    public double Now => Since(Audio.Time);

    /// <summary>Converts a time of the sound clock to seconds since the start of the first bar.</summary>
    public double Since(double clockTime) => clockTime - firstBar;

    public IReadOnlyList<OffsetType> Hits => [.. Scene.allHitOffsets.Select(static h => (OffsetType)h.offsetType)];
    public float Mistakes => Scene.mistakesManager.mistakes;
    public Rank Rank => Scene.currentLevel.GetRankFromMistakes();
    public IReadOnlyList<string> Lines => Game.Lines;

    /// <summary>The warnings and errors since the level began to load.</summary>
    public string[] Complaints => ComplaintsIn(Lines.Skip(linesOfStartup));

    public static string[] ComplaintsIn(IEnumerable<string> lines) =>
        [.. lines.Where(static l => Enum.GetNames<LogKind>().Skip(1).Any(kind => l.StartsWith(kind + ": ", StringComparison.Ordinal)))];

    /// <summary>Lines of a dialogue, the result and a game that seems to have crashed wait for a press.</summary>
    public static bool IsAsked =>
        ZVInk.mainDialogue is { isPlaying: true, type: ZVInkType.Active }
        || SpeedrunValues.currentGameState == GameState.RankShown
        || scnGame.pauseBlocked;

    /// <summary>The samples of the left and the right side in turn, if the test renders the sound.</summary>
    public IReadOnlyList<float> Sound => Game.Sound;

    /// <summary>The picture that the player sees now, with four bytes for each pixel, if the test renders pictures.</summary>
    public byte[] Picture => GraphicsDevice.ReadBack(GraphicsDevice.Finished);

    /// <summary>Waits until the first press counts, which is when the hands have come in. Some lessons begin without it.</summary>
    public bool WaitForLevel() =>
        Game.Until(
            () => Scene is { levelFinishedLoading: true } and ({ startTheGameCalled: true } or { handControllerOnTop.slidingIn: false }),
            20
        );

    /// <summary>Presses to start the level. The first bar begins one latency later, without any offset between sound and picture.</summary>
    public Play Begin()
    {
        ZVCalibration.calibration_v = 0;
        ZVCalibration.calibration_i = 0;
        ZVCalibration.calibration_i_P2_internal = 0;
        // With two players, the level starts in the frame after both keys are down.
        Key[] pressed = GC.twoPlayerMode ? [P1, P2] : [P1];
        foreach (var key in pressed)
            InputFeed.KeyDown(key);
        Frame();
        Frame();
        foreach (var key in pressed)
            InputFeed.KeyUp(key);
        Frame();
        firstBar = Clock.startOfNextBar;
        return this;
    }

    /// <summary>Presses in the first frame that reaches this time, as it would happen with a player.</summary>
    public Play PressAt(double time, double held = 0.1, Key key = Key.Space)
    {
        keys.Enqueue((key, true), time);
        keys.Enqueue((key, false), time + held);
        return this;
    }

    /// <summary>
    /// A key goes down or up at this time of the sound clock, as the player's calibration sees it. The next frame has to last until then.
    /// </summary>
    public static void Move(Key key, bool down, double clockTime)
    {
        var at = Time.realtimeSinceStartup + clockTime - Input.Lag - Audio.Time;
        if (down)
            InputFeed.KeyDown(key, at);
        else
            InputFeed.KeyUp(key, at);
    }

    public void Tap(Key key)
    {
        InputFeed.KeyDown(key);
        Frame();
        InputFeed.KeyUp(key);
        Frame();
    }

    /// <summary>Counts a player's answers to so many beats, which needn't be in the level.</summary>
    public void Answer(ZVPlayer player, OffsetType type, float beats = 1)
    {
        for (var i = 0; i < beats; i++)
        {
            if (type != OffsetType.Perfect)
                Scene.OnMistakeOrHeal(type == OffsetType.Missed ? GC.GAME_MARGIN_COUNTED : 0, currentPlayer: player);
            Scene.mistakesManager.UpdateConsecutiveMistakes(player, type);
        }
    }

    public void Frame(double seconds = Step)
    {
        while (keys.TryPeek(out var next, out var time) && time <= Now + seconds)
        {
            if (next.Down)
                InputFeed.KeyDown(next.Key);
            else
                InputFeed.KeyUp(next.Key);
            keys.Dequeue();
        }
        Game.Frame(seconds);
    }

    public void RunTo(double time)
    {
        while (Now < time - 1e-9)
            Frame(Math.Min(Step, time - Now));
    }

    /// <summary>False if it took longer than allowed.</summary>
    public bool Until(Func<bool> condition, double mostSeconds = 300)
    {
        for (var t = 0.0; t < mostSeconds && !condition(); t += Step)
            Frame();
        return condition();
    }

    public void Dispose()
    {
        Game.Dispose();
        if (folder is not null)
            Headless.DeleteFolder(folder);
    }
}
