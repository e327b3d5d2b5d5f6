namespace Zomvara;

// What happens when the player chooses somebody or something.
public sealed partial class scnLevelSelect
{
    private const float DetailsAside = 90;
    private const float DetailsSeconds = 0.5f;
    private const float DetailsLightSeconds = 0.4f;
    private const float SecondsAfterTalk = 0.8f;
    private const float SecondsAfterThanks = 1;
    private const float SecondsBetweenQuickPresses = 0.35f;

    /// <summary>From then on, a press chooses whoever is selected.</summary>
    private double chosenFrom;

    /// <summary>Until then, presses do nothing, however many they are.</summary>
    private double answersFrom;

    /// <summary>Builds and shows the text of an entity, and has it read aloud.</summary>
    public void ShowRanksText(int index)
    {
        var entity = selectableEntities[index];
        var text = TextOf(entity);
        signs.ShowText(text);
        signs.ChangeArrowsOutline(WardLook.ArrowRimOf(entity, currentDifficulty));
        if (entity is SelectableCharacter patient && patient.levels[currentDifficulty] == Level.Diduza)
            events.CastShadow(entity);
        SetDifficultyArrowsVisible(signs.isShown);
        speech.Say(text.Message);
    }

    public void PerformEntityAction()
    {
        // A press that reads on in a dialogue chooses nobody, nor do those with which somebody quickly goes on pressing after its end.
        if (dialogueIsRunning || dialogueIsPlaying)
            chosenFrom = Math.Max(chosenFrom, Time.unscaledTime + SecondsAfterTalk);
        else if (Time.unscaledTime < chosenFrom)
            chosenFrom = Math.Max(chosenFrom, Time.unscaledTime + SecondsBetweenQuickPresses);
        else if (!controlsAreLocked && selectedEntityIndex >= 0 && Time.unscaledTime >= answersFrom)
            actions.Perform(selectedEntity);
    }

    /// <summary>Behind a door, the way back is selected. Whoever still presses on arrival doesn't want to leave again.</summary>
    public void KeepFromTurningBack() => chosenFrom = Math.Max(chosenFrom, Time.unscaledTime + SecondsBetweenQuickPresses);

    /// <summary>
    /// Some talks end long before the signs of the ward come back. Whoever presses once more meanwhile, or just then, takes the talk for
    /// unfinished. That is so above all while a patient gives thanks: nobody wants to cure them again at once.
    /// </summary>
    private void KeepChoosingOff()
    {
        if (!dialogueIsPlaying && (signs.isShown || Time.unscaledTime >= chosenFrom))
            return;
        var isCured = selectedPatient is { } patient && ZVUtils.Passed(patient.levels[currentDifficulty]);
        chosenFrom = Time.unscaledTime + (isCured ? SecondsAfterThanks : SecondsAfterTalk);
    }

    /// <summary>Opens the details of a patient. The ward moves aside for them.</summary>
    public void SelectCharacter(SelectableCharacter patient, Difficulty difficulty)
    {
        controlsAreLocked = true;
        LevelSelectPlaySound("sndPagerOpen");
        var aside = patient.leftPager ? -DetailsAside : DetailsAside;
        if (!patient.skipCamAnimOnSelect)
        {
            Tweens.Kill(cameraObject.transform);
            var x = patient.gamePosition.X + aside - MenuStage.Width / 2;
            camMoveXTween = cameraObject.transform.TweenLocalX(x, DetailsSeconds, new() { ease = Ease.OutQuad });
        }
        LightPatientBeside(patient.skipCamAnimOnSelect ? patient.cameraOffset.X : aside);
        SetUIVisible(false);
        var level = patient.levels[difficulty];
        var players = level switch
        {
            Level.AthleteTherapy => LevelPlayMode.OnePlayerOnly,
            Level.RozezoZideruzedori => LevelPlayMode.TwoPlayerOnly,
            _ => LevelPlayMode.BothModes,
        };
        heartMonitor.Show(patient, LevelSpeed.Normal, difficulty, players);
        var portraits = difficulty == Difficulty.Hard ? patient.portraitsHard : patient.portraitsNormal;
        patientQuote.Show(QuoteOf(level), portraits.FirstOrDefault(Character.None));
        partnerLink.Show(patient.levels[Difficulty.Normal]);
    }

    public string QuoteOf(Level level)
    {
        if (level == Level.Diduza && WardStory.vuzuzIsAwayFromHospital)
            return "";
        var state = ZVUtils.Passed(level) ? "passed" : "notPassed";
        var speaker = level == Level.HelpingHands && WardStory.vuzuzHasFlown ? "vuzuzLeaves" : "patient";
        var quote = ZVString.GetWithCheck($"levelSelect.{level}.{speaker}.{state}", out var exists);
        return exists ? quote : "";
    }

    void IDetailsOwner.GoToLevel(string level) => GoToLevelSequence(level);

    void IDetailsOwner.CloseDetails() => CloseDetails();

    /// <summary>The player goes back from the details of a patient to the ward.</summary>
    private void CloseDetails()
    {
        LevelSelectPlaySound("sndPagerClose");
        Tweens.Kill(cameraObject.transform);
        camMoveXTween = cameraObject.transform.TweenLocalX(CameraXFor(selectedEntity), DetailsSeconds, new() { ease = Ease.OutQuad });
        patientQuote.Hide();
        partnerLink.Hide();
        Vfx.SpotlightOpenAllTheWay(1, playSwitchSound: false, ZVUtils.GetMixerGroup(MixerPath.StoryLevelSelect));
        heartMonitor.Hide(GiveControlsBack);
        // The signs come back in a moment, and the voice already tells what they will show.
        arrowsShouldBeVisible = CharacterHasManyLevels() || hasDestinations;
        speech.Repeat();
    }

    /// <summary>The light hangs on the camera, which is about to move: the patient will stand so far beside its middle.</summary>
    private void LightPatientBeside(float aside) =>
        Vfx.SpotlightFocusIn(
            wrldCamera!.transform.position.X - aside,
            animated: true,
            brightMode: false,
            playSound: false,
            DetailsLightSeconds,
            SpotlightAlpha,
            ZVUtils.GetMixerGroup(MixerPath.StoryLevelSelect)
        );

    /// <summary>The sign's text, and what is read aloud. Whoever only hears the ward can't see the cards that mark the story's way.</summary>
    private EntityText TextOf(SelectableEntity entity)
    {
        var text = PrintedTextOf(entity);
        return IsOnStorysWay(entity) ? text with { Message = EntityTexts.OfStory(text.Message) } : text;
    }

    private bool IsOnStorysWay(SelectableEntity entity) =>
        entity switch
        {
            SelectableCharacter => entity == whoIsNext && !storyIsOnOtherShift,
            // The text of the lift names the floor.
            SelectableObject { isDoor: true, id: not MainElevator } door => LeadsOn(door, door.destination, [door.group]),
            _ => false,
        };

    private EntityText PrintedTextOf(SelectableEntity entity)
    {
        if (entity is SelectableCharacter patient)
            return EntityTexts.OfPatient(patient, currentDifficulty);
        if (entity.id == BasementComputer)
        {
            selectedVerticalDestinations = EntityTexts.Programs();
            selectedVerticalIndex = Math.Min(selectedVerticalIndex, selectedVerticalDestinations.Count - 1);
            return EntityTexts.OfProgram(selectedVerticalDestinations[selectedVerticalIndex]);
        }
        if (entity.id == MainElevator)
        {
            var floors = EntityTexts.Floors();
            selectedVerticalDestinations = floors;
            selectedVerticalIndex = Math.Min(selectedVerticalIndex, selectedVerticalDestinations.Count - 1);
            var story = Array.FindIndex(floors, floor => LeadsOn((SelectableObject)entity, floor.targetObjectId, [entity.group]));
            return EntityTexts.OfFloors(floors, selectedVerticalIndex, story);
        }
        return EntityTexts.OfObject((SelectableObject)entity, currentDifficulty);
    }
}
