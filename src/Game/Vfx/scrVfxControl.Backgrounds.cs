using System.Numerics;

namespace Zomvara;

// Background layers that themes and levels add to rooms. They stay until they are removed or the scene ends.
public sealed partial class scrVfxControl
{
    private const float UsualFps = 4;

    /// <summary>What covers the scenery, and what flies before it, has the orders behind this one. Layers that share an order lie as they were added.</summary>
    private const int HighestLayerOrder = ZVRoom.BackgroundOverlayOrder - 3;

    /// <summary>The pictures of all background layers.</summary>
    public readonly SpriteCollection scBackground = new("Places/");

    /// <summary>All layers that were added, in this order.</summary>
    public readonly List<Background> backgrounds = [];

    /// <summary>The order of the last layer. Each new one lies before those that are there.</summary>
    [LevelCall]
    public int lastBackgroundOrder;

    /// <summary>The layer of <see cref="AddObstruction"/> that the next one may replace.</summary>
    public Background? currentObstruction;

    /// <summary>A repeating layer whose frames are numbered: "root/0", "root/1".</summary>
    public Background AddBg(
        string rootstring,
        int[] frameNums,
        float fps,
        float scrollx,
        float scrolly,
        bool isForeground = false,
        int room = 0
    ) => AddBg(Frames(rootstring, frameNums), fps, scrollx, scrolly, isForeground, room);

    /// <summary>A repeating layer. Its speed is in units per 1/60 s.</summary>
    public Background AddBg(string[] names, float fps, float scrollx, float scrolly, bool isForeground = false, int room = 0) =>
        AddBgGeneric(names, fps, new Vector2(scrollx, scrolly), isForeground, room);

    public Background AddBg(string name, float scrollx, float scrolly, bool isForeground = false, int room = 0) =>
        AddBg([name], UsualFps, scrollx, scrolly, isForeground, room);

    /// <summary>A layer that shows its picture once, with numbered frames.</summary>
    public Background AddBgSingle(string rootString, int[] frameIds, float fps, int room = 0, bool isForeground = false) =>
        AddBgGeneric(Frames(rootString, frameIds), fps, default, isForeground, room).SetTileType(TileType.None);

    public Background AddBgSingle(string name, int room = 0, bool isForeground = false) =>
        AddBgGeneric([name], 0, default, isForeground, room).SetTileType(TileType.None);

    public void RemoveBackground(Background background)
    {
        backgrounds.Remove(background);
        background.gameObject.Destroy();
    }

    /// <summary>A picture in the first room that shows from a beat on, for so many beats. A length of 0 has no end.</summary>
    [LevelCall]
    public void AddObstruction(string bgstring, float playbeat, float length = 0, bool overwriteLast = true)
    {
        if (backgrounds.Count >= MaxThings)
            return;
        var layer = AddBgSingle(bgstring);
        scrExecuteOnCertainBeat.Add(() => Show(on: true), playbeat);
        if (length != 0)
            scrExecuteOnCertainBeat.Add(() => Show(on: false), playbeat + length);
        if (!overwriteLast)
            return;
        if (currentObstruction.Exists())
            RemoveBackground(currentObstruction);
        currentObstruction = layer;

        void Show(bool on)
        {
            if (layer.Exists())
                layer.visible = on;
        }
    }

    /// <summary>Three layers of numbers that fall at different speeds.</summary>
    [LevelCall]
    public Background[] AddMatrixBackgrounds(int room, float speed, float alpha) =>
        backgrounds.Count < MaxThings ? AddMatrixLayers("Matrix", room, speed, alpha) : [];

    /// <param name="root">The folder of the three pictures.</param>
    public Background[] AddMatrixLayers(string root, int room, float speed, float alpha)
    {
        const int firstOrder = 5;
        const float scaleStep = 0.75f;
        var layers = new Background[3];
        for (var i = 0; i < layers.Length; i++)
            layers[i] = AddBg($"{root}/{i}", 0, speed * (i + 1), room: room)
                .SetBackgroundOrder(firstOrder + i)
                .SetScale(scaleStep * (i + 1))
                .SetAlpha(alpha);
        return layers;
    }

    private static string[] Frames(string root, int[] numbers) => Array.ConvertAll(numbers, n => $"{root}/{n}");

    private Background AddBgGeneric(string[] names, float fps, Vector2 velocity, bool isForeground, int room)
    {
        var data = new BackgroundData
        {
            spriteCollectionData = scBackground,
            spriteName = names[0],
            velocity = velocity,
            room = Math.Max(room, 0),
            isForeground = isForeground,
        };
        var layer = Background.Make(data, Math.Min(++lastBackgroundOrder, HighestLayerOrder));
        backgrounds.Add(layer);
        layer.SetAnimation(names);
        return layer.SetFPS(fps).PlayAnimation();
    }
}
