/*
 * Draws the touch strips, borders and decorations that surround the game on a phone, and fits them
 * and the cameras to the screen. Make builds everything once at the sizes of a 16:9 screen with
 * all decorations on, and LayOut then applies what PhoneLayout computes for the real screen.
 * LayOut has to be called again to notice a new screen size, while ShowMetronome works
 * independently of it.
 */
namespace Zomvara.RozezoZideruzedori;

/// <summary>What phones show in place of the cabinet: two strips to press on, and things that fill wide screens.</summary>
public sealed class PhoneFrame : ZVBase
{
    private const float PulseSeconds = 0.25f;
    private static readonly Color dimmed = new(0.9f, 0.9f, 0.9f, 1);
    private static readonly Color stripColor = Color.Rgb(0xA3164F);
    private static readonly Color borderColor = Color.Rgb(0x5B3374);

    private readonly List<Camera> cameras = [];
    private readonly RectTransform[] overlays = new RectTransform[2];
    private readonly RectTransform[] borders = new RectTransform[2];
    private Image metronomeLight = null!;
    private GameObject cables = null!;
    private GameObject sliderAndLogo = null!;
    private GameObject heartMonitor = null!;
    private (int Width, int Height) lastScreenSize;

    public static PhoneFrame Make(Transform parent, IEnumerable<Camera> cameras)
    {
        var page = MenuStage.Page(parent, "Phone");
        var frame = page.gameObject.AddComponent<PhoneFrame>();
        frame.cameras.AddRange(cameras);
        frame.Build();
        return frame;
    }

    /// <summary>Fits everything to the screen again, when its size has changed.</summary>
    public void LayOut()
    {
        // The stored size starts as (0, 0), so the first call goes through. Later calls with an
        // unchanged size cost only this comparison.
        if (lastScreenSize == (Screen.width, Screen.height))
            return;
        lastScreenSize = (Screen.width, Screen.height);
        var aspect = (float)Screen.width / Screen.height;
        var layout = PhoneLayout.For(aspect);
        foreach (var camera in cameras)
            camera.orthographicSize = scrVfxControl.CanvasHeight / 2f * layout.cameraScale;
        // At an aspect of 2 the strips become (396 - 278) / 2 = 59 wide and the borders stay at
        // 278. Below 16:9 the strips keep their 37, and the cameras show more instead: at 4:3 the
        // scale is 1.33.
        foreach (var overlay in overlays)
            overlay.SetSize(width: layout.overlayWidth);
        foreach (var border in borders)
            border.SetSize(width: layout.borderWidth);
        cables.SetActive(layout.hasCables);
        sliderAndLogo.SetActive(layout.hasSliderAndLogo);
        heartMonitor.SetActive(layout.hasHeartMonitor);
    }

    public void ShowMetronome(bool isOn)
    {
        metronomeLight.sprite = LiftingArt.Sprite("lamp", isOn ? 1 : 0);
        // The old pulse must stop before the colour is reset, or it would go on overwriting the
        // white. Each call with true starts the pulse again from full brightness.
        Tweens.Kill(metronomeLight);
        metronomeLight.color = Color.white;
        if (isOn)
            metronomeLight.TweenColor(
                dimmed,
                PulseSeconds,
                new()
                {
                    ease = Ease.OutBack,
                    loops = -1,
                    loop = LoopKind.Yoyo,
                }
            );
    }

    private void Build()
    {
        // One index serves two pairs: 0 is the left strip and the top border, 1 the right strip
        // and the bottom border. The decorations below are children of the strips, so they move
        // along when LayOut changes the widths.
        for (var i = 0; i < 2; i++)
        {
            var isLeft = i == 0;
            overlays[i] = MenuStage.Block(transform, isLeft ? "Left" : "Right", stripColor, 0, 0, 37, MenuStage.Height).rectTransform;
            overlays[i].Put(isLeft ? TextAnchor.MiddleLeft : TextAnchor.MiddleRight, 0, 0, 37, MenuStage.Height);
            var button = MenuStage.Picture(overlays[i], "Button", LiftingArt.Sprite(isLeft ? "button2" : "button1"), 0, 0);
            button.rectTransform.Put(TextAnchor.MiddleCenter, 0, -50, 27, 30);
            borders[i] = MenuStage.Block(transform, isLeft ? "Top" : "Bottom", borderColor, 0, 0, 278, 5).rectTransform;
            borders[i].Put(isLeft ? TextAnchor.UpperCenter : TextAnchor.LowerCenter, 0, 0, 278, 5);
        }
        metronomeLight = MenuStage.Picture(overlays[0], "Metronome", LiftingArt.Sprite("lamp"), 7, 20);
        cables = MenuStage.Block(overlays[1], "Cables", borderColor, 17, 0, 3, 120).gameObject;
        var slider = MenuStage.Block(overlays[0], "Slider", borderColor, 17, 60, 3, 60);
        MenuStage.Picture(slider.transform, "Knob", Theme.Frame("slider_knob"), -4, 20);
        sliderAndLogo = slider.gameObject;
        heartMonitor = MenuStage.Picture(overlays[1], "HeartMonitor", LiftingArt.Sprite("heart", 1), 12, 60).gameObject;
    }
}
