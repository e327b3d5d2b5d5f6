namespace Zomvara;

/// <summary>The pictures of one ward: the town behind its windows, walls, machines, and what passes close to the eye.</summary>
public sealed class WardView : ZVBase
{
    private const float TownWidth = 704;
    private const float TownSpeed = 1 / 3f;
    private const float RoofSkySpeed = 1 / 2f;
    private const float FrontSpeed = 2;
    private const float FrontTop = 138;
    private const int Roof = 9;

    public WardPlan plan = null!;

    private readonly List<(SpriteRenderer Picture, string Sheet)> layers = [];
    private readonly List<SpriteRenderer> things = [];
    private Transform town = null!;
    private Transform front = null!;
    private SpriteRenderer orb = null!;
    private IReadOnlyList<Sprite> thingFrames = [];
    private bool isOnBeat;

    private string Suffix(bool isNight) => isNight ? "_night" : "";

    public static WardView Make(Transform parent, WardPlan plan)
    {
        var view = new GameObject("Ward" + plan.Number, parent)
        {
            transform = { localPosition = new(plan.X, 0, 0) },
        }.AddComponent<WardView>();
        view.plan = plan;
        view.Build();
        return view;
    }

    public void SetNightMode(bool isNight)
    {
        foreach (var (picture, sheet) in layers)
            picture.sprite = WardLook.Frames(sheet + Suffix(isNight))[0];
        thingFrames = WardLook.Frames($"ward{plan.Number}_things" + Suffix(isNight));
        orb.sprite = WardLook.Frames(isNight ? "moon" : "sun")[0];
        ShowThings();
    }

    public void OnBeat(bool on)
    {
        isOnBeat = on;
        ShowThings();
    }

    /// <summary>Moves the town behind the windows more slowly than the ward, and what is near faster.</summary>
    /// <param name="cameraX">The left edge of the screen on the map.</param>
    public void Follow(float cameraX)
    {
        var x = MathF.Round(cameraX - plan.X);
        orb.transform.x = x + 188;
        town.x = x - Wrap(x * (plan.Number == Roof ? RoofSkySpeed : TownSpeed));
        front.x = x - Wrap(x * FrontSpeed);

        static float Wrap(float moved) => MathF.Round(moved - MathF.Floor(moved / TownWidth) * TownWidth);
    }

    private void Build()
    {
        orb = WardLook.Layer(transform, "sun", 188, WardLook.Top - 26, WardLook.Sky);
        town = new GameObject("Town", transform).transform;
        front = new GameObject("Front", transform).transform;
        var far = plan.Number == Roof ? "ward9_sky" : "far";
        var near = plan.Number == 1 ? "front" : "front" + plan.Number;
        for (var i = 0; i < 2; i++)
        {
            Add(town, far, i * TownWidth, WardLook.Top, WardLook.Town);
            Add(front, near, i * TownWidth, WardLook.Top - FrontTop, WardLook.Front);
        }
        // When the details of a patient are open, the camera looks beyond the ends of the ward.
        for (var x = plan.WallX - plan.Width; x < plan.Width * 2; x += plan.Width)
        {
            Add(transform, $"ward{plan.Number}_wall", x, WardLook.Top, WardLook.Wall);
            things.Add(WardLook.Layer(transform, $"ward{plan.Number}_things", x, WardLook.Top, WardLook.Things));
        }
    }

    private void Add(Transform parent, string sheet, float x, float y, int order) =>
        layers.Add((WardLook.Layer(parent, sheet, x, y, order), sheet));

    private void ShowThings()
    {
        foreach (var thing in things)
            thing.sprite = thingFrames[isOnBeat ? 1 : 0];
    }
}
