namespace Zomvara;

/// <summary>While left or right is held, the selection runs on. Who holds it for too long gives the others a headache.</summary>
public sealed class HeldKeys(scnLevelSelect scene) : ZVClass
{
    private const float SecondsToRepeat = 0.45f;
    private const float SecondsBetweenRepeats = 0.05f;

    /// <summary>The whole picture changes with each step.</summary>
    private const float CalmSecondsBetweenRepeats = 0.2f;
    private const float SecondsToAnnoy = 5;
    private const int TopFloor = 11;

    private float keyTime;
    private float keyAnnoyedTime;
    private bool annoyedDialogueIsRunning;

    public void Read()
    {
        var touched = scene.mobileUI?.heldDirection ?? 0;
        if (!ZVInput.leftIsPressed && !ZVInput.rightIsPressed && touched == 0)
        {
            LetGo();
            return;
        }
        keyTime += Time.deltaTime;
        if (!annoyedDialogueIsRunning)
            keyAnnoyedTime += Time.deltaTime;
        if (keyTime >= SecondsToRepeat)
        {
            scene.ChangeSelectedEntity(
                ZVInput.rightIsPressed || touched > 0 ? scnLevelSelect.Direction.Next : scnLevelSelect.Direction.Previous
            );
            keyTime -= Persistence.GetReducedFlash() ? CalmSecondsBetweenRepeats : SecondsBetweenRepeats;
        }
        if (keyAnnoyedTime < SecondsToAnnoy || scene.currentWardIndex == TopFloor)
            return;
        keyAnnoyedTime = 0;
        if (!annoyedDialogueIsRunning)
            Complain();
    }

    /// <summary>Menus are read aloud again. The player may also have read the complaint to its end, or left the ward.</summary>
    public void EndComplaint()
    {
        if (!annoyedDialogueIsRunning)
            return;
        annoyedDialogueIsRunning = false;
        Narration.ToggleNavigationMessages(true);
    }

    private void Complain()
    {
        Narration.StopSpeaking();
        Narration.ToggleNavigationMessages(false);
        annoyedDialogueIsRunning = true;
        ink.Run(scnLevelSelect.LevelSelectDialogueFile, "Headache", EndComplaint);
        Persistence.UnlockAchievement(Achievement.LevelSelectHeadache, storeStats: true);
    }

    private void LetGo()
    {
        if (annoyedDialogueIsRunning)
        {
            EndComplaint();
            ink.Stop(instant: false);
        }
        keyTime = keyAnnoyedTime = 0;
    }
}
