using Zomvara.Engine;

namespace Zomvara;

/// <summary>Health of a boss or a patient in a boss level.</summary>
public sealed class HPBar : ZVBase
{
    private const float HealthAnimDuration = 0.5f;
    private const float LowHealth = 0.3f;

    public float maxHP = 1;
    public float damageDealt;

    /// <summary>Misses that the boss profits from: they lower the maximum.</summary>
    public float compensatedDamage;
    public bool compensateMisses;

    /// <summary>Follows the level's mistakes instead.</summary>
    public bool useMistakes;
    public int lastNarratedHealth = 100;
    public bool startCalled;
    public string narrationKey = "";

    /// <summary>What is shown, 0 to 1.</summary>
    public float shownHealth = 1;
    public bool isFlashing;
    public bool isLow;
    public float opacity = 1;
    public Color color = Color.white;
    public Tween? healthTween;

    public float Health
    {
        get
        {
            if (useMistakes) return Share(game.currentLevel.numMistakes, game.currentLevel.missesToCrackHeart);
            return Share(damageDealt, maxHP - compensatedDamage);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        startCalled = true;
        lastNarratedHealth = 100;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var crotchet = conductor.crotchet;
        isLow = Health <= LowHealth && Time.time % crotchet < crotchet / 2;
    }

    public void SetMaxHP(int hp, bool compensateMisses)
    {
        (damageDealt, compensatedDamage, maxHP) = (0, 0, hp);
        this.compensateMisses = compensateMisses;
        UpdateBar(true);
    }

    public void DealDamage(HitType hitType, int amount, bool instant)
    {
        if (hitType == HitType.Hit) damageDealt += amount;
        else
        {
            if (compensateMisses) compensatedDamage += amount;
            if (Health > 0) return;
        }
        UpdateBar(instant);
    }

    public void ResetDamage()
    {
        damageDealt = 0;
        UpdateBar(true);
    }

    public void UpdateBar(bool instant)
    {
        healthTween?.Kill(instant);
        if (instant)
        {
            shownHealth = Health;
            return;
        }
        isFlashing = true;
        healthTween = Tween.To(() => shownHealth, v => shownHealth = v, Health, HealthAnimDuration, new() { target = this, onComplete = () => isFlashing = false });
    }

    private static float Share(float damage, float most) => most <= 0 ? 0 : Math.Clamp(1 - damage / most, 0, 1);
}
