namespace Zomvara;

/// <summary>Counts mistakes and heals, and keeps the hearts of the rows and the players' health bars up to date.</summary>
public sealed class PatientHealth(scnGame scene) : ZVClass
{
    private const float TextBelowRow = 10;
    private const float TextSeconds = 1;

    /// <summary>A floating text with this number shows its words only.</summary>
    private const int NoNumber = -100;

    /// <summary>The next mistake breaks the last heart.</summary>
    public bool isLow;

    /// <summary>How many of the two players have no broken heart.</summary>
    public int PlayersAlive => (IsAlive(ZVPlayer.P1) ? 1 : 0) + (IsAlive(ZVPlayer.P2) ? 1 : 0);

    /// <summary>Takes every mistake (a weight above 0) and every heal (below 0).</summary>
    public void OnMistakeOrHeal(float offset, float weight, Row? row, bool removeMistakes, ZVPlayer player)
    {
        if (scene.isJumpingToCheckpoint)
            return;
        var level = scene.currentLevel;
        if (row is not null && !level.noShadowRowWeighting && IsOneOfPair(row))
            weight /= 2;
        if (player == ZVPlayer.NoChange)
        {
            if (row is null)
                Log.Warning("A mistake without row and player counts for both players");
            player = row?.GetCurrentPlayer() ?? ZVPlayer.BOTH;
        }
        else if (row is not null)
            Log.Warning("A mistake with row and player counts for the player");
        if (weight > 0)
        {
            level.OnMistake(null);
            scene.mistakesManager.AddMistake(player, offset, weight);
        }
        else if (weight < 0 && removeMistakes)
            scene.mistakesManager.RemoveMistake(player, weight);
    }

    public void UpdateHealthBars()
    {
        var level = scene.currentLevel;
        if (!level.shouldMakeHealthBar)
            return;
        scene.hpController.RefreshBars(playRecoverySound: true);
        if (level.Is1HP)
        {
            if (isLow || GC.twoPlayerMode)
                return;
            level.OnEnterLowHealth();
            isLow = true;
            return;
        }
        if (isLow)
            level.OnExitLowHealth();
        isLow = false;
    }

    /// <summary>Heals every heart that can stand fewer mistakes than this.</summary>
    public void HealRowsToMinimum(float mistakesLeft)
    {
        var maxMisses = scene.currentLevel.missesToCrackHeart - mistakesLeft;
        foreach (var row in scene.rows)
        {
            if (row.ent is not { heartHasCracked: false } patient || patient.rowMisses <= maxMisses)
                continue;
            patient.rowMisses = maxMisses;
            patient.Heal(0);
            ShowTextAt(patient, "status.healed");
        }
    }

    /// <summary>With two players, a row whose heart broke comes back with half of its health.</summary>
    public void ReviveDeadRows()
    {
        if (!GC.twoPlayerMode)
            return;
        var cameBack = false;
        foreach (var row in scene.rows)
        {
            if (!row.dead || row.ent is not { } patient)
                continue;
            patient.Show(ShowAnimationType.FullAnimation, setup: false, keepCharacterVisible: true);
            row.dead = false;
            row.missesCountFrom = conductor.audioPos + RowEntrance.Seconds;
            patient.rowMisses = scene.currentLevel.missesToCrackHeart / 2;
            patient.Heal(0);
            ShowTextAt(patient, "status.revived");
            cameBack = true;
        }
        if (cameBack)
            scene.RepositionRowsAndStrips(instant: false);
    }

    private void ShowTextAt(RowEntity patient, string key) =>
        scene
            .rooms[0]
            .hits.BeatboxPulsed(
                new(scrVfxControl.CanvasWidth / 2f, patient.yGlobal - TextBelowRow, 0),
                NoNumber,
                ZVString.Get(key),
                TextSeconds
            );

    private bool IsAlive(ZVPlayer player)
    {
        foreach (var row in scene.rows)
            if (row.ent is { heartHasCracked: true } && row.GetCurrentPlayer() == player)
                return false;
        return true;
    }

    /// <summary>The two players have a row each for the same beats.</summary>
    private bool IsOneOfPair(Row row) =>
        scene.shadowRowStyle == ShadowRowStyle.HostToShadowIf2P
            ? GC.twoPlayerMode && (row.shadowOrHostID != -1 || row.isShadow)
            : row.isShadow || scene.CheckIfIsAHost(row.id);
}
