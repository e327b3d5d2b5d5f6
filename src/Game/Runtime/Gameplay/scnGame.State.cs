namespace Zomvara;

// The state of the game: waiting, playing, in a cutscene, paused, lost.
public partial class scnGame
{
    public GameState _gameState;

    /// <summary>The state at the end of the last frame.</summary>
    private GameState gameStateWatcher;

    /// <summary>While this is set, a change of state neither shows nor hides the hands.</summary>
    public bool dontLetGameStateToggleHands;

    public GameState gameState
    {
        get => _gameState;
        set
        {
            if (value == GameState.CutsceneSkippable && !editorMode && SeesStoryForTheFirstTime())
                value = GameState.Cutscene;
            _gameState = SpeedrunValues.currentGameState = value;
            if (dontLetGameStateToggleHands)
                return;
            if (value == GameState.Handmode && handControllerOnTop.lastHandAction is HandAction.Show or HandAction.Raise)
                handControllerOnTop.Show(true);
            if (value == GameState.Cutscene)
                handControllerOnTop.Show(show: false, fromCutscene: true);
        }
    }

    public void SetGameState(GameState state, float delayInCrotchets = 0)
    {
        if (delayInCrotchets == 0)
            gameState = state;
        else
            scrExecuteOnCertainBeat.Add(() => gameState = state, delayInCrotchets);
    }

    /// <summary>On a question, the button that goes back in menus is no answer.</summary>
    public override InputContext inputContext =>
        new(
            pauseMenu is not { showing: true },
            padPresses: !paused && ZVInk.mainDialogue is not { waitsForAnswer: true },
            padPauses: !paused,
            // Lessons begin without a first press.
            seatsPlayers: !startTheGameCalled || currentLevel is { levelType: LevelType.Tutorial }
        );

    public override PresencePlace presencePlace => PresencePlace.Level;

    protected override bool hasSamuraiMode => false;

    public bool startTheGameCalled => gameState != GameState.PreStart;
    public bool started => gameState >= GameState.HandmodePreCutscene;

    /// <summary>Presses count, and faces react to them.</summary>
    public bool receptive =>
        !ignoreInput
        && (beats.Count > 0 || gameState is GameState.HandmodePreCutscene or GameState.Handmode && !ZVInk.activeDialoguePresent);

    /// <summary>Nothing that the players do reaches the rows now, so a beat that they hold ends by itself.</summary>
    public bool ignoresPlayers => ignoreInput || gameState == GameState.CutsceneSkippable;

    public void ShowCutsceneBars(bool show)
    {
        if (!currentLevel.noCutsceneLetterbox)
            Vfx.ShowLetterbox(show, LetterboxHeight);
    }

    // What the player may do in this level.

    public bool levelIsSkippable =>
        currentLevel.levelType is LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene
        || currentLevel.skippable
        || debugSettings.Debug;
    public bool levelIsRestartable => currentLevel.levelType is LevelType.Regular or LevelType.Boss or LevelType.Challenge;
    public bool levelIsQuittable => currentLevel.levelType != LevelType.Cutscene;
    public bool levelHasCheckpoint => currentLevel.checkpointBarsDesc.Length > 0;
    public bool GetPassedLevelWithoutCheckpoints => levelHasCheckpoint && barToScrubTo == 0;

    // What is shown of the level.

    /// <summary>The closed curtain hides the loading, and the level waits for a first press.</summary>
    public bool showLoadingScreen =>
        currentLevel.levelType is not (LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene)
        && !currentLevel.startImmediately
        && !forceNextTimeStartImmediately
        && !(editorMode && editor.scrubbing);

    /// <summary>Pixels for each unit in the textures of the rooms. 0 stands for as many as the window has.</summary>
    public float roomScale => currentLevel.fullResolutionRenderTextures ? 0 : GC.RoomRenderTextureScale;
    public bool showMarginsNumerically => GC.d_showMarginsNumerically && !currentLevel.forceNoFrameOffsets;
    public bool showAbsoluteOffsets => GC.showAbsoluteOffsets && !currentLevel.forceNoFrameOffsets;

    /// <summary>The level belongs to a patient of the story who has never been cured.</summary>
    public bool isUncuredPatient =>
        levelSource == LevelSource.InternalPath
        && currentLevel.levelType is not (LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene)
        && LevelSelector.LevelFromString(levelIdentifier) is var level
        && GC.levelMetadata.ContainsKey(level)
        && Persistence.GetStateFromLevel(level) != LevelState.Passed;

    /// <summary>A player cannot skip a story that is still unknown.</summary>
    private bool SeesStoryForTheFirstTime() =>
        levelSource == LevelSource.InternalPath
        && currentLevel.levelType is not (LevelType.Tutorial or LevelType.Intermission or LevelType.Cutscene)
        && !currentLevel.alwaysSkippableCutscene
        && Persistence.GetStateFromLevel(LevelSelector.LevelFromString(levelIdentifier)) != LevelState.Passed
        && Persistence.GetTriesToClearLevel(levelIdentifier) < 1;

    /// <summary>The song clock jumped over the end of a dialogue that waits for the player.</summary>
    public void StopActiveDialogue()
    {
        if (ZVInk.mainDialogue is { type: ZVInkType.Active } dialogue)
            dialogue.Stop(instant: false);
    }

    /// <summary>The main dialogue goes on as if so many seconds of the sound clock had passed.</summary>
    public void FastForwardDialogue(double seconds) => ZVInk.mainDialogue?.FastForward((float)(seconds * ZVTime.speed));

    /// <summary>The song clock jumped ahead: time spans of conditions end earlier, and the dialogue goes on from a later point.</summary>
    /// <param name="moveBackBy">In seconds of the sound clock.</param>
    public virtual void MoveBackTimedActions(double moveBackBy)
    {
        if (currentLevel.data is not null)
            timedActionRunner.MoveBack(moveBackBy * ZVTime.speed);
        FastForwardDialogue(moveBackBy);
    }

    /// <summary>The song clock jumped: no room stutters any more, and those that events were moving stand where these moves end.</summary>
    public void FinishScrubbingRooms()
    {
        foreach (var room in rooms)
        {
            room.stutter.EndCurrentStutter();
            if (room.roomMovedByLevelEvent)
                room.FinishScrubbing();
        }
    }
}
