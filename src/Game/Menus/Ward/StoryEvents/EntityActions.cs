namespace Zomvara;

/// <summary>What happens when the player chooses somebody or something in the ward.</summary>
public sealed class EntityActions(scnLevelSelect scene) : ZVClass
{
    private const int PressesToComplain = 20;
    private const float ShakeSeconds = 0.5f;
    private const float ShakeStrength = 3;
    private const int Vibrato = 40;
    private const float DarkSeconds = 0.5f;
    private const string VoidItem = "VoidItem";

    private readonly WardDoors doors = new(scene);

    /// <summary>The highest number of a thing on the top floor that the player has looked at during this visit.</summary>
    private int voidItemProgress;

    public void Perform(SelectableEntity entity)
    {
        if (entity is SelectableCharacter patient)
            Choose(patient);
        else
            Use((SelectableObject)entity);
    }

    /// <summary>Shakes the camera and the ward.</summary>
    public void Shake()
    {
        foreach (var shaken in (ReadOnlySpan<Transform>)[scene.wrldCamera!.transform, scene.scene.transform])
        {
            Tweens.Complete(shaken);
            shaken.TweenShakePosition(ShakeSeconds, new(ShakeStrength, ShakeStrength, 0), Vibrato, fadeOut: true);
        }
    }

    private void Choose(SelectableCharacter patient)
    {
        var level = patient.levels[scene.currentDifficulty];
        if (!ZVUtils.Locked(level))
        {
            if (level == Level.AthleteFinale && StoreOverlayIsInTheWay)
                WarnOfStoreOverlay(patient);
            else
                scene.SelectCharacter(patient, scene.currentDifficulty);
            return;
        }
        Shake();
        scnLevelSelect.LevelSelectPlaySound("sndError");
        if (++scene.lockedLevelPresses != PressesToComplain)
            return;
        scene.controlsAreLocked = true;
        ink.Run(scnLevelSelect.LevelSelectDialogueFile, "MashingLockedLevel", scene.EndTalk);
        Persistence.UnlockAchievement(Achievement.LevelSelectSpam, storeStats: true);
    }

    /// <summary>On a Mac, the store draws over windows that move. The player is told once.</summary>
    private static bool StoreOverlayIsInTheWay =>
        !scnLevelSelect.steamOverlayDialoguePlayed
        && scnBase.isMac
        && SteamWorkshop.OverlayEnabled()
        && Persistence.GetWindowMovement() is WindowMovement.Full or WindowMovement.OneScreen;

    private void WarnOfStoreOverlay(SelectableCharacter patient)
    {
        scene.controlsAreLocked = true;
        scnLevelSelect.steamOverlayDialoguePlayed = true;
        ink.Run(
            scnLevelSelect.LevelSelectDialogueFile,
            "Level_AthleteFinale_New_SteamOverlay",
            () => scene.SelectCharacter(patient, scene.currentDifficulty)
        );
    }

    private void Use(SelectableObject thing)
    {
        scene.controlsAreLocked = true;
        var action = thing.action;
        if (
            action.StartsWith(SelectableObject.TransitionKey, StringComparison.Ordinal)
            || action == scnLevelSelect.vendingMachineVuzuzActionId
        )
            doors.GoThrough(thing);
        else if (action == scnLevelSelect.BasementComputer)
            SwitchComputerOn();
        else if (action == scnLevelSelect.artCanvasId)
            scene.artCanvas.Show();
        else if (action.StartsWith(SelectableObject.InkKey, StringComparison.Ordinal))
            Examine(thing, action[SelectableObject.InkKey.Length..]);
        else if (action == scnLevelSelect.talkToJanitorId)
            TalkToJanitor();
        else
        {
            scene.dialogueIsRunning = true;
            thing.ActionToPerform(scene.currentDifficulty, action, scene.EndTalk);
        }
    }

    /// <param name="isAboutThing">What is talked about lies on the floor, where the panel usually stands.</param>
    private void Talk(string knot, Action? then = null, bool isAboutThing = false)
    {
        scene.dialogueIsRunning = true;
        ink.SetPanelSide(isAboutThing ? PanelSide.Top : PanelSide.Bottom);
        // The panel would cut the signs at the top in two.
        if (isAboutThing)
            scene.SetUIVisible(false);
        ink.Run(scnLevelSelect.LevelSelectDialogueFile, knot, then ?? scene.EndTalk);
    }

    private void SwitchComputerOn()
    {
        Vfx.FadeOut(DarkSeconds, scrVfxControl.TopCameraIndex);
        scene.StopAllAmbiences(DarkSeconds);
        Timer.Add(
            () =>
            {
                if (scene.selectedVerticalDestinations[scene.selectedVerticalIndex].targetObjectId == scnLevelSelect.SleevePaint)
                    scnBase.GoToSleevePaint();
                else
                    scnBase.GoToZirDesktop();
            },
            DarkSeconds
        );
    }

    /// <summary>The first look at each thing on the top floor shows the next one, and the last one opens the player's own level.</summary>
    private void Examine(SelectableObject thing, string knot)
    {
        var number = thing.id.StartsWith(VoidItem, StringComparison.Ordinal) && ZVUtils.Locked(Level.Montage) ? thing.id[^1] - '0' : 0;
        if (number <= voidItemProgress)
        {
            Talk(knot, isAboutThing: true);
            return;
        }
        // The panel stays open between the two parts of the talk.
        Talk(
            knot,
            () =>
                Talk(
                    knot + "_Dialogue",
                    () =>
                    {
                        scene.GiveControlsBack();
                        voidItemProgress = number;
                        var next = WardStory.ExamineVoidItem(number);
                        scene.Reveal(next > 0 ? VoidItem + next : "7-X");
                    },
                    isAboutThing: true
                ),
            isAboutThing: true
        );
        ink.stickyPanel = true;
    }

    private void TalkToJanitor()
    {
        ink.startingFromPlayerAction = true;
        if (!scene.doingRobots || scnLevelSelect.robotJanitorDialoguePlayed)
        {
            Talk(Janitors.CurrentDialogue(HasKnot));
            return;
        }
        scnLevelSelect.robotJanitorDialoguePlayed = true;
        Talk("Janitor_Robot", () => Talk(Janitors.CurrentDialogue(HasKnot)));
    }

    private static bool HasKnot(string knot) => ink.story?.HasPath(knot) == true;
}
