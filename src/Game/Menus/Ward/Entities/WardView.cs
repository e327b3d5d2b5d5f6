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
    private const float LanternDistance = 22;
    private const float LanternTop = 24;
    private const float PipX = 202;
    private const float UnderName = 90;

    /// <summary>What stands around the ward can be heard so far beyond its ends.</summary>
    private const float HeardBeyond = 352;

    /// <summary>The background sounds of the wards. The others are quiet.</summary>
    private static readonly Dictionary<int, string> sounds = new()
    {
        [1] = "sndAmbienceWard",
        [2] = "sndAmbienceCafe",
        [3] = "sndAmbienceBasement",
        [5] = "sndAmbienceTrain",
        [8] = "sndAmbienceWard",
        [9] = "sndAmbienceCity",
        [11] = "sndAmbienceAbandoned",
    };

    public WardPlan plan = null!;
    public ZVEnvironment? environment;

    /// <summary>On the top floor it is always night.</summary>
    public bool isAlwaysDark => plan.Number == WardPlan.Count;

    /// <summary>The lamps are off, though it may be day outside.</summary>
    public bool lightsAreOut;

    private readonly List<(SpriteRenderer Picture, string Sheet)> layers = [];
    private readonly List<SpriteRenderer> things = [];

    /// <summary>Those who only work here. They are printed in one tone of the room.</summary>
    private readonly List<WardPerson> staff = [];
    private readonly List<SpriteRenderer> lanterns = [];
    private Transform town = null!;
    private Transform front = null!;
    private SpriteRenderer orb = null!;
    private IReadOnlyList<Sprite> thingFrames = [];
    private bool isOnBeat;
    private WardPerson? pip;

    /// <summary>The left edge of the screen in the ward.</summary>
    private float seenFrom;

    private string Suffix(bool isNight) => isNight ? "_night" : "";

    public static WardView Make(Transform parent, WardPlan plan)
    {
        var view = new GameObject("Ward" + plan.Number, parent)
        {
            transform = { localPosition = new(plan.X, 0, 0) },
        }.AddComponent<WardView>();
        view.plan = plan;
        view.Build();
        view.AddSound(parent);
        return view;
    }

    public void SetNightMode(bool isNight)
    {
        isNight |= isAlwaysDark;
        var isDark = isNight || lightsAreOut;
        foreach (var (picture, sheet) in layers)
            picture.sprite = WardLook.Frames(sheet + Suffix(picture.transform.parent == town ? isNight : isDark))[0];
        foreach (var person in staff)
            person.body.SetOverlayColor(isNight ? WardLook.NightPasser : WardLook.DayPasser);
        thingFrames = WardLook.Frames($"ward{plan.Number}_{(pip is null ? "things" : "lifted")}" + Suffix(isDark));
        orb.sprite = WardLook.Frames(isNight ? "moon" : "sun")[0];
        foreach (var lantern in lanterns)
            lantern.color = isNight ? WardLook.PumpkinLight : WardLook.PaperLantern;
        ShowThings();
    }

    /// <summary>In Halloween week a string of lanterns hangs under the ceiling. They are lit by night.</summary>
    public void HangLanterns()
    {
        for (var x = LanternDistance / 2; x < plan.Width; x += LanternDistance)
        {
            var sag = lanterns.Count % 4 is 1 or 2 ? 4 : 0;
            var lantern = WardLook.Spot(transform, "Lantern", 7, 6, WardLook.Things + 1);
            lantern.transform.localPosition = new(x, WardLook.Top - LanternTop - sag, 0);
            lanterns.Add(lantern);
        }
    }

    /// <summary>One of the sheets on the top floor had eyes. They were Pip's.</summary>
    public void LiftSheet()
    {
        if (pip is not null)
            return;
        pip = WardPerson.Make(transform, "Pip", Character.SamuraiGirl, WardLook.Patients);
        pip.transform.localPosition = new(PipX, WardLook.PatientFloor, 0);
        pip.Outline(WardLook.NightRim);
        pip.shadow.color = WardLook.ShadowOf(plan.Number, isNight: true);
        SetNightMode(isNight: true);
    }

    /// <summary>Pip speaks from where she stands if that is at the left, under the panel with her name.</summary>
    public SpeakerPlace? PlaceOf(Character speaker) =>
        pip?.body is { } body && body.character == speaker && PipX - seenFrom is > 0 and < UnderName and var x
            ? new(x / scrVfxControl.ZVWidth, body)
            : null;

    public void OnBeat(bool on)
    {
        isOnBeat = on;
        ShowThings();
    }

    /// <summary>Moves the town behind the windows more slowly than the ward, and what is near faster.</summary>
    /// <param name="cameraX">The left edge of the screen on the map.</param>
    public void Follow(float cameraX)
    {
        var x = seenFrom = MathF.Round(cameraX - plan.X);
        orb.transform.x = x + 188;
        town.x = x - Wrap(x * (plan.Number == Roof ? RoofSkySpeed : TownSpeed));
        front.x = x - Wrap(x * FrontSpeed);

        static float Wrap(float moved) => MathF.Round(moved - MathF.Floor(moved / TownWidth) * TownWidth);
    }

    /// <summary>Lets somebody walk through the ward.</summary>
    public void AddPasser(Character who, float start, float speed) => WardPasser.Make(AddStaff(who, start), speed, plan.Width);

    /// <summary>Puts a robot into the ward. Without a pace it stands still.</summary>
    public void AddRobot(Character who, float x, float pace = 0) => LevelSelectRobot.Make(AddStaff(who, x), pace);

    private WardPerson AddStaff(Character who, float x)
    {
        var person = WardPerson.Make(transform, "Staff", who, WardLook.Passers);
        person.transform.localPosition = new(x, WardLook.PasserFloor, 0);
        person.shadow.visible = false;
        staff.Add(person);
        return person;
    }

    /// <summary>Adds the ward's background sound. It lies beside the ward, which is hidden while the player is elsewhere.</summary>
    private void AddSound(Transform parent)
    {
        if (!sounds.TryGetValue(plan.Number, out var sound) || AudioManager.Instance?.FindOrLoadAudioClip(sound) is not { } clip)
            return;
        var place = new GameObject("Sound" + plan.Number, parent) { transform = { localPosition = new(plan.X + plan.Width / 2, 0, 0) } };
        var container = new GameObject("Ambiences", place.transform);
        new GameObject(sound, container.transform).AddComponent<ZVAmbienceAudioSource>(source =>
        {
            source.minDistance = plan.Width / 2;
            source.maxDistance = plan.Width / 2 + HeardBeyond;
            source.sounds.Add(clip);
        });
        environment = place.AddComponent<ZVEnvironment>(e => e.ambientSoundsContainer = container);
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
            AddMirrored(front, near, i * TownWidth, FrontTop - 3 * WardLook.Top, WardLook.Front);
        }
        // When the details of a patient are open, the camera looks beyond the ends of the ward.
        for (var x = plan.WallX - plan.Width; x < plan.Width * 2; x += plan.Width)
        {
            Add(transform, $"ward{plan.Number}_wall", x, WardLook.Top, WardLook.Wall);
            AddMirrored(transform, $"ward{plan.Number}_wall", x, WardLook.Top, WardLook.Wall);
            AddMirrored(transform, $"ward{plan.Number}_wall", x, -3 * WardLook.Top, WardLook.Wall);
            things.Add(WardLook.Layer(transform, $"ward{plan.Number}_things", x, WardLook.Top, WardLook.Things));
        }
    }

    /// <summary>
    /// Adds the mirror image of a layer above or below it. It is seen when the ward jumps at a change of the shift, or shakes because a patient
    /// is locked.
    /// </summary>
    private void AddMirrored(Transform parent, string sheet, float x, float bottom, int order)
    {
        Add(parent, sheet, x, bottom, order);
        layers[^1].Picture.transform.localScale = new(1, -1, 1);
    }

    private void Add(Transform parent, string sheet, float x, float y, int order) =>
        layers.Add((WardLook.Layer(parent, sheet, x, y, order), sheet));

    private void ShowThings()
    {
        foreach (var thing in things)
            thing.sprite = thingFrames[isOnBeat ? 1 : 0];
    }
}
