namespace Zomvara;

/// <summary>Hearts, mistakes, health bars and margins, as levels call them.</summary>
public partial class LevelBase
{
    private const string MistakesOfAll = "MistakesParent";
    private const string MistakesOfP1 = "PlayerOneMistakes";
    private const string MistakesOfP2 = "PlayerTwoMistakes";

    private readonly Tween?[] floatTweens = new Tween?[10];

    // Hearts

    public void DamageHeart(int row, float weight = 1)
    {
        if (weight >= 0)
            game.rows[row].ent?.CrackAdvance(weight, ignoreBoss2Hack: false);
    }

    public void HealHeart(int row, float weight = 1)
    {
        if (weight >= 0)
            game.rows[row].ent?.Heal(weight);
    }

    public void CrackAllHearts()
    {
        foreach (var heart in Hearts())
        {
            heart.DoFinalCrack();
            heart.sprite.Rotate2D(0);
        }
    }

    public void UpdateAllHearts()
    {
        foreach (var heart in Hearts())
            heart.SetMisses(numMistakes);
    }

    public void SetHeartMistakes(int rowID, float mistakes)
    {
        ChangeHeartSprite(rowID, "Heart");
        game.rows[rowID].ent?.heart.SetMisses(mistakes);
    }

    public void InfectHeart(int rowID, bool instant)
    {
        if (game.rows[rowID].ent?.heart is not { } heart)
            return;
        if (instant)
            heart.QuickInfect();
        else
            heart.Infect();
    }

    public void SetHeartCracked(int rowID) => ChangeHeartSprite(rowID, "Heart_Joined");

    public void SetHeartCrackedLeft(int rowID) => ChangeHeartSprite(rowID, "Heart_Left");

    public void SetHeartCrackedRight(int rowID) => ChangeHeartSprite(rowID, "Heart_Right");

    public void SetHeartUndaunted(int rowID) => ChangeHeartSprite(rowID, "HeartUndaunted");

    public void SetHeartPumpkin(int rowID) => ChangeHeartSprite(rowID, "HeartPumpkin");

    public void ResetHeart(int rowID) => game.rows[rowID].ent?.heart.Reset();

    // Mistakes and hits

    public void Mistake() => MistakeOrHealGeneric(1, ZVPlayer.BOTH, MistakesOfAll);

    public void MistakeSilent() => MistakeOrHealGeneric(1, ZVPlayer.BOTH, null);

    public void MistakeOrHeal(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.BOTH, MistakesOfAll);

    public void MistakeOrHealP1(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P1, MistakesOfP1);

    public void MistakeOrHealP2(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P2, MistakesOfP2);

    public void MistakeOrHealSilent(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.BOTH, null);

    public void MistakeOrHealP1Silent(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P1, null);

    public void MistakeOrHealP2Silent(float weight = 1) => MistakeOrHealGeneric(weight, ZVPlayer.P2, null);

    public void Hit() => game.FlashBorderFeedback(correct: true);

    /// <summary>Levels know it with the colour of a good hit.</summary>
    public void HitIncorrect() => Hit();

    public void ResetHitHistory() => Forget(ZVPlayer.BOTH);

    public void ResetHitHistoryP1() => Forget(ZVPlayer.P1);

    public void ResetHitHistoryP2() => Forget(ZVPlayer.P2);

    public void ClearMistakes() => Forget(ZVPlayer.BOTH);

    public void ClearMistakesP1() => Forget(ZVPlayer.P1);

    public void ClearMistakesP2() => Forget(ZVPlayer.P2);

    // Bars and margins

    public void ShowHealth(bool show, float beats)
    {
        game.hpBarController.settingVisibilityManually = true;
        game.hpBarController.Show(show, beats);
    }

    public void ShowVirusBar(bool show) => game.hpBarController.ShowVirus(show);

    public void ShowMarginError(bool show) => LEDSign.showMarginError = show;

    public void IgnoreInput(bool disable) => game.ignoreInput = disable;

    public void TweenHitMarginMultiplier(float newMultiplier, float durationBeats, string easeStr) =>
        Tween.To(
            () => hitMarginMultiplier,
            v => hitMarginMultiplier = v,
            newMultiplier,
            Seconds(durationBeats),
            new() { ease = EaseOf(easeStr), target = game }
        );

    /// <summary>Changes one of the numbers f0 to f9 over time.</summary>
    public void TweenFloat(int floatID, float val, float durationBeats, string easeStr)
    {
        if (floatID is < 0 or > 9)
            return;
        var ease = EaseOf(easeStr);
        floatTweens[floatID]?.Kill();
        floatTweens[floatID] = Tween.To(
            () => Scratch(floatID),
            v => Scratch(floatID) = v,
            val,
            Seconds(durationBeats),
            new() { ease = ease, target = game }
        );
    }

    protected static void ChangeHeartSprite(int rowID, string sprite) => game.rows[rowID].ent?.heart.ChangeSprite(sprite);

    /// <summary>A weight above 0 is a mistake, one below 0 takes as much away.</summary>
    private void MistakeOrHealGeneric(float weight, ZVPlayer player, string? soundMixerPath)
    {
        if (weight > 0 || soundMixerPath is not null)
        {
            game.FlashBorderFeedback(weight < 0);
            if (weight >= 0 && soundMixerPath is not null)
                scrConductor.PlayFeedback(GameSoundType.SmallMistake, 1, ZVUtils.GetMixerGroup(soundMixerPath));
        }
        game.OnMistakeOrHeal(0, weight, null, removeMistakes: true, player);
    }

    private static void Forget(ZVPlayer player)
    {
        foreach (var hits in game.rowsHitOffsets)
            hits.Clear();
        game.allHitOffsets.Clear();
        game.mistakesManager.ClearMistakes(player);
    }

    private static IEnumerable<scrHeart> Hearts() => game.rows.Where(static r => r.ent is not null).Select(static r => r.ent!.heart);

    private ref float Scratch(int id)
    {
        switch (id)
        {
            case 0:
                return ref f0;
            case 1:
                return ref f1;
            case 2:
                return ref f2;
            case 3:
                return ref f3;
            case 4:
                return ref f4;
            case 5:
                return ref f5;
            case 6:
                return ref f6;
            case 7:
                return ref f7;
            case 8:
                return ref f8;
            default:
                return ref f9;
        }
    }
}
