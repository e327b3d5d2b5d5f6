using System.Numerics;

namespace Zomvara;

/// <summary>A drawn place behind a room's rows: its layers from back to front, and what moves in it with the beat.</summary>
public sealed class Place : ZVBase
{
    private const int FirstOrder = -100;
    private const string Foreground = "Foreground";

    /// <summary>How much larger the place is behind itself: a camera that shakes looks past its edges.</summary>
    private const float LargerBehind = 1.12f;

    /// <summary>Their frames are states. They don't run by themselves.</summary>
    private static readonly string[] posed = ["Tutorial_Beat"];

    /// <summary>There, but not to be seen until a level asks for it.</summary>
    private static readonly string[] hidden = ["Space_PlanetNear"];

    public PlaceLook look;

    private readonly List<SpriteRenderer> seven = [];
    private readonly List<(string Name, SpriteRenderer Drawn)> parts = [];
    private GameObject behind = null!;
    private ZVRoom room = null!;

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
        foreach (var (name, drawn) in parts)
            if (name.StartsWith(part, StringComparison.Ordinal))
                change(drawn);
    }

    public void Show(string part, bool on) => Each(part, drawn => drawn.gameObject.SetActive(on));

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
        var layers = look.Layers();
        for (var i = 0; i < layers.Count; i++)
        {
            var name = Path.GetFileName(layers[i].name);
            var layer = Layer(layers[i], name, transform, FirstOrder + i);
            parts.Add((name, layer));
            layer.gameObject.SetActive(!hidden.Contains(name));
            if (SevenThings.Has(name))
                seven.Add(layer);
            else if (!hidden.Contains(name))
                Layer(layers[i], name, behind.transform, FirstOrder - 2 * layers.Count + i);
        }
        if (seven.Count > 0)
            gameObject.AddComponent<SevenThings>(s => s.things = [.. seven]);
    }

    private SpriteRenderer Layer(SpriteSheet sheet, string name, Transform parent, int order)
    {
        var inFront = name.Contains(Foreground);
        var layer = new GameObject(name, parent).AddComponent<SpriteRenderer>();
        layer.sprite = sheet.frames[0];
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
