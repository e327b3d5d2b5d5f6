using System.Numerics;

namespace Zomvara;

/// <summary>The health of a boss, or of a patient in a boss level. It looks like a thermometer whose tube is as long as the bar.</summary>
public sealed class HPBar : ZVBase
{
    private const float HealthAnimDuration = 0.5f;
    private const float LowHealth = 0.3f;
    private const int BulbWidth = 21;
    private const int TipWidth = 7;
    private const int Height = 19;
    private const int TubeHeight = 11;
    private const int FillHeight = 5;
    private static readonly Color darker = new(0.65f, 0.5f, 0.7f, 1);

    public float maxHP = 1;
    public float damageDealt;

    /// <summary>The damage that players missed. The maximum falls by it, so that the boss can still be beaten.</summary>
    public float compensatedDamage;
    public bool compensateMisses;

    /// <summary>The bar shows the mistakes of the level, not the health of a row.</summary>
    public bool useMistakes;
    public int lastNarratedHealth = 100;
    public bool startCalled;
    public string narrationKey = "";

    public RectTransform fill = null!;
    public Image flash = null!;
    public Image thermometer = null!;
    public CanvasGroup canvasGroup = null!;
    public Tween? healthTween;
    private readonly Material print = new("TwoTone");
    private readonly Material bulbPrint = new("TwoTone");
    private Color barColor;

    /// <summary>The health that the bar shows, from 0 to 1.</summary>
    public float shownHealth
    {
        get => fill.anchorMax.X;
        private set => fill.anchorMax = new Vector2(value, 1);
    }

    public Color color
    {
        set
        {
            barColor = value;
            Dye(print, value);
        }
    }

    public float Health
    {
        get
        {
            if (useMistakes)
            {
                var limit = game.currentLevel.missesToCrackHeart;
                return Share(game.currentLevel.MistakesAgainst(limit), limit);
            }
            return Share(damageDealt, maxHP - compensatedDamage);
        }
    }

    /// <summary>Makes a bar at the upper edge of its parent. The bar of a boss has a virus at its tip.</summary>
    public static HPBar Make(Transform parent, string name, TextAnchor edge, float x, float y, float width, bool virus)
    {
        var place = RectTransform.Make(name, parent).Put(edge, x, y, width, Height);
        var sheet = Resources.LoadSheet("Row/Gauge");
        return place.gameObject.AddComponent<HPBar>(bar =>
        {
            bar.canvasGroup = place.gameObject.AddComponent<CanvasGroup>();
            // The tube reaches a little under both ends. Otherwise a gap would show at some sizes of the window.
            var tube = Piece(place, "hp_tube").Fill(BulbWidth - 1, (Height - TubeHeight) / 2f, TipWidth - 1, (Height - TubeHeight) / 2f);
            var inside = RectTransform.Make("Inside", tube).Fill(0, (TubeHeight - FillHeight) / 2f, 0, (TubeHeight - FillHeight) / 2f);
            bar.fill = Piece(inside, "hp_fill").Fill();
            bar.flash = Piece(bar.fill, "hp_flash").Fill().gameObject.GetComponent<Image>()!;
            bar.flash.color = Color.clear;
            bar.thermometer = Piece(place, "hp_bulb")
                .Put(TextAnchor.MiddleLeft, 0, 0, BulbWidth, Height - 2)
                .gameObject.GetComponent<Image>()!;
            bar.thermometer.material = bar.bulbPrint;
            Piece(place, "hp_tip").Put(TextAnchor.MiddleRight, 0, 0, TipWidth, TubeHeight);
            if (virus)
                Piece(place, "hp_virus").Put(TextAnchor.MiddleRight, 6, 0, Height, Height);

            RectTransform Piece(Transform under, string frame)
            {
                var image = Image.Make(under, frame, sheet?.Find(frame));
                image.material = bar.print;
                return image.rectTransform;
            }
        });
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
        var crotchet = conductor.unscaledCrotchet;
        var warns = Health <= LowHealth && Time.time % crotchet < crotchet / 2;
        // The glass itself changes its colour. A red tint would turn blue glass black.
        Dye(bulbPrint, warns ? Color.red : barColor);
    }

    public void SetMaxHP(int hp, bool compensateMisses)
    {
        damageDealt = 0;
        compensatedDamage = 0;
        maxHP = hp;
        this.compensateMisses = compensateMisses;
        UpdateBar(instant: true);
    }

    public void DealDamage(HitType hitType, int amount, bool instant)
    {
        if (hitType == HitType.Hit)
            damageDealt += amount;
        else
        {
            if (compensateMisses)
                compensatedDamage += amount;
            if (Health > 0)
                return;
        }
        UpdateBar(instant);
    }

    public void ResetDamage()
    {
        damageDealt = 0;
        UpdateBar(instant: true);
    }

    public void UpdateBar(bool instant)
    {
        healthTween?.Kill(instant);
        if (instant)
        {
            shownHealth = Health;
            return;
        }
        flash.color = Color.white;
        healthTween = Tween.To(
            () => shownHealth,
            v => shownHealth = v,
            Health,
            HealthAnimDuration,
            new() { target = this, onComplete = () => flash.color = Color.clear }
        );
    }

    private static void Dye(Material print, Color color)
    {
        print.SetColor("_Light", color);
        print.SetColor("_Shade", color * darker);
    }

    private static float Share(float damage, float most) => most <= 0 ? 0 : Math.Clamp(1 - damage / most, 0, 1);
}
