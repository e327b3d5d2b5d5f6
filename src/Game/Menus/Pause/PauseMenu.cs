/*
 * Builds a panel of choices over a full-size shade, moves a selection through them by key and runs
 * the chosen action on the game. Initialize has to come before Show, which uses the panel, its
 * group and the entries. Show and Hide switch `showing`, and OnFrame ignores input while that is
 * false. FadeToBlack uses the same shade once the panel is gone. The tweens run on unscaled time,
 * so they go on while game time stands still.
 */
using Zomvara.Engine;

namespace Zomvara;

/// <summary>The menu over a stopped level: go on, begin again, leave.</summary>
public class PauseMenu : ZVBase
{
    private const float FadeSeconds = 0.15f, WhiteSeconds = 0.4f, BlackSeconds = 1;
    private const float WhiteOpacity = 0.8f;

    private readonly List<(Text Label, Action Choose)> entries = [];
    private Canvas canvas = null!;
    private CanvasGroup group = null!;
    private Image shade = null!, panel = null!;
    private int selected;
    private int openedInFrame;

    public bool showing;

    /// <summary>Builds the menu; hidden until it is shown.</summary>
    public void Initialize()
    {
        // A second call would add the three entries again below the first ones.
        if (entries.Count > 0) return;
        canvas = Canvas.Make("PauseMenu", transform, order: 100);
        canvas.referenceSize = new(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight);
        shade = new GameObject("Shade", canvas.transform, new RectTransform()).AddComponent<Image>();
        shade.rectTransform.Fill();
        shade.color = Color.clear;
        panel = UI.Panel(canvas.transform, "Menu");
        panel.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, 120, 86);
        group = panel.gameObject.AddComponent<CanvasGroup>();
        // This entry has to stay first, because OnFrame runs entries[0] for the cancel key.
        Entry("pauseMenu.continue", () => game.TogglePauseGame());
        Entry("pauseMenu.restart", () => game.Restart());
        Entry("pauseMenu.quit", () => game.Quit());
        panel.gameObject.SetActive(false);
    }

    public void Show()
    {
        showing = true;
        openedInFrame = Time.frameCount;
        panel.gameObject.SetActive(true);
        Select(0);
        Fade(shade, Color.Rgb(0x2a1240, 0.7f), FadeSeconds);
        Tween.To(() => group.alpha, v => group.alpha = v, 1, FadeSeconds, new() { unscaled = true, target = this });
    }

    public void Hide()
    {
        if (!showing) return;
        showing = false;
        panel.gameObject.SetActive(false);
        // Show fades from the current alpha, so it has to be back at 0 for the next opening.
        group.alpha = 0;
        Fade(shade, Color.clear, FadeSeconds);
    }

    /// <summary>The level is left: by way of a white flash where it was skipped, then all is black.</summary>
    public void FadeToBlack(bool whiteFirst, Action then, float seconds = BlackSeconds)
    {
        Hide();
        // Hide may just have started to clear the shade, and that tween would work against the
        // colours set below.
        Tweens.Kill(shade);
        if (!whiteFirst)
        {
            Fade(shade, Color.black, seconds);
            Timer.Add(then, seconds);
            return;
        }
        // The player's flash intensity is a percentage: 50 gives a brightness factor of 0.5.
        shade.color = ZVUtils.WithBrightness(Color.white.WithAlpha(WhiteOpacity), Persistence.GetFlashIntensity() / 100f);
        Fade(shade, Color.white.WithAlpha(0), WhiteSeconds, Ease.Linear);
        Timer.Add(() =>
        {
            shade.color = Color.black.WithAlpha(0);
            Fade(shade, Color.black, BlackSeconds, Ease.OutExpo);
        }, WhiteSeconds);
        // With the flash, `then` runs after 0.4 + 1 = 1.4 seconds; `seconds` counts just for the
        // way without it.
        Timer.Add(then, WhiteSeconds + BlackSeconds);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The key that opened the menu must not close it again.
        if (!showing || openedInFrame == Time.frameCount) return;
        if (ZVInput.cancelPress) entries[0].Choose();
        else if (ZVInput.upPress) Select(selected - 1);
        else if (ZVInput.downPress) Select(selected + 1);
        else if (ZVInput.selectPress || ZVInput.anyPlayerPress)
        {
            scrConductor.PlayImmediately("sndPagerButton", 1, ZVUtils.GetMixerGroup("LevelInterface"), ignoreListenerPause: true);
            entries[selected].Choose();
        }
    }

    private void Entry(string key, Action choose)
    {
        var label = UI.Label(panel.transform, ZVString.Get(key), TextAnchor.MiddleCenter, bold: true);
        // The count is read before the entry is added, so the tops lie at -10, -34 and -58.
        label.rectTransform.Put(TextAnchor.UpperCenter, 0, -10 - entries.Count * 24, 104, 18);
        entries.Add((label, choose));
    }

    private void Select(int index)
    {
        var moved = index != selected;
        // Adding the count wraps both ends: with three entries, -1 becomes 2 and 3 becomes 0.
        selected = (index + entries.Count) % entries.Count;
        for (var i = 0; i < entries.Count; i++) entries[i].Label.color = i == selected ? Color.Rgb(0xee3350) : Color.Rgb(0x2a1240);
        if (moved) scrConductor.PlayImmediately("sndPagerCursorMove", 1, ZVUtils.GetMixerGroup("LevelInterface"), ignoreListenerPause: true);
        Narration.Say(entries[selected].Label.text, NarrationCategory.Navigation);
    }

    /// <summary>
    /// Starts from the image's present colour. The image is the tween's target, which is how
    /// Tweens.Kill(shade) finds it.
    /// </summary>
    private static void Fade(Image image, Color to, float seconds, Ease ease = Ease.OutQuad) =>
        Tween.To(() => image.color, v => image.color = v, to, seconds, new() { ease = ease, unscaled = true, target = image });
}
