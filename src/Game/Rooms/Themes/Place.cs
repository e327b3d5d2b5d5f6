using System.Numerics;

namespace Zomvara;

/// <summary>A drawn place behind a room's rows: its layers from back to front, and what moves in it with the beat.</summary>
public sealed class Place : ZVBase
{
    private const int FirstOrder = -100;
    private const int RoomForFourRows = 34;
    private const string Foreground = "Foreground";

    /// <summary>How much larger the place is behind itself: a camera that shakes looks past its edges.</summary>
    private const float LargerBehind = 1.12f;

    /// <summary>Pictures of which a place has several, so far apart.</summary>
    private static readonly Dictionary<string, (int Count, int Step)> repeated = new()
    {
        ["HospitalWard_Blind"] = (6, 24),
        ["Basement_Dial"] = (6, 24),
    };

    /// <summary>Their frames are states; they do not run by themselves.</summary>
    private static readonly string[] posed =
    [
        "HospitalWard_Blind",
        "HospitalWard_WideBlind",
        "HospitalWard_TV",
        "WallClock_",
        "Tutorial_Beat",
        "CoffeeShop_Lights",
        "ZadiWard_Light",
        "Basement_",
    ];

    /// <summary>Doors whose last frame stands open, and a vase that shows it when they are shut.</summary>
    /// <summary>Doors whose last frame stands open, and a vase that shows it when they are shut.</summary>
    private const string Doors = "SamuraiWard_BackgroundDoorsEmpty";

    /// <summary>Doors whose last frame stands open, and a vase that shows it when they are shut.</summary>
    private const string Vase = "SamuraiWard_VaseSS";

    /// <summary>Doors whose last frame stands open, and a vase that shows it when they are shut.</summary>
    private const string Open = "open";

    /// <summary>Shown by events of the story, not by the place itself.</summary>
    private const string Alarm = "BlueLights";

    /// <summary>There, but not to be seen until a level asks for it.</summary>
    private static readonly string[] hidden = ["Basement_TypingZir", "Basement_Vuzuz", "Space_PlanetNear"];

    /// <summary>Who lies about on the ward's floor, by the point of its feet from the picture's upper left.</summary>
    private static readonly (string Frame, int X, int Y)[] life = [("cat", 126, 194), ("hen", 330, 193)];

    public PlaceLook look;
    public ZVProceduralTree? tree;

    private readonly List<SpriteRenderer> seven = [];
    private readonly List<(string Name, SpriteRenderer Drawn, SpriteSheet Sheet)> parts = [];
    private Transform wall = null!;
    private Transform floor = null!;
    private GameObject behind = null!;
    private ZVRoom room = null!;
    private Tween? slide;

    public bool isNight => look.Light.Contains(PlaceLook.Night);
    public bool hasPaleFloor => isWard && !isNight;
    private bool isWard => look.Place == PlaceLook.DayWard.Place;

    public static Place Make(PlaceLook look, ZVRoom room) =>
        GameObject.Assemble(() =>
        {
            var place = new GameObject(look.Place, room.backgroundContainerWorldspace)
            {
                transform = { localPosition = new Vector3(0, scrVfxControl.CanvasHeight, 10) },
            }.AddComponent<Place>();
            place.look = look;
            place.room = room;
            place.Build();
            return place;
        });

    /// <summary>All parts whose names begin like this, in whatever light.</summary>
    public void Each(string part, Action<SpriteRenderer> change)
    {
        foreach (var (name, drawn, _) in parts)
            if (name.StartsWith(part, StringComparison.Ordinal))
                change(drawn);
    }

    public void Show(string part, bool on) => Each(part, drawn => drawn.gameObject.SetActive(on));

    /// <summary>Stands still on a frame.</summary>
    public void Pose(string part, int frame)
    {
        foreach (var (name, drawn, sheet) in parts)
        {
            if (!name.StartsWith(part, StringComparison.Ordinal) || frame < 0 || frame >= sheet.frames.Count)
                continue;
            if (drawn.GetComponent<SpriteAnimator>() is { } animator)
                animator.Stop();
            drawn.sprite = sheet.frames[frame];
        }
    }

    public void Play(string part, string clip)
    {
        foreach (var (name, drawn, sheet) in parts)
            if (name.StartsWith(part, StringComparison.Ordinal))
                (drawn.GetComponent<SpriteAnimator>() ?? drawn.gameObject.AddComponent<SpriteAnimator>(a => a.sheet = sheet)).Play(clip);
    }

    /// <summary>Four rows need the wall's room: it slides up, and the floor goes on below it.</summary>
    public void MakeRoomFor(int rows, bool instant)
    {
        if (!isWard)
            return;
        var up = rows > 3 ? RoomForFourRows : 0;
        // Rows that stand lower lie where the animals are.
        floor.gameObject.SetActive(up == 0 && room.rowContainer.y == 0);
        slide?.Kill();
        if (wall.y != up)
            slide = wall.TweenLocalY(up, instant ? 0 : ZVCalibration.latency, new() { snap = true });
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        behind.SetActive(room.zvCamera.looksBeyond);
    }

    private void Build()
    {
        behind = new GameObject("Behind", transform)
        {
            transform =
            {
                localScale = new Vector3(LargerBehind, LargerBehind, 1),
                localPosition = new Vector3(scrVfxControl.CanvasWidth, -scrVfxControl.CanvasHeight, 0) / 2 * (1 - LargerBehind),
            },
        };
        wall = new GameObject("Wall", transform) { transform = { localPosition = new Vector3(-look.BeginsAt, 0, 0) } }.transform;
        floor = new GameObject("Floor", transform).transform;
        var layers = look.Layers();
        layers.RemoveAll(static l => l.name.Contains(Alarm));
        for (var i = 0; i < layers.Count; i++)
        {
            var name = Path.GetFileName(layers[i].name);
            var (count, step) = repeated.FirstOrDefault(r => name.StartsWith(r.Key, StringComparison.Ordinal)).Value;
            for (var copy = 0; copy < Math.Max(1, count); copy++)
            {
                var layer = Layer(layers[i], name, wall, FirstOrder + i);
                layer.transform.x = copy * step;
                parts.Add((name, layer, layers[i]));
                layer.gameObject.SetActive(!hidden.Contains(name));
                if (SevenThings.Has(name))
                    seven.Add(layer);
            }
            if (count == 0 && !SevenThings.Has(name) && !hidden.Contains(name))
                Layer(layers[i], name, behind.transform, FirstOrder - 2 * layers.Count + i).transform.x = wall.x;
            if (name.Contains("End") || name.Contains("Seamless"))
                Layer(layers[i], name, transform, FirstOrder - layers.Count + i).transform.x = wall.x;
        }
        if (look.Place == "ProceduralTree")
            tree = ZVProceduralTree.Make(room, transform);
        if (look.Corner is not null)
            foreach (var thing in new PlaceLook(look.Corner, look.Light).Layers())
                Layer(thing, Path.GetFileName(thing.name), transform, FirstOrder + layers.Count);
        if (seven.Count > 0)
            gameObject.AddComponent<SevenThings>(s => s.things = [.. seven]);
        if (!hasPaleFloor || look.Corner is not null)
            return;
        foreach (var (frame, x, y) in life)
        {
            var animal = new GameObject(frame, floor)
            {
                transform = { localPosition = new Vector3(x, -y, 0) },
            }.AddComponent<SpriteRenderer>();
            animal.sprite = Resources.LoadSprite(PlaceLook.Folder + "Life", frame);
            animal.sortingLayer = SortingLayer.Background;
        }
    }

    private SpriteRenderer Layer(SpriteSheet sheet, string name, Transform parent, int order)
    {
        var inFront = name.Contains(Foreground);
        var layer = new GameObject(name, parent).AddComponent<SpriteRenderer>();
        layer.sprite = sheet.frames[name == (look.Light.Contains(Open) ? Doors : Vase) ? ^1 : 0];
        layer.sortingLayer = inFront ? SortingLayer.Foreground : SortingLayer.Background;
        layer.sortingOrder = order;
        if (
            !Array.Exists(posed, p => name.StartsWith(p, StringComparison.Ordinal))
            && sheet.Clips.Values.FirstOrDefault(static c => c.end == ClipEnd.Loop) is { } clip
        )
            layer.gameObject.AddComponent<SpriteAnimator>(a => (a.sheet, a.defaultClip) = (sheet, clip.name));
        return layer;
    }
}
