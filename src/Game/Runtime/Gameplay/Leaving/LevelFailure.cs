namespace Zomvara;

/// <summary>Ends a level that the player has lost, and remembers where.</summary>
public sealed class LevelFailure(scnGame scene) : ZVClass
{
    // Seconds after the heart broke.
    private const float SpotlightAfter = 1;
    private const float FinalCrackAfter = 2;
    private const float FailedTextAfter = 3;
    private const float EncouragementAfter = 5;

    /// <summary>The level is lost: its bars do nothing any more.</summary>
    public bool hasFailed;

    /// <param name="patient">The row whose heart broke; null when the level itself decided that it is lost.</param>
    public void Fail(RowEntity? patient)
    {
        if (hasFailed || scene.isJumpingToCheckpoint)
            return;
        var gameOver = ZVString.Get("status.gameOver");
        scene.statusText.SetStatusText(gameOver, null, LEDSign.StatusTextTime);
        // Whatever is still to be said about the level doesn't matter any more.
        Narration.Say(gameOver, NarrationCategory.Notification, flipCategoryQueueBehaviour: true);
        if (!scene.currentLevel.dontKillWindowDanceOnGameOverUntilExit)
            scene.windowChoreographer?.Cancel();
        foreach (var room in scene.rooms)
            room.StopEffects();
        HideSpotlights(Vfx.oneshotSpotlights);
        // The heart of another patient may still be in danger.
        Vfx.ShowLowHealth(false);
        scene.visualSpeed = 0;
        StopEverything();
        scene.SetSlowdown(1);
        NoteDefeat();
        scene.pauseMenu.EndHiding();
        var levelShowsItself = scene.currentLevel.FailLevel(patient);
        if (levelShowsItself)
            Vfx.Flash(scrVfxControl.AllRooms, 0.5f, 1);
        else
            ShowGameOver(patient);
        hasFailed = true;
    }

    /// <summary>Stops the songs, all beats and all scheduled actions.</summary>
    public void StopEverything()
    {
        conductor.executes.Clear();
        scrVolumeTracker.ClearAll();
        scene.StopBeats(killHalfwayPlayingSounds: true, -1);
        scene.currentLevel.FadeOutMusic(0);
        scene.OffAllBeatLoops();
        scene.SetVisualSpeed(1);
    }

    /// <summary>Keeps where and how the players lost. Zir's advice depends on it, too.</summary>
    public void NoteDefeat()
    {
        scene.mistakesManager.SaveMistakesData();
        AddLevelDeath();
        if (scene.changesStory)
            PlayerAdvice.NoteResult(scene.levelIdentifier, isCured: false);
    }

    public void AddLevelDeath()
    {
        var bar = conductor.barNumber;
        // A player's level that already leads to one of the story must not choose the checkpoint there.
        if (scnGame.levelToLoadSource == scene.levelSource)
            scnGame.lastBarDiedAt = bar;
        var deaths = ZVStartup.levelDeathsAtBars.GetOrAdd(scene.currentLevel.GetType());
        deaths[bar] = deaths.GetValueOrDefault(bar) + 1;
        IncrementLevelTries();
    }

    public void IncrementLevelTries()
    {
        if (
            scene.levelSource == LevelSource.ExternalPath
            || scene.isVisit
            || scene.currentLevel?.levelType is null or LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene
        )
            return;
        Persistence.SetTriesToClearLevel(scene.levelIdentifier, Persistence.GetTriesToClearLevel(scene.levelIdentifier) + 1);
    }

    /// <summary>A spotlight falls on the patient, the heart breaks for good, and the rank screen takes over.</summary>
    public void ShowGameOver(RowEntity? patient)
    {
        SaveRank(scene.levelIdentifier);
        hasFailed = true;
        Vfx.ShakeCam(30, 20, 0);
        if (patient.Exists())
        {
            patient.character?.KeepMoving();
            LevelBase.AfterInLevel(SpotlightAfter, () => PointSpotlightAt(patient));
            LevelBase.AfterInLevel(FinalCrackAfter, () => Break(patient));
        }
        LevelBase.AfterInLevel(FailedTextAfter, scene.rankscreen.ShowLevelFailed);
        LevelBase.AfterInLevel(EncouragementAfter, scene.rankscreen.ShowDontGiveUp);
        scrExecuteOnPeriodicBeat.Clear();
    }

    /// <summary>The level was played, and not finished. Those of other players have their ranks elsewhere, where only complete runs count.</summary>
    public static void SaveRank(string level)
    {
        if (game.changesStory)
            Persistence.SetLevelRank(level, Rank.NotFinished);
    }

    /// <summary>The patient's heart breaks for good.</summary>
    public static void Break(RowEntity patient)
    {
        patient.heart.DoFinalCrack();
        patient.heart.transform.angle = 0;
    }

    private static void HideSpotlights(OneshotSpotlights? spotlights)
    {
        if (!spotlights.Exists())
            return;
        spotlights.Hide(fromTop: false);
        spotlights.Hide(fromTop: true);
    }

    private static void PointSpotlightAt(RowEntity patient)
    {
        var x = ZVRoom.XInPicture(patient.characterContainer, patient.row.room);
        Vfx.SpotlightFocusFromCenter(x, 0.5f, playSwitchSound: true, ZVUtils.GetMixerGroup("GameplaySoundsParent"), 1);
    }
}
