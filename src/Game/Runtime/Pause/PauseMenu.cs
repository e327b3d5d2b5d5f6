namespace Zomvara;

/// <summary>
/// The menu of a paused level: continue, restart, skip or quit. It looks like the curtain around a hospital bed. Two feet below it tap
/// while the player chooses.
/// </summary>
public class PauseMenu : ZVBase
{
    private const float SlideSeconds = 0.2f;
    private const float FadeSeconds = 0.15f;
    private const float WhiteSeconds = 0.4f;
    private const float BlackSeconds = 1;
    private const float WhiteOpacity = 0.8f;
    private const float CurtainX = 88;
    private const float CurtainWidth = 186;
    private const float HiddenX = -CurtainWidth - 4;
    private const float RowHeight = 24;
    private const float RowWidth = 138;
    private const float SecondsAPose = 0.5f;
    private const string OpenSnd = "sndPagerOpen";
    private const string CloseSnd = "sndPagerClose";
    private const string MoveSnd = "sndPagerCursorMove";
    private const string PressSnd = "sndPagerButton";

    private static readonly Color yellowShade = Color.Rgb(0xe07f1d);

    private readonly List<Entry> rows = [];
    private Canvas canvas = null!;
    private RectTransform phoneRect = null!;
    private RectTransform list = null!;
    private Image phone = null!;
    private Image feet = null!;
    private Image overlay = null!;
    private SpriteSheet phoneFrames = null!;
    private SpriteSheet feetFrames = null!;
    private Text title = null!;
    private Filter? darkFilter;
    private int selected;
    private int openedInFrame;

    public Camera pauseMenuCamera = null!;
    public bool showing;

    /// <summary>The page that the menu opens with.</summary>
    public PauseModeName firstModeName = PauseModeName.Game;

    /// <summary>Told true when the menu opens, and false when it closes.</summary>
    public ToggleVisibility toggleVisibility = static _ => { };

    /// <summary>Seconds in which the menu slides in or out.</summary>
    public float toggleAnimDuration = SlideSeconds;

    public delegate void ToggleVisibility(bool show);

    private sealed record Entry(Image Back, Text Label, Action Choose);

    /// <summary>Builds the menu. It stays hidden until it is shown.</summary>
    public void Initialize()
    {
        if (canvas.Exists())
            return;
        canvas = GameplayScene.MakeCanvas("PauseMenu", pauseMenuCamera, ZVLayer.PauseMenu, transform);
        phoneRect = RectTransform
            .Make("Curtain", canvas.transform)
            .Put(TextAnchor.UpperLeft, HiddenX, 0, CurtainWidth, scrVfxControl.CanvasHeight);
        feetFrames = Resources.LoadSheet("Menus/pause/feet");
        feet = At(phoneRect, "Feet", feetFrames.frames[0], 6, 168);
        phone = At(phoneRect, "Cloth", null, 0, 0);
        At(phoneRect, "Sheet", Resources.LoadSprite("Menus/pause/sheet"), 18, 14);
        title = UI.Label(phoneRect, " ", TextAnchor.UpperCenter, Theme.Red, bold: true);
        title.rectTransform.Put(TextAnchor.UpperLeft, 26, -27, 134, 10);
        var line = At(phoneRect, "Line", null, 26, 39);
        line.color = Theme.Ink;
        line.rectTransform.sizeDelta = new(134, 1);
        list = RectTransform.Make("Rows", phoneRect).Put(TextAnchor.UpperLeft, 24, -41, RowWidth, 5 * RowHeight);
        overlay = Image.Make(canvas.transform, "Overlay");
        overlay.rectTransform.Fill();
        overlay.catchesPointer = false;
        overlay.color = Color.clear;
        phoneRect.gameObject.SetActive(false);
    }

    public void Show()
    {
        showing = true;
        openedInFrame = Time.frameCount;
        var (cloth, name) = ZVTime.speed switch
        {
            > 1 => ("chiliPhone", "pauseMenu.titleFast"),
            < 1 => ("icePhone", "pauseMenu.titleSlow"),
            _ => ("normalPhone", "pauseMenu.title"),
        };
        phoneFrames = Resources.LoadSheet("Menus/pause/" + cloth);
        phone.sprite = phoneFrames.frames[0];
        phone.SetNativeSize();
        title.text = ZVString.Get(name);
        MakeRows();
        phoneRect.gameObject.SetActive(true);
        Slide(CurtainX, Ease.OutCubic);
        DarkenPicture(1);
        toggleVisibility(true);
        Play(OpenSnd);
        Select(0);
    }

    public void Hide()
    {
        if (!showing)
            return;
        showing = false;
        Slide(HiddenX, Ease.InCubic, () => phoneRect.gameObject.SetActive(false));
        DarkenPicture(0);
        toggleVisibility(false);
        Play(CloseSnd);
    }

    /// <summary>Lets the picture fade to black and then leaves the level. If the level was skipped, there is a white flash first.</summary>
    public void FadeToBlack(bool whiteFirst, Action then, float seconds = BlackSeconds)
    {
        Hide();
        Tweens.Kill(overlay);
        if (!whiteFirst)
        {
            overlay.color = Color.black.WithAlpha(0);
            Fade(Color.black, seconds);
            Timer.Add(then, seconds);
            return;
        }
        overlay.color = ZVUtils.WithBrightness(Color.white.WithAlpha(WhiteOpacity), Persistence.GetFlashIntensity() / 100f);
        Fade(Color.white.WithAlpha(0), WhiteSeconds, Ease.Linear);
        Timer.Add(
            () =>
            {
                overlay.color = Color.black.WithAlpha(0);
                Fade(Color.black, BlackSeconds, Ease.OutExpo);
            },
            WhiteSeconds
        );
        Timer.Add(then, WhiteSeconds + BlackSeconds);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!showing)
            return;
        var pose = (int)(Time.unscaledTime / SecondsAPose) % 2;
        phone.sprite = phoneFrames.frames[pose];
        feet.sprite = feetFrames.frames[pose];
        // The press that opened the menu must not close it in the same frame.
        if (openedInFrame == Time.frameCount)
            return;
        if (ZVInput.cancelPress)
            rows[0].Choose();
        else if (ZVInput.upPress)
            Select(selected - 1);
        else if (ZVInput.downPress)
            Select(selected + 1);
        else if (ZVInput.selectPress || ZVInput.anyPlayerPress)
            Choose(selected);
    }

    private void MakeRows()
    {
        foreach (var row in rows)
            row.Back.gameObject.Destroy();
        rows.Clear();
        if (firstModeName != PauseModeName.Game)
        {
            Add("Continue", "play", Hide);
            Add("Fullscreen", "expand", static () => scrVfxControl.SetFullscreen(App.window is { fullScreen: false }));
            return;
        }
        Add("Continue", "play", () => game.TogglePauseGame());
        if (game.levelIsRestartable)
        {
            Add("Restart", "refresh", () => game.Restart());
            if (game.levelHasCheckpoint)
                Add("RestartFromCheckpoint", "bookmark", () => game.Restart(fromCheckpoint: true));
        }
        if (game.levelIsSkippable)
            Add("Skip", "next", game.SkipLevel);
        if (game.levelIsQuittable)
            Add("Quit", "quit", game.Quit);
    }

    private void Add(string entry, string icon, Action choose)
    {
        var index = rows.Count;
        var back = Image.Make(list, entry);
        back.rectTransform.Put(TextAnchor.UpperLeft, 0, -index * RowHeight, RowWidth, RowHeight - 1);
        back.gameObject.AddComponent<Button>(b => b.onClick = () => Choose(index));
        At(back.rectTransform, "Shade", null, 0, RowHeight - 3).rectTransform.sizeDelta = new(RowWidth, 2);
        At(back.rectTransform, "Icon", Resources.LoadSprite("UI/Tools", icon), 6, 6);
        var label = UI.Label(back.transform, ZVString.Get("pauseMenu." + entry));
        label.rectTransform.Put(TextAnchor.UpperLeft, 22, -5, RowWidth - 24, 10);
        rows.Add(new Entry(back, label, choose));
    }

    private void Select(int index)
    {
        var moved = index != selected;
        selected = (index + rows.Count) % rows.Count;
        for (var i = 0; i < rows.Count; i++)
        {
            var chosen = i == selected;
            rows[i].Back.color = chosen ? Theme.Yellow : Color.clear;
            rows[i].Back.GetComponentsInChildren<Image>(includeInactive: true)[1].color = chosen ? yellowShade : Color.clear;
            rows[i].Label.font = chosen ? Fonts.Bold : Fonts.Plain;
        }
        if (moved)
            Play(MoveSnd);
        Narration.Say(rows[selected].Label.text, NarrationCategory.Navigation);
    }

    private void Choose(int index)
    {
        if (!showing || !enabled)
            return;
        Select(index);
        Play(PressSnd);
        rows[index].Choose();
    }

    private void Slide(float x, Ease ease, Action? then = null)
    {
        Tweens.Kill(phoneRect);
        phoneRect.TweenAnchoredX(
            x,
            SlideSeconds,
            new()
            {
                ease = ease,
                unscaled = true,
                onComplete = then,
            }
        );
    }

    /// <summary>During a pause, the picture is shown in dark colours.</summary>
    private void DarkenPicture(float strength)
    {
        if (darkFilter is null)
        {
            // This camera draws nothing of its own. Its filter changes the colours of the picture behind it.
            var printer = new GameObject("Still", transform).AddComponent<Camera>();
            printer.depth = pauseMenuCamera.depth - 1;
            printer.layerMask = 0;
            printer.clear = CameraClear.Nothing;
            printer.AddEffect(darkFilter = new Filter("NightPrint"));
        }
        Tweens.Kill(darkFilter.material);
        darkFilter.Tween("_Strength", strength, FadeSeconds, new() { unscaled = true });
    }

    private void Fade(Color to, float seconds, Ease ease = Ease.OutQuad) =>
        overlay.TweenColor(to, seconds, new() { ease = ease, unscaled = true });

    private static void Play(string sound) =>
        scrConductor.PlayImmediatelyIgnoringTimeScale(sound, 1, ZVUtils.GetMixerGroup("LevelInterface"));

    private static Image At(Transform parent, string name, Sprite? sprite, float x, float y)
    {
        var image = Image.Make(parent, name, sprite);
        image.rectTransform.Put(TextAnchor.UpperLeft, x, -y, sprite?.width ?? 1, sprite?.height ?? 1);
        image.catchesPointer = false;
        return image;
    }
}
