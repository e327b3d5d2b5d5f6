namespace Zomvara;

/// <summary>What is said in a level, and which of several texts it is.</summary>
public partial class LevelBase
{
    private const int AsTheFirst = -1;
    private const int AsTheLast = -2;
    private const float ExitSeconds = 1;
    private const float ShortExitSeconds = 0.3f;

    /// <summary>The text for where and how often the player failed. Afterwards the level is left.</summary>
    public void PlayGameOverDialogue(List<GameOverBarInfo> gameOverBars, GameOverBarInfo genericGameOverInfo, string dialoguePrefix)
    {
        var deaths = ZVStartup.levelDeathsAtBars.GetValueOrDefault(GetType()) ?? [];
        var (knot, variations) = GameOverKnot(gameOverBars, genericGameOverInfo, dialoguePrefix, deaths, scnGame.lastBarDiedAt);
        RunDialogueWithVariations(knot, variations, gameOver: true);
    }

    public void GameOverExit()
    {
        var delay = ExitSeconds;
        if (glitchObstructionOnGameOverExit)
        {
            AddThemeFX(ZVThemeFX.GlitchObstruction, scrVfxControl.TopCameraIndex);
            Timer.Add(
                () =>
                {
                    DisableThemeFX(ZVThemeFX.GlitchObstruction, scrVfxControl.TopCameraIndex);
                    Vfx.BlackScreenOn(scrVfxControl.TopCameraIndex);
                },
                conductor.crotchet
            );
            scrConductor.PlayImmediately("sndNoiseMed", 0.5f);
            delay = ShortExitSeconds;
        }
        game.rankscreen.ExitLevelAfterSeconds(delay, closeBlades: false);
    }

    /// <summary>The text for how often the level was tried.</summary>
    public void PlayDialogueBasedOnTries(string baseKnotName, int[] tryVariantInfo)
    {
        var (knot, variations) = Variant(baseKnotName, "_OnTry_", ZVStartup.levelTries.GetValueOrDefault(GetType()), tryVariantInfo);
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

    /// <summary>For players who do not see the picture.</summary>
    [LevelCall]
    public void NarrateDescription(string descID)
    {
        if (!isScrubbing)
            Narration.Say(ZVString.Get(descID), NarrationCategory.Description);
    }

    /// <summary>Which text belongs to a failure, and how many forms it has.</summary>
    internal static (string Knot, int Variations) GameOverKnot(
        List<GameOverBarInfo> places,
        GameOverBarInfo anywhere,
        string prefix,
        Dictionary<int, int> deathsAtBars,
        int lastBar
    )
    {
        var reached = places.Where(p => p.bar <= lastBar).Select(static p => p.bar).DefaultIfEmpty(-1).Max();
        var place = places.Find(p => p.bar == reached);
        if (reached < 0 || place.deathVariantInfo is [AsTheFirst])
            return Variant(prefix, "_WithDeaths_", deathsAtBars.Values.Sum(), anywhere.deathVariantInfo);

        // A place reaches to the next one, and the last to the end.
        var end = places[^1].bar == reached ? int.MaxValue : places.Find(p => p.bar > reached).bar;
        return Variant(
            $"{prefix}_AfterBar_{reached}",
            "_WithDeaths_",
            deathsAtBars.Where(d => d.Key >= reached && d.Key < end).Sum(static d => d.Value),
            place.deathVariantInfo
        );
    }

    protected void RunDialogueWithVariations(string baseKnotName, int variations, bool gameOver)
    {
        if (variations > 1)
            baseKnotName += $"_Random_{RXRandom.Range(1, variations + 1)}";
        ink?.Run(baseKnotName, gameOver ? GameOverExit : null);
    }

    /// <summary>The text for the n-th time: later times than the list knows get its last one.</summary>
    private static (string Knot, int Variations) Variant(string knot, string suffix, int times, int[] variations)
    {
        if (variations is [var only])
            return (knot, only);
        times = Math.Max(times, 1);
        var forms =
            times < variations.Length ? variations[times - 1]
            : variations[^1] == AsTheFirst ? AsTheFirst
            : AsTheLast;
        return forms switch
        {
            AsTheFirst => ($"{knot}{suffix}1", variations[0]),
            AsTheLast => ($"{knot}{suffix}Max", variations[^1]),
            _ => ($"{knot}{suffix}{times}", forms),
        };
    }
}
