/*
 * Turns the player's record on a level into a dialogue knot, runs it, and leaves the level after a
 * failure. Both methods that choose a dialogue look up ZVStartup by the type of the level, let
 * DialogueVariants pick a knot and its number of variations, and hand these to
 * RunDialogueWithVariations. After a failure GameOverExit goes along as the callback, so leaving
 * waits for the dialogue. The calls that stop or place a dialogue do nothing where ink is null.
 */
namespace Zomvara;

// Calls for dialogues and narration.
public partial class LevelBase
{
    private const float ExitSeconds = 1;
    private const float ShortExitSeconds = 0.3f;

    /// <summary>Plays the dialogue for where and how often the player has failed, then leaves the level.</summary>
    public void PlayGameOverDialogue(List<GameOverBarInfo> gameOverBars, GameOverBarInfo genericGameOverInfo, string dialoguePrefix)
    {
        // The key is the runtime type, so the deaths belong to the concrete level class. A level
        // without an entry gets an empty list.
        var deaths = ZVStartup.levelDeathsAtBars.GetValueOrDefault(GetType()) ?? [];
        var (knot, variations) = DialogueVariants.AfterFailure(
            gameOverBars,
            genericGameOverInfo,
            dialoguePrefix,
            deaths,
            scnGame.lastBarDiedAt
        );
        RunDialogueWithVariations(knot, variations, gameOver: true);
    }

    public void GameOverExit()
    {
        var delay = ExitSeconds;
        if (glitchObstructionOnGameOverExit)
        {
            AddThemeFX(ZVThemeFX.GlitchObstruction, scrVfxControl.TopCameraIndex);
            // This runs one crotchet later, while the exit requested below is already counting its
            // shorter delay.
            Timer.Add(
                () =>
                {
                    DisableThemeFX(ZVThemeFX.GlitchObstruction, scrVfxControl.TopCameraIndex);
                    Vfx.BlackScreenOn(scrVfxControl.TopCameraIndex);
                    game.hpController.Show(false, 0);
                },
                conductor.crotchet
            );
            scrConductor.PlayImmediately("sndNoiseMed", 0.5f);
            delay = ShortExitSeconds;
        }
        game.rankscreen.ExitLevelAfterSeconds(delay, closeBlades: false);
        if (dontKillWindowDanceOnGameOverUntilExit)
            game.windowChoreographer?.Cancel();
    }

    /// <summary>Plays the dialogue for how often the level has been tried since the game started.</summary>
    public void PlayDialogueBasedOnTries(string baseKnotName, int[] tryVariantInfo)
    {
        var (knot, variations) = DialogueVariants.ForTime(
            baseKnotName,
            "_OnTry_",
            ZVStartup.levelTries.GetValueOrDefault(GetType()),
            tryVariantInfo
        );
        RunDialogueWithVariations(knot, variations, gameOver: false);
    }

    [LevelCall, ListedMethod]
    public void StopDialogue() => ink?.Stop(instant: false);

    [LevelCall, ListedMethod]
    public void StopDialogueInstant() => ink?.Stop(instant: true);

    [LevelCall]
    public void SetDialogueAnchor(float y)
    {
        if (ink is { } dialogue)
            dialogue.anchorY = y;
    }

    [LevelCall]
    public void SetDialogueRoom(int room)
    {
        if (ink is { } dialogue)
            dialogue.room = room;
    }

    /// <summary>Describes what happens on the screen to players who use narration.</summary>
    [LevelCall]
    public void NarrateDescription(string descID)
    {
        // Scrubbing rushes through events, so descriptions stay unsaid until it is over.
        if (!isScrubbing)
            Narration.Say(ZVString.Get(descID), NarrationCategory.Description);
    }

    protected void RunDialogueWithVariations(string baseKnotName, int variations, bool gameOver)
    {
        // With 3 variations the call is Range(1, 4) and the knot gets an ending such as _Random_2.
        // With 1 or 0 the name stays bare.
        if (variations > 1)
            baseKnotName += $"_Random_{RXRandom.Range(1, variations + 1)}";
        ink?.Run(baseKnotName, gameOver ? GameOverExit : null);
    }
}
