using Zomvara.Engine;

namespace Zomvara;

/// <summary>The scene in which a level plays.</summary>
public partial class scnGame : scnBase
{
    public new static scnGame instance => (scnBase.instance as scnGame)!;

    public static bool goToScnMenuAfterHelpingHands;
    public static bool pauseBlocked;

    /// <summary>Every press is a tap: the second one ends a hold. The drum needs that too.</summary>
    public static bool tapsOnly, drumMode;
    public static LevelSource levelToLoadSource;

    /// <summary>The speed that the player chose; 1 is normal.</summary>
    public static float levelSpeed = 1;

    /// <summary>The next duet is sung by dogs.</summary>
    public static bool loadDogMode;

    public LevelBase currentLevel = null!;
    public string levelIdentifier = "";
    public GameState _gameState;
    public GameState gameState { get => _gameState; set => _gameState = value; }
    public bool ignoreInput;
    public bool paused;
    public bool failedLevel;

    /// <summary>Rows count aloud, in the nurse's voice.</summary>
    public bool nurseCount;

    /// <summary>Seconds that the button is held to skip a cutscene.</summary>
    public float HoldDurationToSkipCutscene = 0.6f;
    public bool windowDancing;
    public ZVRoom[] rooms = [];
    public ZVWaveAnimation animationRush = new();
    public PauseMenu? pauseMenu;

    /// <summary>On phones: the fingers that press for the left and the right half of the screen, -1 for none.</summary>
    public int leftFinger = -1, rightFinger = -1;

    public bool started => gameState >= GameState.HandmodePreCutscene;

    /// <summary>Presses and faces count now.</summary>
    public bool receptive => !ignoreInput && (beats.Count > 0 || gameState is GameState.HandmodePreCutscene or GameState.Handmode);

    public bool showMarginsNumerically => GC.d_showMarginsNumerically && !currentLevel.forceNoFrameOffsets;

    private static void ResetStatics()
    {
        goToScnMenuAfterHelpingHands = pauseBlocked = tapsOnly = drumMode = loadDogMode = false;
        (levelToLoadSource, levelSpeed) = (LevelSource.InternalPath, 1);
        (p1DefibMode, p2DefibMode) = (DefibMode.Normal, DefibMode.Normal);
        (p1HitTimes, p2HitTimes) = ([], []);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        scnBase.instance = this;
    }

    public override void OnPreBar()
    {
        base.OnPreBar();
        foreach (var loop in beatLoops.ToArray()) loop.Cycle();
        if (!currentLevel.pauseOn7thBeat) return;
        conductor.PlayBeatInCrotchets("sndClickEcho", PauseBeat, 1, ZVUtils.GetMixerGroup(MixerPath.Cuesounds));
        conductor.PlayBeatInCrotchets("sndClickEcho", PauseBeat + 1, 1, ZVUtils.GetMixerGroup(MixerPath.Cuesounds));
    }

    public virtual void FailLevel(RowEntity? ent) => failedLevel = true;

    /// <summary>The players changed sides: marks and hands follow.</summary>
    public virtual void SwitchPlayers() { }

    public virtual void LoadPlayerHandPopSounds() { }

    /// <summary>The dialogue that runs is over: the clock jumps.</summary>
    public virtual void StopActiveDialogue() { }

    /// <summary>The main dialogue goes on as if so many seconds had passed.</summary>
    public virtual void FastForwardDialogue(double seconds) { }

    /// <summary>The conditional windows of events end that much earlier.</summary>
    public virtual void MoveBackTimedActions(double seconds) { }

    public virtual void FinishScrubbingRooms() { }

    /// <summary>Height of a dancing window as a share of the picture; 1 for the whole.</summary>
    public virtual float WindowScale(int windowIndex) => 1;

    /// <summary>Dancing windows flash by themselves; says whether any did.</summary>
    protected virtual bool FlashWindowBorders(Color color, float seconds, Row? source) => false;
}
