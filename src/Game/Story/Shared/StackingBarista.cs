namespace Zomvara;

/// <summary>Zureda behind the café's counter: with each press she throws a cup onto the stack, and the later it gets, the more tired she looks.</summary>
public sealed class StackingBarista : ZVClass
{
    private readonly LevelBase level;
    private readonly int[] rows;
    private int _tiredness;
    private int lastThrowFrame = -1;

    /// <param name="rows">The oneshot rows of the café. She lies in the first one.</param>
    public StackingBarista(LevelBase level, ZVCoffeeShop shop, params int[] rows)
    {
        this.level = level;
        this.rows = rows;
        cups = new CupStack(shop) { onChange = SetExpressions };
    }

    public CupStack cups { get; }

    /// <summary>A press of this frame has thrown a cup already. Two presses at once throw one.</summary>
    public bool playedHitActionThisFrame => lastThrowFrame == ZVTime.currentFrame;

    /// <summary>0 is fresh, 1 tired, anything else very tired.</summary>
    public int tiredness
    {
        get => _tiredness;
        set
        {
            _tiredness = value;
            SetExpressions();
        }
    }

    /// <inheritdoc cref="CupStack.Start"/>
    public void StartStack(int size)
    {
        FastBeatTrigger(true);
        cups.Start(size);
    }

    /// <inheritdoc cref="CupStack.Throw"/>
    public bool Throw(bool miss)
    {
        lastThrowFrame = ZVTime.currentFrame;
        return cups.Throw(miss);
    }

    public void EndStack()
    {
        cups.End();
        FastBeatTrigger(false);
    }

    /// <summary>Fast beats have smaller waves, which don't run into each other.</summary>
    public void FastBeatTrigger(bool isFast)
    {
        var size = isFast ? 0.75f : 1;
        SetWaveSize(size, size);
        foreach (var row in rows)
            level.SetOneshotType(row, isFast ? nameof(WaveType.Spring) : nameof(WaveType.BoomAndRush));
    }

    public void SetWaveSize(float width, float height)
    {
        foreach (var row in rows)
        {
            if (game.rows.ElementAtOrDefault(row)?.ent is not { } shown)
                continue;
            shown.oneshotRowController.waveWidthMultiplier = width;
            shown.oneshotRowController.waveHeightMultiplier = height;
        }
    }

    private void SetExpressions()
    {
        if (game.rows.ElementAtOrDefault(rows[0])?.ent is not { character: var barista })
            return;
        var suffix = tiredness switch
        {
            0 => "",
            1 => "Tired",
            _ => "VeryTired",
        };
        barista.neutralAnimName = GC.NeutralExpression + suffix;
        barista.happyAnimName = cups.startedStack ? "throw" + suffix : barista.neutralAnimName;
        barista.noHappy = !cups.startedStack;
        barista.noMiss = tiredness != 0;
    }
}
