namespace Zomvara;

/// <summary>
/// Shows a place by day, at night, or in between. Its layers are drawn twice, in the inks of the day and of the night: the frames are
/// exchanged after everything else has chosen them, and both are shown only while one fades into the other.
/// </summary>
public sealed class PlaceLight : ZVBase
{
    private readonly List<SheetSprite> layers = [];
    private readonly List<(SheetSprite Layer, bool AtNight)> onlyHalf = [];
    private readonly Dictionary<Sprite, Sprite> dark = [];
    private readonly Dictionary<Sprite, Sprite> bright = [];

    /// <summary>The night's pictures, over those of the day.</summary>
    private SheetSprite[] veils = [];
    private float shownNight;
    private Tween? fade;

    /// <summary>From 0, the day, to 1.</summary>
    public float night { get; private set; }

    public void Add(SheetSprite layer, SpriteSheet byDay, SpriteSheet? atNight)
    {
        if (atNight is null)
            return;
        layers.Add(layer);
        for (var i = 0; i < byDay.frames.Count; i++)
        {
            dark[byDay.frames[i]] = atNight.frames[i];
            bright[atNight.frames[i]] = byDay.frames[i];
        }
    }

    /// <summary>The layer fades in with the night, or with the day.</summary>
    public void AddHalf(SheetSprite layer, bool atNight)
    {
        onlyHalf.Add((layer, atNight));
        layer.color = layer.color.WithAlpha(atNight ? 0 : 1);
    }

    /// <summary>Changes the light, at once or over some seconds.</summary>
    public void Set(float toNight, float seconds = 0)
    {
        fade?.Kill();
        toNight = Math.Clamp(toNight, 0, 1);
        if (seconds <= 0)
            Apply(toNight);
        else
            fade = Tween.To(() => night, Apply, toNight, seconds, new() { ease = Ease.Linear, target = this });
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var isBetween = night is > 0 and < 1;
        if (isBetween && veils.Length == 0)
            veils = [.. layers.Select(Veil)];
        var wanted = night == 1 ? dark : bright;
        for (var i = 0; i < layers.Count; i++)
        {
            var layer = layers[i];
            if (layer.sprite is { } shown && wanted.TryGetValue(shown, out var other))
                layer.sprite = other;
            if (veils.Length == 0)
                continue;
            var veil = veils[i];
            veil.visible = isBetween && layer.visible && layer.sprite is not null;
            if (!veil.visible)
                continue;
            veil.sprite = dark.GetValueOrDefault(layer.sprite!);
            veil.color = layer.color.WithAlpha(layer.color.a * night);
            veil.sortingOrder = layer.sortingOrder;
        }
    }

    private void Apply(float value)
    {
        night = value;
        if (shownNight == value)
            return;
        shownNight = value;
        foreach (var (layer, atNight) in onlyHalf)
            layer.color = layer.color.WithAlpha(atNight ? value : 1 - value);
    }

    private static SheetSprite Veil(SheetSprite layer)
    {
        var veil = new GameObject("Night", layer.transform).AddComponent<SheetSprite>();
        veil.sortingLayer = layer.sortingLayer;
        return veil;
    }
}
