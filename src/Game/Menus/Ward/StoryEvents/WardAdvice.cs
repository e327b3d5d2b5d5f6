namespace Zomvara;

/// <summary>
/// Zir's advice for a player who comes from a level and doesn't get on. It comes as soon as the story has nothing else to say, and only one
/// piece at a time.
/// </summary>
public sealed class WardAdvice(scnLevelSelect scene) : ZVClass
{
    /// <summary>Between two scenes of the story, the ward is free for a moment.</summary>
    private const int FreeFrames = 10;

    private int freeFrames;

    /// <summary>Zir has spoken, or has nothing to say.</summary>
    public bool isOver { get; private set; } = scnBase.lastSceneName != GC.SceneGame;

    public void Follow()
    {
        var isBusy = scene.controlsAreLocked || scene.dialogueIsRunning || scene.dialogueIsPlaying || scene.pauseMenu.showing;
        freeFrames = isBusy ? 0 : freeFrames + 1;
        if (isOver || freeFrames < FreeFrames)
            return;
        isOver = true;
        if (PlayerAdvice.due is not Advice.None and var advice)
            scene.StartRoutine(Tell(advice));
    }

    private IEnumerator<Wait> Tell(Advice advice)
    {
        scene.controlsAreLocked = scene.dialogueIsRunning = true;
        scene.SetUIVisible(false);
        var variables = new Dictionary<string, object>
        {
            ["buttonIsEasy"] = PlayerAdvice.buttonIsEasy,
            ["canBeSlower"] = HeartMonitor.OffersSpeeds(PlayerAdvice.levelToHelpWith),
        };
        PlayerAdvice.Give(advice);
        yield return Wait.RealSeconds(PassedLevelScenes.FadeInSeconds);
        ink.SetPanelSide(PanelSide.Bottom);
        yield return Wait.For(scene.StartRoutine(ink.RunAndWait(scnLevelSelect.LevelSelectDialogueFile, $"Zir_{advice}", null, variables)));
        scene.EndTalk();
    }
}
