using System.Numerics;

namespace Zomvara;

/// <summary>
/// What all menu scenes are built from: a song clock, a camera for the picture, and a canvas in front of it with its own camera.
/// </summary>
public static class MenuStage
{
    public const float Width = scrVfxControl.CanvasWidth;
    public const float Height = scrVfxControl.CanvasHeight;
    public const int PersonWidth = 76;
    public const int PersonHeight = 54;
    private const float InterfaceDepth = 20;
    private static readonly Vector3 middle = new(Width / 2, Height / 2, -200);

    /// <summary>Makes the scene's root with its cameras. The scene then adds what is special about it.</summary>
    public static T Make<T>(string name, Color ground)
        where T : scnBase, new() => Make<T>(name, ground, out _);

    /// <param name="manager">Scenes with dialogues or effects over the whole screen equip it with what these need.</param>
    public static T Make<T>(string name, Color ground, out scrGameManager manager)
        where T : scnBase, new()
    {
        manager = new GameObject("GameManager").AddComponent<scrGameManager>();
        manager.parentContainer = new GameObject("ParentContainer").transform;
        var scene = new GameObject(name).AddComponent<T>();
        scene.muteWhenGameUnfocused = true;
        scene.wrldCamera = MakeCamera("WorldCamera", 0, ZVLayer.Default);
        scene.wrldCamera.clear = CameraClear.Color;
        scene.wrldCamera.backgroundColor = ground;
        return scene;
    }

    /// <summary>Makes a camera that looks at the middle of the screen and draws one layer over what is there.</summary>
    public static Camera MakeCamera(string name, float depth, int layer)
    {
        var camera = new GameObject(name) { transform = { localPosition = middle } }.AddComponent<Camera>();
        camera.depth = depth;
        camera.layerMask = 1u << layer;
        camera.clear = CameraClear.DepthOnly;
        return camera;
    }

    public static Canvas MakeCanvas(scnBase scene, string name = "Canvas", int order = 0) =>
        GameplayScene.MakeCanvas(name, MakeCamera(name + "Camera", InterfaceDepth + order, ZVLayer.UI), ZVLayer.UI, scene.transform, order);

    /// <summary>Adds a rectangle as large as the screen. Its position is that of its middle.</summary>
    public static RectTransform Page(Transform parent, string name) =>
        RectTransform.Make(name, parent).Put(TextAnchor.MiddleCenter, 0, 0, Width, Height);

    /// <summary>Shows a picture with its upper left corner at a point, counted from the upper left corner of the parent.</summary>
    public static Image Picture(Transform parent, string name, Sprite? sprite, float x, float y)
    {
        var image = Image.Make(parent, name, sprite);
        image.rectTransform.Put(TextAnchor.UpperLeft, x, -y, sprite?.width ?? 1, sprite?.height ?? 1);
        image.catchesPointer = false;
        return image;
    }

    /// <summary>Shows a rectangle of one colour.</summary>
    public static Image Block(Transform parent, string name, Color color, float x, float y, float width, float height)
    {
        var image = Picture(parent, name, null, x, y);
        image.rectTransform.sizeDelta = new(width, height);
        image.color = color;
        return image;
    }

    /// <summary>Adds a picture to the world. Its position is that of the upper left corner.</summary>
    public static SpriteRenderer Layer(Transform parent, string path, float x, float y, int order)
    {
        var layer = new GameObject(path, parent) { transform = { localPosition = new(x, y, 0) } }.AddComponent<SpriteRenderer>();
        layer.sprite = Resources.LoadSprite($"Menus/{path}/0");
        layer.sortingOrder = order;
        return layer;
    }

    /// <summary>A frame of somebody's sheet ("Characters/Farmer"): the upper half of a person.</summary>
    public static Sprite Person(string sheet, int frame = 0)
    {
        var texture = Resources.LoadTexture(sheet);
        var columns = Math.Max(1, texture.width / PersonWidth);
        return new Sprite
        {
            texture = texture,
            x = frame % columns * PersonWidth,
            y = frame / columns * PersonHeight,
            width = PersonWidth,
            height = PersonHeight,
        };
    }
}
