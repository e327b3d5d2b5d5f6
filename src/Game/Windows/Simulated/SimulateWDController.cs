namespace Zomvara;

/// <summary>The desktop that the game draws, with the windows that dance on it. Its pictures are tones of one colour.</summary>
public sealed class SimulateWDController : ZVBase
{
    /// <summary>The frames' pixels are as large as those of the windows' pictures, but never smaller than this many of the screen.</summary>
    public const int PixelScaleMultiplier = 2;

    /// <summary>Before the pause menu, after all that is seen inside of windows.</summary>
    private const float Depth = 28;

    private const string Pictures = "Menus/windows/";
    private const int Icons = 4;
    private const float IconLeft = 6;
    private const float IconTop = 4;
    private const float IconDistance = 48;
    private const float BarHeight = 14;

    private static readonly Color firstColor = Color.Rgb(0x0f7f8b);

    // Set by the builder
    public Camera camera = null!;
    public RectTransform viewContainer = null!;

    /// <summary>Its colour is the desktop's.</summary>
    public Image background = null!;
    public VirtualWindowView[] views = [];

    private readonly List<Image> furniture = [];

    /// <summary>In pixels: that of the screen, unless the desktop is drawn into a texture.</summary>
    public Int2 size => camera.target is { } target ? (target.width, target.height) : (Screen.width, Screen.height);

    /// <summary>Pixels of the screen for each unit of the desktop.</summary>
    public int pixelScale => Math.Max(PixelScaleMultiplier, game.windowChoreographer?.GetWindowScaleForDancing() ?? 1);

    public static SimulateWDController Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var desktop = new GameObject("SimulateWD", parent).AddComponent<SimulateWDController>();
            desktop.camera = new GameObject("Camera", desktop.transform)
            {
                transform = { localPosition = new(0, 0, -200) },
            }.AddComponent<Camera>();
            desktop.camera.depth = Depth;
            desktop.camera.layerMask = 1u << ZVLayer.VirtualWindowDance;
            var canvas = Canvas.Make("Desktop", desktop.transform);
            canvas.mode = CanvasMode.Camera;
            canvas.camera = desktop.camera;
            canvas.gameObject.layer = ZVLayer.VirtualWindowDance;
            desktop.background = Image.Make(
                canvas.transform,
                "Background",
                Resources.LoadSprite(Pictures + "wallpaper/0"),
                ImageType.Tiled
            );
            desktop.background.rectTransform.Fill();
            desktop.background.color = firstColor;
            desktop.Furnish();
            desktop.viewContainer = RectTransform.Make("Views", canvas.transform).Fill();
            return desktop;
        });

    public void Setup(int windowCount)
    {
        views = new VirtualWindowView[windowCount];
        for (var i = 0; i < windowCount; i++)
        {
            views[i] = VirtualWindowView.Make(viewContainer, i);
            views[i].transform.SetAsFirstSibling();
        }
        FitScreen();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        FitScreen();
        foreach (var thing in furniture)
            thing.color = background.color;
    }

    private void FitScreen() => camera.orthographicSize = size.y / (2f * pixelScale);

    private void Furnish()
    {
        for (var i = 0; i < Icons; i++)
        {
            var icon = Thing($"icon/{i}");
            icon.rectTransform.Put(
                TextAnchor.UpperLeft,
                IconLeft,
                -IconTop - i * IconDistance,
                icon.rectTransform.width,
                icon.rectTransform.height
            );
        }
        Thing("bar/1").rectTransform.PutAcross(0, 0, BarHeight);
        var start = Thing("bar/0");
        start.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, start.rectTransform.width, BarHeight);

        Image Thing(string picture)
        {
            var thing = Image.Make(background.transform, picture, Resources.LoadSprite(Pictures + picture));
            furniture.Add(thing);
            return thing;
        }
    }
}
