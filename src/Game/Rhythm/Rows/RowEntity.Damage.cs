/*
 * Turns mistakes, healing and hits into what the patient shows. CrackAdvance and Heal change the
 * same counter, rowMisses, and ShowMisses draws it as cracks in the hearts of the rows that share
 * it. Where the level has a health bar, CrackAdvance goes on to check whether the heart has
 * cracked, and then fails the level or takes the row away. ExpressionPlusFX leaves the counter
 * alone and only plays faces and bursts.
 */
namespace Zomvara;

// What hits and mistakes do to the patient.
public sealed partial class RowEntity
{
    private const int HitParticles = 200;
    private const float BrightnessForTwo = 1.15f;

    public void CrackAdvance(float weight, bool ignoreBoss2Hack)
    {
        if (game.isJumpingToCheckpoint || row.dead)
            return;
        var level = game.currentLevel;
        if (!ignoreBoss2Hack && level.minSecondsBetweenCracks > 0)
        {
            // The time is stored only when a mistake gets through, so mistakes that are ignored
            // here do not prolong the wait.
            if (Time.realtimeSinceStartup - lastTimeLoweredHealth < level.minSecondsBetweenCracks)
                return;
            lastTimeLoweredHealth = Time.realtimeSinceStartup;
        }
        heart.Shake(20, 5);
        character.Shake(20, 2);
        // The last player alive pays double: a weight of 1 adds 2 to rowMisses.
        if (level.shouldMakeHealthBar && GC.twoPlayerMode && game.playersAlive == 1 && weight > 0)
            weight *= 2;
        rowMisses += weight;
        // Null lets ShowMisses add up the misses of the sharing rows; without a health bar, the
        // total of the level is shown.
        if (level.heartsShowAllMistakes)
            level.ShowMistakesTogether();
        else if (!level.manualHeartCrack)
            ShowMisses(level.shouldMakeHealthBar ? null : game.mistakesManager.mistakes);
        if (!level.shouldMakeHealthBar)
            return;
        game.UpdatePlayerHealthBars();
        if (!heartHasCracked || level.noBossFail)
            return;
        if (!GC.twoPlayerMode)
        {
            game.FailLevel(this);
            return;
        }
        game.StopBeatsFromRow(rowID);
        game.DeleteRow(rowID, 0, deleteShadowRow: false, repositionRows: true);
        // From now on CrackAdvance returns at its first check for this row.
        row.dead = true;
        playerBox.DropHold();
        // In some players' levels, one of the two has no rows.
        if (
            game.playersAlive == 0
            || !Array.Exists(game.rows, static row => row.ent is { heartHasCracked: false } && row.GetCurrentPlayer() != ZVPlayer.CPU)
        )
            game.FailLevel(this);
    }

    public void Heal(float weightAbs)
    {
        // Healing stops at 0: with 0.5 misses, a heal of 1 leaves 0 and not -0.5.
        rowMisses = MathF.Max(rowMisses - weightAbs, 0);
        game.OnMistakeOrHeal(0, -weightAbs, row);
        if (!game.currentLevel.manualHeartCrack)
            ShowMisses();
        if (game.currentLevel.shouldMakeHealthBar)
            game.UpdatePlayerHealthBars();
    }

    /// <summary>Shows the cracks of the heart, which joined rows share.</summary>
    /// <param name="ofLevel">The mistakes on all rows, for levels where they count together. Without it, those of the sharers count.</param>
    public void ShowMisses(float? ofLevel = null)
    {
        var sharers = targetCharacterRowEnt.spinningRowsController?.SharersOf(this) ?? [this];
        var misses = ofLevel ?? sharers.Sum(static row => row.rowMisses);
        foreach (var row in sharers)
            row.heart.SetMisses(misses);
    }

    public void ExpressionPlusFX(string expression, bool forceInstantExplosion)
    {
        if (!game.receptive)
            return;
        // Only the happy, barely and missed faces can be lacking; other expressions are passed on
        // unchecked.
        var hasFace =
            expression == GC.HappyExpression
                ? !character.noHappy
                : expression is not (GC.BarelyExpression or GC.MissedExpression) || !character.noMiss;
        if (hasFace)
            targetCharacterRowEnt.character.PlayExpression(expression);
        // Several hits in one frame set off a single burst.
        if (expression != GC.HappyExpression || hideHitFX || lastFrameExplosion == ZVTime.currentFrame)
            return;
        lastFrameExplosion = ZVTime.currentFrame;
        heart.HitHappy(forceInstantExplosion);
        if (game.currentLevel.noHitParticles)
            return;
        playerParticle.startColor = ParticleColor();
        playerParticle.Emit(HitParticles);
    }

    private Color ParticleColor()
    {
        if (!GC.twoPlayerMode)
            return row.cpuControlled ? gc.playerboxCPUColor : gc.particleColor;
        // The product only gives the tint; the alpha comes from gc.particleColor.
        var color = scrPlayerbox.ColorOf(row.GetCurrentPlayer()) * BrightnessForTwo;
        return color.WithAlpha(gc.particleColor.a);
    }
}
