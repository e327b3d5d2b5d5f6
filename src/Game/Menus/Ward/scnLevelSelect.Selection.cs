namespace Zomvara;

// The way through the wards: from one to the next, from day to night, and where the camera looks.
public sealed partial class scnLevelSelect
{
    private const float CameraSeconds = 1;
    private const float StepSemitones = 0.5f;

    /// <summary>A click so many units beside the middle of somebody still means them.</summary>
    private const float ClickReach = 24;

    public enum Direction
    {
        Previous,
        Next,
        Up,
        Down,
    }

    public Tween? camMoveXTween;

    /// <summary>The rows of the selected lift or computer, and the chosen one.</summary>
    public IReadOnlyList<LevelSelectDestination> selectedVerticalDestinations = [];
    public int selectedVerticalIndex;
    public int lockedLevelPresses;

    /// <summary>The selected one can be changed by up and down.</summary>
    public bool arrowsShouldBeVisible;

    private readonly QuickClicks clicks = new();

    /// <summary>The click that has begun does what a press does.</summary>
    private bool clickEnters;
    private double clickBeganAt;
    private Sequence? bump;

    /// <summary>With whom the story goes on.</summary>
    private SelectableEntity? whoIsNext;

    /// <summary>The story goes on in this ward, but not on this shift.</summary>
    public bool storyIsOnOtherShift =>
        whoIsNext is SelectableCharacter patient
        && patient.group == currentWardIndex
        && patient.levels[currentDifficulty] != WardStory.levelToVisit;

    /// <summary>The left edge of the screen on the map.</summary>
    private float cameraX
    {
        get => cameraObject.transform.x;
        set => cameraObject.transform.x = value;
    }

    private bool hasDestinations => selectedEntity.id is MainElevator or BasementComputer && selectedVerticalDestinations.Count > 1;

    public void LeftArrowAction() => Go(Direction.Previous);

    public void RightArrowAction() => Go(Direction.Next);

    public void UpArrowAction() => Go(Direction.Up);

    public void DownArrowAction() => Go(Direction.Down);

    public void EnterAction()
    {
        if (!enterIsLocked && !ZVInput.isHammering)
            PerformEntityAction();
    }

    /// <summary>Selects the next one in this ward who can be selected on this shift.</summary>
    public void ChangeSelectedEntity(Direction direction, int offset = 0)
    {
        var step = direction == Direction.Next ? 1 : -1;
        var count = selectableEntities.Count;
        for (var i = 0; i < count; i++)
        {
            offset += step;
            var index = RXMath.Wrap(selectedEntityIndex + offset, count);
            if (!IsEntitySelectable(selectableEntities[index]))
                continue;
            Select(index, step * StepSemitones);
            return;
        }
    }

    /// <summary>A click on somebody selects them, and one on whoever is selected does what a press does.</summary>
    private void ClickWard(float x)
    {
        if (controlsAreLocked || dialogueIsRunning || isMobile)
            return;
        var index = EntityAt(x);
        if (index < 0)
            return;
        if (index != selectedEntityIndex)
            Select(index, 0);
        else if (clickEnters)
            EnterAction();
        else
            return;
        clicks.Note(clickBeganAt);
    }

    /// <summary>
    /// Called when a click begins. Quick clicks select one patient after the other, but open nothing: somebody may just have come under the
    /// pointer. And the second click of a double click must not hit what the first one has opened.
    /// </summary>
    private double BeginClick(float x)
    {
        clickBeganAt = Time.unscaledTime;
        if (selectedEntityIndex < 0)
            return EventSystem.DoubleClickSeconds;
        var isLocked = selectedEntity is SelectableCharacter patient && ZVUtils.Locked(patient.levels[currentDifficulty]);
        clickEnters = !clicks.goOn || EntityAt(x) == selectedEntityIndex && (isLocked || !clicks.areDouble);
        return clickEnters && !isLocked ? EventSystem.DoubleClickSeconds : clicks.secondsUntilNext;
    }

    /// <summary>The number of whoever stands there now; -1 for nobody.</summary>
    private int EntityAt(float x) =>
        selectableEntities.FindIndex(entity => IsEntitySelectable(entity) && MathF.Abs(entity.gamePosition.X - cameraX - x) < ClickReach);

    private void Select(int index, float semitones)
    {
        PlaySelectionSound(selectableEntities[index], semitones);
        lockedLevelPresses = 0;
        // Of whoever walks on quickly, a moving camera makes a flickering picture.
        MoveCamera(index, animateCamera: !Persistence.GetReducedFlash());
        UpdateUI();
    }

    /// <summary>Changes between the day shift and the night shift.</summary>
    public void ChangeDifficulty(Direction direction, bool force = false)
    {
        if (!force && !CharacterHasManyLevels())
        {
            if (storyIsOnOtherShift && !hasDestinations)
                GoToStory();
            else
                speech.SayThatThereIsNoOtherShift();
            return;
        }
        var leavesDay = !isNight;
        SetDifficulty(leavesDay ? Difficulty.Hard : Difficulty.Normal);
        LevelSelectPlaySound(leavesDay ? "sndShiftChangeToNight" : "sndShiftChangeToDay");
        Bump();
        if (!force)
            signs.Pulse(direction);
    }

    public void SetDifficulty(Difficulty difficulty)
    {
        currentDifficulty = difficulty;
        SetBackgroundAppearance(difficulty);
        UpdateUI(refreshCharacters: true);
    }

    /// <summary>Chooses another floor of the lift, or another program of the computer.</summary>
    public void ChangeVerticalDestination(Direction direction)
    {
        if (selectedEntity.id is not (MainElevator or BasementComputer))
            return;
        signs.Pulse(direction);
        var count = selectedVerticalDestinations.Count;
        var step = direction == Direction.Up ? 1 : -1;
        var index = (selectedVerticalIndex + step + count) % count;
        if (index == selectedVerticalIndex)
            return;
        selectedVerticalIndex = index;
        LevelSelectPlaySound("sndSelectObject", pitch: ZVUtils.PitchSemitonesToPercent(step * StepSemitones));
        UpdateUI();
    }

    /// <summary>Moves the camera to an entity and selects it.</summary>
    /// <param name="force">Also when it is selected already.</param>
    public void MoveCamera(int index, bool animateCamera = true, bool force = false, bool moveCamera = true, bool changeIndex = true)
    {
        if (index == selectedEntityIndex && !force)
            return;
        var entity = selectableEntities[index];
        if (changeIndex)
        {
            selectedEntityIndex = index;
            if (entity.group != currentWardIndex)
            {
                // There is nothing to see between two wards.
                animateCamera = false;
                ShowWard(entity.group);
            }
        }
        if (moveCamera)
        {
            Tweens.Kill(cameraObject.transform);
            if (animateCamera)
                camMoveXTween = cameraObject.transform.TweenLocalX(CameraXFor(entity), CameraSeconds, new() { ease = Ease.OutQuint });
            else
                cameraX = CameraXFor(entity);
        }
        MoveArrowsToEntity(entity);
    }

    /// <summary>Moves the light on the floor to an entity. Doors stand further back.</summary>
    public void MoveArrowsToEntity(SelectableEntity entity)
    {
        var isDoor = things.TryGetValue(entity, out var thing) && thing.isDoor;
        selectionLight.transform.localPosition = new(entity.gamePosition.X, isDoor ? WardLook.DoorLightY : WardLook.PatientFloor, 0);
    }

    /// <summary>Shows everything that depends on who is selected.</summary>
    /// <param name="refreshCharacters">Also makes the patients anew, after a change of the shift.</param>
    public void UpdateUI(bool refreshCharacters = false)
    {
        whoIsNext = WardStory.WhoIsNext(selectableEntities);
        ShowStoryShift();
        ShowRanksText(selectedEntityIndex);
        UpdateCharacters(isLevelUnlock: false, refreshCharacters);
        foreach (var (entity, thing) in things)
            thing.Refresh((SelectableObject)entity, entity == selectedEntity, isNight);
        dream.Follow(selectedEntity);
        UpdateMusic(selectedEntity);
    }

    private void ShowStoryShift() => signs.ShowStoryShift(storyIsOnOtherShift ? WardSpeech.ShiftName(!isNight) : "");

    /// <summary>Whether the story goes on behind a door, with a scene on the way or with somebody in one of the wards there.</summary>
    /// <param name="target">The id of the entity at which it arrives.</param>
    /// <param name="seen">The wards from which the way has come.</param>
    private bool LeadsOn(SelectableObject door, string target, ReadOnlySpan<int> seen)
    {
        if (!door.normalEnabled && !door.hardEnabled)
            return false;
        // Who sits on the stairs to Act 5 only sends the player to somebody else, so the way there isn't marked from afar.
        var isOnlyTalk = DoorEvents.BitternessWarning | (seen.Length > 1 ? DoorEvents.Act5Blockade : DoorEvents.None);
        if ((WardStory.Due(door.id, target) & ~isOnlyTalk) != 0)
            return true;
        if (GetSelectableEntity(target) is not { } arrival || seen.Contains(arrival.group))
            return false;
        int[] way = [.. seen, arrival.group];
        return whoIsNext?.group == arrival.group
            || selectableEntities.Exists(other =>
                other.group == arrival.group && other is SelectableObject { isDoor: true } next && LeadsOn(next, way)
            );
    }

    private bool LeadsOn(SelectableObject door, int[] seen) =>
        door.id == MainElevator
            ? Array.Exists(EntityTexts.Floors(), floor => LeadsOn(door, floor.targetObjectId, seen))
            : LeadsOn(door, door.destination, seen);

    public void SetDifficultyArrowsVisible(bool visible)
    {
        var canChangeShift = CharacterHasManyLevels();
        arrowsShouldBeVisible = visible && (canChangeShift || hasDestinations);
        signs.ShowArrows(visible, arrowsShouldBeVisible && mobileUI is null);
        var hasKeys = visible && mobileUI is null;
        signs.ShowKeys(hasKeys && canChangeShift, hasKeys && hasDestinations);
        mobileUI?.ShowShiftButton(visible && canChangeShift);
    }

    public void SetUIVisible(bool visible)
    {
        signs.SetVisible(visible);
        SetDifficultyArrowsVisible(visible);
    }

    public void ShowPauseMenu()
    {
        if (pauseMenu.showing)
            return;
        controlsAreLocked = true;
        pauseMenu.Show();
    }

    public void HidePauseMenu()
    {
        speech.Repeat();
        controlsAreLocked = false;
        pauseMenu.Hide();
    }

    public override void ResumeFrom(PauseMenu menu) => HidePauseMenu();

    public override void QuitFrom(PauseMenu menu)
    {
        StopAllAmbiences(PauseMenu.SceneFadeSeconds);
        MusicFadeOut(PauseMenu.SceneFadeSeconds);
        menu.FadeOut(GoToMainMenu);
    }

    /// <summary>Shows all wards by day or by night.</summary>
    public void SetBackgroundAppearance(Difficulty difficulty)
    {
        var night = difficulty == Difficulty.Hard;
        ShowSky();
        foreach (var ward in wards.Values)
            ward.SetNightMode(night);
        var isDreaming = night && !ZVUtils.Locked(Level.LuckyBreak);
        if (isDreaming)
            dreamBubble ??= LevelSelectDreamBubble.Make(wards[WardPlan.Gym].transform);
        dreamBubble?.gameObject.SetActive(isDreaming);
        signs.SetNightMode(night);
    }

    /// <param name="isLevelUnlock">Patients whose level was just opened fade into colour.</param>
    public void UpdateCharacters(bool isLevelUnlock, bool refreshCharacters)
    {
        foreach (var walker in walkingCharacters)
            walker.UpdateCharacter(selectedEntity.id, refreshCharacters, !isNight);
        foreach (var (entity, patient) in patients)
            patient.ChangeAppearance(currentDifficulty, entity == selectedEntity, halloweenMode, isLevelUnlock, refreshCharacters);
        foreach (var (entity, thing) in things)
            if (thing.isDoor && entity.group == selectedEntity.group)
                thing.Mark(LeadsOn((SelectableObject)entity, [entity.group]));
    }

    private void Go(Direction direction)
    {
        if (direction is Direction.Previous or Direction.Next)
            Act(() => ChangeSelectedEntity(direction));
        else
            Act(() => ChangeUpDown(direction));
    }

    /// <summary>Selects whom the story waits for, on the other shift.</summary>
    private void GoToStory()
    {
        MoveCamera(selectableEntities.IndexOf(whoIsNext!));
        ChangeDifficulty(Direction.Up, force: true);
    }

    private void Act(Action action)
    {
        if (controlsAreLocked)
            return;
        // Whoever moves on has seen that the talk is over.
        chosenFrom = 0;
        action();
        ZVInput.touchBlocked = true;
    }

    private void ChangeUpDown(Direction direction)
    {
        ChangeDifficulty(direction);
        ChangeVerticalDestination(direction);
    }

    /// <summary>When the ward opens, the player stands at the patient whose level was played last.</summary>
    private void SelectFirst()
    {
        firstFrame = false;
        StartFadeIn();
        justPlayedLevel = LevelSelector.LevelFromString(Persistence.GetLastPlayedLevel());
        var index = lastSceneName is GC.SceneSleevePaint or GC.SceneZirDesktop ? FromComputer() : FirstSelection();
        ShowWard(selectableEntities[index].group);
        events.TriggerSVTWindowMan();
        dream.PrepareAthleteWardTransition();
        Vfx.SetSpotlightParent(wrldCamera!.transform);
        MoveCamera(index, animateCamera: false);
        currentDifficulty = selectedPatient is null ? Difficulty.Normal : GetDifficultyFromIndex(index);
        SetBackgroundAppearance(currentDifficulty);
        UpdateMusic(selectedEntity, changedArea: true);
        WardUnlocks.UnlockNightShiftLevel(selectedPatient, justPlayedLevel);
        CheckForCutscene();
        PlaceJanitors();
        PlaceVuzuz();
        UpdateUI(refreshCharacters: true);
    }

    private int FirstSelection()
    {
        var isGone =
            justPlayedLevel == Level.GongXi && !calendar.isNewYear || justPlayedLevel == Level.Halloween && !calendar.isHalloweenWeek;
        if (justPlayedLevel is Level.None or Level.Intro || isGone || ZVUtils.Locked(justPlayedLevel))
            justPlayedLevel = FirstLevel;
        return GetCharacterIndexFromLevel(justPlayedLevel);
    }

    /// <summary>The player comes back from one of the computer's programs.</summary>
    private int FromComputer()
    {
        selectedVerticalIndex = lastSceneName == GC.SceneZirDesktop ? 1 : 0;
        return selectableEntities.FindIndex(static e => e.id == BasementComputer);
    }

    private void ShowWard(int number)
    {
        currentWardIndex = number;
        foreach (var ward in wards.Values)
            ward.gameObject.SetActive(ward.plan.Number == number);
        signs.ShowWard(number);
        ShowSky();
    }

    private void ShowSky() =>
        wrldCamera!.backgroundColor = isNight || wards[currentWardIndex].isAlwaysDark ? WardLook.NightSky : WardLook.DaySky;

    public static float CameraXFor(SelectableEntity entity) =>
        entity.group == WardPlan.Landing ? WardPlan.LandingX : entity.gamePosition.X + entity.cameraOffset.X - MenuStage.Width / 2;

    /// <summary>The ward jumps a little when the shift changes.</summary>
    private void Bump()
    {
        bump?.Kill();
        verticalMovement.localPosition = default;
        bump = Sequence.Play(s =>
            s.Append(verticalMovement.TweenLocalY(5, 0.12f, Jump())).Append(verticalMovement.TweenLocalY(1, 0.08f, Jump()))
        );

        static TweenOptions Jump() =>
            new()
            {
                ease = Ease.OutQuad,
                loops = 2,
                loop = LoopKind.Yoyo,
                snap = true,
            };
    }

    private static void PlaySelectionSound(SelectableEntity entity, float semitones)
    {
        var isDoor = entity is SelectableObject { isDoor: true };
        var sound = entity switch
        {
            SelectableCharacter => "sndSelectPatient",
            _ when isDoor => "sndSelectWard",
            SelectableObject { action: BasementComputer } => "sndSelectSleevePaint",
            SelectableObject { action: talkToJanitorId } => "sndSelectJanitor",
            SelectableObject { action: vendingMachineVuzuzActionId } => "sndSelectEvent",
            _ => "sndSelectObject",
        };
        var pitch = entity is SelectableCharacter || isDoor ? ZVUtils.PitchSemitonesToPercent(semitones) : 1;
        LevelSelectPlaySound(sound, pitch: pitch);
    }
}
