namespace Zomvara.RozezoZideruzedori;

/// <summary>The pictures of the weightlifting game, and where things stand in its hall. Positions count from the middle of the screen.</summary>
public static class LiftingArt
{
    public const string Folder = "lifting/";

    /// <summary>Pixels of the picture for one unit of the barbell's height and of the camera's way.</summary>
    public const float UnitPixels = scrVfxControl.CanvasHeight / 64f;

    /// <summary>How far the hall reaches over the upper edge of the screen.</summary>
    public const float RoomOverScreen = 49;
    public const float FloorY = -66;

    /// <summary>The height of the bar on the floor, and over the lifter's head.</summary>
    public const float LowestBarY = -49;
    public const float HighestBarY = 22;

    /// <summary>The screen inside of the cabinet.</summary>
    public const float GlassLeft = 37;
    public const float GlassTop = 6;
    public const float GlassWidth = 278;

    public static Sprite Sprite(string name, int frame = 0) => Resources.LoadSprite($"Menus/{Folder}{name}/{frame}");

    public static IReadOnlyList<Sprite> Frames(string name) => Resources.LoadSheet($"Menus/{Folder}{name}").frames;

    /// <summary>Adds a picture to the hall, with its upper left corner at this place.</summary>
    public static SpriteRenderer Layer(Transform parent, string name, float x, float y, int order) =>
        MenuStage.Layer(parent, Folder + name, x, y, order);
}
