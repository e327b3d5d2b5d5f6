namespace Zomvara;

// Margins, the history of hits, mistakes and health.
public partial class scnGame
{
    public enum BorderFeedbackType
    {
        Correct,
        Incorrect,
        DrumHit,
    }

    private const float BorderSeconds = 0.5f;

    private const float DrumBorderSeconds = 0.125f;
    private const float WordsBelowRow = 10;
    private const float WordsSeconds = 1;
    private const int NoNumber = -100;
    private static readonly Color[] borderColors = [Color.Rgb(0x1C6D6D), Color.Rgb(0x7F2020), Color.Rgb(0x402A00)];

    public static DefibMode p1DefibMode = DefibMode.Normal;

    public static DefibMode p2DefibMode = DefibMode.Normal;

    /// <summary>Seconds by which each player's hits inside the margin were off.</summary>
    /// <summary>Seconds by which each player's hits inside the margin were off.</summary>
    public static List<float> p1HitTimes = [];

    /// <summary>Seconds by which each player's hits inside the margin were off.</summary>
    public static List<float> p2HitTimes = [];

    public MistakesManager mistakesManager = new();
    public List<HitInfo>[] rowsHitOffsets = [.. Enumerable.Range(0, GC.MaxRowCount).Select(static _ => new List<HitInfo>())];
    public List<HitInfo> allHitOffsets = [];

    /// <summary>What lies over the rooms: health bars and the status sign.</summary>
    public Canvas canvas = null!;
    public HPBarController hpBarController = null!;
    public Notifications notifications = null!;
    public LEDSign statusText = null!;
    public bool hasEnteredLowHealth;

    /// <summary>What the picture's border is painted in.</summary>
    public Color flashBorderColor = Color.clear;
    public Tween? flashBorderTween;
    public bool reducedFlash;
    public float visualSpeed = 1;
    public float oneshotSlowdownMultiplier = 1;

    /// <summary>How many of the two players have no broken heart.</summary>
    public int playersAlive => (IsAlive(ZVPlayer.P1) ? 1 : 0) + (IsAlive(ZVPlayer.P2) ? 1 : 0);

    /// <summary>Seconds on either side of a beat within which a press counts.</summary>
    public static float GetHitMargin(ZVPlayer player) =>
        InLevel(
            player switch
            {
                ZVPlayer.P1 => HitMargin(p1DefibMode),
                ZVPlayer.P2 => HitMargin(p2DefibMode),
                _ => GC.GAME_MARGIN_HIT,
            }
        );

    /// <summary>The same for letting go of a held beat.</summary>
    public static float GetReleaseMargin(ZVPlayer player) =>
        InLevel(
            (player == ZVPlayer.P2 ? p2DefibMode : p1DefibMode) switch
            {
                DefibMode.Unmissable or DefibMode.VeryEasy => GC.GAME_MARGIN_COUNTED,
                DefibMode.Easy => GC.GAME_MARGIN_EASY,
                _ => GC.GAME_MARGIN_HIT,
            }
        );

    public void AddHitOffset(int rowID, OffsetType offsetType)
    {
        var hit = new HitInfo(conductor.barNumber, offsetType);
        rowsHitOffsets[rowID].Add(hit);
        allHitOffsets.Add(hit);
    }

    /// <summary>Every mistake (a weight above 0) and every heal (below 0) comes through here.</summary>
    public void OnMistakeOrHeal(
        float offset = 0,
        float weight = 1,
        Row? prop = null,
        bool removeMistakes = false,
        ZVPlayer currentPlayer = ZVPlayer.NoChange
    )
    {
        if (prop is not null && !currentLevel.noShadowRowWeighting && IsOneOfPair(prop))
            weight /= 2;
        if (currentPlayer == ZVPlayer.NoChange)
        {
            if (prop is null)
                Log.Warning("A mistake without row and player counts for both players");
            currentPlayer = prop?.GetCurrentPlayer() ?? ZVPlayer.BOTH;
        }
        else if (prop is not null)
            Log.Warning("A mistake with row and player counts for the player");
        if (weight > 0)
        {
            currentLevel.OnMistake(null);
            mistakesManager.AddMistake(currentPlayer, offset, weight);
        }
        else if (weight < 0 && removeMistakes)
            mistakesManager.RemoveMistake(currentPlayer, weight);
    }

    public void UpdatePlayerHealthBars()
    {
        if (!currentLevel.shouldMakeHealthBar)
            return;
        hpBarController.RefreshBars(playRecoverySound: true);
        if (currentLevel.Is1HP)
        {
            if (hasEnteredLowHealth || GC.twoPlayerMode)
                return;
            currentLevel.OnEnterLowHealth();
            hasEnteredLowHealth = true;
            return;
        }
        if (hasEnteredLowHealth)
            currentLevel.OnExitLowHealth();
        hasEnteredLowHealth = false;
    }

    /// <summary>No heart that still beats is closer to breaking than this.</summary>
    public void HealRowsToMinimum(float lives)
    {
        var most = currentLevel.missesToCrackHeart - lives;
        foreach (var row in rows)
        {
            if (row.ent is not { heartHasCracked: false } drawn || drawn.rowMisses <= most)
                continue;
            drawn.rowMisses = most;
            drawn.Heal(0);
            OnMistakeOrHeal(0, 0, row);
            SayOver(drawn, "status.healed");
        }
    }

    /// <summary>In boss levels for two, a partner whose heart broke comes back with half of it.</summary>
    public void ReviveDeadRows()
    {
        if (!GC.twoPlayerMode)
            return;
        var cameBack = false;
        foreach (var row in rows)
        {
            if (!row.dead || row.ent is not { } drawn)
                continue;
            drawn.Show(ShowAnimationType.FullAnimation, setup: false, keepCharacterVisible: true);
            row.dead = false;
            drawn.rowMisses = currentLevel.missesToCrackHeart / 2;
            hpBarController.RefreshBars(playRecoverySound: true);
            SayOver(drawn, "status.revived");
            cameBack = true;
        }
        if (cameBack)
            RepositionRowsAndStrips(instant: false);
    }

    public void ShowDistraction_OnePopup() => notifications.ShowOne();

    public void KillDistraction_OnePopup() => notifications.HideOne();

    public void ShowDistraction_ManyPopups() => notifications.ShowHeap();

    public void KillDistraction_ManyPopups() => notifications.HideHeap();

    public void FlashBorderFeedback(bool correct, Row? source = null) =>
        FlashBorderFeedback(correct ? BorderFeedbackType.Correct : BorderFeedbackType.Incorrect, source);

    public void FlashBorderFeedback(BorderFeedbackType type, Row? rowSource = null)
    {
        if (currentLevel.noHitFlashBorder)
            return;
        var color = borderColors.ElementAtOrDefault((int)type);
        if (reducedFlash)
            color = color.WithAlpha(color.a / 2);
        var seconds = type == BorderFeedbackType.DrumHit ? DrumBorderSeconds : BorderSeconds;
        // On game time it is stretched by a slowdown; while the picture stands still, and in fast levels, it fades on real time.
        var unscaled = Time.timeScale is 0 or > 1;
        if (!unscaled)
            seconds /= Time.timeScale;
        if (FlashWindowBorders(color, seconds, rowSource))
            return;
        flashBorderTween?.Kill();
        flashBorderColor = color;
        flashBorderTween = Tween.To(
            () => flashBorderColor,
            v => flashBorderColor = v,
            color.WithAlpha(0),
            seconds,
            new() { unscaled = unscaled, target = this }
        );
    }

    /// <summary>Speed of everything drawn.</summary>
    public void SetVisualSpeed(float speed)
    {
        visualSpeed = ZVTime.speed * speed;
        Time.timeScale = visualSpeed * oneshotSlowdownMultiplier;
    }

    public void SetVisualSpeed(float speed, float beat) => scrExecuteOnCertainBeat.Add(() => SetVisualSpeed(speed), beat);

    public void SetSlowdown(float speed)
    {
        oneshotSlowdownMultiplier = speed;
        Time.timeScale = visualSpeed * speed;
    }

    private static float HitMargin(DefibMode mode) =>
        mode switch
        {
            DefibMode.Unmissable => GC.GAME_MARGIN_UNMISSABLE,
            DefibMode.VeryEasy => GC.GAME_MARGIN_VERYEASY,
            DefibMode.Easy => GC.GAME_MARGIN_EASY,
            DefibMode.Hard => GC.GAME_MARGIN_HARD,
            _ => GC.GAME_MARGIN_HIT,
        };

    private static float InLevel(float margin) =>
        instance?.currentLevel is { hitMarginMultiplier: > 0 } level ? margin * level.hitMarginMultiplier : margin;

    private void SayOver(RowEntity row, string key) =>
        rooms[0]
            .BeatboxPulsed(new(scrVfxControl.CanvasWidth / 2f, row.yGlobal - WordsBelowRow, 0), NoNumber, ZVString.Get(key), WordsSeconds);

    private bool IsAlive(ZVPlayer player)
    {
        foreach (var row in rows)
            if (row.ent is { heartHasCracked: true } && row.GetCurrentPlayer() == player)
                return false;
        return true;
    }

    private bool IsOneOfPair(Row row) =>
        shadowRowStyle == ShadowRowStyle.HostToShadowIf2P
            ? GC.twoPlayerMode && (row.shadowOrHostID != -1 || row.isShadow)
            : row.isShadow || Array.Exists(rows, r => r.shadowOrHostID == row.id);
}
