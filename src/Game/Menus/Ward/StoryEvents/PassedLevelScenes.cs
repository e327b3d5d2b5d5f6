namespace Zomvara;

/// <summary>What follows when the player comes back from a patient who has just been cured: thanks, and the way to the next one.</summary>
public sealed class PassedLevelScenes(scnLevelSelect scene) : ZVClass
{
    private const string File = scnLevelSelect.LevelSelectDialogueFile;

    /// <summary>Nobody speaks before the ward can be seen.</summary>
    public const float FadeInSeconds = 1.2f;

    /// <summary>After these levels the dialogue itself leads on, and gives the controls back at its end.</summary>
    private static readonly Level[] goesOnByDialogue = [Level.InsomniacHard, Level.Diduza];

    /// <summary>These patients speak where they stand, and nobody else is introduced.</summary>
    private static readonly Level[] staysInPlace =
    [
        Level.OrientalInsomniac,
        Level.InsomniacHard,
        Level.Boss2,
        Level.Diduza,
        Level.AthleteFinale,
        Level.Blurred,
        Level.Montage2,
    ];

    /// <summary>What the dialogues know about how the level went.</summary>
    public static Dictionary<string, object> GetStoryVariables() =>
        new()
        {
            ["feedback"] = MistakesManager.mistakeOffsetType.ToString(),
            ["mistakeCount"] = (int)MathF.Round(Persistence.GetMistakeCount()),
            ["stairsWereTaken"] = Persistence.GetPlayedPreAct5Cutscene(),
            ["vuzuzIsAway"] = WardStory.vuzuzIsAwayFromHospital,
        };

    public IEnumerator<Wait> LevelJustPassedSequenceCo(SelectableCharacter patient)
    {
        var level = scene.justPlayedLevel;
        var isNight = scene.isNight;
        scene.SetUIVisible(false);
        yield return Wait.RealSeconds(FadeInSeconds);
        var door = level switch
        {
            Level.OrientalInsomniac => "GoToSVTWard",
            Level.InsomniacHard => "GoToAthleteWard",
            Level.AthleteFinale => scnLevelSelect.MainElevator,
            Level.Montage2 => "GoToArtRoom",
            _ => null,
        };
        if (door is not null)
            scene.UnlockEntrance(door);
        if (level == Level.DistantDuet)
            scene.Reveal("3-X");
        if (!isNight && !staysInPlace.Contains(level))
        {
            yield return Run(PlaceToPlaceTransitionCo(patient, level));
            yield break;
        }
        yield return Run(SinglePlaceTransitionCo(level, focus: level is Level.OrientalInsomniac or Level.Boss2));
        WardStory.OpenAfterPass(patient, level, scene.currentDifficulty);
        scene.UpdateCharacters(isLevelUnlock: true, refreshCharacters: false);
        if (level == Level.Montage2)
            yield return Run(GoHomeCo());
    }

    /// <summary>The first time in the ward: somebody is about to sneeze.</summary>
    public IEnumerator<Wait> IntroTransitionCo()
    {
        scene.controlsAreLocked = scene.dialogueIsRunning = true;
        scene.SetUIVisible(false);
        yield return Wait.RealSeconds(FadeInSeconds);
        Vfx.SpotlightFocusIn(scene.selectedEntity.gamePosition.X, animated: false, brightMode: false, playSound: false, 1, 0.5f, Group);
        yield return Say("OpeningCredsIntro");
        WardUnlocks.Open(Level.OrientalTechno);
        scene.FocusSpotlight(playSwitchSound: true);
        scene.UpdateCharacters(isLevelUnlock: true, refreshCharacters: false);
        scnLevelSelect.OpenSpotlight();
        scene.EndStoryScene();
    }

    /// <summary>The player left while a new patient spoke, and has come back.</summary>
    public IEnumerator<Wait> ReturnToIntroductionCo(Level level)
    {
        scene.controlsAreLocked = scene.dialogueIsRunning = true;
        scene.SetUIVisible(false);
        yield return Wait.RealSeconds(FadeInSeconds);
        yield return Run(IntroduceCo(level));
    }

    private static AudioGroup? Group => ZVUtils.GetMixerGroup(MixerPath.StoryLevelSelect);

    private IEnumerator<Wait> SinglePlaceTransitionCo(Level level, bool focus)
    {
        Darken(playSwitchSound: false);
        if (focus)
            scene.FocusSpotlight(playSwitchSound: false);
        yield return Say($"Level_{level}_Passed");
        ClearTint();
        if (focus)
            scnLevelSelect.OpenSpotlight();
        if (goesOnByDialogue.Contains(level))
        {
            scene.controlsAreLocked = true;
            yield break;
        }
        yield return Wait.Seconds(0.5);
        scene.SetUIVisible(level != Level.Montage2);
        scene.controlsAreLocked = false;
        scene.UpdateUI();
    }

    private IEnumerator<Wait> PlaceToPlaceTransitionCo(SelectableCharacter patient, Level level)
    {
        Darken(playSwitchSound: false);
        scene.FocusSpotlight(playSwitchSound: false);
        scene.dialogueIsRunning = true;
        var cutscene = WardStory.CutsceneAfter(level);
        if (!Persistence.GetPlayedPassedLevelCutscene())
        {
            yield return Say($"Level_{level}_Passed");
            if (scnLevelSelect.HasCutscene(cutscene))
            {
                scene.controlsAreLocked = true;
                yield return Wait.For(scene.StartFadeOut());
                WardStory.BeginCutsceneAfter(level);
                scnLevelSelect.PlayCutscene(cutscene);
                yield break;
            }
        }
        if (scene.isInDream)
        {
            // It bursts in full light, before anybody else is introduced.
            ClearTint();
            scnLevelSelect.OpenSpotlight();
            yield return Wait.Seconds(AthleteDream.BurstSeconds);
        }
        yield return Wait.Seconds(0.5);
        yield return Run(PlaceToPlaceTransitionPart2Co(patient, level));
    }

    /// <summary>What the cure leads to.</summary>
    private IEnumerator<Wait> PlaceToPlaceTransitionPart2Co(SelectableCharacter patient, Level level)
    {
        var next = patient.unlocks.FirstOrDefault(Level.None);
        // The Watchman waits for the way home from the desert.
        var introduced = next == Level.InsomniacHard ? Level.None : next;
        if (next != Level.None)
            Persistence.SetPlayedPassedLevelCutscene(value: false);
        WardStory.OpenAfterPass(patient, level, scene.currentDifficulty, introduced);
        if (introduced != Level.None)
        {
            yield return Run(IntroduceCo(introduced));
            yield break;
        }
        if (next != Level.None)
        {
            scene.UpdateCharacters(isLevelUnlock: true, refreshCharacters: false);
            yield return Wait.Seconds(1);
        }
        yield return Run(GiveControlsBackCo());
    }

    /// <summary>The camera goes on to a new patient, who introduces themself.</summary>
    private IEnumerator<Wait> IntroduceCo(Level level)
    {
        Darken(playSwitchSound: true);
        scene.MoveCamera(scene.GetCharacterIndexFromLevel(level));
        scene.UpdateCharacters(isLevelUnlock: true, refreshCharacters: false);
        yield return Wait.Seconds(1);
        scene.FocusSpotlight(playSwitchSound: true);
        yield return Wait.Seconds(1);
        yield return Say($"Level_{level}_New");
        Persistence.EndScene();
        yield return Run(GiveControlsBackCo());
    }

    private IEnumerator<Wait> GiveControlsBackCo()
    {
        ClearTint();
        scnLevelSelect.OpenSpotlight();
        scene.SetUIVisible(true);
        scene.UpdateUI();
        yield return Wait.Seconds(0.5);
        scene.controlsAreLocked = scene.dialogueIsRunning = false;
    }

    /// <summary>After the last level the player is wheeled to the door.</summary>
    private IEnumerator<Wait> GoHomeCo()
    {
        scene.controlsAreLocked = true;
        yield return Wait.RealSeconds(0.5);
        Vfx.FadeOut(0.5f, scrVfxControl.TopCameraIndex);
        yield return Wait.RealSeconds(0.5);
        scnLevelSelect.PlayCutscene(WardStory.WayHome);
    }

    private Wait Run(IEnumerator<Wait> steps) => Wait.For(scene.StartRoutine(steps));

    private Wait Say(string knot) => Run(ink.RunAndWait(File, knot, null, GetStoryVariables()));

    private static void Darken(bool playSwitchSound) => Vfx.SpotlightInstantOff(darkenScene: true, playSwitchSound, noSound: false);

    private static void ClearTint()
    {
        Vfx.matrixMode = true;
        Vfx.matrixModeColor = Color.clear;
    }
}
