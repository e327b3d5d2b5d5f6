/*
 * On its beat, sets the simulated desktop's background to the start colour and fades it to the end
 * colour; without a simulated desktop, nothing happens.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Fades the colour of the desktop that the game draws behind simulated windows.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_DesktopColor : LevelEvent_Base, IDurationHaver
{
    [JsonProperty(customLocalizationKey: "editor.CustomFlash.startColor"), ColorInfo(false), Off]
    public ColorOrPalette? startColor { get; set; } = Color.white;

    [JsonProperty(customLocalizationKey: "editor.CustomFlash.endColor"), ColorInfo(false)]
    public ColorOrPalette? endColor { get; set; } = new Color(0.514f, 0.306f, 0.592f);

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 2;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.simulateWD is { } desktop)
                Fade(desktop.background);
        });

    private void Fade(Image desktop)
    {
        const float SameColor = 1e-10f;
        // An unset colour means the one shown now. It is read before Complete, which can end a
        // running fade and so change it.
        var start = startColor?.ToColor() ?? desktop.color;
        var end = endColor?.ToColor() ?? desktop.color;
        Tweens.Complete(desktop);
        desktop.color = start;
        var (r, g, b, a) = (end.r - start.r, end.g - start.g, end.b - start.b, end.a - start.a);
        // The squared distance of the colours decides: below 1e-10, a distance of 0.00001, no
        // tween is started and the start colour stays.
        if (r * r + g * g + b * b + a * a >= SameColor)
            desktop.TweenColor(end, Seconds(duration), new() { ease = ease });
    }
}
