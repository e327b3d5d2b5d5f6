/*
 * Lets levels change hearts, count or forget mistakes, and control the health bar and hit margins.
 * Heart calls go to one row's ent, or through Hearts to all rows that have one. The calls named
 * after mistakes and healing differ in weight, player and sound, and meet in MistakeOrHealGeneric,
 * which gives the feedback and then reports to game. The calls that reset or clear meet in Forget.
 * Changing a heart's look with ChangeHeartSprite counts no mistake.
 */
namespace Zomvara;

// Calls for hearts, mistakes, health bars and margins.
public partial class LevelBase
{
    /// <summary>
    /// Mixer groups for the mistake sound. The silent calls pass null in their place.
    /// </summary>
    private const string MistakesOfAll = "MistakesParent";
    private const string MistakesOfP1 = "PlayerOneMistakes";
    private const string MistakesOfP2 = "PlayerTwoMistakes";

    // Hearts

    [LevelCall]
    public void DamageHeart(int row, float weight = 1)
    {
        // A negative weight is ignored, and 0 is passed on. A row without ent is skipped, but its
        // number must exist.
        if (weight >= 0)
            game.rows[row].ent?.CrackAdvance(weight, ignoreBoss2Hack: false);
    }

    [LevelCall]
    public void HealHeart(int row, float weight = 1)
    {
        // Healing takes a positive weight here, while MistakeOrHeal expresses it with a negative
        // one.
        if (weight >= 0)
            game.rows[row].ent?.Heal(weight);
    }

    [LevelCall, ListedMethod]
    public void CrackAllHearts()
    {
        foreach (var heart in Hearts())
        {
            heart.DoFinalCrack();
            heart.sprite.Rotate2D(0);
        }
    }

    /// <summary>
    /// Shows numMistakes as it stands, where ShowMistakesTogether first measures the mistakes
    /// against missesToCrackHeart.
    /// </summary>
    [LevelCall, ListedMethod]
    public void UpdateAllHearts() => ShowOnHearts(numMistakes);

    /// <summary>Every heart shows how near the end is, where all mistakes together decide it.</summary>
    public void ShowMistakesTogether() => ShowOnHearts(MistakesAgainst(missesToCrackHeart));

    [LevelCall, ListedMethod]
    public void SetHeartMistakes(int rowID, float mistakes)
    {
        // The plain sprite comes first, because a call such as SetHeartCracked may have swapped it
        // for another.
        ChangeHeartSprite(rowID, "Heart");
        game.rows[rowID].ent?.heart.SetMisses(mistakes);
    }

    [LevelCall]
    public void InfectHeart(int rowID, bool instant)
    {
        // Covers both a row without ent and an ent without a heart.
        if (game.rows[rowID].ent?.heart is not { } heart)
            return;
        if (instant)
            heart.QuickInfect();
        else
            heart.Infect();
    }

    [LevelCall]
    public void SetHeartCracked(int rowID) => ChangeHeartSprite(rowID, "Heart_Joined");

    [LevelCall]
    public void SetHeartCrackedLeft(int rowID) => ChangeHeartSprite(rowID, "Heart_Left");

    [LevelCall]
    public void SetHeartCrackedRight(int rowID) => ChangeHeartSprite(rowID, "Heart_Right");

    [LevelCall]
    public void SetHeartUndaunted(int rowID) => ChangeHeartSprite(rowID, "HeartUndaunted");

    [LevelCall]
    public void SetHeartPumpkin(int rowID) => ChangeHeartSprite(rowID, "HeartPumpkin");

    [LevelCall]
    public void ResetHeart(int rowID) => game.rows[rowID].ent?.heart.Reset();

    // Mistakes and hits

    [LevelCall, ListedMethod]
    public void Mistake() => MistakeOrHealGeneric(1, ZVPlayer.BOTH, MistakesOfAll);

    [LevelCall, ListedMethod]
    public void MistakeSilent() => MistakeOrHealGeneric(1, ZVPlayer.BOTH, null);

    [LevelCall, ListedMethod]
    public void MistakeOrHeal(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.BOTH, MistakesOfAll);

    [LevelCall, ListedMethod]
    public void MistakeOrHealP1(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P1, MistakesOfP1);

    [LevelCall, ListedMethod]
    public void MistakeOrHealP2(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P2, MistakesOfP2);

    [LevelCall, ListedMethod]
    public void MistakeOrHealSilent(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.BOTH, null);

    [LevelCall, ListedMethod]
    public void MistakeOrHealP1Silent(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P1, null);

    [LevelCall, ListedMethod]
    public void MistakeOrHealP2Silent(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P2, null);

    /// <summary>
    /// Gives the flash alone: no hit is recorded and no mistake is healed.
    /// </summary>
    [LevelCall, ListedMethod]
    public void Hit() => game.FlashBorderFeedback(correct: true);

    /// <summary>Flashes the border like a good hit, whatever the name says: levels rely on it.</summary>
    [LevelCall, ListedMethod]
    public void HitIncorrect() => Hit();

    /// <summary>
    /// Does the same as ClearMistakes; levels can use either name.
    /// </summary>
    [LevelCall, ListedMethod]
    public void ResetHitHistory() => Forget(ZVPlayer.BOTH);

    [LevelCall, ListedMethod]
    public void ResetHitHistoryP1() => Forget(ZVPlayer.P1);

    [LevelCall, ListedMethod]
    public void ResetHitHistoryP2() => Forget(ZVPlayer.P2);

    [LevelCall]
    public void ClearMistakes() => Forget(ZVPlayer.BOTH);

    [LevelCall]
    public void ClearMistakesP1() => Forget(ZVPlayer.P1);

    [LevelCall]
    public void ClearMistakesP2() => Forget(ZVPlayer.P2);

    // Bars and margins

    [LevelCall]
    public void ShowHealth(bool show, float beats)
    {
        game.hpController.settingVisibilityManually = true;
        game.hpController.Show(show, beats);
    }

    [LevelCall]
    public void ShowVirusBar(bool show) => game.hpController.ShowVirus(show);

    [LevelCall]
    public void ShowMarginError(bool show) => LEDSign.showMarginError = show;

    [LevelCall, ListedMethod]
    public void IgnoreInput(bool disable) => game.ignoreInput = disable;

    /// <summary>
    /// Starts from the current multiplier and writes it back at every step, so hits on the way are
    /// judged by a value in between. The tween belongs to game as its target.
    /// </summary>
    [LevelCall]
    public void TweenHitMarginMultiplier(float newMultiplier, float durationBeats, string easeStr) =>
        Tween.To(
            () => hitMarginMultiplier,
            v => hitMarginMultiplier = v,
            newMultiplier,
            Seconds(durationBeats),
            new() { ease = EaseOf(easeStr), target = game }
        );

    protected static void ChangeHeartSprite(int rowID, string sprite) => game.rows[rowID].ent?.heart.ChangeSprite(sprite);

    /// <summary>Counts a mistake of this weight. A negative weight removes mistakes.</summary>
    private void MistakeOrHealGeneric(float weight, ZVPlayer player, string? soundMixerPath)
    {
        // Weight 1 with a path flashes as wrong and sounds; without a path it just flashes. Weight
        // -1 with a path flashes as correct without a sound, and without a path it shows nothing.
        // Weight 0 with a path is treated like a mistake.
        if (weight > 0 || soundMixerPath is not null)
        {
            game.FlashBorderFeedback(weight < 0);
            if (weight >= 0 && soundMixerPath is not null)
                scrConductor.PlayFeedback(GameSoundType.SmallMistake, 1, ZVUtils.GetMixerGroup(soundMixerPath));
        }
        // Stands outside the condition, so silent healing is still counted.
        game.OnMistakeOrHeal(0, weight, null, removeMistakes: true, player);
    }

    private static void Forget(ZVPlayer player)
    {
        // The offsets of all rows go, whichever player is named. The player matters just for the
        // mistakes cleared at the end.
        foreach (var hits in game.rowsHitOffsets)
            hits.Clear();
        game.allHitOffsets.Clear();
        game.mistakesManager.ClearMistakes(player);
    }

    private static void ShowOnHearts(float mistakes)
    {
        foreach (var heart in Hearts())
            heart.SetMisses(mistakes);
    }

    /// <summary>
    /// Leaves out rows without ent, so callers can use each heart without a check. The rows are
    /// read anew at each call.
    /// </summary>
    private static IEnumerable<scrHeart> Hearts() => game.rows.Where(static r => r.ent is not null).Select(static r => r.ent!.heart);
}
