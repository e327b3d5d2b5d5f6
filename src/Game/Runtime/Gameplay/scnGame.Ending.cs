/*
 * Takes a level from its last moment to whatever comes next. A win goes to the rank screen, or to
 * SkipLevel for levels without a rank. FailLevel silences the level through FailLevelLite, records
 * the death, and then lets the level choose between an ending of its own and LevelFailSequence.
 * The bar of the last death is static, and the deaths for each bar are kept in ZVStartup, so both
 * outlast this scene object.
 */
namespace Zomvara;

/// <summary>How a level is won, failed or skipped, and what the next try remembers.</summary>
public partial class scnGame
{
    private const string LevelMasterVolume = "LevelMasterVolume";
    /// <summary>
    /// These four are delays counted from the start of LevelFailSequence, not from one another: the
    /// heart breaks one second after the spotlight, and the encouragement comes two seconds after
    /// the failure is shown.
    /// </summary>
    private const float SpotlightAfter = 1;
    private const float HeartBreaksAfter = 2;
    private const float FailedShownAfter = 3;
    private const float EncouragedAfter = 5;

    /// <summary>The bar of the last death; 0 for none.</summary>
    public static int lastBarDiedAt;

    /// <summary>
    /// Keeps FailLevel from running twice when several hearts break. It is still false while the
    /// level's own FailLevel runs, and LevelFailSequence sets it too, as it can be called directly.
    /// </summary>
    public bool failedLevel;

    /// <summary>
    /// The debug setting makes every level skippable, whatever its type.
    /// </summary>
    public bool levelIsSkippable =>
        currentLevel.levelType is LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene
        || currentLevel.skippable
        || debugSettings.Debug;
    public bool levelHasCheckpoint => currentLevel.checkpointBarsDesc.Length > 0;
    public bool levelIsRestartable => currentLevel.levelType is LevelType.Regular or LevelType.Boss or LevelType.Challenge;
    public bool levelIsQuittable => currentLevel.levelType != LevelType.Cutscene;
    /// <summary>
    /// False for a level that has no checkpoints at all, even if it was played from the start.
    /// </summary>
    public bool GetPassedLevelWithoutCheckpoints => levelHasCheckpoint && barToScrubTo == 0;

    public void WinLevel()
    {
        if (currentLevel.levelType is LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene)
        {
            // SkipLevel does not refuse here, since these three types count as skippable.
            SkipLevel();
            return;
        }
        rankscreen.AdvanceGameover(isPlayer: false);
        if (paused)
            TogglePauseGame();
    }

    /// <summary>The player leaves the rank screen.</summary>
    public void EndLevel()
    {
        ZVUtils.SetMixerVolume(LevelMasterVolume, 1);
        // If the special route applies, it has already chosen the main menu, so the level select
        // must not follow.
        if (!CheckForSpecialRoute())
            GoToLevelSelect();
    }

    /// <summary>After the very first levels the player comes to the main menu.</summary>
    public bool CheckForSpecialRoute()
    {
        if (!goToScnMenuAfterHelpingHands || levelIdentifier != nameof(Level.HelpingHands))
            return false;
        // Cleared before leaving, so this route is taken only once for each time the flag is set.
        goToScnMenuAfterHelpingHands = false;
        GoToMainMenu();
        return true;
    }

    /// <summary>A heart broke, or the level says that it is over.</summary>
    public virtual void FailLevel(RowEntity? ent)
    {
        if (failedLevel)
            return;
        statusText.SetStatusText(ZVString.Get("status.gameOver"), null, LEDSign.StatusTextTime, narrate: true);
        foreach (var room in rooms)
            room.StopEffects();
        HideSpotlights(Vfx.oneshotSpotlights);
        visualSpeed = 0;
        FailLevelLite();
        SetSlowdown(1);
        mistakesManager.SaveMistakesData();
        AddLevelDeath();
        // True means that the level shows its own ending: then there is only a flash, and neither
        // the rank nor the timers of the usual sequence are touched.
        var handled = currentLevel.FailLevel(ent);
        if (handled)
            Vfx.Flash(scrVfxControl.AllRooms, 0.5f, 1);
        else
            LevelFailSequence(ent);
        failedLevel = true;
    }

    private static void HideSpotlights(OneshotSpotlights? spotlights)
    {
        if (!spotlights.Exists())
            return;
        spotlights.Hide(fromTop: false);
        // Both directions are hidden, as the spotlights may have come from either.
        spotlights.Hide(fromTop: true);
    }

    /// <summary>Everything falls silent; what follows is up to the level.</summary>
    public void FailLevelLite()
    {
        // What still waits for a beat or a hit is dropped first, so that it can't act on a level
        // that is over.
        conductor!.executes.Clear();
        scrVolumeTracker.ClearAll();
        StopBeats(killHalfwayPlayingSounds: true, -1);
        conductor.StopSong();
        // The loops stay in their list; only their switches go off, so OnBeat could start them
        // again.
        OffAllBeatLoops();
        SetVisualSpeed(1);
    }

    public void AddLevelDeath()
    {
        lastBarDiedAt = conductor!.barNumber;
        // Deaths are counted by level class and bar: the first one at bar 12 finds nothing, reads
        // 0 and stores 1.
        var deaths = ZVStartup.levelDeathsAtBars.GetOrAdd(currentLevel.GetType());
        deaths[lastBarDiedAt] = deaths.GetValueOrDefault(lastBarDiedAt) + 1;
        IncrementLevelTries();
    }

    /// <summary>
    /// Levels from an external path, a missing level, and types that can't be failed in earnest
    /// leave the stored number as it is.
    /// </summary>
    public void IncrementLevelTries()
    {
        if (
            levelToLoadSource == LevelSource.ExternalPath
            || currentLevel?.levelType is null or LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene
        )
            return;
        Persistence.SetTriesToClearLevel(levelIdentifier, Persistence.GetTriesToClearLevel(levelIdentifier) + 1);
    }

    public void LevelFailSequence(RowEntity? ent)
    {
        // The ranks of outside levels have a place of their own, and only full runs count there.
        if (levelToLoadSource == LevelSource.InternalPath)
            Persistence.SetLevelRank(levelIdentifier, Rank.NotFinished);
        failedLevel = true;
        Vfx.ShakeCam(30, 20, 0);
        // Without a row there is no spotlight and no breaking heart, but the texts below still
        // come at the same times.
        if (ent.Exists())
        {
            ent.character?.KeepMoving();
            // Rooms stand apart in the world, and the spotlight hangs over all of them.
            Timer.Add(
                () =>
                    Vfx.SpotlightFocusFromCenter(
                        ent.characterContainer.position.X - ent.row.room * ZVRoom.RoomsXOffset,
                        0.5f,
                        playSwitchSound: true,
                        ZVUtils.GetMixerGroup("GameplaySoundsParent"),
                        1
                    ),
                SpotlightAfter
            );
            Timer.Add(
                () =>
                {
                    ent.heart.DoFinalCrack();
                    ent.heart.transform.angle = 0;
                },
                HeartBreaksAfter
            );
        }
        Timer.Add(rankscreen.ShowLevelFailed, FailedShownAfter);
        Timer.Add(rankscreen.ShowDontGiveUp, EncouragedAfter);
        scrExecuteOnPeriodicBeat.Clear();
    }

    public void SkipLevel()
    {
        if (!levelIsSkippable)
            return;
        // The controls are blocked before the fade, because the next scene is only chosen in its
        // callback.
        BlockControls();
        pauseMenu.FadeToBlack(
            whiteFirst: true,
            () =>
            {
                // A cutscene ignores levelToSkipTo: one of them leads to HelpingHands, the others
                // to the level select. For other types, None leads to the level select.
                if (currentLevel.levelType != LevelType.Cutscene)
                {
                    if ((Level)currentLevel.levelToSkipTo != Level.None)
                        GoToLevelWithEnum((Level)currentLevel.levelToSkipTo);
                    else
                        GoToLevelSelect();
                }
                else if (levelIdentifier == "cutscene_rivar")
                    GoToLevelWithEnum(Level.HelpingHands);
                else
                    GoToLevelSelect();
            }
        );
    }

    /// <summary>
    /// Unlike SkipLevel, this neither asks whether the level may be skipped nor falls back on the
    /// level select: with None, nothing happens.
    /// </summary>
    public void GoToNextLevel()
    {
        if ((Level)currentLevel.levelToSkipTo != Level.None)
            GoToLevelWithEnum((Level)currentLevel.levelToSkipTo);
    }

    /// <summary>Who comes back flashes white, then takes the colours of all rows again.</summary>
    public IEnumerator<Wait> ReviveColorAnimation(RowEntity ent, float duration)
    {
        var look = ent.shaderData;
        Blend(Color.white, Color.white, 0.4f);
        // Slightly longer than the blend of 0.4 seconds, so full white stays for a moment. Waits
        // and tweens both use real time, so a changed game speed can't pull them apart.
        yield return Wait.RealSeconds(0.45);
        // The shared colours are read only now, so a change during the white phase is still taken
        // in.
        Blend(Vfx.globalShaderData.overlayColor, Vfx.globalShaderData.borderColor, 0.3f);
        yield return Wait.RealSeconds(0.3);
        // The row's own colours are given up only once they match the shared ones; earlier, the
        // colour would jump.
        ent.shaderDataSource = null;

        void Blend(Color overlay, Color border, float seconds)
        {
            var options = new TweenOptions
            {
                ease = Ease.Linear,
                unscaled = true,
                target = ent,
            };
            Tween.To(() => look.overlayColor, v => look.overlayColor = v, overlay, seconds, options);
            Tween.To(() => look.borderColor, v => look.borderColor = v, border, seconds, options);
        }
    }
}
