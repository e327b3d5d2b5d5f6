namespace Zomvara;

/// <summary>White flashes on sprites. A sprite has one at a time.</summary>
public static class SpriteFX
{
    /// <summary>White at once, and back.</summary>
    public static Tween Flash(SheetSprite sprite, float duration, float alpha)
    {
        sprite.flash = alpha;
        return Start(sprite, 0, duration);
    }

    /// <summary>Turns white.</summary>
    public static Tween ReverseFlash(SheetSprite sprite, float duration, float alpha) => Start(sprite, 1, duration);

    public static void Tint(SheetSprite sprite, Color color)
    {
        sprite.KillAllTweens();
        sprite.overlayColor = color;
    }

    private static Tween Start(SheetSprite sprite, float to, float duration)
    {
        sprite.KillAllTweens();
        var tween = Tween.To(() => sprite.flash, v => sprite.flash = v, to, duration, new() { target = sprite });
        sprite.tweens.Add(tween);
        return tween;
    }
}
