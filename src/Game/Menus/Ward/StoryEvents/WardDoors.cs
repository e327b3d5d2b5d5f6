/*
 * Takes the player from one door to another and fits the story into the journey. GoThrough asks
 * WardStory which events are due, then gives DoTransition two callbacks: Arrive changes the ward
 * once the picture is covered, and Finish hands back the controls when it has mostly opened. The
 * same flags choose the music fade, a forced wipe and the dialogue. TurnBack uses DoTransition
 * with callbacks of its own. With fast menus both callbacks run inside the call, so whatever they
 * read must be set beforehand.
 */
namespace Zomvara;

/// <summary>The way through a door: a wipe closes in on it and opens out from where the player arrives. Some ways are long enough for a story.</summary>
public sealed class WardDoors(scnLevelSelect scene) : ZVClass
{
    private const DoorEvents Cutscenes = DoorEvents.PostAct2 | DoorEvents.PostAct3 | DoorEvents.PreAct6 | DoorEvents.Rooftop;
    private const DoorEvents WithoutMusic = Cutscenes | DoorEvents.PostAct4 | DoorEvents.PreBitterness;
    /// <summary>
    /// Finish leaves the controls locked for these, because a dialogue follows. A flag added here
    /// needs its own path that gives them back, as ShowDuet does.
    /// </summary>
    private const DoorEvents KeepControls =
        DoorEvents.PostAct4 | DoorEvents.PreBitterness | DoorEvents.VododiDuetIntroduction | DoorEvents.BitternessWarning;
    /// <summary>
    /// Counted from the start of the wipe, in closing times: if closing takes 1 s, arrival comes at
    /// 1 s and Finish at 1.85 s.
    /// </summary>
    private const float UncoverShare = 1.85f;
    private const float EggSeconds = 0.5f;

    /// <summary>Behind these doors it is always day.</summary>
    private static readonly string[] dayDoors = ["GoToArtRoom", "GoToZivuZoroRoom", "GoToBasement"];

    private float wipeSeconds => scene.transitionAnimation.transitionDuration;
    private static bool isFast => Persistence.GetFastMenu() || DebugSettings.instance.SkipMenuTransitions;

    public void GoThrough(SelectableObject door)
    {
        var target = door.destination;
        // The lift has one id for all its floors, so the chosen floor supplies the target.
        if (door.id == scnLevelSelect.MainElevator)
            target = scene.selectedVerticalDestinations[scene.selectedVerticalIndex].targetObjectId;
        ink.SetPanelSide(PanelSide.Bottom);
        var due = WardStory.Due(door.id, target);
        if (scnLevelSelect.bitternessWarningPlayed)
            due &= ~DoorEvents.BitternessWarning;
        // Checked before previousWard changes, so a player who is turned back hasn't left the ward
        // as far as the scene knows.
        if (due.HasFlag(DoorEvents.Act5Blockade))
        {
            TurnBack(door);
            return;
        }
        var to = scene.GetSelectableEntity(target);
        // A missing target is accepted when an event is due: Arrive then skips EnterWard.
        // Otherwise the controls are unlocked here, since Finish won't run.
        if (to is null && due == DoorEvents.None)
        {
            Log.Warning("Object not found");
            scene.controlsAreLocked = false;
            return;
        }
        // Must come before DoTransition: Arrive reads it for Viz and for the passing visitors.
        scene.previousWard = target;
        // The lift still offers the floor from which the player comes back.
        scene.selectedVerticalIndex = door.id is "ExitRooftop" or "ExitVoid" ? 1 : 0;
        PlayDoor(door.id);
        if ((due & WithoutMusic) != 0 || target == "ExitVoid")
            scene.MusicFadeOut(wipeSeconds);
        DoTransition(door, to, () => Arrive(door, to, due), () => Finish(due), force: (due & (Cutscenes | DoorEvents.PreBitterness)) != 0);
        // With fast menus she doesn't walk out, even if the story forces the wipe, and Arrive
        // gives her zero seconds to come in.
        if (!isFast)
            scene.viz.Leave(target, wipeSeconds);
    }

    /// <param name="force">Plays the wipe although the player wants fast menus.</param>
    public void DoTransition(SelectableEntity from, SelectableEntity? to, Action? onArrival, Action? onFinish, bool force)
    {
        scene.SetUIVisible(false);
        // The short way keeps the order of arrival before finish, but updates the music after
        // both.
        if (isFast && !force)
        {
            scnLevelSelect.LevelSelectPlaySound("sndTransitionShort");
            onArrival?.Invoke();
            onFinish?.Invoke();
            scene.UpdateMusic(to, changedArea: true);
            return;
        }
        var wipe = scene.transitionAnimation;
        wipe.isReversed = true;
        wipe.CalculateTransitionPieces();
        wipe.PlayTransition(from.gameObject?.transform, isReverting: false);
        // Read once, so that the fades and both timers count with the same duration.
        var seconds = wipeSeconds;
        // A camera movement still under way would otherwise go on during the wipe and compete with
        // the arrival.
        Tweens.Kill(scene.cameraObject.transform);
        scnLevelSelect.LevelSelectPlaySound("sndTransitionOut");
        scene.StopAllAmbiences(seconds);
        Timer.Add(
            () =>
            {
                scnLevelSelect.LevelSelectPlaySound("sndTransitionIn");
                scene.StartAllAmbiences();
                scene.UpdateMusic(to, changedArea: true);
                // The picture is covered now, so the ward can change unseen. This comes before the
                // opening wipe, which centres on the entity reached.
                onArrival?.Invoke();
                wipe.isReversed = false;
                wipe.PlayTransition(to?.gameObject?.transform, isReverting: true);
            },
            seconds
        );
        Timer.Add(() => onFinish?.Invoke(), seconds * UncoverShare);
    }

    private static void PlayDoor(string id)
    {
        if (id == "GoToTrain")
            scnLevelSelect.LevelSelectPlaySound("sndTrainWhistle");
        else if (id is scnLevelSelect.MainElevator or "ExitRecordsRoom")
            scnLevelSelect.LevelSelectPlaySound("sndElevatorDing");
    }

    /// <summary>Zureda sits on the stairs: Zadi's light has been on for three nights, and he comes first.</summary>
    private void TurnBack(SelectableObject door)
    {
        scene.dialogueIsRunning = true;
        ink.Run(
            scnLevelSelect.LevelSelectDialogueFile,
            "Act5_Blockade",
            () =>
            {
                scene.dialogueIsRunning = false;
                // Not forced, so fast menus skip this wipe too. ShowZadi and Release then run
                // directly after each other.
                DoTransition(door, scene.FindSelectableEntity("ExitSVTWard"), ShowZadi, Release, force: false);
            }
        );

        void ShowZadi()
        {
            // Down leads from night to day; by day nothing has to change.
            if (!scene.isNight)
                scene.ChangeDifficulty(scnLevelSelect.Direction.Down, force: true);
            scene.MoveCamera(scene.GetCharacterIndexFromLevel(Level.CareLess), animateCamera: false, force: true);
            scene.UpdateUI(refreshCharacters: true);
            scene.FocusSpotlight(playSwitchSound: false);
        }

        void Release() =>
            Timer.Add(
                () =>
                {
                    scene.GiveControlsBack();
                    scnLevelSelect.OpenSpotlight();
                },
                0.5f
            );
    }

    private void Arrive(SelectableObject door, SelectableEntity? to, DoorEvents due)
    {
        if (to is not null)
        {
            // The athletes' ward is kept at day only until LuckyBreak is passed. The last two are
            // recognised by where the player arrives, because the lift's own id doesn't tell its
            // floors apart.
            var isAlwaysDay =
                dayDoors.Contains(door.id)
                || door.id == "GoToAthleteWard" && !ZVUtils.Passed(Level.LuckyBreak)
                || to.id is "ExitVoid" or "ExitRecordsRoom";
            if (isAlwaysDay && scene.isNight)
                scene.ChangeDifficulty(scnLevelSelect.Direction.Down, force: true);
            // Last, or the change of the shift would cut off the ward's name.
            scene.EnterWard(to);
        }
        // A cutscene replaces the rest of the arrival: no patient is shown, Viz doesn't come in
        // and no visitor is rolled for.
        if (WardStory.Arrive(due) is { } cutscene)
        {
            scnLevelSelect.PlayCutscene(cutscene);
            return;
        }
        if (due.HasFlag(DoorEvents.PostAct4))
            ShowAtNight(Level.OrientalInsomniac, "Level_InsomniacHard_New", 0);
        if (due.HasFlag(DoorEvents.PreBitterness))
            ShowAtNight(Level.Bitterness, "Level_Bitterness_New", 1);
        scene.viz.Arrive(scene.previousWard, isFast ? 0 : wipeSeconds);
        scene.events.TriggerSVTWindowMan();
        Timer.Add(() => scene.events.Roll(scene.previousWard), EggSeconds);
    }

    /// <summary>A patient whom the story brings back on the night shift.</summary>
    private void ShowAtNight(Level level, string knot, float delay)
    {
        // Locked again here because Finish doesn't touch the controls for these events. The lock
        // lasts until the knot has ended and EndStoryScene runs.
        scene.controlsAreLocked = scene.dialogueIsRunning = true;
        scene.MoveCamera(scene.GetCharacterIndexFromLevel(level));
        Timer.Add(() => scene.FocusSpotlight(playSwitchSound: true), 1);
        // If it is night already there is no change of shift, so the UI is refreshed directly.
        if (!scene.isNight)
            scene.ChangeDifficulty(scnLevelSelect.Direction.Up, force: true);
        else
            scene.UpdateUI();
        Timer.Add(
            () =>
                ink.Run(
                    scnLevelSelect.LevelSelectDialogueFile,
                    knot,
                    () =>
                    {
                        scene.EndStoryScene();
                        scnLevelSelect.OpenSpotlight();
                    }
                ),
            delay
        );
    }

    private void Finish(DoorEvents due)
    {
        scene.KeepFromTurningBack();
        // One matching flag is enough to keep the controls locked.
        if ((due & KeepControls) == 0)
            scene.GiveControlsBack();
        if (due.HasFlag(DoorEvents.VododiDuetIntroduction))
            ink.Run(scnLevelSelect.LevelSelectDialogueFile, "Act6_VododiDuet_Appears", ShowDuet);
        if (due.HasFlag(DoorEvents.BitternessWarning))
            ink.Run(
                scnLevelSelect.LevelSelectDialogueFile,
                "BitternessRecordsRoomWarning",
                () =>
                {
                    scene.GiveControlsBack();
                    // Set only once the warning has been read to its end. GoThrough then drops the
                    // flag from what is due, so the warning isn't repeated.
                    scnLevelSelect.bitternessWarningPlayed = true;
                }
            );
    }

    private void ShowDuet()
    {
        // The camera moves first, since the lines below mark whichever entity is selected as
        // present and count on that being the duet.
        scene.MoveCamera(scene.GetCharacterIndexFromLevel(Level.VododiDuet));
        scene.UpdateUI();
        Persistence.SetPlayedVododiDuetIntroduction(value: true);
        scene.selectedEntity.isPresent = true;
        scene.UpdateCharacters(isLevelUnlock: true, refreshCharacters: false);
        scene.GiveControlsBack();
    }
}
