using System.Numerics;

namespace Zomvara;

/// <summary>
/// Builds the template of a place from its sheets. Each layer stands where it was drawn, lies before those that were added earlier, and
/// doesn't move unless the template says so. Layers with a second sheet for the night follow the place's <see cref="PlaceLight"/>.
/// </summary>
public sealed class PlaceBuilder
{
    public const string Folder = "Places/";

    /// <summary>Pictures that levels put behind their rows have the order 0 and cover places.</summary>
    private const int FirstOrder = -99;

    /// <summary>Over the rows, and under the hands of a room, which press where desks and plants stand.</summary>
    private const int FrontOrder = scrHandController.ButtonOrder - 50;

    private readonly PlaceLight light;
    private readonly PlaceEdges edges;

    /// <param name="originX">How far the root stands from the left edge of the unscrolled picture. It always stands at half its height.</param>
    public PlaceBuilder(GameObject root, float originX)
    {
        root.transform.localPosition = new Vector3(originX, scrVfxControl.ZVHeight / 2, 0);
        picture = new GameObject("Picture", root.transform)
        {
            transform = { localPosition = new Vector3(-originX, scrVfxControl.ZVHeight / 2, 0) },
        }.transform;
        light = root.AddComponent<PlaceLight>();
        edges = root.AddComponent<PlaceEdges>(e => e.picture = picture);
    }

    /// <summary>The upper left corner of the unscrolled picture.</summary>
    public Transform picture { get; }

    /// <summary>The order of the next layer. Parts of a place that stand beside each other can use the same orders.</summary>
    public int order { get; set; } = FirstOrder;

    /// <summary>An object in the picture's corner, for layers that are shown, hidden or moved together.</summary>
    public Transform Group(string name, Transform? parent = null) => new GameObject(name, parent ?? picture).transform;

    public SheetSprite Layer(string sheet, Transform? parent = null, int frame = 0)
    {
        var drawn = Resources.LoadSheet(Folder + sheet);
        var layer = new GameObject(sheet, parent ?? picture).AddComponent<SheetSprite>();
        layer.sprite = drawn.frames[frame];
        layer.sortingLayer = SortingLayer.Background;
        layer.sortingOrder = order++;
        light.Add(layer, drawn, Resources.FindSheet(Folder + sheet + "_Night"));
        edges.Add(layer);
        return layer;
    }

    /// <summary>A layer that is seen at night only.</summary>
    public SheetSprite NightLayer(string sheet, Transform? parent = null)
    {
        var layer = Layer(sheet, parent);
        light.AddHalf(layer, atNight: true);
        return layer;
    }

    /// <summary>A layer before the rows.</summary>
    public SheetSprite Front(string sheet, Transform? parent = null)
    {
        var layer = Layer(sheet, parent);
        PutInFront(layer);
        return layer;
    }

    /// <summary>Moves a layer of the background before the rows.</summary>
    public static void PutInFront(SheetSprite layer)
    {
        layer.sortingLayer = SortingLayer.Default;
        layer.sortingOrder += FrontOrder;
    }

    /// <summary>A layer that can play the clips of its sheet. Without a clip it stands still at first.</summary>
    public SpriteAnimator Clip(string sheet, Transform? parent = null, string? plays = null, float speed = 1)
    {
        var layer = Layer(sheet, parent);
        return layer.gameObject.AddComponent<SpriteAnimator>(a =>
        {
            a.sheet = Resources.LoadSheet(Folder + sheet);
            a.defaultClip = plays;
            a.speed = speed;
        });
    }

    /// <summary>A layer whose pictures take turns with the beat: so many in each one.</summary>
    public BeatFrames Nodding(string sheet, Transform? parent = null, float perBeat = 2, int[]? frames = null)
    {
        var layer = Layer(sheet, parent);
        var all = Resources.LoadSheet(Folder + sheet).frames;
        return layer.gameObject.AddComponent<BeatFrames>(b =>
        {
            b.frames = frames is null ? [.. all] : Array.ConvertAll(frames, i => all[i]);
            b.perBeat = perBeat;
        });
    }

    /// <summary>A background sound of the place, heard from all sides while its picture is near.</summary>
    public ZVAmbienceAudioSource Ambience(string sound, ZVEnvironment environment, float x = scrVfxControl.ZVWidth / 2)
    {
        const float loudWithin = scrVfxControl.ZVWidth / 2;
        const float heardWithin = 2 * scrVfxControl.ZVWidth;
        const float allSides = 180;
        environment.ambientSoundsContainer ??= Group("Ambiences", environment.transform).gameObject;
        return new GameObject(sound, environment.ambientSoundsContainer.transform)
        {
            transform = { localPosition = new Vector3(picture.x + x, 0, 0) },
        }.AddComponent<ZVAmbienceAudioSource>(a =>
        {
            a.minDistance = loudWithin;
            a.maxDistance = heardWithin;
            a.spread = allSides;
            if (AudioManager.Instance?.FindOrLoadAudioClip(sound) is { } clip)
                a.sounds.Add(clip);
        });
    }
}
