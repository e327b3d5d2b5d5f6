namespace Zomvara;

/// <summary>Fills while a beat is held and blinks when it is full. If the player releases too early, it turns red.</summary>
public sealed class scrHoldBar : Entity
{
    private const float BlinkSeconds = 0.2f;
    private const float BorderBlinkSeconds = 0.16f;
    private const int EarlyShakes = 20;
    private const int EarlyShakeAmount = 3;

    public SheetSprite border = null!;
    public Color defaultColor;

    /// <summary>How much wider than at the start the full bar is.</summary>
    public float maxWidth;
    public bool mBarValueLocked;
    public float mValue;
    public Color barFullColor = new(0.7372549f, 0, 1);
    public Color barBlinkColor = new(0.8627451f, 0, 1);
    public Color barReleasedEarlyColor = new(0.9019608f, 0.15686275f, 0.15686275f);
    private bool mVisibleHold;
    private Routine? blinking;

    public bool visibleHold
    {
        get => mVisibleHold;
        set
        {
            mVisibleHold = value;
            UpdateVisibility();
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        maxWidth = transform.localScale.X - 1;
        defaultColor = sprite.color;
        visibleHold = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateVisibility();
        if (mValue == 1)
            sprite.color = Time.time % BlinkSeconds < BlinkSeconds / 2 ? barFullColor : barBlinkColor;
    }

    /// <summary>Fills the bar, from 0 to 1. Nothing happens while the bar is red.</summary>
    public void SetBarPercentage(float value)
    {
        if (!mBarValueLocked)
            InternalSetBarPercentage(value);
    }

    public void InternalSetBarPercentage(float value)
    {
        mValue = value;
        sprite.ScaleX(maxWidth * value + 1);
        sprite.color = value == 1 ? barFullColor : defaultColor;
    }

    public void PlayerReleasedEarly()
    {
        // The locked bar stays as it is, in red, as long as its border blinks.
        mBarValueLocked = true;
        visibleHold = false;
        Shake(EarlyShakes, EarlyShakeAmount);
        sprite.color = barReleasedEarlyColor;
        StopRoutine(blinking);
        blinking = StartRoutine(Blink());
    }

    /// <summary>Hides the bar even if its border still blinks after an early release.</summary>
    public void Hide()
    {
        StopRoutine(blinking);
        Unlock();
        visibleHold = false;
    }

    public void UpdateVisibility()
    {
        if (!mBarValueLocked)
            visible = border.visible = mVisibleHold;
    }

    private IEnumerator<Wait> Blink()
    {
        for (var passed = 0f; passed < 1; passed += Time.deltaTime)
        {
            border.color = passed % BorderBlinkSeconds < BorderBlinkSeconds / 2 ? Color.gray : Color.white;
            yield return Wait.Frame;
        }
        Unlock();
        UpdateVisibility();
    }

    private void Unlock()
    {
        border.color = Color.white;
        mBarValueLocked = false;
    }
}
