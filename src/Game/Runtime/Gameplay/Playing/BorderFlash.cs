namespace Zomvara;

/// <summary>The border of the picture lights up after hits and mistakes.</summary>
public sealed class BorderFlash(scnGame scene, WindowDance windows)
{
    private const float Seconds = 0.5f;
    private const float DrumSeconds = 0.125f;

    /// <summary>One for each <see cref="scnGame.BorderFeedbackType"/>.</summary>
    private static readonly Color[] colors = [Color.Rgb(0x1C6D6D), Color.Rgb(0x7F2020), Color.Rgb(0x402A00)];

    /// <summary>The colour of the border in this frame.</summary>
    public Color color = Color.clear;
    public Tween? fading;

    /// <param name="row">The row that was hit or missed, if it was one.</param>
    public void Show(scnGame.BorderFeedbackType type, Row? row)
    {
        var start = colors.ElementAtOrDefault((int)type);
        if (scene.reducedFlash)
            start = start.WithAlpha(start.a / 2);
        var seconds = type == scnGame.BorderFeedbackType.DrumHit ? DrumSeconds : Seconds;
        // A slow level stretches the flash. A fast one doesn't shorten it, and it fades while the picture stands still.
        var unscaled = Time.timeScale is 0 or > 1;
        if (!unscaled)
            seconds /= Time.timeScale;
        if (windows.FlashBorders(start, seconds, unscaled, row))
            return;
        fading?.Kill();
        color = start;
        fading = Tween.To(() => color, c => color = c, start.WithAlpha(0), seconds, new() { unscaled = unscaled, target = scene });
    }
}
