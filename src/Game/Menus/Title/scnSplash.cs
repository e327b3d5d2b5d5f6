namespace Zomvara;

/// <summary>The first picture of the game: a heart that listens to itself.</summary>
public class scnSplash : ZVBase
{
    /// <summary>The first level that is read takes longer than the later ones, whichever it is.</summary>
    private const string FirstReadLevel = "Sample";
    private const float FadeSeconds = 2;
    private const float MaxWaitSeconds = 15;
    private const float SecondsABeat = 0.6f;

    private static readonly Color paper = Color.Rgb(0xfff3d9);

    /// <summary>The picture stays until the game is ready.</summary>
    public bool started = true;

    private SpriteRenderer logo = null!;
    private Sprite[] frames = [];

    internal static void Register() =>
        Scenes.Register(
            GC.SceneSplash,
            () =>
            {
                new GameObject("Camera") { transform = { localPosition = new(176, 99, -200) } }.AddComponent<Camera>(c =>
                    c.backgroundColor = paper
                );
                new GameObject(GC.SceneSplash) { transform = { localPosition = new(116, 168, 0) } }.AddComponent<scnSplash>();
            }
        );

    protected override int FrameOrder => -100;

    protected override void OnCreate()
    {
        base.OnCreate();
        frames = [Resources.LoadSprite("Menus/logo/splash/0"), Resources.LoadSprite("Menus/logo/splash/1")];
        // The border is not visible here. It is drawn so that the first row doesn't have to wait for it.
        logo = gameObject.AddComponent<SpriteRenderer>(renderer =>
        {
            renderer.sprite = frames[0];
            renderer.color = Color.white.WithAlpha(0);
            renderer.look = new SpriteLook { border = paper };
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(Show());
        StartRoutine(TryEffects());
        // Levels and the editor need these tables. They are loaded now, so that nobody has to wait for them later.
        _ = Task.Run(static () => ZVLevelEditor.LevelEventInfo.All);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        ZVInput.Update();
        logo.sprite = frames[(int)(Time.unscaledTime / SecondsABeat) % frames.Length];
    }

    public void GoToLogo() => scnBase.GoToScene(GC.SceneLogo);

    private IEnumerator<Wait> Show()
    {
        yield return Wait.For(Fade(1));
        // The picture stands still now, so these slow frames are not seen. Otherwise the first sound and the first level would wait.
        _ = ZVSongOffsets.instance;
        yield return Wait.Frame;
        if (Resources.LoadText($"InternalLevels/{FirstReadLevel}/{FirstReadLevel}") is { } text)
            LevelBase.DecodeLevelData(text);
        var latest = Time.unscaledTime + MaxWaitSeconds;
        yield return Wait.Until(() => started || Time.unscaledTime >= latest);
        yield return Wait.For(Fade(0));
        GoToLogo();
    }

    /// <summary>
    /// Draws with each filter and shader of the levels once, one in each frame. The first use takes so long that it would interrupt a song.
    /// </summary>
    private static IEnumerator<Wait> TryEffects()
    {
        // Wide and small glows take different steps, and a coloured one is added by a shader of its own.
        foreach (
            var effect in Filters
                .Names.Select(static name => new Filter(name))
                .Append<ImageEffect>(new VideoBloom { KernelSize = 100 })
                .Append(new VideoBloom { Tint = Color.red })
                .Append(new VideoBloom { KernelSize = 1 })
                .Append(new ImageBorder())
        )
        {
            GraphicsDevice.Try(effect);
            yield return Wait.Frame;
        }
        foreach (var shader in new[] { "Sprite", "Picture", "Branch", "Leaf", "HeatGlass" })
        {
            GraphicsDevice.Try(new Material(shader));
            yield return Wait.Frame;
        }
        var maskedRoom = new Material("RoomQuad");
        maskedRoom.SetInt("_UsingMask", 1);
        GraphicsDevice.Try(maskedRoom);
        yield return Wait.Frame;
        var glowingRoom = new Material("RoomQuad");
        glowingRoom.SetInt(VideoBloom.ShownGlow, 1);
        GraphicsDevice.Try(glowingRoom);
        glowingRoom.SetColor("_Hue", Color.red);
        GraphicsDevice.Try(glowingRoom);
    }

    private Tween Fade(float alpha) =>
        Tween.To(
            () => logo.color.a,
            a => logo.color = logo.color.WithAlpha(a),
            alpha,
            FadeSeconds,
            new()
            {
                ease = Ease.Linear,
                unscaled = true,
                target = logo,
            }
        );
}
