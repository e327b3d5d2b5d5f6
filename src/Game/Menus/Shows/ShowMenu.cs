namespace Zomvara;

/// <summary>
/// What the menus of shows share: the keys of two players who stand side by side, how a level starts, and keys for the developers at the
/// stand.
/// </summary>
public abstract class ShowMenu : scnBase
{
    public const string PlayerSwapKey = "PlayerSwap";
    public const string JoyconXFlipKey = "JoyconXFlip";
    protected const string Sounds = MixerPath.StoryLevelSelect;
    private const string SecretStory = "diaExpoLevelSelect";
    private const float QuietVolume = 0.05f;
    private const int LevelsOfKey2 = 4;

    public ShowStage stage = null!;

    /// <summary>A move, a level's start or a dialogue blocks the players' input.</summary>
    public bool isTransitioning;

    public override PresencePlace presencePlace => PresencePlace.LevelSelect;
    public override bool dialogueIsPlaying => ink is { isPlaying: true };

    /// <summary>The levels on which the developers' keys work.</summary>
    protected abstract LevelRow developersRow { get; }

    /// <summary>Whether the lesson before a level is looked for.</summary>
    protected abstract bool findsLessons { get; }

    protected static T MakeScene<T>(string name)
        where T : ShowMenu, new()
    {
        var scene = MenuStage.Make<T>(name, Color.black, out var manager);
        scene.stage = ShowStage.Make(scene);
        manager.inkDialogue = ZVInk.Make(MenuStage.MakeCanvas(scene, "Dialogue", order: 15));
        return scene;
    }

    protected override void OnStart()
    {
        base.OnStart();
        ApplyPlayerSchemes();
        conductor.crotchetsPerBar = 4;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!DebugSettings.instance.Debug)
            return;
        ReadDeveloperKeys();
        ShowGUIText($"screen.fullscreen: {App.window is { fullScreen: true }}\nscreen.fullscreenMode: {App.window?.mode}\n");
    }

    public override void OnBeat()
    {
        base.OnBeat();
        stage.OnBeat((int)conductor.currentBeat % 2 == 0);
    }

    /// <summary>Starts an entry of the lists.</summary>
    public void GoToLevelTrigger(ShowEntry entry)
    {
        if (!isTransitioning)
            StartRoutine(Launch(entry));
    }

    /// <summary>What begins when a level is chosen: for some, their lesson.</summary>
    protected virtual string FirstPartOf(string level) => level == nameof(Level.Boss2) ? nameof(Level.Tutorial_Boss2) : level;

    /// <summary>Player 1 has the keys at the right, or those at the left if the players swapped places.</summary>
    protected static void ApplyPlayerSchemes()
    {
        if (ZVInput.actuallySwapped != ZVInput.switchJoyConPlayers)
            ZVInput.SwapP1AndP2Controls(changePersistence: false);
    }

    /// <summary>Selects the neighbour on the side that the player pressed.</summary>
    protected static void SelectNeighbour(LevelRow row)
    {
        PlaySound("sndMenuSquelch", 1, ZVUtils.GetMixerGroup(Sounds));
        row.Step(ZVInput.leftPress ? -1 : 1);
    }

    private IEnumerator<Wait> Launch(ShowEntry entry)
    {
        isTransitioning = true;
        PlaySound("sndMenuSelect", 1, ZVUtils.GetMixerGroup(Sounds));
        stage.FadeFrom(Color.white, 0.45f);
        yield return Wait.Seconds(0.5f);
        stage.FadeToBlack(1);
        yield return Wait.Seconds(2);
        if (entry.Id == ShowEntry.SleevePaint)
            GoToSleevePaint();
        else if (entry.Id == ShowEntry.RozezoZideruzedori)
            GoToRozezoZideruzedori();
        else
            GoToLevel(FirstPartOf(entry.Level.ToString()), loadGameScene: true, findsLessons);
    }

    // For developers

    private void ReadDeveloperKeys()
    {
        if (ZVInput.controlIsPressed)
        {
            ReadDeveloperShortcuts();
            return;
        }
        if (ZVInput.key1)
        {
            Persistence.DeleteRankLevelData();
            GoToScene(currentSceneName);
        }
        else if (ZVInput.key2)
            GiveRanks(Rank.A, developersRow.entries.Take(LevelsOfKey2));
        else if (ZVInput.key3)
            GiveRanks(Rank.S, developersRow.entries);
        else if (Engine.Input.GetKeyDown(Key.Digit4))
            PlayRivarDialogue();
        else if (Engine.Input.GetKeyDown(Key.Digit5))
        {
            scnGame.loadDogMode = true;
            GoToLevelTrigger(developersRow.entries[developersRow.IndexOf(nameof(Level.Diduza))]);
        }
    }

    private static void ReadDeveloperShortcuts()
    {
        var shift = Engine.Input.GetKey(Key.LeftShift);
        if (shift && Engine.Input.GetKeyDown(Key.M))
            Audio.Volume = QuietVolume;
        else if (shift && Engine.Input.GetKeyDown(Key.E))
            GoToLevelEditor();
        else if (Engine.Input.GetKeyDown(Key.J))
            Preferences.SetInt(JoyconXFlipKey, -Preferences.GetInt(JoyconXFlipKey, 1));
        else if (Engine.Input.GetKeyDown(Key.K))
        {
            Preferences.SetInt(PlayerSwapKey, 1 - Preferences.GetInt(PlayerSwapKey));
            ApplyPlayerSchemes();
        }
    }

    private static void GiveRanks(int rank, IEnumerable<ShowEntry> entries)
    {
        foreach (var entry in entries)
            Persistence.SetLevelRank(entry.Level, new Rank(rank), force: true);
        GoToScene(currentSceneName);
    }

    /// <summary>Rivar has found something out about whoever stands at the stand.</summary>
    private void PlayRivarDialogue()
    {
        if (isTransitioning)
            return;
        isTransitioning = true;
        var name = ZVRichPresence.UserName is { Length: > 0 } known ? known : Environment.UserName;
        Tween.Call(
            1,
            () => ink.Run(SecretStory, "Secret", () => isTransitioning = false, new() { ["username"] = name }),
            new() { unscaled = true, target = this }
        );
    }
}
