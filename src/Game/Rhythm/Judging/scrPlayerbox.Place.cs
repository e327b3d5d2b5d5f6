namespace Zomvara;

// The place and the size of the box.
public sealed partial class scrPlayerbox
{
    private const float MinShift = 18;

    public int lastHitOffset;

    /// <summary>The length of the hit line, measured in boxes.</summary>
    public float hitLineLength = 6;

    public float HitlinePadding => MathF.Max(hitLineLength - 1, 0);
    public float PlayerboxDistance => 3 * hitLineLength;
    public float HalfHitlineWidth => 6 * hitLineLength + HitlinePadding + 12;
    public float HitlineWidth => 2 * HalfHitlineWidth;

    public void Setup(int _rowID)
    {
        Setup();
        gameObject.tag = "Playerbox";
        animPrefixName = "Beatbox";
        rowID = _rowID;
        animator.onClipEnd = onAnimEnd;
        animator.timeMode = AnimationTime.AlwaysOneExceptWhenPaused;
    }

    public void SetHorizontalPosition(int hitOffset) => SetHorizontalPositionInternal(hitOffset, GC.PlayerboxWidth);

    /// <summary>
    /// Moves the box to where the press was: left of the middle if it was early, right of it if it was late. The cloth leaves a gap for the
    /// box.
    /// </summary>
    public void SetHorizontalPositionInternal(int hitOffset, float playerboxWidth)
    {
        if (doingEntranceAnimation)
            return;
        lastHitOffset = hitOffset;
        var half = HalfHitlineWidth;
        var shift = PlayerboxDistance * hitOffset;
        if (hitOffset != 0 && HitlineWidth > GC.PlayerboxWidth && MathF.Abs(shift) < MinShift)
            shift = MathF.CopySign(MinShift, hitOffset);
        transform.x = half + shift;
        sprite.ScaleXY(playerboxWidth / GC.PlayerboxWidth, 1);
        var gap = half - playerboxWidth / 2;
        Stretch(ent.lineHitLeft, (shift + gap) / 2, shift + gap);
        Stretch(ent.lineHitRight, 2 * half - (gap - shift) / 2, gap - shift);
        sprite.sortingOrder = ent.lineHitLeft.sprite.sortingOrder - (hitOffset == 0 ? 1 : 2);
    }

    public void UpdateSize() => SetHorizontalPositionInternal(lastHitOffset, 0);

    public void Hide()
    {
        if (ent.entranceSequence is { isActive: true })
            return;
        visible = false;
        SetHorizontalPositionInternal(0, 0);
    }

    /// <summary>Ends the animation of the box.</summary>
    public void Flatten() => PlayAnim("die");

    private static void Stretch(Entity line, float x, float width)
    {
        line.transform.x = x;
        line.transform.localScale = line.transform.localScale with { X = MathF.Max(0, width) / GC.PlayerboxWidth };
    }

    private void onAnimEnd(string clip)
    {
        if (
            clip.EndsWith("_die", StringComparison.Ordinal)
            || clip.EndsWith("_pulseAndDie", StringComparison.Ordinal)
            || clip.EndsWith("_pulseAndDieLong", StringComparison.Ordinal)
            || clip.EndsWith("_X_on_off", StringComparison.Ordinal)
        )
            Hide();
        else if (
            currentHoldBeat is null
            && (clip.EndsWith("_pulseInstant", StringComparison.Ordinal) || clip.EndsWith("_pulse", StringComparison.Ordinal))
        )
            Flatten();
    }
}
